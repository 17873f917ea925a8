namespace Kelvo.Goods;

public sealed class GoodsShopDataSet : DataAsset
{
    public GoodsShopData[] datas = [];

    public GoodsShopData? GetDataByID(int id) => Array.Find(datas, data => data.id == id);

    /// <summary>Null for goods that come another way.</summary>
    public GoodsShopData? GetDataByGoodsID(int goodsID) => Array.Find(datas, data => data.goodsID == goodsID);
}
