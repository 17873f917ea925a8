namespace Kelvo.BaseCamp;

/// <summary>Lets the HUD go when the player has done nothing at the camp for a while, and brings it back as soon as that is over.</summary>
/// <param name="patience">Seconds.</param>
internal sealed class ShyHud(float patience)
{
    private float m_noOperationTime;
    private bool m_isOperation;

    /// <summary>Where the mouse was last, or the hand that the keys move.</summary>
    private Vector2 m_hand;

    private static bool isFree => CampStaff.field.fieldStateType == BaseCampFieldManager.FieldStateType.Free;

    /// <summary>It has left the player alone with the camp. Windows that have closed since may have brought it back.</summary>
    public bool isAway => isFree && !hud.isShown && TutorialProgress.IsFinished();

    /// <summary>The player has done something in this frame.</summary>
    public void Notice() => m_isOperation = true;

    public void UpdateCommonUI()
    {
        // Whoever moves the mouse is on the way to a button; a finger has no way there.
        var hand = InputManager.isExistAndActive ? InputManager.instance.screenPosition : EngineInput.pointerPosition;
        var isBusy = m_isOperation || hand != m_hand && EngineInput.touchCount == 0;
        (m_hand, m_isOperation) = (hand, false);
        if (!TutorialProgress.IsFinished())
            return;
        if (isBusy && isAway)
            Show(true);
        if (isBusy || !isFree) // or the player is busy elsewhere
            m_noOperationTime = 0;
        else if (m_noOperationTime < patience)
            m_noOperationTime += Time.delta;
        else if (!isAway)
        {
            m_noOperationTime = 0;
            Show(false);
        }
    }

    /// <summary>The camp's own button goes with it.</summary>
    private static void Show(bool isShown) => hud.SetupAllCommonUI(isShown ? CommonUIManager.AnimationType.In : CommonUIManager.AnimationType.Out);
}
