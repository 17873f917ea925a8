namespace Kelvo.CustomMonster;

/// <summary>Shows the player how a creature gets its first stone, and then the way out.</summary>
public sealed class StoneGuide : Component
{
    [Authored] private Transform m_dragGuideMarker;
    [Authored] private Transform m_dragingGuideMarker;
    [Authored] private Transform m_exitGuideMarker;

    private readonly GuideHands m_hands = new();

    public enum GuideFocusType { StartDrag, Draging, Exit }

    /// <summary>The player is to put a stone on the board.</summary>
    public static bool isSetting => TutorialProgress.Equal(TutorialSeq.Seq_0900_Guide_CustomMonster);

    /// <summary>Until the lessons are over the exit works only when it is its turn, and the other buttons not at all.</summary>
    public async Flow Initialize(UIAnimator exitButton, IEnumerable<UIAnimator> others)
    {
        await m_hands.Load();
        m_hands.HoldBack(exitButton, TutorialSeq.Seq_1000_Guide_CustomMonster, others);
    }

    /// <param name="place">One that takes the stone; without it the whole board is pointed at.</param>
    public void Show(GuideFocusType focus, Component? place = null)
    {
        var goal = place?.transform ?? m_dragingGuideMarker;
        if (focus == GuideFocusType.StartDrag)
            m_hands.ShowDrag(m_dragGuideMarker, goal);
        else
            m_hands.ShowTap(focus == GuideFocusType.Exit ? m_exitGuideMarker : goal);
    }
}
