namespace Kelvo.Save;

/// <summary>The power stones that the player owns, each as the bytes that the stone code reads. A stone keeps its index.</summary>
public sealed class PotentialStorage : ISaveDataCore
{
    // Stones from a battle are never refused, so there is room for those of the last battle beyond the capacity.
    private const int SPARE_INDICES = 100;

    [Key(0)] public RecordDictionary<StoneData> potentialDatas { get; set; } = new();
    [Key(1)] public int dataCapacity { get; set; }

    /// <summary>The save that this storage is part of: its clock stamps new entries.</summary>
    internal SerializeData root { get; set; } = null!;

    public int CurrentDataCapacity => dataCapacity;

    private static int maxCapacity => Surroundings.misc.potentialStorage.maxCapacity;

    public void Format()
    {
        potentialDatas = new();
        dataCapacity = Surroundings.misc.potentialStorage.defaultCapacity;
    }

    public void ChangeVersion(int version) { }

    /// <summary>The new index; -1 if no index is left. The capacity does not matter.</summary>
    public int AddData(byte[] data)
    {
        if (potentialDatas.Count >= maxCapacity + SPARE_INDICES)
            return -1;

        var index = potentialDatas.CalculateUniqueKey(maxCapacity + SPARE_INDICES);
        var entry = new StoneData();
        entry.Format(data, root.time.GetTimeAfter(potentialDatas.Select(static stone => stone.Value.time)));
        potentialDatas.Add(index, entry);

        Surroundings.countAchievement(AwardID.Key_PStoneGet);
        Surroundings.countAchievement(AwardID.PStoneGet);
        return index;
    }

    public void RemoveData(int index)
    {
        if (potentialDatas.ContainsKey(index))
            potentialDatas = potentialDatas.Without(index);
    }

    public void UpdateData(byte[] data, int index) => potentialDatas.Find(index)?.Update(data);

    /// <summary>A copy.</summary>
    public byte[]? GetData(int index) => (byte[]?)potentialDatas.Find(index)?.stoneData.Clone();

    public bool IsExistData(int index) => potentialDatas.ContainsKey(index);

    /// <summary>The creature that carries the stone, by its index in the creature storage; -1 if none does.</summary>
    public int GetCharacterStorageIndex(int index) => potentialDatas.Find(index)?.characterStorageIndex ?? -1;

    public bool IsAttachCharacter(int index) => GetCharacterStorageIndex(index) != -1;

    public void RegistAttachCharacterStorageIndex(int index, int characterStorageIndex) =>
        potentialDatas.Find(index)?.SetCharacterStorageIndex(characterStorageIndex);

    public void UnRegistAttachCharacterStorageIndex(int index) => RegistAttachCharacterStorageIndex(index, -1);

    public int GetDataCount() => potentialDatas.Count;
    public bool IsFullOrOver() => GetDataCount() >= dataCapacity;
    public bool IsDataCapacityMax() => dataCapacity >= maxCapacity;

    /// <summary>Whether the capacity is now as large as it can get.</summary>
    public bool AddDataCapacity(int num)
    {
        dataCapacity = (int)Math.Min(dataCapacity + Math.Abs((long)num), maxCapacity);
        return IsDataCapacityMax();
    }

    public bool IsNew(int index) => potentialDatas.Find(index)?.isNew ?? false;
    public void Dirty(int index) => potentialDatas.Find(index)?.Dirty();
    public void New(int index) => potentialDatas.Find(index)?.New();

    /// <summary>A stored stone with what the storage notes about it.</summary>
    public sealed class StoneData : ICheckedRecord
    {
        [Key(0)] public byte[] stoneData { get; set; } = [];
        [Key(1)] public int characterStorageIndex { get; set; }
        [Key(2)] public bool isNew { get; set; } // until the player has touched it
        [Key(3)] public long timeTicks { get; set; } // when it was obtained

        public DateTime time => new(timeTicks);

        internal void Format(byte[] data, DateTime obtained)
        {
            Update(data);
            characterStorageIndex = -1;
            isNew = true;
            timeTicks = obtained.Ticks;
        }

        string? ICheckedRecord.FindFault() => TimeParameter.FindFault(timeTicks);

        public void Update(byte[] data) => stoneData = (byte[])data.Clone();
        public void SetCharacterStorageIndex(int index) => characterStorageIndex = index;
        public void New() => isNew = true;
        public void Dirty() => isNew = false;
    }
}
