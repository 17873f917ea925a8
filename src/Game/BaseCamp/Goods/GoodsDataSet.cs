namespace Kelvo.Goods;

public sealed class GoodsDataSet : DataAsset
{
    public GoodsData[] datas = [];

    public GoodsData? GetData(int id) => Array.Find(datas, data => data.id == id);
    public int GetDataCount() => datas.Length;
    public List<GoodsData> GetDataListCategory(Category category) => [.. datas.Where(data => data.category == category)];
}
