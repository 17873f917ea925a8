namespace Kelvo.Battle.Drop;

/// <summary>The ingredients that enemies leave behind. Weighed once for each battle.</summary>
public sealed class DropItemDataSet : DataAsset
{
    private const int FULL_LEVEL = 100;

    public DropItemData[] m_datas = [];

    private int[] m_weights = [];

    public void Initialize(int stageRank, StageItemDropWeightData? stageItemDropWeightData) =>
        m_weights = [.. m_datas.Select(data => (int)((stageItemDropWeightData?.GetWeightRatio(data.m_itemNo) ?? 1) *
            (data.m_weightMin + stageRank * ((data.m_weightMax - data.m_weightMin) / FULL_LEVEL))))];

    /// <summary>Invalid if nothing has a weight.</summary>
    public Ingredient Lottery() => Lots.Draw(m_weights) is >= 0 and var row ? m_datas[row].m_itemNo : Ingredient.Invalid;

    public DropItemData? GetData(Ingredient item) => item < Ingredient.Max ? Array.Find(m_datas, data => data.m_itemNo == item) : null;
}
