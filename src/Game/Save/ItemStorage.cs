namespace Kelvo.Save;

/// <summary>How many of each item the player holds, in the order in which they first came.</summary>
public sealed class ItemStorage : ISaveDataCore
{
    public const int SaveNum = 11;
    public const int MOST = 999;

    [Key(0)] public List<Core> datas { get; set; } = [];

    public void Format() => datas = new(SaveNum);
    public void ChangeVersion(int version) { }

    public Core? Find(Ingredient item) => Find(item, out _);

    /// <summary>Without an entry the index is the end of the list.</summary>
    public Core? Find(Ingredient item, out int index)
    {
        index = datas.FindIndex(entry => entry.id == item);
        if (index >= 0)
            return datas[index];
        index = datas.Count;
        return null;
    }

    public bool IsHave(Ingredient item) => Find(item) != null;
    public short GetNum(Ingredient item) => Find(item)?.num ?? 0;
    public bool HasRoom(Ingredient item, int num) => GetNum(item) + num <= MOST;
    public int GetTotalNum() => datas.Sum(entry => entry.num);

    /// <summary>Adds to the count, or takes away. Whoever spends more than there is has none left.</summary>
    public void UpdateNum(Ingredient item, short num)
    {
        var entry = Find(item, out var index);
        var total = Math.Min((entry?.num ?? 0) + num, MOST);
        if (total <= 0)
        {
            if (entry != null)
                datas.RemoveAt(index);
            return;
        }
        if (entry == null)
            datas.Add(entry = new() { id = item, isNew = true });
        entry.num = (short)total;
    }

    public bool isNew(Ingredient item) => Find(item)?.isNew ?? false;

    public void Dirty(Ingredient item)
    {
        if (Find(item) is { } entry)
            entry.isNew = false;
    }

    public sealed class Core
    {
        [Key(0)] public Ingredient id { get; set; }
        [Key(1)] public short num { get; set; }
        [Key(2)] public bool isNew { get; set; } // until the player has looked at it
    }
}
