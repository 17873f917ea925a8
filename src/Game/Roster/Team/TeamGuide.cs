namespace Kelvo.CustomTeam;

using System.Numerics;
using Engine;
using Kelvo.Save.WorkSeq;
using Kelvo.Tutorial;
using Kelvo.UI;
using TouchType = Kelvo.UI.UIAnimator.TouchType;

/// <summary>Shows the player how a team is made: two friends go to the free places, one after the other, and then it's back to the camp.</summary>
public sealed class TeamGuide : Component
{
    private const int MARKER_ORDER = 99;

    [Authored] private Transform m_dragGuideMarker = null!;

    private TutorialGuideMarker? m_tapMarker;
    private TutorialGuideMarker? m_dragMarker;

    /// <summary>The player is to fill the team.</summary>
    public static bool isFilling => TutorialProgress.Equal(TutorialSeq.Seq_3500_Guide_CustomTeam);

    /// <summary>The player is to leave.</summary>
    public static bool isLeaving => TutorialProgress.Equal(TutorialSeq.Seq_3600_Guide_CustomTeam);

    /// <summary>The place that comes next: the first, and then the third. The one between them belongs to the player's first friend.</summary>
    public static int NextPlace(int memberCount) => memberCount < 2 ? 0 : 2;

    /// <summary>Until the lessons are over the exit works only when it is its turn, and the other buttons not at all.</summary>
    public IEnumerator<Step?> Initialize(UIAnimator exitButton, params UIAnimator[] others)
    {
        yield return Step.Run(Util.LoadBundleTutorial());
        var (tap, drag) = (Util.CreateGuideMarkerAsync(), Util.CreateGuideMarkerDragAsync());
        yield return Step.Until(() => tap.isDone && drag.isDone);
        (m_tapMarker, m_dragMarker) = (tap.marker!, drag.marker!);
        m_tapMarker.SetSortingOrder(MARKER_ORDER);
        m_dragMarker.SetSortingOrder(MARKER_ORDER);
        Hide();

        var exit = new UIAnimator.ButtonInterrupt.UseData { guideMarker = m_tapMarker, isAutoDeactive = true, isAutoProgress = true };
        exit.seqDataDictionary.Add(TutorialSeq.Seq_3600_Guide_CustomTeam, new(isForce: false));
        exit.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
        exitButton.SetupButtonInterrupt(exit);
        foreach (var button in others)
        {
            var later = new UIAnimator.ButtonInterrupt.UseData { touchType = TouchType.Release };
            later.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
            button.SetupButtonInterrupt(later);
        }
    }

    /// <summary>Points at something to take and drag.</summary>
    public void ShowDrag(Transform from, Transform to)
    {
        Hide();
        var way = to.position - from.position;
        m_dragGuideMarker.position = from.position;
        m_dragGuideMarker.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        m_dragMarker?.SetTarget(m_dragGuideMarker);
        m_dragMarker?.SetActive(true);
    }

    /// <summary>Points at something to tap, or where to let go.</summary>
    public void ShowTap(Transform at)
    {
        Hide();
        m_tapMarker?.SetTarget(at);
        m_tapMarker?.SetActive(true);
    }

    private void Hide()
    {
        m_tapMarker?.SetActive(false);
        m_dragMarker?.SetActive(false);
    }
}
