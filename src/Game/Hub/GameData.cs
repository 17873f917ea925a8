namespace Kelvo.GameSystem;

/// <summary>
/// The hub of the running game: the tables that many screens share, the save, and the records through which one scene hands
/// its choices to the next. There is one, from the start of the program to its end.
/// </summary>
public sealed class GameData : SingletonMonoBehaviourBase<GameData>
{
    private readonly GoodsEffectCalculator m_goodsEffectCalculator = new();

    public bool isInitialize { get; private set; }

    public SaveData savedata { get; internal set; } = new();
    public BattleInput battleData { get; } = new();

    public MiscData miscData
    {
        get;
        internal set => field = Surroundings.misc = value;
    } = new();

    public ItemDataSet itemDataSet { get; internal set; } = new();
    public FormationDataSet formationDataSet { get; internal set; } = new();
    public TipsDataSet tipsDataSet { get; internal set; } = new();
    public StageLayerData stageLayerData { get; internal set; } = new();
    public SkillDataResourceSet skillDataResourceSet { get; internal set; } = new();
    public SkillDependDataSet skillDependDataSet { get; internal set; } = new();
    public VisitParameter visitParameter { get; internal set; } = new();
    public RecycleParameter recycleParameter { get; internal set; } = new();
    public GoodsDataSet goodsDataSet { get; internal set; } = new();
    public GoodsTreasureDataSet goodsTreasureDataSet { get; internal set; } = new();
    public CookRecipeDataSet cookRecipeDataSet { get; internal set; } = new();
    public CookRarityDataSet cookRarityDataSet { get; internal set; } = new();
    public CookVolumeDataSet cookVolumeDataSet { get; internal set; } = new();
    public AchievementDataSet achievementDataSet { get; internal set; } = new();

    public EffectDataSet effectDataSet
    {
        get;
        internal set => field = EffectDataSet.loaded = value;
    } = new();

    public GlimbleDataManager glimbleDataManager { get; internal set; } = new();
    public PotentialDataManager potentialDataManager { get; internal set; } = new();

    public GoodsEffectParameter goodsEffectParameter { get; } = new();
    public PotentialCalculator potentialCalculator => new(skillDataResourceSet, potentialDataManager.parameterRangeData);
    public Visit.Visit.Tables visitTables => new(visitParameter, glimbleDataManager, stageLayerData, goodsEffectParameter);

    public AchievementSaveAccessor achievementSaveAccessor { get; } = new();
    public DLCManager dlcManager { get; } = new();

    public CustomMonsterGameData customMonsterGameData { get; } = new();
    public SpecialTrainingGameData specialTrainingGameData { get; } = new();
    public FriendlyShopGameData friendlyShopGameData { get; } = new();
    public ExitSceneGameData exitSceneGameData { get; } = new();
    public IntroGameData introGameData { get; } = new();
    public TitleLogoController titleLogoController { get; } = new();
    public HowToManager howToManager { get; } = new();

    /// <summary>The language of the game, as the player's settings have it.</summary>
    public Language language
    {
        get => savedata.configData.language;
        set => savedata.configData.language = value;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!isInstance)
            return;
        Surroundings.misc = miscData;
        Surroundings.visitHourInterval = () => visitParameter.HourInterval;
        Surroundings.batteryBonus = () => goodsEffectParameter.batteryValue;
        Surroundings.countAchievement = achievementSaveAccessor.Increment;
        Surroundings.localTime = () => Engine.Time.localClock;
        Surroundings.tellFailure = SaveTrouble.Ask;
    }

    protected override void OnApplicationQuitting() => savedata.Finish();

    /// <summary>Loads the tables and starts the services that need them. A second call does nothing.</summary>
    public async Flow Initialize()
    {
        if (isInitialize)
            return;
        isInitialize = true;
        Scenes.Keep(sceneObject);

        await Step.All(
            new TableLoader("resident")
                .Add<ItemDataSet>("ItemDataSet", table => itemDataSet = table)
                .Add<MiscData>("MiscData", table => miscData = table)
                .Add<FormationDataSet>("FormationDataSet", table => formationDataSet = table)
                .Add<TipsDataSet>("TipsDataSet", table => tipsDataSet = table).Load(),
            new TableLoader("datas_stage").Add<StageLayerData>("StageLayerData", table => stageLayerData = table).Load(),
            new TableLoader("datas_skill")
                .Add<SkillDataResourceSet>("SkillDataResourcesSet", table => skillDataResourceSet = table)
                .Add<SkillDependDataSet>("SkillDependDataSet", table => skillDependDataSet = table).Load(),
            new TableLoader("datas_visit").Add<VisitParameter>("VisitParameter", table => visitParameter = table).Load(),
            new TableLoader("datas_recycle").Add<RecycleParameter>("RecycleParameter", table => recycleParameter = table).Load(),
            new TableLoader("datas_goods")
                .Add<GoodsDataSet>("GoodsDataSet", table => goodsDataSet = table)
                .Add<GoodsTreasureDataSet>("GoodsTreasureDataSet", table => goodsTreasureDataSet = table).Load(),
            new TableLoader("datas_cook")
                .Add<CookRecipeDataSet>("CookRecipeDataSet", table => cookRecipeDataSet = table)
                .Add<CookRarityDataSet>("CookRarityDataSet", table => cookRarityDataSet = table)
                .Add<CookVolumeDataSet>("CookVolumeDataSet", table => cookVolumeDataSet = table).Load(),
            new TableLoader("datas_achievement").Add<AchievementDataSet>("AchievementDataSet", table => achievementDataSet = table).Load(),
            new TableLoader("datas_effect").Add<EffectDataSet>("EffectDataSet", table => effectDataSet = table).Load(),
            glimbleDataManager.Load(),
            potentialDataManager.Load());

        potentialDataManager.Tune(miscData);
        savedata = new(this);
        savedata.Mount();
        achievementDataSet.Initialize();
        achievementSaveAccessor.Initialize(achievementDataSet, savedata);
        var timeManager = new SceneObject("TimeManager").Add<TimeManager>();
        timeManager.Initialize(savedata.time);
        dlcManager.Initialize(timeManager);
    }

    /// <summary>
    /// For changes that belong together and take more than a frame: they are stored as a whole when these steps are over. If they fail or
    /// are ended early, the game is again as it was before them.
    /// </summary>
    public async Flow ChangeSave(Flow steps)
    {
        var isWhole = false;
        using (savedata.Hold())
            try
            {
                await steps;
                isWhole = true;
            }
            finally
            {
                if (!isWhole)
                    TakeBack();
            }
        await savedata.SaveCoroutine(isForce: false);
    }

    private void TakeBack()
    {
        savedata.TakeBack();
        TimeManager.instance.SetupSaveTime(savedata.time);
        CalculateGoodsEffect();
    }

    /// <summary>Adds up the bonuses of the player's goods again. Whoever gives or takes goods calls this.</summary>
    public void CalculateGoodsEffect() =>
        m_goodsEffectCalculator.Calculate(goodsEffectParameter, savedata.goods, goodsDataSet, savedata.flagWork);
}
