/*
 * Turns events of the game into counters in the save. A report maps its element, dungeon,
 * formation or pot size to an AwardID, and Increment, Add or Set finds the row in use and writes
 * its counter, clamped between 0 and the row's m_max. Skills and natures also leave a flag in the
 * save, so that they count once. Initialize has to hand over the table and the save before
 * anything is reported.
 */
namespace Kelvo.Achievement;

using System.Collections.Frozen;

/// <summary>
/// Counts what happens in the game towards the achievements. Every screen reports here; whoever reports also saves. What has no
/// row in use is not counted.
/// </summary>
public sealed class AchievementSaveAccessor
{
    /// <summary>
    /// Smaller teams do not count towards the team achievements.
    /// </summary>
    private const int TEAM_SIZE = 3;

    // Soot has none: no creature carries it.
    private static readonly Element[] s_typeOrder =
    [
        Element.Wool, Element.Spice, Element.Breeze, Element.Brass, Element.Zest, Element.Tide, Element.Ember,
        Element.Song, Element.Grain, Element.Rain, Element.Sugar, Element.Leaf, Element.Bark, Element.Dusk,
        Element.Frost, Element.Stone, Element.Petal,
    ];

    /// <summary>
    /// Static fields are initialised in the order of the text, so these three must stay below
    /// s_typeOrder, which ByType reads.
    /// </summary>
    public static readonly FrozenDictionary<Element, AwardID> DictionaryGlimTypeToFriendID = ByType(AwardID.GlimFriend_Wool);
    public static readonly FrozenDictionary<Element, AwardID> DictionaryGlimTypeToKillID = ByType(AwardID.GlimKill_Wool);
    public static readonly FrozenDictionary<Element, AwardID> DictionaryGlimTypeToTeamID = ByType(AwardID.GlimTeam_Wool);

    public static readonly FrozenDictionary<DungeonID, AwardID> DictionaryDungeonClear = new Dictionary<DungeonID, AwardID>
    {
        [DungeonID.grass1] = AwardID.Key_DungeonClear_00,
        [DungeonID.forest1] = AwardID.Key_DungeonClear_01,
        [DungeonID.water1] = AwardID.Key_DungeonClear_02,
        [DungeonID.grass2] = AwardID.Key_DungeonClear_03,
        [DungeonID.mountain1] = AwardID.Key_DungeonClear_04,
        [DungeonID.cave1] = AwardID.Key_DungeonClear_05,
        [DungeonID.water2] = AwardID.Key_DungeonClear_06,
        [DungeonID.forest2] = AwardID.Key_DungeonClear_07,
        [DungeonID.cave2] = AwardID.Key_DungeonClear_08,
        [DungeonID.mountain2] = AwardID.Key_DungeonClear_09,
        [DungeonID.special1] = AwardID.Key_DungeonClear_10,
    }.ToFrozenDictionary();

    /// <summary>
    /// Several formations share one achievement: 0, 2 and 5 all count for Formation_Marshall. A
    /// number without an entry, such as 3, is not counted.
    /// </summary>
    public static readonly FrozenDictionary<int, AwardID> DictionaryFormationID = new Dictionary<int, AwardID>
    {
        [0] = AwardID.Formation_Marshall,
        [1] = AwardID.Formation_Shooter,
        [2] = AwardID.Formation_Marshall,
        [4] = AwardID.Formation_Shooter,
        [5] = AwardID.Formation_Marshall,
        [6] = AwardID.Formation_Nabla,
        [7] = AwardID.Formation_Delta,
        [8] = AwardID.Formation_Shooter,
    }.ToFrozenDictionary();

    /// <summary>
    /// The place is the volume ID: 1 counts for CookingRate_10, 3 for CookingRate_50.
    /// </summary>
    private static readonly AwardID[] s_cookVolumeIDs = [AwardID.UnOpened, AwardID.CookingRate_10, AwardID.CookingRate_20, AwardID.CookingRate_50];

