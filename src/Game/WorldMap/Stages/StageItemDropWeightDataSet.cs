namespace Kelvo.Stage;

using Engine;

public sealed class StageItemDropWeightDataSet : DataAsset
{
    public StageItemDropWeightData[] m_datas = [];

    public StageItemDropWeightData? GetData(int id) => id < m_datas.Length ? m_datas[id] : null;
}
