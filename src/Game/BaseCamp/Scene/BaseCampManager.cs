namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.Achievement;
using Kelvo.BaseCamp.Data;
using Kelvo.Cook;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Goods;
using Kelvo.Item;
using Kelvo.Misc;
using Kelvo.Potential;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Sound;
using Kelvo.Tutorial;
using Kelvo.UI;
using BattleInput = Kelvo.Battle.Data;

/// <summary>
/// The root of the camp: brings up everything else, then hands over to the player. All parts of the camp reach the save and the
/// tables through it, from one frame after the scene has come.
/// </summary>
public sealed class BaseCampManager : SingletonMonoBehaviourBase<BaseCampManager>
{
    public SaveData SaveData { get; private set; } = null!;
    public CharacterStorage CharacterStorage { get; private set; } = null!;
    public FormationData FormationData { get; private set; } = null!;

    /// <summary>The team as it was when the scene began.</summary>
    public FormationData.MemberData[] MemberDatas { get; private set; } = [];

    public PotentialStorage PotentialStorage { get; private set; } = null!;
    public FlagWork FlagWork { get; private set; } = null!;
    public ItemStorage ItemStorage { get; private set; } = null!;
    public VisitCharacter VisitCharacter { get; private set; } = null!;
    public Kelvo.Save.Misc Misc { get; private set; } = null!;
    public Kelvo.Save.Goods Goods { get; private set; } = null!;
    public BattleInput BattleData { get; private set; } = null!;
    public GlimbleDataManager GlimbleDataManager { get; private set; } = null!;
    public GlimbleObjectFactory GlimbleObjectFactory { get; } = new();
    public PotentialCalculator PotentialCalculator { get; } = new();
    public PotentialCommandManager PotentialCommandManager { get; } = new();
    public ItemDataSet ItemDataSet { get; private set; } = null!;
    public PotentialDataManager PotentialDataManager { get; private set; } = null!;
    public MiscData MiscData { get; private set; } = null!;
    public GoodsDataSet GoodsDataSet { get; private set; } = null!;
    public GoodsTreasureDataSet GoodsTreasureDataSet { get; private set; } = null!;
    public AchievementDataSet AchievementDataSet { get; private set; } = null!;
    public CookRecipeDataSet CookRecipeDataSet { get; private set; } = null!;
    public CookRarityDataSet CookRarityDataSet { get; private set; } = null!;
    public CookVolumeDataSet CookVolumeDataSet { get; private set; } = null!;
    public GroupDataSet GroupDataSet { get; private set; } = null!;
    public PersonalityDataSet PersonalityDataSet { get; private set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (isInstance)
            Run(Begin());
    }

    private IEnumerator<Step?> Begin()
    {
        yield return Step.Run(SetupSaveData());
        yield return Step.Run(Initialize());
    }

    private IEnumerator<Step?> SetupSaveData()
    {
        yield return null;
        var hub = GameData.instance;
        SaveData = hub.savedata;
        CharacterStorage = SaveData.characterStorage;
        FormationData = SaveData.battleData.selectFormationData;
        MemberDatas = [.. FormationData.memberDatas];
        PotentialStorage = SaveData.potentialStorage;
        FlagWork = SaveData.flagWork;
        ItemStorage = SaveData.itemStorage;
        VisitCharacter = SaveData.visitCharacter;
        Misc = SaveData.misc;
        Goods = SaveData.goods;
        BattleData = hub.battleData;

        GlimbleDataManager = hub.glimbleDataManager;
        GlimbleObjectFactory.Initialize(GlimbleDataManager);
        ItemDataSet = hub.itemDataSet;
        PotentialDataManager = hub.potentialDataManager;
        MiscData = hub.miscData;
        GoodsDataSet = hub.goodsDataSet;
        GoodsTreasureDataSet = hub.goodsTreasureDataSet;
        AchievementDataSet = hub.achievementDataSet;
        CookRecipeDataSet = hub.cookRecipeDataSet;
        CookRarityDataSet = hub.cookRarityDataSet;
        CookVolumeDataSet = hub.cookVolumeDataSet;
        GroupDataSet = new Asset<GroupDataSet>("datas_basecamp/GroupDataSet").Load();
        PersonalityDataSet = new Asset<PersonalityDataSet>("datas_basecamp/PersonalityDataSet").Load();

        SoundManager.instance.PlayBGM(EventID.Play_BGM_BASE);
        hub.exitSceneGameData.Push(ScenePath.BASECAMP_BASECAMP);
    }

    private IEnumerator<Step?> Initialize()
    {
        SceneObject.Copy(new Asset<Template>("resident/Canvas_screen_basecamp").Load());
        var ui = BaseCampUIManager.instance;
        using var hold = Controls.Hold(this);
        BaseCampGoodsManager.instance.ChangeColliderEnabled(false);

        yield return Step.Run(InitializeManager());
        yield return Step.Run(ui.ShowBaseCampUI());

        if (FlagWork.GetWork(Work.Dungeon00_00) > MiscData.baseCampHowTo.TimeVisitStageNum)
            yield return Step.Run(ui.ShowTutorialHowtoDialog(HowToType.VisitGlimble));
        if (SaveData.cook.IsOpenVolume(MiscData.baseCampHowTo.CookingRateNum))
            yield return Step.Run(ui.ShowTutorialHowtoDialog(HowToType.NeedItemRatio));
        yield return Step.Run(Alone(BaseCampPotManager.instance.PlayStateAnimation()));

        ui.ActivateWithBroadcast(BaseCampUIManager.UILayer.Default);
        CommonUIManager.instance.ActivateWithBroadcast();
        ui.TryShowRavokDialog();
        GameQuitManager.instance.isActive = true;
    }

    private IEnumerator<Step?> InitializeManager()
    {
        BaseCampMessageManager.instance.Initialize();
        TapBackgroundManager.instance.Initialize();
        yield return Step.Run(BaseCampUIManager.instance.Initialize());
        yield return Step.All(
            BaseCampGoodsManager.instance.Initialize(),
            BaseCampCookingManager.instance.Initialize(),
            Alone(BaseCampPotManager.instance.Initialize()),
            BaseCampFieldManager.instance.Initialize());
    }

    /// <summary>A part that fails must not keep the player out of the camp.</summary>
    private static IEnumerator<Step?> Alone(IEnumerator<Step?> steps)
    {
        yield return Step.Try(steps, out var outcome);
        if (outcome.error != null)
            Log.Error(outcome.error, "A part of the camp is missing");
    }
}
