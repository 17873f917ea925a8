namespace Kelvo.Input;

/// <summary>Shows the pointer that the pad moves, as long as the pad is in use.</summary>
public sealed class InputCursor : SingletonMonoBehaviourBase<InputCursor>
{
    private const float PRESSED_SCALE = 0.8f;

    /// <summary>Seconds between two looks whether there is anything to press. What is over sooner does not make the hand blink.</summary>
    private const float PATIENCE = 0.4f;

    [Authored] private RectTransform m_cursor;

    private static readonly Quaternion s_upsideDown = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI);

    private bool m_isInitialized;
    private float m_sinceLook;
    private bool m_hasAnything, m_isOnButton, m_isLeftBehind;

    /// <summary>How a hand is turned that comes from above, or from below.</summary>
    public static Quaternion Turn(bool isFromAbove) => isFromAbove ? s_upsideDown : Quaternion.Identity;

    public void Initialize()
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        var input = InputManager.instance;
        input.onMoved.Subscribe(_ => m_cursor.sceneObject.SetActive(true)).AddTo(this);
        input.onStoped.Subscribe(_ => m_cursor.sceneObject.SetActive(false)).AddTo(this);
        m_cursor.sceneObject.SetActive(false);
        Scenes.Keep(sceneObject);
    }

    protected override void OnUpdate()
    {
        if (!InputManager.isExistAndActive)
            return;
        var input = InputManager.instance;
        m_cursor.position = new(input.hand.position, 0);
        m_cursor.localRotation = Turn(input.hand.isFromAbove);
        if ((m_sinceLook += Time.unscaledDelta) >= PATIENCE || input.isMoving)
            (m_sinceLook, m_hasAnything, m_isOnButton, m_isLeftBehind) =
                (0, input.inputModule.carried != null || Pressables.hasAnything, Pressables.FindAt(input.screenPosition) != null, input.hand.isLeftBehind);
        // Where a tap means the same everywhere, the hand would point at somebody who isn't meant.
        var isNeeded = m_hasAnything && !input.hand.isGuided && (m_isOnButton || !PadHand.isTapAnywhere && !m_isLeftBehind);
        m_cursor.localScale = new(!isNeeded ? 0 : input.GetTapButton() ? PRESSED_SCALE : 1);
    }
}
