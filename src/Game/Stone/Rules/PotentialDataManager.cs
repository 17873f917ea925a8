namespace Kelvo.Potential;

using Engine;
using Kelvo.GameSystem;

/// <summary>The tables of the stones. Loaded once; <see cref="Initialize"/> narrows them to a stage level before stones are drawn.</summary>
public sealed class PotentialDataManager
{
    public StoneTypeSet m_stoneTypeSet = new();
    public PropertyNumSet m_propertyNumSet = new();
    public PassivePropertyGroupSet m_passivePropertyGroupSet = new();
    public PassivePropertySet m_passivePropertySet = new();
    public SkillPropertyGroupSet m_skillPropertyGroupSet = new();
    public StoneGraphicPatternSet m_stoneGraphicPatternSet = new();
    public StoneGraphicDataSet m_stoneGraphicDataSet = new();
    public EnemyStoneSet m_enemyStoneSet = new();
    public StoneColorDataSet m_stoneColorDataSet = new();
    public PotentialParameterRangeData m_parameterRangeData = new();

    public StoneTypeSet stoneTypeSet => m_stoneTypeSet;
    public PropertyNumSet propertyNumSet => m_propertyNumSet;
    public PassivePropertyGroupSet passivePropertyGroupSet => m_passivePropertyGroupSet;
    public PassivePropertySet passivePropertySet => m_passivePropertySet;
    public SkillPropertyGroupSet skillPropertyGroupSet => m_skillPropertyGroupSet;
    public StoneGraphicPatternSet stoneGraphicPatternSet => m_stoneGraphicPatternSet;
    public StoneGraphicDataSet stoneGraphicDataSet => m_stoneGraphicDataSet;
    public EnemyStoneSet enemyStoneSet => m_enemyStoneSet;
    public StoneColorDataSet stoneColorDataSet => m_stoneColorDataSet;
    public PotentialParameterRangeData parameterRangeData => m_parameterRangeData;
    public PotentialStoneCreator stoneCreator { get; } = new();

    public IEnumerator<Step?> Load() => new TableLoader("datas_potential")
        .Add<StoneTypeSet>("PotentialStoneTypeSet", table => m_stoneTypeSet = table)
        .Add<PropertyNumSet>("PotentialPropertyNumSet", table => m_propertyNumSet = table)
        .Add<PassivePropertyGroupSet>("PotentialPassivePropertyGroupSet", table => m_passivePropertyGroupSet = table)
        .Add<PassivePropertySet>("PotentialPassivePropertySet", table => m_passivePropertySet = table)
        .Add<SkillPropertyGroupSet>("PotentialSkillPropertyGroupSet", table => m_skillPropertyGroupSet = table)
        .Add<StoneGraphicPatternSet>("PotentialStoneGraphicPatternSet", table => m_stoneGraphicPatternSet = table)
        .Add<StoneGraphicDataSet>("PotentialStoneGraphicDataSet", table => m_stoneGraphicDataSet = table)
        .Add<EnemyStoneSet>("PotentialEnemyStoneSet", table => m_enemyStoneSet = table)
        .Add<StoneColorDataSet>("PotentialStoneColorDataSet", table => m_stoneColorDataSet = table)
        .Add<PotentialParameterRangeData>("PotentialParameterRangeData", table => m_parameterRangeData = table)
        .Load();

    /// <summary>Keeps to the stones of a stage level, and forgets the enemy stones made so far.</summary>
    public void Initialize(int stageRank, bool isTutorial)
    {
        m_stoneTypeSet.Initialize(stageRank, isTutorial);
        m_propertyNumSet.Initialize(stageRank);
        m_passivePropertyGroupSet.Initialize(stageRank, isTutorial);
        m_skillPropertyGroupSet.Initialize(stageRank);
        stoneCreator.Initialize(this);
    }

    public void Terminate() => stoneCreator.Terminate();

    /// <summary>The rarity class of a board stone with that many rarity points.</summary>
    public int GetStoneRarity(int rarity) => m_stoneGraphicDataSet.GetThresholdsIndex(
        GameData.instance.miscData.potential.stoneGraphic.rarityThresholds, rarity);
}
