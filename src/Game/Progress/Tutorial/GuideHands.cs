namespace Kelvo.Tutorial;

/// <summary>The two markers of a lesson: one shows where to tap, the other what to drag. At most one is seen.</summary>
public sealed class GuideHands
{
    private const int ORDER = GeneralDialog.DEFAULT_SORT_ORDER - 1;

    public TutorialGuideMarker tap { get; private set; } = null!;
    public TutorialGuideMarker drag { get; private set; } = null!;

    public async Flow Load()
    {
        await GuideMarkers.LoadBundleTutorial();
        var (tapping, dragging) = (GuideMarkers.CreateGuideMarkerAsync(), GuideMarkers.CreateGuideMarkerDragAsync());
        await Step.Until(() => tapping.isDone && dragging.isDone);
        (tap, drag) = (tapping.marker, dragging.marker);
        Hide();
    }

    public void ShowTap(Transform? at) => Show(tap, at);
    public void ShowDrag(Transform from, Transform to) => Show(drag, from, to);

    private void Show(TutorialGuideMarker marker, Transform? target, Transform? destination = null)
    {
        Hide();
        marker.SetTarget(target, destination);
        marker.SetSortingOrder(ORDER);
        marker.SetActive(true);
    }

    public void Hide()
    {
        tap.SetActive(false);
        drag.SetActive(false);
    }

    /// <summary>Until the lessons are over the way out works only in its own step, which then is done, and the other buttons not at all.</summary>
    public void HoldBack(UIAnimator exit, TutorialSeq step, IEnumerable<UIAnimator> others)
    {
        exit.SetupButtonInterrupt(new()
        {
            seqDataDictionary = { [step] = new(isForce: false), [TutorialSeq.Finish] = new(isForce: false) },
            guideMarker = tap,
            isAutoDeactive = true,
            isAutoProgress = true,
        });
        foreach (var button in others)
            button.SetupButtonInterrupt(new() { seqDataDictionary = { [TutorialSeq.Finish] = new(isForce: false) } });
    }
}