    private static readonly FrozenDictionary<MonsterNo, AwardID> s_specialFriendIDs = new Dictionary<MonsterNo, AwardID>
    {
        [MonsterNo.Maelurn] = AwardID.GlimFriend_Maelurn,
        [MonsterNo.Halorne] = AwardID.GlimFriend_Halorne,
        [MonsterNo.Follember] = AwardID.GlimFriend_Follember,
        [MonsterNo.Gormlorn] = AwardID.GlimFriend_Gormlorn,
        [MonsterNo.Pipkember] = AwardID.GlimFriend_Pipkember,
    }.ToFrozenDictionary();

    /// <summary>
    /// Until Initialize is called this table has no rows, so no counter is written.
    /// </summary>
    private AchievementDataSet m_dataSet = new();
    private SaveData m_save = new();

    private FlagWork flagWork => m_save.flagWork;
    private SavedMisc misc => m_save.misc;

    /// <summary>
    /// Keeps both references; when another save is loaded, this must be called again or counts go
    /// on into the former one.
    /// </summary>
    public void Initialize(AchievementDataSet dataSet, SaveData save) => (m_dataSet, m_save) = (dataSet, save);

    public void Increment(AwardID id) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.Increment(flagWork);
    public void Set(AwardID id, int value) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.Set(flagWork, value);
    /// <summary>
    /// Set clamps the sum: with a total of 8 and an m_max of 10, adding 5 gives 10. Without a row
    /// in use, Get gives 0 and Set does nothing.
    /// </summary>
    public void Add(AwardID id, int value) => Set(id, value + Get(id));
    public int Get(AwardID id) => m_dataSet.GetData(id, isIgnoreUnUse: true)?.GetTotal(flagWork) ?? 0;

    /// <summary>Keeps the best value.</summary>
    public void OverCheckAndUpdate(AwardID id, int value)
    {
        if (Get(id) < value)
            Set(id, value);
    }

    public void IncrementLevelUp(int oldLevel, int newLevel)
    {
        if (newLevel <= oldLevel)
            return;
        // Counts the levels gained, not the calls. From 48 to 101 adds 53 and passes both marks
        // below; from 50 to 60 adds 10 and passes neither, as the old level must lie under the
        // mark.
        Add(AwardID.LevelUp, newLevel - oldLevel);
        if (oldLevel < 50 && newLevel >= 50)
            Increment(AwardID.LevelUp_50);
        if (oldLevel < 100 && newLevel >= 100)
            Increment(AwardID.LevelUp_100);
    }

    public void IncrementLevelUp(Parameter newParameter)
    {
        if (newParameter.potentialConnectMap.IsActiveSlotAll())
            Increment(AwardID.GlimFriend_SlotFull);
    }

    /// <summary>Counts each skill once, ever.</summary>
    public void IncrementUseSkillID(int skillID)
    {
        // The flag lies in the save beside the counter, so the skill stays counted after a restart
        // once that is saved.
        if (misc.GetUseSkillIDFlags((SkillID)skillID))
            return;
        Increment(AwardID.SkillUseType);
        misc.SetUseSkillIDFlags((SkillID)skillID);
    }

    /// <summary>Counts each nature once, ever.</summary>
    public void IncrementBattleGlimSeikaku(int seikaku)
    {
        if (misc.GetBattleGlimSeikakuFlags((Seikaku)seikaku))
            return;
        Increment(AwardID.GlimBattleSeikakuType);
        misc.SetBattleGlimSeikakuFlags((Seikaku)seikaku);
    }

    /// <summary>Counts a full team by every element of its first member that all share.</summary>
    public void IncrementGlimTeamType(Parameter[] team)
    {
        if (team.Length != TEAM_SIZE)
            return;
        // An element shared by all must be one of the first member's, so the others need no loop
        // of their own. If the members have Tide and Ember, Tide and Leaf, and Tide alone, only
        // Tide counts.
        foreach (var type in TypesOf(team[0]))
            if (team.All(member => member.type1 == type || member.type2 == type))
                IncrementType(DictionaryGlimTypeToTeamID, type, 1);
    }

    public void IncrementParameter(Parameter parameter, bool isCheckBingo)
    {
        // Best values may be reported repeatedly without effect, while the bingo counters below
        // rise at each call with isCheckBingo.
        OverCheckAndUpdate(AwardID.AtkBest, parameter.potential.attack);
        OverCheckAndUpdate(AwardID.HpBest, parameter.potential.hp);
        if (!isCheckBingo)
            return;
        var bingoCount = parameter.potentialConnectMap.GetBingoCount();
        // The marks include each other: three bingos raise all three counters, two raise Bingo_2
        // and Bingo_1.
        if (bingoCount >= 3)
            Increment(AwardID.Bingo_3);
        if (bingoCount >= 2)
            Increment(AwardID.Bingo_2);
        if (bingoCount >= 1)
            Increment(AwardID.Bingo_1);
    }

