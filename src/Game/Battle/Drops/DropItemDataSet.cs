namespace Kelvo.Battle.Drop;

using Engine;
using Kelvo.Item;
using Kelvo.Stage;

/// <summary>The ingredients that enemies leave behind. Weighed once for each battle.</summary>
public sealed class DropItemDataSet : DataAsset
{
    private const int FULL_LEVEL = 100;

    public DropItemData[] m_datas = [];

    private int[] m_weights = [];
    private int m_weightTotal;

    public void Initialize(int stageRank, StageItemDropWeightData? stageItemDropWeightData)
    {
        m_weights = [.. m_datas.Select(data => (int)((stageItemDropWeightData?.GetWeightRatio(data.m_itemNo) ?? 1) *
            (data.m_weightMin + stageRank * ((data.m_weightMax - data.m_weightMin) / FULL_LEVEL))))];
        m_weightTotal = m_weights.Sum();
    }

    /// <summary>Invalid if nothing has a weight.</summary>
    public Item Lottery()
    {
        var draw = Rng.Range(0, m_weightTotal);
        for (var i = 0; i < m_weights.Length; i++)
        {
            draw -= m_weights[i];
            if (draw < 0)
                return m_datas[i].m_itemNo;
        }
        return Item.Invalid;
    }

    public DropItemData? GetData(Item item) => item < Item.Max ? Array.Find(m_datas, data => data.m_itemNo == item) : null;
}
