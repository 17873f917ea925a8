namespace Kelvo.Worldmap;

using static Kelvo.UI.CommonUIManager;
using static Kelvo.Worldmap.MapStaff;
using UseData = Kelvo.UI.UIAnimator.ButtonInterrupt.UseData;

/// <summary>The lessons of the map: shows what to touch next and keeps the HUD's other buttons quiet.</summary>
internal sealed class WorldMapTutorial
{
    private const int MARKER_SORT_ORDER = 99;
    private const int GIFT_TICKETS = 100;

    private static readonly ButtonUIType[] s_buttonsAfterTutorial =
    [
        ButtonUIType.CustomTeam, ButtonUIType.TeamMember1, ButtonUIType.TeamMember2, ButtonUIType.TeamMember3,
        ButtonUIType.Library, ButtonUIType.Achievement, ButtonUIType.Option, ButtonUIType.Battery,
    ];

    private readonly WorldMapUIManager m_ui;
    private readonly TutorialGuideMarker m_marker;
    private readonly Transform m_dungeon;
    private readonly Transform m_stage;

    private enum GuideFocusType { Dungeon, Stage, BaseCamp, Shop }

    public WorldMapTutorial(WorldMapUIManager ui, TutorialGuideMarker marker, Transform dungeon, Transform stage)
    {
        (m_ui, m_marker, m_dungeon, m_stage) = (ui, marker, dungeon, stage);
        marker.SetActive(false);
        hud.InitializeTutorial(ButtonUIType.MainScene, AnswerAt(isGuided: true, TutorialSeq.Seq_1900_Guide_Worldmap));
        hud.InitializeTutorial(ButtonUIType.GiftTicket, AnswerAt(isGuided: true, TutorialSeq.Seq_4300_Guide_Worldmap));
        var later = AnswerAt(isGuided: false);
        foreach (var button in s_buttonsAfterTutorial)
            hud.InitializeTutorial(button, later);
        TellButtons();
    }

    /// <summary>A button that answers in one lesson, which it ends, and after the last one.</summary>
    private static UseData AnswerAt(bool isGuided, TutorialSeq? lesson = null)
    {
        var data = new UseData { isAutoDeactive = isGuided, isAutoProgress = isGuided };
        if (lesson is { } step)
            data.seqDataDictionary[step] = new(isForce: false);
        data.seqDataDictionary[TutorialSeq.Finish] = new(isForce: false);
        return data;
    }

    /// <summary>Goes on from the present lesson, up to one that waits for the player.</summary>
    public async Flow Start()
    {
        switch (TutorialProgress.GetNow())
        {
            case TutorialSeq.Seq_1400_Howto_Worldmap:
                await m_ui.ShowTutorialHowtoDialog(HowToType.SearchIsland);
                await GoOn();
                break;
            case TutorialSeq.Seq_3800_Howto_Worldmap:
                await m_ui.ShowTutorialHowtoDialog(HowToType.TeamPowerAndEnemyPower);
                await GoOn();
                break;
            case TutorialSeq.Seq_1800_Story_Worldmap or TutorialSeq.Seq_4200_Story_Worldmap:
                await GoOn();
                break;
            case TutorialSeq.Seq_1500_Guide_Worldmap or TutorialSeq.Seq_3900_Guide_Worldmap:
                ShowTutorialGuideMarker(GuideFocusType.Dungeon);
                break;
            case TutorialSeq.Seq_1600_Guide_Worldmap or TutorialSeq.Seq_4000_Guide_Worldmap:
                ShowTutorialGuideMarker(GuideFocusType.Stage);
                break;
            case TutorialSeq.Seq_1900_Guide_Worldmap:
                ShowTutorialGuideMarker(GuideFocusType.BaseCamp);
                break;
            case TutorialSeq.Seq_4300_Guide_Worldmap:
                ShowTutorialGuideMarker(GuideFocusType.Shop);
                break;
            case TutorialSeq.Seq_4800_Dialog_Worldmap:
                await Finish();
                break;
        }
    }

    private Flow GoOn()
    {
        TutorialProgress.Progress();
        return Start();
    }

    private async Flow Finish()
    {
        await m_ui.ShowOneButtonDialog(texts.FinishTutorialText, texts.CloseText, null, isCancelTapBackground: false);
        var gift = Words.Option_TicketsForTheStart.With(GIFT_TICKETS, 3);
        await m_ui.ShowOneButtonDialog(gift, texts.CloseText, null, isCancelTapBackground: false);
        map.Misc.UpdateFsGiftTicket(GIFT_TICKETS);
        await TutorialProgress.ProgressAndSaveCoroutine();
        TellButtons();
    }

    private void TellButtons()
    {
        m_ui.UIAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
        hud.ChangeButtonInterruptBroadcast();
    }

    private void ShowTutorialGuideMarker(GuideFocusType focus)
    {
        TellButtons();
        switch (focus)
        {
            case GuideFocusType.Dungeon: m_marker.SetTarget(m_dungeon); break;
            case GuideFocusType.Stage: m_marker.SetTarget(m_stage); break;
            case GuideFocusType.BaseCamp: hud.SetTarget(m_marker, ButtonUIType.MainScene); break;
            case GuideFocusType.Shop: hud.SetTarget(m_marker, ButtonUIType.GiftTicket); break;
        }
        m_marker.SetSortingOrder(MARKER_SORT_ORDER);
        m_marker.SetActive(true);
    }

    public void SetActiveGuideMarker(bool isActive) => m_marker.SetActive(isActive);
}
