/*
 * Keeps visitors in one dictionary per group and the cooking pots in an array, all replaced by
 * fresh ones in Format. GetDictionary turns a type and group index into the matching dictionary,
 * and the counting, adding, updating and lookup methods go through it, so a group that does not
 * exist is handled there by a null. Remove is the exception that must also know the properties,
 * because it puts a new dictionary in place of the old one. Separately, ProgressCookingPotAll
 * moves the pots on after a battle.
 */
namespace Kelvo.Save;

/// <summary>
/// The creatures that visit the camp, and its cooking pots. Visitors stand in groups; one is named by its type, its group and
/// its key there, which stays the same while it visits.
/// </summary>
public sealed class VisitCharacter : ISaveDataCore
{
    /// <summary>
    /// The VisitMax numbers limit one group, the GroupMax numbers tell how many groups a type has.
    /// </summary>
    public const int TimeVisitMax = 1;
    public const int CookingVisitMax = 3;
    public const int TutorialVisitMax = 2;
    public const int DLCVisitMax = 5;
    public const int TimeGroupMax = 1;
    /// <summary>
    /// Format, GetDictionary, GetAll and Remove spell out the four cooking groups one by one, so
    /// another value here needs changes in each of them and a further property.
    /// </summary>
    public const int CookingGroupMax = 4;
    public const int TutorialGroupMax = 1;
    public const int DLCGroupMax = 1;
    /// <summary>
    /// Room over all groups: 1 * 1 + 3 * 4 + 2 * 1 + 5 * 1 = 20 visitors.
    /// </summary>
    public const int VisitTotal = TimeVisitMax * TimeGroupMax + CookingVisitMax * CookingGroupMax + TutorialVisitMax * TutorialGroupMax + DLCVisitMax * DLCGroupMax;

    /// <summary>
    /// Empty until Format or reading fills it, so GetCookingPot throws for any index before that.
    /// </summary>
    [Key(0, length = CookingGroupMax)] public SaveCookingPot[] cookingPotList { get; set; } = [];
    [Key(1)] public RecordDictionary<SaveCharacterData> timeVisitCharacters_1 { get; set; } = new();
    [Key(2)] public RecordDictionary<SaveCharacterData> cookVisitCharacters_1 { get; set; } = new();
    [Key(3)] public RecordDictionary<SaveCharacterData> cookVisitCharacters_2 { get; set; } = new();
    [Key(4)] public RecordDictionary<SaveCharacterData> cookVisitCharacters_3 { get; set; } = new();
    [Key(5)] public RecordDictionary<SaveCharacterData> cookVisitCharacters_4 { get; set; } = new();
    [Key(6)] public RecordDictionary<SaveCharacterData> tutorialVisitCharacters_1 { get; set; } = new();
    [Key(7)] public RecordDictionary<SaveCharacterData> dlcVisitCharacters_1 { get; set; } = new();

    public enum VisitType { Time, Cooking, Tutorial, DLC }

    public void Format()
    {
        // One pot for each of the CookingGroupMax places.
        cookingPotList = [new(), new(), new(), new()];
        timeVisitCharacters_1 = new();
        cookVisitCharacters_1 = new();
        cookVisitCharacters_2 = new();
        cookVisitCharacters_3 = new();
        cookVisitCharacters_4 = new();
        tutorialVisitCharacters_1 = new();
        dlcVisitCharacters_1 = new();
    }

    public void ChangeVersion(int version) { }

    /// <summary>Null if there is no such group.</summary>
    public RecordDictionary<SaveCharacterData>? GetDictionary(VisitType type, int groupIndex) => (type, groupIndex) switch
    {
        (VisitType.Time, 0) => timeVisitCharacters_1,
        (VisitType.Cooking, 0) => cookVisitCharacters_1,
        (VisitType.Cooking, 1) => cookVisitCharacters_2,
        (VisitType.Cooking, 2) => cookVisitCharacters_3,
        (VisitType.Cooking, 3) => cookVisitCharacters_4,
        (VisitType.Tutorial, 0) => tutorialVisitCharacters_1,
        (VisitType.DLC, 0) => dlcVisitCharacters_1,
        _ => null,
    };

    /// <summary>The visitors of all groups.</summary>
    public IEnumerable<SaveCharacterData> GetAll() => new[]
    {
        timeVisitCharacters_1, cookVisitCharacters_1, cookVisitCharacters_2, cookVisitCharacters_3, cookVisitCharacters_4, tutorialVisitCharacters_1, dlcVisitCharacters_1,
    }.SelectMany(static group => group.Select(static entry => entry.Value));

    /// <summary>
    /// The room in a single group, not in all groups of the type: Cooking gives 3, although its
    /// four groups hold 12 together.
    /// </summary>
    public int GetDictionaryCapacity(VisitType type) => type switch
    {
        VisitType.Time => TimeVisitMax,
        VisitType.Cooking => CookingVisitMax,
        VisitType.Tutorial => TutorialVisitMax,
        VisitType.DLC => DLCVisitMax,
        _ => 0,
    };

