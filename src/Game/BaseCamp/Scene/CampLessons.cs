namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampUIManager;
using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.UI.UIAnimator.ButtonInterrupt;
using HudButton = Kelvo.UI.CommonUIManager.ButtonUIType;

/// <summary>
/// The share of the camp in the first lessons: which buttons answer at which step, what a marker points at, and what is said.
/// The step itself is kept by <see cref="TutorialProgress"/>; whatever completes one asks for the next here.
/// </summary>
internal sealed class CampLessons(BaseCampUIManager ui, GeneralDialog question, GeneralDialog ticketCheck)
{
    private const int MARKER_ORDER = 99;

    private static readonly HudButton[] s_silentHudButtons =
    [
        HudButton.TeamMember1, HudButton.TeamMember3, HudButton.Library, HudButton.Achievement, HudButton.Option, HudButton.GiftTicket, HudButton.Battery,
    ];

    private readonly GuideHands m_hands = new();

    private static BaseCampCookingMenu menu => kitchen.cookingMenu;

    public Flow Load() => m_hands.Load();

    /// <summary>Has each button answer only at its own steps.</summary>
    public void InitializeTutorial()
    {
        hud.InitializeTutorial(HudButton.TeamMember2, LeadingOn(TutorialSeq.Seq_0700_Guide_BaseCamp));
        hud.InitializeTutorial(HudButton.MainScene, LeadingOn(TutorialSeq.Seq_1300_Guide_BaseCamp, TutorialSeq.Seq_3700_Guide_BaseCamp));
        hud.InitializeTutorial(HudButton.CustomTeam, LeadingOn(TutorialSeq.Seq_3400_Guide_BaseCamp));
        menu.InitializeTutorial(At(TutorialSeq.Seq_3630_Guide_BaseCamp), isSeqFinish: false);

        var never = At();
        foreach (var button in s_silentHudButtons)
            hud.InitializeTutorial(button, never);
        goods.InitializeTutorial(never);
        menu.InitializeTutorial(never, isSeqFinish: true);
        question.SetupButtonInterrupt(At(TutorialSeq.Seq_2500_Guide_BaseCamp, TutorialSeq.Seq_3650_Guide_BaseCamp), never, never);
        ticketCheck.SetupButtonInterrupt(At(TutorialSeq.Seq_2900_Guide_BaseCamp), never, never);
        TellButtons();
    }

    private static UseData At(params TutorialSeq[] steps)
    {
        var data = new UseData();
        foreach (var step in steps.Append(TutorialSeq.Finish))
            data.seqDataDictionary[step] = new(isForce: false);
        return data;
    }

    /// <summary>A tap on such a button ends the step.</summary>
    private static UseData LeadingOn(params TutorialSeq[] steps)
    {
        var data = At(steps);
        data.isAutoDeactive = data.isAutoProgress = true;
        return data;
    }

    private void TellButtons()
    {
        ui.uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
        hud.ChangeButtonInterruptBroadcast();
    }

    // ---- What a step shows

    /// <summary>The story before the first stone and before the first expedition.</summary>
    public async Flow ShowStory()
    {
        switch (TutorialProgress.GetNow())
        {
            case TutorialSeq.Seq_0500_Story_BaseCamp:
                await TextWindow.Tell([DataPath.STORY_OP_SCENE_0600]);
                TutorialProgress.Progress();
                break;
            case TutorialSeq.Seq_1100_Story_BaseCamp:
                TutorialProgress.Progress();
                await TextWindow.Tell([DataPath.STORY_OP_SCENE_0800]);
                TutorialProgress.Progress();
                break;
        }
    }

    public Flow StartTutorial() => TutorialProgress.GetNow() switch
    {
        TutorialSeq.Seq_0500_Story_BaseCamp or TutorialSeq.Seq_1100_Story_BaseCamp or TutorialSeq.Seq_1200_Story_BaseCamp => GoOn(),
        TutorialSeq.Seq_0600_Dialog_BaseCamp => Say(texts.TutorialSetStone),
        TutorialSeq.Seq_0700_Guide_BaseCamp => Point(GuideFocusType.CustomMonster),
        TutorialSeq.Seq_1300_Guide_BaseCamp or TutorialSeq.Seq_3700_Guide_BaseCamp => Point(GuideFocusType.WorldMap),
        TutorialSeq.Seq_2000_Dialog_BaseCamp => Cook(texts.TutorialLetsCooking),
        TutorialSeq.Seq_2100_Guide_BaseCamp or TutorialSeq.Seq_2700_Guide_BaseCamp or TutorialSeq.Seq_3000_Guide_BaseCamp or
            TutorialSeq.Seq_3620_Guide_BaseCamp => Point(GuideFocusType.Stove),
        TutorialSeq.Seq_2200_Howto_BaseCcamp => Explain(HowToType.Cook),
        TutorialSeq.Seq_2300_Guide_BaseCamp => Do(static () => menu.ChangeTutorialSetItemSeq(true)),
        TutorialSeq.Seq_2400_Guide_BaseCamp or TutorialSeq.Seq_3645_Guide_BaseCamp => Point(GuideFocusType.StartCooking),
        TutorialSeq.Seq_2500_Guide_BaseCamp or TutorialSeq.Seq_3650_Guide_BaseCamp => Point(GuideFocusType.YesButton),
        TutorialSeq.Seq_2600_Howto_BaseCamp => Explain(HowToType.CookFinish),
        TutorialSeq.Seq_2800_Dialog_BaseCamp => Say(texts.TutorialShortCutCooking),
        TutorialSeq.Seq_2900_Guide_BaseCamp => Point(GuideFocusType.GiftTicketYesButton),
        TutorialSeq.Seq_3100_Dialog_BaseCamp => Say(texts.TutorialCongratulations),
        TutorialSeq.Seq_3200_Guide_BaseCamp => Point(GuideFocusType.VisitGlimble),
        TutorialSeq.Seq_3300_Dialog_BaseCamp => Say(texts.TutorialAddTeam, hidesMarker: true),
        TutorialSeq.Seq_3400_Guide_BaseCamp => Point(GuideFocusType.CustomTeam),
        TutorialSeq.Seq_3610_Dialog_BaseCamp => Cook(texts.EmptyCookingPot),
        TutorialSeq.Seq_3630_Guide_BaseCamp => Point(GuideFocusType.AutoSet, static () => menu.SetPossibleDragItem(false)),
        TutorialSeq.Seq_3640_Dialog_BaseCamp => Say(texts.AutoSet),
        TutorialSeq.Seq_3660_Dialog_BaseCamp => Say(texts.RepeatCooking),
        _ => Do(static () => { }), // belongs to another place
    };

