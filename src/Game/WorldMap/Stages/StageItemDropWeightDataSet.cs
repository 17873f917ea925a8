namespace Kelvo.Stage;

public sealed class StageItemDropWeightDataSet : DataAsset
{
    public StageItemDropWeightData[] m_datas = [];

    public StageItemDropWeightData? GetData(int id) => (uint)id < (uint)m_datas.Length ? m_datas[id] : null;
}
