namespace Kelvo.Save;

/// <summary>
/// The root of all that a save holds. Loading and formatting replace it or its records: fetch a record anew instead of
/// keeping it.
/// </summary>
public sealed class SerializeData
{
    [Key(0)] public CharacterStorage characterStorage { get; set => field = Own(value); }
    [Key(1)] public BattleData battleData { get; set; }
    [Key(2)] public PotentialStorage potentialStorage { get; set => field = Own(value); }
    [Key(3)] public ConfigData configData { get; set; }
    [Key(4)] public FlagWork flagWork { get; set; }
    [Key(5)] public ItemStorage itemStorage { get; set; }
    [Key(6)] public VisitCharacter visitCharacter { get; set; }
    [Key(7)] public GlimbleMemory glimbleMemory { get; set; }
    [Key(8)] public SavedMisc misc { get; set; }
    [Key(9)] public PlayerData playerData { get; set; }
    [Key(10)] public SavedTime time { get; set; }
    [Key(11)] public SavedGoods goods { get; set; }
    [Key(12)] public SavedCook cook { get; set; }

    // The storages note in other records of their save what enters them.
    private CharacterStorage Own(CharacterStorage storage)
    {
        storage?.root = this;
        return storage!;
    }

    private PotentialStorage Own(PotentialStorage storage)
    {
        storage?.root = this;
        return storage!;
    }

    private ISaveDataCore[] records =>
    [
        characterStorage, battleData, potentialStorage, configData, flagWork, itemStorage, visitCharacter, glimbleMemory, misc, playerData,
        time, goods, cook,
    ];

    /// <summary>A new game, in records of its own.</summary>
    public void Format()
    {
        characterStorage = new();
        battleData = new();
        potentialStorage = new();
        configData = new();
        flagWork = new();
        itemStorage = new();
        visitCharacter = new();
        glimbleMemory = new();
        misc = new();
        playerData = new();
        time = new();
        goods = new();
        cook = new();
        foreach (var record in records)
            record.Format();
    }

    public void ChangeVersion(int version)
    {
        foreach (var record in records)
            record.ChangeVersion(version);
    }
}
