namespace Kelvo.Worldmap;

using static Kelvo.Worldmap.MapStaff;

/// <summary>
/// The root of the map: gathers what the scene works with, starts its other managers one after the other, gives the player
/// control, and sends the team to its battle.
/// </summary>
public sealed class WorldMapManager : SingletonMonoBehaviourBase<WorldMapManager>
{
    private const int GIFT_TICKETS = 100;

    /// <summary>What the scene is about; the same numbers as the layers of its buttons.</summary>
    public enum EnabledStateType
    {
        /// <summary>The player looks around.</summary>
        Default,

        /// <summary>A stage is being chosen.</summary>
        Stage,

        /// <summary>The map shows what has changed.</summary>
        Treasure,

        Ending, Length,
    }

    public SaveData SaveData => save;
    public CharacterStorage CharacterStorage => SaveData.characterStorage;
    public SavedTeam FormationData => SaveData.battleData.selectFormationData;

    public FormationDataSet FormationDataSet => hub.formationDataSet;

    /// <summary>The team as it was when the scene started.</summary>
    public TeamMember[] MemberDatas { get; private set; } = [];

    public GlimbleDataManager GlimbleDataManager => hub.glimbleDataManager;
    public StageSettingDataSet StageSettingDataSet { get; private set; }
    public DungeonDataSet DungeonDataSet { get; private set; }
    public StageItemDropWeightDataSet StageItemDropWeightDataSet { get; private set; }

    /// <summary>Holds the battle that was fought last, and takes the next one.</summary>
    public BattleInput BattleData => hub.battleData;

    public ItemStorage ItemStorage => SaveData.itemStorage;
    public ItemDataSet ItemDataSet => hub.itemDataSet;
    public SavedMisc Misc => SaveData.misc;
    public MiscData MiscData => hub.miscData;
    public SavedGoods Goods => SaveData.goods;
    public GoodsDataSet GoodsDataSet => hub.goodsDataSet;
    public GoodsTreasureDataSet GoodsTreasureDataSet => hub.goodsTreasureDataSet;
    public FlagWork FlagWork => SaveData.flagWork;
    public AchievementDataSet AchievementDataSet => hub.achievementDataSet;
    public VisitCharacter VisitCharacter => SaveData.visitCharacter;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var start = Controls.Hold(this, Held.None);
        await SetupSaveData();
        await Initialize();
    }

    private async Flow SetupSaveData()
    {
        await Step.nextFrame;
        MemberDatas = [.. FormationData.memberDatas];
        hub.stageLayerData.OpenMissed(FlagWork);
        hub.exitSceneGameData.Push(ScenePath.WORLDMAP_WORLDMAP);
    }

    private async Flow Initialize()
    {
        var stages = new Asset<StageSettingDataSet>("datas_stage/StageSettingDataSet");
        var drops = new Asset<StageItemDropWeightDataSet>("datas_stage/StageItemDropWeightDataSet");
        var dungeons = new Asset<DungeonDataSet>("datas_stage/DungeonDataSet");
        await Step.All(stages.Prepare(), drops.Prepare(), dungeons.Prepare());
        (StageSettingDataSet, StageItemDropWeightDataSet, DungeonDataSet) = (stages.Load(), drops.Load(), dungeons.Load());
        using var hold = Controls.Hold(this);
        await InitializeManager();

        SoundManager.instance.PlayBGM(EventID.Play_BGM_Stage_Select);
        await ui.ShowWorldMapUI();

        if (FlagWork.GetWork(MiscData.worldMapHowTo.ExtraStageWork) == GameProgressDefine.ALL_CLEAR_VALUE)
            await ui.ShowTutorialHowtoDialog(HowToType.AddStageLevel);
        if (TutorialProgress.IsFinished() && !FlagWork.CheckFlag(Flag.BugFix_GiftTicket_1807))
            await GiveTickets();
        if (await ui.ShowBackupDialog())
            return; // what the map allows would go along into the next scene

        ui.UIAnimatorManager.BeginAt((int)WorldMapUIManager.UILayer.Default, points.GetNextDungeonPoint().pin);
        ChangeEnabled(EnabledStateType.Default);
        ui.ActivateWithBroadcast(WorldMapUIManager.UILayer.Default);
        hud.ActivateWithBroadcast();
        GameQuitManager.instance.isActive = true;
    }

    private static async Flow InitializeManager()
    {
        texts.Initialize();
        await ui.Initialize();
        await Step.All(points.Initialize(), WorldMapStageManager.instance.Initialize());
    }

    /// <summary>Once for each player: the save that follows keeps it from being given again.</summary>
    private async Flow GiveTickets()
    {
        var text = Words.Option_TicketsForPatience.With(GIFT_TICKETS, 3);
        await ui.ShowOneButtonDialog(text, texts.CloseText, null, isCancelTapBackground: false);
        Misc.UpdateFsGiftTicket(GIFT_TICKETS);
        FlagWork.SetFlag(Flag.BugFix_GiftTicket_1807);
        await SaveData.SaveCoroutine(isForce: false);
    }

    public void ChangeEnabled(EnabledStateType stateType)
    {
        if (stateType is >= EnabledStateType.Default and < EnabledStateType.Length)
            ui.ActivateWithBroadcast((WorldMapUIManager.UILayer)stateType);
        field.ChangeEnabledManager(stateType == EnabledStateType.Default);
        ui.ChangeEnabledManager(stateType == EnabledStateType.Default);
        points.ChangeEnabledManager(stateType == EnabledStateType.Treasure);
    }

    /// <summary>The screen has to be covered already; the battle uncovers it.</summary>
    /// <param name="stageNum">How many stages the dungeon has.</param>
    /// <param name="challengeStage">The one that was chosen, from 0.</param>
    /// <param name="challengeLocalID">Which look of the stage it is.</param>
    /// <param name="extraKey">Under what its best result is kept; -1 keeps none.</param>
    public void StartBattle(StageSettingData stageSettingData, DungeonDataSet dungeonDataSet, WorkObject workObject, int stageNum,
        int challengeStage, int challengeLocalID, int plusStageLevel, int extraKey)
    {
        var isTutorial = !TutorialProgress.IsFinished();
        BattleData.Initialize(new BattleInput.Description
        {
            stageSettingData = stageSettingData,
            stagePlusLevel = plusStageLevel,
            dungeonData = dungeonDataSet.GetData((int)stageSettingData.dungeonID),
            stageProgressWork = workObject.progress,
            stageNum = stageNum,
            challengeDungeon = stageSettingData.dungeonID,
            challengeStage = challengeStage,
            prevLocalID = challengeLocalID,
            dungeonHighScoreKey = extraKey,
            challengeStageCount = SaveData.battleData.aroundCount,
            isTips = !isTutorial,
            option = isTutorial ? BattleInput.Option.NotDead : BattleInput.Option.None,
        });
        scenes.Next(Battle.Scene.GetScenePath(Battle.Scene.SceneType.Normal));
    }
}
