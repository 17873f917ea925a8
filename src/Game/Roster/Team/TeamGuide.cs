namespace Kelvo.CustomTeam;

/// <summary>Shows the player how a team is made: two friends go to the free places, one after the other, and then it's back to the camp.</summary>
public sealed class TeamGuide : Component
{
    private readonly GuideHands m_hands = new();

    /// <summary>The player is to fill the team.</summary>
    public static bool isFilling => TutorialProgress.Equal(TutorialSeq.Seq_3500_Guide_CustomTeam);

    /// <summary>The player is to leave.</summary>
    public static bool isLeaving => TutorialProgress.Equal(TutorialSeq.Seq_3600_Guide_CustomTeam);

    /// <summary>The place that comes next: the first, and then the third. The one between them belongs to the player's first friend.</summary>
    public static int NextPlace(int memberCount) => memberCount < 2 ? 0 : 2;

    /// <summary>Until the lessons are over the exit works only when it is its turn, and the other buttons not at all.</summary>
    public async Flow Initialize(UIAnimator exitButton, params UIAnimator[] others)
    {
        await m_hands.Load();
        m_hands.HoldBack(exitButton, TutorialSeq.Seq_3600_Guide_CustomTeam, others);
    }

    /// <summary>Points at something to take and drag.</summary>
    public void ShowDrag(Transform from, Transform to) => m_hands.ShowDrag(from, to);

    /// <summary>Points at something to tap, or where to let go.</summary>
    public void ShowTap(Transform at) => m_hands.ShowTap(at);
}
