namespace Kelvo.Achievement;

using System.Collections.Frozen;
using Kelvo.Battle.Skill;
using Kelvo.Glimble;
using Kelvo.Save;
using Kelvo.Stage;
using BattleInput = Kelvo.Battle.Data;
using GlimbleType = Kelvo.Glimble.Type;

/// <summary>
/// Counts what happens in the game towards the achievements. Every screen reports here; whoever reports also saves. What has no
/// row in use is not counted.
/// </summary>
public sealed class AchievementSaveAccessor
{
    private const int TEAM_SIZE = 3;

    // Soot has none: no creature carries it.
    private static readonly GlimbleType[] s_typeOrder =
    [
        GlimbleType.Wool, GlimbleType.Spice, GlimbleType.Breeze, GlimbleType.Brass, GlimbleType.Zest, GlimbleType.Tide, GlimbleType.Ember,
        GlimbleType.Song, GlimbleType.Grain, GlimbleType.Rain, GlimbleType.Sugar, GlimbleType.Leaf, GlimbleType.Bark, GlimbleType.Dusk,
        GlimbleType.Frost, GlimbleType.Stone, GlimbleType.Petal,
    ];

    public static readonly FrozenDictionary<GlimbleType, ID> DictionaryGlimTypeToFriendID = ByType(ID.GlimFriend_Wool);
    public static readonly FrozenDictionary<GlimbleType, ID> DictionaryGlimTypeToKillID = ByType(ID.GlimKill_Wool);
    public static readonly FrozenDictionary<GlimbleType, ID> DictionaryGlimTypeToTeamID = ByType(ID.GlimTeam_Wool);

    public static readonly FrozenDictionary<DungeonID, ID> DictionaryDungeonClear = new Dictionary<DungeonID, ID>
    {
        [DungeonID.grass1] = ID.Key_DungeonClear_00,
        [DungeonID.forest1] = ID.Key_DungeonClear_01,
        [DungeonID.water1] = ID.Key_DungeonClear_02,
        [DungeonID.grass2] = ID.Key_DungeonClear_03,
        [DungeonID.mountain1] = ID.Key_DungeonClear_04,
        [DungeonID.cave1] = ID.Key_DungeonClear_05,
        [DungeonID.water2] = ID.Key_DungeonClear_06,
        [DungeonID.forest2] = ID.Key_DungeonClear_07,
        [DungeonID.cave2] = ID.Key_DungeonClear_08,
        [DungeonID.mountain2] = ID.Key_DungeonClear_09,
        [DungeonID.special1] = ID.Key_DungeonClear_10,
    }.ToFrozenDictionary();

    public static readonly FrozenDictionary<int, ID> DictionaryFormationID = new Dictionary<int, ID>
    {
        [0] = ID.Formation_Marshall,
        [1] = ID.Formation_Shooter,
        [2] = ID.Formation_Marshall,
        [4] = ID.Formation_Shooter,
        [5] = ID.Formation_Marshall,
        [6] = ID.Formation_Nabla,
        [7] = ID.Formation_Delta,
        [8] = ID.Formation_Shooter,
    }.ToFrozenDictionary();

    private static readonly ID[] s_cookVolumeIDs = [ID.UnOpened, ID.CookingRate_10, ID.CookingRate_20, ID.CookingRate_50];

    private static readonly FrozenDictionary<MonsterNo, ID> s_specialFriendIDs = new Dictionary<MonsterNo, ID>
    {
        [MonsterNo.Maelurn] = ID.GlimFriend_Maelurn,
        [MonsterNo.Halorne] = ID.GlimFriend_Halorne,
        [MonsterNo.Follember] = ID.GlimFriend_Follember,
        [MonsterNo.Gormlorn] = ID.GlimFriend_Gormlorn,
        [MonsterNo.Pipkember] = ID.GlimFriend_Pipkember,
    }.ToFrozenDictionary();

    private AchievementDataSet m_dataSet = new();
    private SaveData m_save = new();

    private FlagWork flagWork => m_save.flagWork;
    private Misc misc => m_save.misc;

    public void Initialize(AchievementDataSet dataSet, SaveData save) => (m_dataSet, m_save) = (dataSet, save);

    public void Increment(ID id) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.Increment(flagWork);
    public void Set(ID id, int value) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.Set(flagWork, value);
    public void Add(ID id, int value) => Set(id, value + Get(id));
    public int Get(ID id) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.GetTotal(flagWork) ?? 0;

    /// <summary>Keeps the best value.</summary>
    public void OverCheckAndUpdate(ID id, int value)
    {
        if (Get(id) < value)
            Set(id, value);
    }

    public void IncrementLevelUp(int oldLevel, int newLevel)
    {
        if (newLevel <= oldLevel)
            return;
        Add(ID.LevelUp, newLevel - oldLevel);
        if (oldLevel < 50 && newLevel >= 50)
            Increment(ID.LevelUp_50);
        if (oldLevel < 100 && newLevel >= 100)
            Increment(ID.LevelUp_100);
    }

