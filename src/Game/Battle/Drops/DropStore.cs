namespace Kelvo.Battle.Drop;

/// <summary>What the team has gathered in a battle. It reaches the save only when the result says so.</summary>
public sealed class DropStore
{
    private readonly List<byte[]> m_stones = [];
    private readonly Dictionary<Ingredient, int> m_itemDictionary = [];

    public IReadOnlyDictionary<Ingredient, int> itemDictionary => m_itemDictionary;
    public IReadOnlyList<byte[]> stones => m_stones;
    public int itemNum => m_itemDictionary.Values.Sum();
    public int stoneNum => m_stones.Count;
    public int passiveStoneNum { get; set; }
    public int skillStoneNum { get; set; }
    public bool isRareDrop { get; set; }

    public void AddStone(byte[] stone, PotentialType potentialType)
    {
        m_stones.Add(stone);
        if (potentialType == PotentialType.Passive)
            passiveStoneNum++;
        else if (potentialType == PotentialType.SkillLink)
            skillStoneNum++;
    }

    public void AddItem(Ingredient item, int value) => m_itemDictionary[item] = m_itemDictionary.GetValueOrDefault(item) + value;

    public bool IsEmpty() => m_itemDictionary.Count == 0 && m_stones.Count == 0;

    /// <summary>A picture of each stone, in their order; none for one that the content lacks.</summary>
    public void CreateStoneSprites(out List<Sprite?> sprites) => sprites = [.. m_stones.Select(stone =>
    {
        var offset = 0;
        PotentialCommandManager.CreateCommandHeader(out var header, stone, ref offset);
        return StoneDescription.LoadPicture(header);
    })];

    public void Commit(SaveData savedata)
    {
        foreach (var (item, count) in m_itemDictionary)
            savedata.itemStorage.UpdateNum(item, (short)Math.Min(count, IngredientLimits.HaveMax));
        // Battles do not start with a full storage, so this takes a hundred stones from a single one.
        var lost = m_stones.Count(stone => savedata.potentialStorage.AddData(stone) < 0);
        if (lost > 0)
            Log.Error($"{lost} of {m_stones.Count} stones are lost: the stone storage has no index left for them.");
    }

    public void Clear()
    {
        m_itemDictionary.Clear();
        m_stones.Clear();
        passiveStoneNum = skillStoneNum = 0;
        isRareDrop = false;
    }
}
