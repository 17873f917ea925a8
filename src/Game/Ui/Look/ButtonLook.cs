namespace Kelvo.UI;

using Engine;

/// <summary>Dresses a button for what can be done with it: grey while it can't be used, with a ring while it is chosen.</summary>
public sealed class ButtonLook : Component
{
    [Authored] private Image m_lip;
    [Authored] private Image m_face;
    [Authored] private Sprite? m_offLip;
    [Authored] private Sprite? m_offFace;

    /// <summary>What texts and signs look like on a grey button.</summary>
    [Authored] private Color m_offColor = Color.black;

    [Authored] private SceneObject? m_ring;

    /// <summary>What the button wears while it can be used.</summary>
    private (Sprite? lip, Sprite? face) m_own;

    private readonly List<(Graphic graphic, Color color, Color edge)> m_content = [];
    private bool m_isOff;

    /// <summary>Only the look: whether it answers is up to its <see cref="UIAnimator"/>.</summary>
    public bool isOff
    {
        get => m_isOff;
        set
        {
            if (m_isOff == value)
                return;
            m_isOff = value;
            if (value)
                TakeOff();
            else
                PutOn();
        }
    }

    public bool isChosen
    {
        get => m_ring is { isActive: true };
        set => m_ring?.SetActive(value);
    }

    private void TakeOff()
    {
        m_own = (m_lip.sprite, m_face.sprite);
        (m_lip.sprite, m_face.sprite) = (m_offLip, m_offFace);
        // Windows dress their buttons before they open.
        foreach (var graphic in m_face.sceneObject.FindAll<Graphic>(includeInactive: true))
        {
            if (graphic == m_face)
                continue;
            var text = graphic as Text;
            m_content.Add((graphic, graphic.color, text?.edgeColor ?? default));
            text?.edgeColor = Color.clear;
            // Seams lie on the face itself; a grey button has none.
            graphic.color = graphic.sceneObject == m_face.sceneObject ? Color.clear : m_offColor;
        }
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
