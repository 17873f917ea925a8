namespace Kelvo.Battle;

/// <summary>
/// Carries a battle from the scene that starts it to the scenes that follow it: what is to be fought, the tables of this battle,
/// what was gathered and how it ended. The hub owns the only one; it is filled anew for each battle.
/// </summary>
public sealed class Data
{
    public const int IgnoreDungeonHighScoreDataKey = Description.IgnoreDungeonHighScoreDataKey;

    private Description m_desc = new();

    /// <summary>Before the first battle nothing has been played, not even the first look of a stage.</summary>
    public Data() => Clear();

    /// <summary>Flags of a battle that is not like the others.</summary>
    [Flags]
    public enum Option
    {
        None = 0,
        Tutotial = 1, // the first battle: fixed drops, and on to the camp
        NotDead = 2, // the team cannot be defeated
        NotDropBrekable = 4,
    }

    public bool isInitialized { get; private set; }

    /// <summary>There from <see cref="CreateStageDataCoroutine"/> on.</summary>
    public StageData stageData
    {
        get => field ?? throw new InvalidOperationException("The stage has not been built yet: run CreateStageDataCoroutine first.");
        private set;
    }

    public DropStore dropStore { get; private set; } = new();
    public DropItemDataSet dropItemDataSet { get; private set; } = new();
    public DropProbDataSet dropProbDataSet { get; private set; } = new();
    public StageItemDropWeightDataSet stageItemDropWeightDataSet { get; private set; } = new();
    public DamageFluctuationData damageFluctuationData { get; private set; } = new();
    public BattleRenderSettingSet renderSettingSet { get; private set; } = new();
    public RevivalData revivalData { get; private set; } = new();
    public FormationCameraData formationCameraData { get; private set; } = new();

    public bool isClear { get; private set; }
    public bool isUpdateHighScore { get; private set; }

    /// <summary>Stones dropped so far: a stage has only so many.</summary>
    public int stoneDropNum { get; set; }

    /// <summary>The around count that the gauge shows before it moves on.</summary>
    public int challengeStageCount { get; set; } = -1;

    public StageSettingData? stageSettingData => m_desc.stageSettingData;
    public int stagePlusLevel => m_desc.stagePlusLevel;
    public DungeonData? dungeonData => m_desc.dungeonData;
    public Work stageProgressWork => m_desc.stageProgressWork;
    public int stageNum => m_desc.stageNum;
    public DungeonID challengeDungeon => m_desc.challengeDungeon;
    public int challengeStage => m_desc.challengeStage;
    public int prevLocalID => m_desc.prevLocalID;
    public int dungeonHighScoreKey => m_desc.dungeonHighScoreKey;
    public bool isTips => m_desc.isTips;

    public bool isLastBossDungeon => challengeDungeon == DungeonID.special1;

    /// <summary>By its row: stages of the isles have many looks, and only the last one has a single one.</summary>
    public bool isLastStageOfDungeon => challengeStage >= 0 && prevLocalID + 1 == stageNum;

    public bool isExtra => dungeonHighScoreKey != IgnoreDungeonHighScoreDataKey;

    /// <summary>Called by whoever starts a battle, just before the change of scene.</summary>
    public void Initialize(Description desc)
    {
        Clear();
        m_desc = desc;
        challengeStageCount = desc.challengeStageCount;
        dropStore = new();
    }

    public void Clear()
    {
        m_desc.Clear();
        stoneDropNum = 0;
        isClear = isUpdateHighScore = isInitialized = false;
    }

    /// <summary>Builds the stage out of its row.</summary>
    public async Flow CreateStageDataCoroutine()
    {
        stageData = await StageSettingData.CreateStageDataCoroutine(stageSettingData!, stagePlusLevel);
    }

    /// <summary>Reads the tables of the battle and fits them to its stage.</summary>
    public void Load(MiscData misc)
    {
        dropItemDataSet = new Asset<DropItemDataSet>("datas_drop/DropItemDataSet").Load();
        dropProbDataSet = new Asset<DropProbDataSet>("datas_drop/DropProbDataSet").Load();
        stageItemDropWeightDataSet = new Asset<StageItemDropWeightDataSet>("datas_stage/StageItemDropWeightDataSet").Load();
        damageFluctuationData = new Asset<DamageFluctuationData>("datas_battle/DamageFluctuationData").Load();
        renderSettingSet = new Asset<BattleRenderSettingSet>("datas_battle/BattleRenderSettingSet").Load();
        revivalData = new Asset<RevivalData>("datas_battle/RevivalData").Load();
        formationCameraData = new Asset<FormationCameraData>("datas_battle/FormationCameraData").Load();

        if (stageSettingData is { } stage)
        {
            dropItemDataSet.Initialize(stage.stageLevel, stageItemDropWeightDataSet.GetData(stage.itemDropWeightID));
            dropProbDataSet.Initialize(stage.stageLevel, misc.battle.drop.enemy.stageRankThreshold);
        }
        isInitialized = true;
    }

    public void StageSuccess(bool isUpdateHighScore) => (isClear, this.isUpdateHighScore) = (true, isUpdateHighScore);
    public void StageFailed() => isClear = isUpdateHighScore = false;

    public bool IsEnableOption(Option opt) => (m_desc.option & opt) != 0;
    public bool IsEnableOptionAll(Option opt) => m_desc.option == opt;
    public void IncrementStoneDropNum() => stoneDropNum++;

    /// <summary>What is to be fought.</summary>
    public sealed class Description
    {
        public const int IgnoreDungeonHighScoreDataKey = -1;

        public StageSettingData? stageSettingData;
        public int stagePlusLevel;
        public DungeonData? dungeonData;
        public Work stageProgressWork; // counts the cleared stages of the dungeon; Invalid: the battle counts nowhere
        public int stageNum; // of the dungeon, each look counted
        public DungeonID challengeDungeon;
        public int challengeStage = -1; // from 0
        public int prevLocalID; // which look of the stage it is
        public int dungeonHighScoreKey = IgnoreDungeonHighScoreDataKey;
        public Option option;
        public int challengeStageCount; // -1: the gauge has nothing to start from
        public bool isTips; // the team waits for the loading tips to end

        /// <summary>The stage and its extra levels stay.</summary>
        public void Clear()
        {
            dungeonData = null;
            stageProgressWork = Work.Invalid;
            stageNum = 0;
            challengeDungeon = default;
            challengeStage = prevLocalID = challengeStageCount = -1;
            dungeonHighScoreKey = IgnoreDungeonHighScoreDataKey;
            option = Option.None;
            isTips = false;
        }
    }
}
