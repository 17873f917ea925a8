namespace Kelvo.CustomMonster;

using Engine;
using Kelvo.Save.WorkSeq;
using Kelvo.Tutorial;
using Kelvo.UI;
using TouchType = Kelvo.UI.UIAnimator.TouchType;

/// <summary>Shows the player how a creature gets its first stone, and then the way out.</summary>
public sealed class StoneGuide : Component
{
    private const int MARKER_ORDER = 99;

    [Authored] private Transform m_dragGuideMarker = null!;
    [Authored] private Transform m_dragingGuideMarker = null!;
    [Authored] private Transform m_exitGuideMarker = null!;

    private TutorialGuideMarker? m_tapMarker;
    private TutorialGuideMarker? m_dragMarker;

    public enum GuideFocusType { StartDrag, Draging, Exit }

    /// <summary>The player is to put a stone on the board.</summary>
    public static bool isSetting => TutorialProgress.Equal(TutorialSeq.Seq_0900_Guide_CustomMonster);

    /// <summary>Until the lessons are over the exit works only when it is its turn, and the other buttons not at all.</summary>
    public IEnumerator<Step?> Initialize(UIAnimator exitButton, IEnumerable<UIAnimator> others)
    {
        yield return Step.Run(Util.LoadBundleTutorial());
        var (tap, drag) = (Util.CreateGuideMarkerAsync(), Util.CreateGuideMarkerDragAsync());
        yield return Step.Until(() => tap.isDone && drag.isDone);
        (m_tapMarker, m_dragMarker) = (tap.marker!, drag.marker!);
        m_tapMarker.SetActive(false);
        m_dragMarker.SetActive(false);

        var exit = new UIAnimator.ButtonInterrupt.UseData { guideMarker = m_tapMarker, isAutoDeactive = true, isAutoProgress = true };
        exit.seqDataDictionary.Add(TutorialSeq.Seq_1000_Guide_CustomMonster, new(isForce: false));
        exit.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
        exitButton.SetupButtonInterrupt(exit);
        foreach (var button in others)
        {
            var later = new UIAnimator.ButtonInterrupt.UseData { touchType = TouchType.Release };
            later.seqDataDictionary.Add(TutorialSeq.Finish, new(isForce: false));
            button.SetupButtonInterrupt(later);
        }
    }

    /// <param name="place">One that takes the stone that is dragged; without it the whole board is pointed at.</param>
    public void Show(GuideFocusType focus, Component? place = null)
    {
        m_tapMarker?.SetTarget(focus == GuideFocusType.Exit ? m_exitGuideMarker : place?.transform ?? m_dragingGuideMarker);
        m_dragMarker?.SetTarget(m_dragGuideMarker);
        m_tapMarker?.SetSortingOrder(MARKER_ORDER);
        m_dragMarker?.SetSortingOrder(MARKER_ORDER);
        m_tapMarker?.SetActive(focus != GuideFocusType.StartDrag);
        m_dragMarker?.SetActive(focus == GuideFocusType.StartDrag);
    }
}