    /// <summary>For a creature that joins the player.</summary>
    public void IncrementGlimFriend(Parameter parameter)
    {
        foreach (var type in TypesOf(parameter))
            IncrementType(DictionaryGlimTypeToFriendID, type, 1);
        // Nobody who comes to the camp knows more than two.
        if (parameter.potentialConnectMap.CalculateUniqueSkillNum() >= 2)
            Increment(AwardID.GlimFriend_SkillFull);
        if (parameter.potentialConnectMap.IsActiveSlotAll())
            Increment(AwardID.GlimFriend_SlotFull);
        if (s_specialFriendIDs.TryGetValue(parameter.monsterNo, out var id))
            Increment(id);
        if (parameter.isRare)
            Increment(AwardID.GlimFriend_RareColor);
    }

    public void IncrementGlimEvolve(Parameter oldParameter, Parameter newParameter)
    {
        // The evolved form counts as a friend of each of its elements, including those it had
        // before.
        foreach (var type in TypesOf(newParameter))
            IncrementType(DictionaryGlimTypeToFriendID, type, 1);
        Increment(AwardID.Evolve);
    }

    public void IncrementBattle(BattleInput battleData)
    {
        // Looks at the progress in the save, not at the outcome of this battle, and so stands
        // before the test of isClear. The progress must be written before the report for a first
        // clear to count with it.
        if (flagWork.GetWork(battleData.stageProgressWork) >= GameProgressDefine.FIRST_CLEAR_VALUE &&
            DictionaryDungeonClear.TryGetValue(battleData.challengeDungeon, out var id))
            Increment(id);

        if (!battleData.isClear)
            return;
        Increment(AwardID.Key_StageClear);
        Increment(AwardID.BattleSuccess);
        // The stage is an offset from StageClear_Lv70: stage 0 counts there, stage 1 for the next
        // id. The ids must therefore follow the order of the stages.
        if (battleData.challengeDungeon == DungeonID.extra1)
            Increment(AwardID.StageClear_Lv70 + battleData.challengeStage);
    }

    public void IncrementCook(int volumeID)
    {
        Increment(AwardID.Key_Cooking);
        Increment(AwardID.Cooking);
        // Larger IDs count only in the two general counters above. A negative one is not allowed,
        // as it would index outside the array.
        if (volumeID < s_cookVolumeIDs.Length)
            Increment(s_cookVolumeIDs[volumeID]);
    }

    public void IncrementFormation(int formationID)
    {
        if (DictionaryFormationID.TryGetValue(formationID, out var id))
            Increment(id);
    }

    /// <summary>How many enemies of each element were defeated.</summary>
    public void IncrementKillGlimType(IReadOnlyDictionary<Element, int> kills)
    {
        foreach (var (type, number) in kills)
            IncrementType(DictionaryGlimTypeToKillID, type, number);
    }

    private void IncrementType(FrozenDictionary<Element, AwardID> ids, Element type, int number)
    {
        // An element without an entry is passed over.
        if (ids.TryGetValue(type, out var id))
            Add(id, number);
    }

    /// <summary>
    /// Distinct keeps a creature with the same element in both places from counting twice.
    /// </summary>
    private static IEnumerable<Element> TypesOf(Parameter parameter) => new[] { parameter.type1, parameter.type2 }.Distinct();

    /// <summary>
    /// Adds the place in s_typeOrder to the first id: Ember stands at place 6, so its friend id is
    /// GlimFriend_Wool + 6. Each group of ids in AwardID must be consecutive and in that same
    /// order, or counts land on the wrong achievement.
    /// </summary>
    private static FrozenDictionary<Element, AwardID> ByType(AwardID firstID) =>
        s_typeOrder.Select((type, place) => (type, id: firstID + place)).ToFrozenDictionary(pair => pair.type, pair => pair.id);
}
