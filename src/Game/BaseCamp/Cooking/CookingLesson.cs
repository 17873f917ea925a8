namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampUIManager;
using static Kelvo.BaseCamp.CampStaff;

/// <summary>The first lesson in filling a pot: five ingredients, one after the other, each to its place. Nothing else moves.</summary>
internal sealed class CookingLesson(IngredientHands hands)
{
    private const int NO_PLACE = -1;

    public enum TutorialSetItemSeq
    {
        None, DragLeftTop, SetLeftTop, DragRightTop, SetRightTop, DragLeftUnder, SetLeftUnder, DragCenterUnder, SetCenterUnder,
        DragRightUnder, SetRightUnder, SetFinish,
    }

    /// <param name="item">The one that can be moved.</param>
    /// <param name="place">Where it has to be dropped.</param>
    private readonly record struct Lesson(Ingredient item, GuideFocusType marker, int place = NO_PLACE);

    private static readonly Lesson[] s_lessons =
    [
        new(Ingredient.Invalid, GuideFocusType.CookingItemDrag_Red),
        new(Ingredient.RedCommon, GuideFocusType.CookingItemDrag_Red), new(Ingredient.RedCommon, GuideFocusType.CookingItemSet_1, 0),
        new(Ingredient.RedCommon, GuideFocusType.CookingItemDrag_Red), new(Ingredient.RedCommon, GuideFocusType.CookingItemSet_2, 1),
        new(Ingredient.BlueCommon, GuideFocusType.CookingItemDrag_Blue), new(Ingredient.BlueCommon, GuideFocusType.CookingItemSet_3, 2),
        new(Ingredient.BlueCommon, GuideFocusType.CookingItemDrag_Blue), new(Ingredient.BlueCommon, GuideFocusType.CookingItemSet_4, 3),
        new(Ingredient.YellowCommon, GuideFocusType.CookingItemDrag_Yellow), new(Ingredient.YellowCommon, GuideFocusType.CookingItemSet_5, 4),
    ];

    private TutorialSetItemSeq m_tutorialSetItemSeq;

    private static bool isOn => TutorialProgress.Equal(TutorialSeq.Seq_2300_Guide_BaseCamp);
    private Lesson now => s_lessons[m_tutorialSetItemSeq < TutorialSetItemSeq.SetFinish ? (int)m_tutorialSetItemSeq : 0];

    /// <summary>The icon has been lifted, or is to be dropped.</summary>
    private bool isAtDrag => now is { place: NO_PLACE, item: not Ingredient.Invalid };

    public void OnStartDrag()
    {
        if (isOn && isAtDrag)
            ChangeTutorialSetItemSeq(true);
    }

    public void OnPlaced()
    {
        if (isOn)
            ChangeTutorialSetItemSeq(true);
    }

    /// <summary>The icon is back where it was: so is the lesson.</summary>
    public void OnResetDefaultPos()
    {
        if (isOn && now.place != NO_PLACE)
            ChangeTutorialSetItemSeq(false);
    }

    public void ChangeTutorialSetItemSeq(bool isNext)
    {
        m_tutorialSetItemSeq += isNext ? 1 : -1;
        if (m_tutorialSetItemSeq == TutorialSetItemSeq.SetFinish)
        {
            hands.SetPossibleDragItem(false);
            TutorialProgress.Progress();
            ui.Run(ui.StartTutorial());
            return;
        }
        hands.SetPossibleDragItem(now.item, isRight: true);
        // Two steps for each place: lift, and drop.
        ui.ShowTutorialGuideMarker(now.marker, ((int)m_tutorialSetItemSeq - 1) / 2);
    }

    public void ProgressTutorialSetItemSeq(bool isNext)
    {
        if (isOn)
            m_tutorialSetItemSeq += isNext ? 1 : -1;
    }

    public bool CheckSetPotItem(BaseCampPotItem slot) => now.place == slot.Index;
}
