namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>
/// The root of the camp: brings up everything else, then hands over to the player. All parts of the camp reach the save and the
/// tables through it, from one frame after the scene has come.
/// </summary>
public sealed class BaseCampManager : SingletonMonoBehaviourBase<BaseCampManager>
{
    public SaveData SaveData => save;
    public CharacterStorage CharacterStorage => SaveData.characterStorage;
    public SavedTeam FormationData => SaveData.battleData.selectFormationData;

    public FormationDataSet FormationDataSet => hub.formationDataSet;

    /// <summary>The team as it was when the scene began.</summary>
    public TeamMember[] MemberDatas { get; private set; } = [];

    public PotentialStorage PotentialStorage => SaveData.potentialStorage;
    public FlagWork FlagWork => SaveData.flagWork;
    public ItemStorage ItemStorage => SaveData.itemStorage;
    public VisitCharacter VisitCharacter => SaveData.visitCharacter;
    public SavedMisc Misc => SaveData.misc;
    public SavedGoods Goods => SaveData.goods;
    public BattleInput BattleData => hub.battleData;
    public GlimbleDataManager GlimbleDataManager => hub.glimbleDataManager;
    public GlimbleObjectFactory GlimbleObjectFactory { get; } = new();
    public PotentialCalculator PotentialCalculator => hub.potentialCalculator;
    public ItemDataSet ItemDataSet => hub.itemDataSet;
    public PotentialDataManager PotentialDataManager => hub.potentialDataManager;
    public MiscData MiscData => hub.miscData;
    public GoodsDataSet GoodsDataSet => hub.goodsDataSet;
    public GoodsTreasureDataSet GoodsTreasureDataSet => hub.goodsTreasureDataSet;
    public AchievementDataSet AchievementDataSet => hub.achievementDataSet;
    public CookRecipeDataSet CookRecipeDataSet => hub.cookRecipeDataSet;
    public CookRarityDataSet CookRarityDataSet => hub.cookRarityDataSet;
    public CookVolumeDataSet CookVolumeDataSet => hub.cookVolumeDataSet;
    public GroupDataSet GroupDataSet { get; private set; }
    public PersonalityDataSet PersonalityDataSet { get; private set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (isInstance)
            Run(Begin());
    }

    private async Flow Begin()
    {
        using var start = Controls.Hold(this, Held.None);
        await SetupSaveData();
        await Initialize();
    }

    private async Flow SetupSaveData()
    {
        await Step.nextFrame;
        MemberDatas = [.. FormationData.memberDatas];
        GlimbleObjectFactory.Initialize(GlimbleDataManager);
        GroupDataSet = new Asset<GroupDataSet>("datas_basecamp/GroupDataSet").Load();
        PersonalityDataSet = new Asset<PersonalityDataSet>("datas_basecamp/PersonalityDataSet").Load();

        SoundManager.instance.PlayBGM(EventID.Play_BGM_BASE);
        hub.exitSceneGameData.Push(ScenePath.BASECAMP_BASECAMP);
    }

    private async Flow Initialize()
    {
        SceneObject.Copy(new Asset<Template>("resident/Canvas_screen_basecamp").Load());
        using var hold = Controls.Hold(this);
        goods.ChangeColliderEnabled(false);

        await InitializeManager();
        await ui.ShowBaseCampUI();

        if (FlagWork.GetWork(Work.Dungeon00_00) > MiscData.baseCampHowTo.TimeVisitStageNum)
            await ui.ShowTutorialHowtoDialog(HowToType.VisitGlimble);
        if (SaveData.cook.IsOpenVolume(MiscData.baseCampHowTo.CookingRateNum))
            await ui.ShowTutorialHowtoDialog(HowToType.NeedItemRatio);
        await Alone(pots.PlayStateAnimation());

        ui.ActivateWithBroadcast(CampLayer.Default);
        hud.ActivateWithBroadcast();
        ui.TryShowRavokDialog();
        GameQuitManager.instance.isActive = true;
    }

    private async Flow InitializeManager()
    {
        texts.Initialize();
        TapBackgroundManager.instance.Initialize();
        await ui.Initialize();
        await Step.All(
            goods.Initialize(),
            kitchen.Initialize(),
            Alone(pots.Initialize()),
            field.Initialize());
    }

    /// <summary>A part that fails must not keep the player out of the camp.</summary>
    private static async Flow Alone(Flow steps)
    {
        if (await Step.Try(steps) is { } error)
            Log.Error(error, "A part of the camp is missing");
    }
}
