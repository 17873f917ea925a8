namespace Kelvo.Save;

/// <summary>The creatures that the player owns. A creature keeps its index for as long as it is stored.</summary>
public sealed class CharacterStorage : ISaveDataCore
{
    [Key(0)] public RecordDictionary<ManageData> characterDataDictionary { get; set; } = new();
    [Key(1)] public int dataCapacity { get; set; }

    /// <summary>The save that this storage is part of: its clock stamps new entries, its creature book counts them.</summary>
    internal SerializeData root { get; set; } = null!;

    public int CurrentDataCapacity => dataCapacity;

    private static int maxCapacity => Surroundings.misc.characterStorage.maxCapacity;

    public void Format()
    {
        characterDataDictionary = new();
        dataCapacity = Surroundings.misc.characterStorage.defaultCapacity;
    }

    public void ChangeVersion(int version) { }

    /// <summary>The new index; -1 if the storage is full.</summary>
    public int Add(SaveCharacterData data)
    {
        if (!IsEmptyExist())
            return -1;

        var index = characterDataDictionary.CalculateUniqueKey(maxCapacity);
        var entry = new ManageData();
        entry.Format(data, root.time.GetTimeAfter(characterDataDictionary.Select(static friend => friend.Value.time)));
        characterDataDictionary.Add(index, entry);

        root.glimbleMemory.AddScoutCount(data.monsterNo);
        if (data.isRare)
            root.glimbleMemory.SetScoutRareFlag(data.monsterNo);

        data.storageIndex = index;
        return index;
    }

    public void Remove(int index)
    {
        if (characterDataDictionary.ContainsKey(index))
            characterDataDictionary = characterDataDictionary.Without(index);
    }

    public void Update(SaveCharacterData data, int index) => characterDataDictionary.Find(index)?.Update(data);

    public SaveCharacterData? GetData(int index)
    {
        var data = characterDataDictionary.Find(index)?.data;
        if (data != null)
            data.storageIndex = index;
        return data;
    }

    /// <summary>The same where a creature has to be.</summary>
    public SaveCharacterData GetCreature(int index) => GetData(index)
        ?? throw new ArgumentException($"The storage has no creature {index}.", nameof(index));

    public int GetDataCount() => characterDataDictionary.Count;
    public bool IsEmptyExist() => GetDataCount() < dataCapacity;
    public bool IsDataCapacityMax() => dataCapacity >= maxCapacity;

    /// <summary>Whether the capacity is now as large as it can get.</summary>
    public bool AddDataCapacity(int num)
    {
        dataCapacity = (int)Math.Min(dataCapacity + Math.Abs((long)num), maxCapacity);
        return IsDataCapacityMax();
    }

    public bool IsNew(int index) => characterDataDictionary.Find(index)?.isNew ?? false;
    public void Dirty(int index) => characterDataDictionary.Find(index)?.Dirty();
    public void New(int index) => characterDataDictionary.Find(index)?.New();

    public bool IsContains(int monsterNo)
    {
        foreach (var (_, entry) in characterDataDictionary)
            if (entry.data.monsterNo == monsterNo)
                return true;
        return false;
    }

    /// <summary>A stored creature with what the storage notes about it.</summary>
    public sealed class ManageData : ICheckedRecord
    {
        [Key(0)] public SaveCharacterData data { get; set; }
        [Key(1)] public bool isNew { get; set; } // until the player has touched it in a list
        [Key(2)] public long timeTicks { get; set; } // when it joined

        public DateTime time => new(timeTicks);

        internal void Format(SaveCharacterData data, DateTime joined)
        {
            this.data = data;
            isNew = true;
            timeTicks = joined.Ticks;
        }

        string? ICheckedRecord.FindFault() => TimeParameter.FindFault(timeTicks);

        public void Update(SaveCharacterData data) => this.data = data;
        public void New() => isNew = true;
        public void Dirty() => isNew = false;
    }
}
