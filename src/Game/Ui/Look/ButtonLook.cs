namespace Kelvo.UI;

/// <summary>Dresses a button for what can be done with it: grey while it can't be used, with a ring while it is chosen, warmer under the pointer.</summary>
public sealed class ButtonLook : Component
{
    private static readonly Color s_pointed = new(1, 0.95f, 0.84f);

    [Authored] private Image m_lip;
    [Authored] private Image m_face;
    [Authored] private Sprite? m_offLip;
    [Authored] private Sprite? m_offFace;

    /// <summary>What texts and signs look like on a grey button. One that can be seen through is for buttons that tell something: pictures fade, and words stay.</summary>
    [Authored] private Color m_offColor = Color.black;

    [Authored] private SceneObject? m_ring;

    /// <summary>What the button wears while it can be used.</summary>
    private (Sprite? lip, Sprite? face) m_own;

    private readonly List<(Graphic graphic, Color color, Color edge)> m_content = [];
    private bool m_isOff;
    private bool m_isHeldBack;

    /// <summary>The face's own colour, while a pointer lies on the button.</summary>
    private Color? m_coolColor;

    /// <summary>What lies on the cloth of the lip.</summary>
    internal SceneObject face => m_face.sceneObject;

    /// <summary>Only the look: whether it answers is up to its <see cref="UIAnimator"/>.</summary>
    public bool isOff { get => m_isOff || m_isHeldBack; set => Dress(value, m_isHeldBack); }

    /// <summary>A lesson has the button keep quiet, whatever its screen says.</summary>
    internal bool isHeldBack { set => Dress(m_isOff, value); }

    public bool isChosen
    {
        get => m_ring is { isActive: true };
        set => m_ring?.SetActive(value);
    }

    protected override void OnCreated()
    {
        if (Find<UIAnimator>() == null) // it only looks like a button
            return;
        var pointers = PointerEvents.Of(sceneObject);
        pointers.entered.Subscribe(_ => Warm()).AddTo(this);
        pointers.exited.Subscribe(_ => Cool()).AddTo(this);
    }

    /// <summary>A pointer that leaves meanwhile isn't heard.</summary>
    protected override void OnDisabled() => Cool();

    private void Warm()
    {
        if (isOff || m_coolColor != null)
            return;
        m_coolColor = m_face.color;
        m_face.color *= s_pointed;
    }

    private void Cool()
    {
        if (m_coolColor is { } own)
            m_face.color = own;
        m_coolColor = null;
    }

    private void Dress(bool isOffNow, bool isHeldBackNow)
    {
        var wasOff = isOff;
        (m_isOff, m_isHeldBack) = (isOffNow, isHeldBackNow);
        if (isOff == wasOff)
            return;
        if (isOff)
            TakeOff();
        else
            PutOn();
    }

    private void TakeOff()
    {
        m_own = (m_lip.sprite, m_face.sprite);
        (m_lip.sprite, m_face.sprite) = (m_offLip, m_offFace);
        // Windows dress their buttons before they open.
        foreach (var graphic in m_face.sceneObject.FindAll<Graphic>(includeInactive: true))
        {
            if (graphic == m_face || LiesOnOwnGround(graphic))
                continue;
            var text = graphic as Text;
            m_content.Add((graphic, graphic.color, text?.edgeColor ?? default));
            text?.edgeColor = Color.clear;
            if (graphic.sceneObject == m_face.sceneObject)
                graphic.color = Color.clear; // seams lie on the face itself; a grey button has none
            else if (m_offColor.a == 1)
                graphic.color = m_offColor;
            else if (text == null)
                graphic.color *= m_offColor;
        }
    }

    /// <summary>Words in a hollow or on a strip of their own could not be read if both turned grey.</summary>
    private bool LiesOnOwnGround(Graphic graphic)
    {
        for (var ground = graphic.transform; ground != m_face.transform && ground != null; ground = ground.parent)
            if (ground.sceneObject.Find<Image>() != null && ground.sceneObject.FindInChildren<Text>(includeInactive: true) != null)
                return true;
        return false;
    }

    private void PutOn()
    {
        (m_lip.sprite, m_face.sprite) = m_own;
        foreach (var (graphic, color, edge) in m_content)
        {
            if (!graphic.IsAlive())
                continue;
            graphic.color = color;
            (graphic as Text)?.edgeColor = edge;
        }
        m_content.Clear();
    }
}