    private async Flow GoOn()
    {
        TutorialProgress.Progress();
        await StartTutorial();
    }

    /// <summary>What a whole meal takes and the player has not found is a present: nobody can leave this lesson to look for more.</summary>
    private Flow Cook(string text)
    {
        var (larder, perPlace) = (camp.ItemStorage, camp.CookVolumeDataSet.GetVolume(0).itemNum);
        foreach (var (item, places) in new[] { (Ingredient.RedCommon, 2), (Ingredient.BlueCommon, 2), (Ingredient.YellowCommon, 1) })
            if (places * perPlace - larder.GetNum(item) is > 0 and var missing)
                larder.UpdateNum(item, (short)missing);
        return Say(text);
    }

    private async Flow Explain(HowToType type)
    {
        await ui.ShowTutorialHowtoDialog(type);
        await GoOn();
    }

    private async Flow Say(string text, bool hidesMarker = false)
    {
        if (hidesMarker)
            SetActiveGuideMarker(false);
        await ui.ShowOneButtonDialog(text, texts.CloseText, () => ui.Run(GoOn()), isCancelTapBackground: false);
    }

    private async Flow Point(GuideFocusType type, Action? before = null)
    {
        before?.Invoke();
        ShowTutorialGuideMarker(type);
    }

    private static async Flow Do(Action action) => action();

    // ---- Markers

    public void SetActiveGuideMarker(bool isActive) => m_hands.tap.SetActive(isActive);

    public void ShowTutorialGuideMarker(GuideFocusType type, int potPlace = 0)
    {
        TellButtons();
        var (anchors, isDrag) = (menu.tutorialParam, type is GuideFocusType.CookingItemDrag_Red or GuideFocusType.CookingItemDrag_Blue or GuideFocusType.CookingItemDrag_Yellow);
        var (marker, order) = (isDrag ? m_hands.drag : m_hands.tap, MARKER_ORDER);
        switch (type)
        {
            case GuideFocusType.CustomMonster: hud.SetTarget(marker, HudButton.TeamMember2); break;
            case GuideFocusType.CustomTeam: hud.SetTarget(marker, HudButton.CustomTeam); break;
            case GuideFocusType.WorldMap: hud.SetTarget(marker, HudButton.MainScene); break;
            case GuideFocusType.Stove: marker.SetTarget(ui.stoveGuideMarker); break;
            case GuideFocusType.CookingItemDrag_Red: marker.SetTarget(anchors.cookingItemGuideMarker_Red, anchors.slots[potPlace]); break;
            case GuideFocusType.CookingItemDrag_Blue: marker.SetTarget(anchors.cookingItemGuideMarker_Blue, anchors.slots[potPlace]); break;
            case GuideFocusType.CookingItemDrag_Yellow: marker.SetTarget(anchors.cookingItemGuideMarker_Yellow, anchors.slots[potPlace]); break;
            case >= GuideFocusType.CookingItemSet_1 and <= GuideFocusType.CookingItemSet_5:
                marker.SetTarget(anchors.slots[type - GuideFocusType.CookingItemSet_1]);
                break;
            case GuideFocusType.StartCooking: marker.SetTarget(anchors.startCookingGuideMarker); break;
            case GuideFocusType.AutoSet: marker.SetTarget(anchors.autoSetGuideMarker); break;
            case GuideFocusType.VisitGlimble: field.SetTarget(marker, anchors.visitGlimbleGuideMarker); break;
            case GuideFocusType.YesButton or GuideFocusType.GiftTicketYesButton:
                (var target, order) = (type == GuideFocusType.YesButton ? question : ticketCheck).GetGuideTarget(isLeft: true);
                marker.SetTarget(target);
                break;
        }
        m_hands.tap.SetSortingOrder(order);
        m_hands.drag.SetSortingOrder(order);
        m_hands.tap.SetActive(!isDrag);
        m_hands.drag.SetActive(isDrag);
    }
}
