namespace Kelvo.Save;

/// <summary>Through this the rest of the game reaches the save. Fetch a record anew each time: loading replaces them all.</summary>
public sealed class SaveData
{
    internal SerializeData serializeData { get; set; } = new();

    public CharacterStorage characterStorage => serializeData.characterStorage;
    public BattleData battleData => serializeData.battleData;
    public PotentialStorage potentialStorage => serializeData.potentialStorage;
    public ConfigData configData => serializeData.configData;
    public FlagWork flagWork => serializeData.flagWork;
    public ItemStorage itemStorage => serializeData.itemStorage;
    public VisitCharacter visitCharacter => serializeData.visitCharacter;
    public GlimbleMemory glimbleMemory => serializeData.glimbleMemory;
    public Misc misc => serializeData.misc;
    public PlayerData playerData => serializeData.playerData;
    public Time time => serializeData.time;
    public Goods goods => serializeData.goods;
    public Cook cook => serializeData.cook;

    /// <summary>Lets saves through again that nobody forces.</summary>
    public void SaveRun() => isSaveActive = true;

    public void SaveStop() => isSaveActive = false;

    internal bool isSaveActive { get; private set; } = true;

    /// <summary>Asks for a save; it happens as soon as it can.</summary>
    public void StartSave(bool isForce) => IsExistSaveRequest |= isSaveActive || isForce;

    public bool IsExistSaveRequest { get; private set; }
    public void ClearSaveRequest() => IsExistSaveRequest = false;
}
