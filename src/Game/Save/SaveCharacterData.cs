namespace Kelvo.Save;

/// <summary>A creature as it is stored, wherever it stands: in the storage, as a visitor, in the team of a best result.</summary>
public sealed class SaveCharacterData : ICheckedRecord
{
    private const int NAME_LENGTH = 12;

    [Key(0)] public uint exp { get; set; }
    [Key(1)] public ushort monsterNo { get; set; }
    [Key(2)] public byte formNo { get; set; }
    [Key(3)] public ushort level { get; set; }
    [Key(4)] public int hp { get; set; } // without what its level adds
    [Key(5)] public int attack { get; set; } // without what its level adds
    [Key(6, length = NAME_LENGTH)] public char[] name { get; set; } = new char[NAME_LENGTH];
    [Key(7)] public byte seikaku { get; set; }
    [Key(8)] public uint id { get; set; }
    [Key(9)] public uint rareRandom { get; set; } // together with the id it decides the rare colour
    [Key(10)] public SaveCharacterPoteintialData potential { get; set; }
    [Key(11)] public int trainingSkillCount { get; set; }
    [Key(12)] public bool isEvolve { get; set; } // may it evolve

    /// <summary>Where it was last added to or read from the creature storage; -1 if never. Not stored.</summary>
    public int storageIndex { get; set; } = -1;

    public bool isRare => Calculator.IsRareColor(id, rareRandom);

    string? ICheckedRecord.FindFault() => monsterNo >= (int)MonsterNo.Max ? $"there is no species {monsterNo}"
        : seikaku >= (int)Seikaku.Max ? $"there is no nature {seikaku}"
        : null;

    public static SaveCharacterData CreateEmptyCharacterData()
    {
        var data = new SaveCharacterData { potential = CreateEmptyCharacterPotentialData() };
        data.Format();
        return data;
    }

    public static SaveCharacterPoteintialData CreateEmptyCharacterPotentialData()
    {
        var board = new SaveCharacterPoteintialData();
        board.Format();
        return board;
    }

    public void Format()
    {
        name = new char[NAME_LENGTH];
        isEvolve = true;
    }

    /// <summary>Names that are too long are cut.</summary>
    public void SetName(string name)
    {
        Array.Clear(this.name);
        SetNameArrayCore(this.name, name.ToCharArray());
    }

    public string GetName() => new string(name).Trim('\0');

    /// <summary>Overwrites the beginning as far as both reach; the rest stays.</summary>
    public static void SetNameArrayCore(char[] name, char[] newName) => Array.Copy(newName, name, Math.Min(name.Length, newName.Length));
}