    public void IncrementLevelUp(Parameter newParameter)
    {
        if (newParameter.potentialConnectMap.IsActiveSlotAll())
            Increment(ID.GlimFriend_SlotFull);
    }

    /// <summary>Counts each skill once, ever.</summary>
    public void IncrementUseSkillID(int skillID)
    {
        if (misc.GetUseSkillIDFlags((SkillID)skillID))
            return;
        Increment(ID.SkillUseType);
        misc.SetUseSkillIDFlags((SkillID)skillID);
    }

    /// <summary>Counts each nature once, ever.</summary>
    public void IncrementBattleGlimSeikaku(int seikaku)
    {
        if (misc.GetBattleGlimSeikakuFlags((Seikaku)seikaku))
            return;
        Increment(ID.GlimBattleSeikakuType);
        misc.SetBattleGlimSeikakuFlags((Seikaku)seikaku);
    }

    /// <summary>Counts a full team by every element of its first member that all share.</summary>
    public void IncrementGlimTeamType(Parameter[] team)
    {
        if (team.Length != TEAM_SIZE)
            return;
        foreach (var type in TypesOf(team[0]))
            if (team.All(member => member.type1 == type || member.type2 == type))
                IncrementType(DictionaryGlimTypeToTeamID, type, 1);
    }

    public void IncrementParameter(Parameter parameter, bool isCheckBingo)
    {
        OverCheckAndUpdate(ID.AtkBest, parameter.potential.attack);
        OverCheckAndUpdate(ID.HpBest, parameter.potential.hp);
        if (!isCheckBingo)
            return;
        var bingoCount = parameter.potentialConnectMap.GetBingoCount();
        if (bingoCount >= 3)
            Increment(ID.Bingo_3);
        if (bingoCount >= 2)
            Increment(ID.Bingo_2);
        if (bingoCount >= 1)
            Increment(ID.Bingo_1);
    }

    /// <summary>For a creature that joins the player.</summary>
    public void IncrementGlimFriend(Parameter parameter)
    {
        foreach (var type in TypesOf(parameter))
            IncrementType(DictionaryGlimTypeToFriendID, type, 1);
        // Nobody who comes to the camp knows more than two.
        if (parameter.potentialConnectMap.CalculateUniqueSkillNum() >= 2)
            Increment(ID.GlimFriend_SkillFull);
        if (parameter.potentialConnectMap.IsActiveSlotAll())
            Increment(ID.GlimFriend_SlotFull);
        if (s_specialFriendIDs.TryGetValue(parameter.monsterNo, out var id))
            Increment(id);
        if (parameter.isRare)
            Increment(ID.GlimFriend_RareColor);
    }

    public void IncrementGlimEvolve(Parameter oldParameter, Parameter newParameter)
    {
        foreach (var type in TypesOf(newParameter))
            IncrementType(DictionaryGlimTypeToFriendID, type, 1);
        Increment(ID.Evolve);
    }

    public void IncrementBattle(BattleInput battleData)
    {
        if (flagWork.GetWork(battleData.stageProgressWork) >= GameProgressDefine.FIRST_CLEAR_VALUE &&
            DictionaryDungeonClear.TryGetValue(battleData.challengeDungeon, out var id))
            Increment(id);

        if (!battleData.isClear)
            return;
        Increment(ID.Key_StageClear);
        Increment(ID.BattleSuccess);
        if (battleData.challengeDungeon == DungeonID.extra1)
            Increment(ID.StageClear_Lv70 + battleData.challengeStage);
    }

    public void IncrementCook(int volumeID)
    {
        Increment(ID.Key_Cooking);
        Increment(ID.Cooking);
        if (volumeID < s_cookVolumeIDs.Length)
            Increment(s_cookVolumeIDs[volumeID]);
    }

    public void IncrementFormation(int formationID)
    {
        if (DictionaryFormationID.TryGetValue(formationID, out var id))
            Increment(id);
    }

    /// <summary>How many enemies of each element were defeated.</summary>
    public void IncrementKillGlimType(IReadOnlyDictionary<GlimbleType, int> kills)
    {
        foreach (var (type, number) in kills)
            IncrementType(DictionaryGlimTypeToKillID, type, number);
    }

    private void IncrementType(FrozenDictionary<GlimbleType, ID> ids, GlimbleType type, int number)
    {
        if (ids.TryGetValue(type, out var id))
            Add(id, number);
    }

    private static IEnumerable<GlimbleType> TypesOf(Parameter parameter) => new[] { parameter.type1, parameter.type2 }.Distinct();

    private static FrozenDictionary<GlimbleType, ID> ByType(ID firstID) =>
        s_typeOrder.Select((type, place) => (type, id: firstID + place)).ToFrozenDictionary(pair => pair.type, pair => pair.id);
}
