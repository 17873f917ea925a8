/*
 * Keeps the shared creature tables in memory and answers lookups by species, level, dish, talent
 * or element. Load has to finish first: its callbacks put the tables into the fields that the
 * getters read. Species and element numbers serve directly as positions, so rows, texts and
 * colours have to stay in the order of those numbers. Names and pictures are fetched when asked
 * for, and CreatePotentialResult also reads the player's save.
 */
namespace Kelvo.Glimble;

/// <summary>
/// What holds for all creatures: the tables of the species, of growing, training and cooking, and the names that follow from
/// them. Loaded once; afterwards only read, from any thread.
/// </summary>
public sealed class GlimbleDataManager
{
    /// <summary>
    /// The position is the element's number, so a new element needs its colour at the matching
    /// place; GetTypeColor gives white beyond the end. Each byte of 0xRRGGBB becomes a share of
    /// 255: 0xECA95B gives 236, 169 and 91, about 0.93, 0.66 and 0.36.
    /// </summary>
    private static readonly Color[] s_typeColors = [.. new[]
    {
        0xBDBDBD, 0xECA95B, 0x76ADE7, 0xC58DCA, 0xD0B55D, 0xBD996E, 0x82C86A, 0x8A84BF, 0xA1A1A1,
        0xE97C5C, 0x6AB8E0, 0xA9CC31, 0xEBCF3C, 0xEB97BE, 0x6DCDEA, 0x8394D0, 0x735940, 0xE581C4,
    }.Select(rgb => new Color((rgb >> 16) / 255f, (rgb >> 8 & 0xFF) / 255f, (rgb & 0xFF) / 255f))];

    /// <summary>
    /// Every table starts as a fresh instance, so the fields are set even before Load. Load then
    /// replaces the whole table, and one fetched earlier does not turn into the loaded one.
    /// </summary>
    public GlimbleDataSet m_glimbleDataSet = new();
    public GlimbleVolumeSet m_glimbleVolumeSet = new();
    public EvolutionDataSet m_evolutionDataSet = new();
    public TypeAffinityData m_typeAffinityData = new();
    public HiramekiDataSet m_hiramekiDataSet = new();
    public HenshinData m_henshinData = new();
    public GlimbleInFrameDataSet m_inFrameDataSet = new();
    public BingoDataSet m_bingoDataSet = new();
    public PotentialGrowDataSet m_potentialGrowDataSet = new();
    public GlimbleCookDataSet m_glimbleCookDataSet = new();
    public TalentDataSet m_talentDataSet = new();
    public TrainingExpDataSet m_trainingExpDataSet = new();
    public TrainingSkillDataSet m_trainingSkillDataSet = new();
    public EvolutionGroupDataSet m_evolutionGroupDataSet = new();
    public ConditionDataSet m_conditionDataSet = new();
    public ConditionTypeDataSet m_conditionTypeDataSet = new();
    public ConditionParameter m_conditionParameter = new();

    /// <summary>
    /// Callers wait for the returned Flow before they use the getters. The strings are asset names
    /// and need not equal the type, as "EvolveDataSet" for EvolutionDataSet shows, so renaming a
    /// class must leave them alone. A new table needs a field and an entry here, or its getter
    /// keeps returning the initial instance.
    /// </summary>
    public Flow Load() => new TableLoader("datas_glimble")
        .Add<GlimbleDataSet>("GlimbleDataSet", table => m_glimbleDataSet = table)
        .Add<GlimbleVolumeSet>("GlimbleVolumeSet", table => m_glimbleVolumeSet = table)
        .Add<EvolutionDataSet>("EvolveDataSet", table => m_evolutionDataSet = table)
        .Add<TypeAffinityData>("GlimbleTypeAffinityData", table => m_typeAffinityData = table)
        .Add<HiramekiDataSet>("HiramekiDataSet", table => m_hiramekiDataSet = table)
        .Add<HenshinData>("HenshinData", table => m_henshinData = table)
        .Add<GlimbleInFrameDataSet>("GlimbleInFrameDataSet", table => m_inFrameDataSet = table)
        .Add<BingoDataSet>("BingoDataSet", table => m_bingoDataSet = table)
        .Add<PotentialGrowDataSet>("PotentialGrowDataSet", table => m_potentialGrowDataSet = table)
        .Add<GlimbleCookDataSet>("GlimbleCookDataSet", table => m_glimbleCookDataSet = table)
        .Add<TalentDataSet>("TalentDataSet", table => m_talentDataSet = table)
        .Add<TrainingExpDataSet>("TrainingExpDataSet", table => m_trainingExpDataSet = table)
        .Add<TrainingSkillDataSet>("TrainingSkillDataSet", table => m_trainingSkillDataSet = table)
        .Add<EvolutionGroupDataSet>("EvolveGroupDataSet", table => m_evolutionGroupDataSet = table)
        .Add<ConditionDataSet>("ConditionDataSet", table => m_conditionDataSet = table)
        .Add<ConditionTypeDataSet>("ConditionTypeDataSet", table => m_conditionTypeDataSet = table)
        .Add<ConditionParameter>("ConditionParameter", table => m_conditionParameter = table)
        .Load();