    /// <summary>
    /// A group that does not exist counts as 0, just like an empty one; use IsEmptyExist to learn
    /// whether a visitor can be added.
    /// </summary>
    public int GetDataCount(VisitType type, int groupIndex) => GetDictionary(type, groupIndex)?.Count ?? 0;

    /// <summary>
    /// For a missing group the count is null, and comparing null with a number gives false, so such
    /// a group looks full rather than free.
    /// </summary>
    public bool IsEmptyExist(VisitType type, int groupIndex) => GetDictionary(type, groupIndex)?.Count < GetDictionaryCapacity(type);

    /// <summary>The visitor's key in its group; -1 if the group is full or does not exist.</summary>
    public int Add(VisitType type, int groupIndex, SaveCharacterData data)
    {
        // Checked before a key is sought, so a full group stays untouched: a cooking group that
        // holds 3 visitors returns -1.
        if (GetDictionary(type, groupIndex) is not { } group || !IsEmptyExist(type, groupIndex))
            return -1;
        var key = group.CalculateUniqueKey(GetDictionaryCapacity(type));
        group.Add(key, data);
        return key;
    }

    /// <summary>
    /// Does nothing if the group or the visitor does not exist. The group's property gets another
    /// dictionary, so one fetched before the call no longer belongs to the save.
    /// </summary>
    public void Remove(VisitType type, int groupIndex, int dictionaryIndex)
    {
        if (GetData(type, groupIndex, dictionaryIndex) == null)
            return;
        // The group cannot be null here, since GetData has just found a visitor in it.
        var rest = GetDictionary(type, groupIndex)!.Without(dictionaryIndex);
        switch (type, groupIndex)
        {
            // Any index will do for the types with a single group: one other than 0 has no
            // dictionary and has already returned above. Cooking needs its index to pick the
            // property.
            case (VisitType.Time, _): timeVisitCharacters_1 = rest; break;
            case (VisitType.Cooking, 0): cookVisitCharacters_1 = rest; break;
            case (VisitType.Cooking, 1): cookVisitCharacters_2 = rest; break;
            case (VisitType.Cooking, 2): cookVisitCharacters_3 = rest; break;
            case (VisitType.Cooking, 3): cookVisitCharacters_4 = rest; break;
            case (VisitType.Tutorial, _): tutorialVisitCharacters_1 = rest; break;
            case (VisitType.DLC, _): dlcVisitCharacters_1 = rest; break;
        }
    }

    /// <summary>
    /// Replaces a visitor under a key that is already taken. An unknown key is ignored instead of
    /// added, which keeps Update from exceeding the group's capacity.
    /// </summary>
    public void Update(VisitType type, int groupIndex, int dictionaryIndex, SaveCharacterData data)
    {
        if (GetDictionary(type, groupIndex) is { } group && group.ContainsKey(dictionaryIndex))
            group[dictionaryIndex] = data;
    }

    /// <summary>
    /// Null if the group does not exist.
    /// </summary>
    public SaveCharacterData? GetData(VisitType type, int groupIndex, int dictionaryIndex) => GetDictionary(type, groupIndex)?.Find(dictionaryIndex);

    public SaveCookingPot GetCookingPot(int index) => cookingPotList[index];
    /// <summary>
    /// Hands out the array itself, so pots changed through it are changed in the save.
    /// </summary>
    public IReadOnlyList<SaveCookingPot> GetList() => cookingPotList;
    /// <summary>
    /// A new list of the same pot objects. Positions shift when idle pots drop out, so they are no
    /// index for GetCookingPot: if only pot 2 is in use, it stands at 0.
    /// </summary>
    public List<SaveCookingPot> GetActiveCookingPot() => [.. cookingPotList.Where(pot => pot.state != SaveCookingPot.CookingPotState.None)];

    /// <summary>After each battle, also one that was given up: a battle that got far enough moves every dish on.</summary>
    public void ProgressCookingPotAll(BattleManager.FinishState finishState, int waveIndex)
    {
        var result = Surroundings.misc.battle.result;
        // A battle that was broken off or lost has to reach a configured wave; any other end has
        // the threshold 0, which every wave from 0 on meets.
        var lowestWave = finishState switch
        {
            BattleManager.FinishState.Break => result.cookProgressLowerWaveBreak,
            BattleManager.FinishState.Gameover => result.cookProgressLowerWaveGameOver,
            _ => 0,
        };
        // The threshold itself is enough: with 3 configured, wave 3 moves the dishes on and wave 2
        // does not.
        if (waveIndex < lowestWave)
            return;
        // Stricter than GetActiveCookingPot: a pot in any state other than Cooking is left as it
        // is, even if it is not None.
        foreach (var pot in cookingPotList)
            if (pot.state == SaveCookingPot.CookingPotState.Cooking)
                pot.PlusProgress();
    }
}