    /// <summary>None for a number beyond the last species.</summary>
    public GlimbleData? GetGlimbleData(MonsterNo monsterNo) =>
        (uint)monsterNo < m_glimbleDataSet.m_datas.Length ? m_glimbleDataSet.m_datas[(int)monsterNo] : null;

    /// <summary>The same for a number that a creature bears.</summary>
    public GlimbleData GetSpecies(MonsterNo monsterNo) => GetGlimbleData(monsterNo)
        ?? throw new InvalidDataException($"There is no species {(int)monsterNo}. The creature that is said to be one cannot be read.");

    public GlimbleVolume GetGlimbleVolume(MonsterNo monsterNo) => m_glimbleVolumeSet.GetVolume(monsterNo);
    /// <summary>
    /// Null means that the species has no entry. EvolutionExecutor counts that as unable to grow,
    /// and its PreEvolve then returns the creature's own number.
    /// </summary>
    public EvolutionData? GetEvolutionData(MonsterNo monsterNo) => m_evolutionDataSet.GetData(monsterNo);
    public BingoData GetBingoData(MonsterNo monsterNo) => m_bingoDataSet.GetData(monsterNo);

    // A level, dish or talent that a table does not know takes the first row, or none.
    public PotentialGrowData GetPotentialGrowData(int level) => Find(m_potentialGrowDataSet.m_datas, level - 1) ?? m_potentialGrowDataSet.m_datas[0];
    /// <summary>
    /// The dish's number is the row itself, while a level is first lowered by one, so that level 1
    /// reads row 0. Falling back needs a first row: an empty table throws.
    /// </summary>
    public GlimbleCookData GetGlimbleCookData(int tableID) => Find(m_glimbleCookDataSet.m_datas, tableID) ?? m_glimbleCookDataSet.m_datas[0];
    public TalentData? GetTalentData(int index) => Find(m_talentDataSet.m_datas, index);

    public TypeAffinityData GetTypeAffinityData() => m_typeAffinityData;
    public HiramekiDataSet GetHiramekiDataSet() => m_hiramekiDataSet;
    public HenshinData GetHenshinData() => m_henshinData;
    public GlimbleInFrameDataSet GetInFrameDataSet() => m_inFrameDataSet;
    public TrainingExpDataSet GetTrainingExpDataSet() => m_trainingExpDataSet;
    public TrainingSkillDataSet GetTrainingSkillDataSet() => m_trainingSkillDataSet;
    public EvolutionGroupDataSet GetEvolutionGroupDataSet() => m_evolutionGroupDataSet;
    public ConditionDataSet GetConditionDataSet() => m_conditionDataSet;
    public ConditionTypeDataSet GetConditionTypeDataSet() => m_conditionTypeDataSet;
    public ConditionParameter GetConditionParameter() => m_conditionParameter;

    /// <summary>The totals of a stored creature's stones.</summary>
    public PotentialCalculator.Result CreatePotentialResult(int storageIndex)
    {
        // The result follows the save as it is at the moment of the call, so it can change when
        // the storages do, unlike what comes from the tables alone.
        return SkillUtility.CreatePotentialResult(storageIndex, save.characterStorage, save.potentialStorage);
    }

    /// <summary>
    /// The number is the place in the text list, so reordering either one gives creatures, elements
    /// or natures the wrong names.
    /// </summary>
    public string GetMonsterName(MonsterNo monsterNo) => DataPath.MONSNAME.At((int)monsterNo).text;
    public string GetTypeName(Element type) => DataPath.TYPENAME.At((int)type).text;
    public string GetSeikakuName(Seikaku seikaku) => DataPath.SEIKAKU.At((int)seikaku).text;
    public string GetHpTitle() => Words.GlimStatus_Hp.text;
    public string GetAtkTitle() => Words.GlimStatus_Atk.text;
    public string GetHpValue(int value) => Words.GlimStatus_HpValue.With(value, 4);
    public string GetAtkValue(int value) => Words.GlimStatus_AtkValue.With(value, 4);

    /// <summary>The species' picture on buttons.</summary>
    public static Sprite? LoadIconSprite(MonsterNo monsterNo) =>
        resources.LoadAssetBundle<Sprite>("textures_glimbleicons", $"button_icon_M{(int)monsterNo}");

    /// <summary>The sign of an element on its colour.</summary>
    public static Sprite? LoadTypeSprite(Element type) =>
        resources.LoadAssetBundle<Sprite>("textures_common", $"element_{type}".ToLowerInvariant());

    /// <summary>The colour of an element in the interface.</summary>
    public static Color GetTypeColor(Element type) => (uint)type < s_typeColors.Length ? s_typeColors[(int)type] : Color.white;

    /// <summary>The name of a species' model in the bundle "fbx_monsters".</summary>
    public static string GetMonsterModelAssetName(MonsterNo monsterNo, bool isRare) => $"GX{(int)monsterNo}{(isRare ? "_R" : "")}";

    /// <summary>
    /// The cast turns a negative index into a huge number, so one comparison rejects both ends:
    /// level 0 asks for -1, which becomes 4294967295, and the result is null. The class constraint
    /// lets null stand for a missing row, which the callers' ?? relies on.
    /// </summary>
    private static T? Find<T>(T[] rows, int index) where T : class => (uint)index < rows.Length ? rows[index] : null;
}
