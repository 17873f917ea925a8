namespace Kelvo.Goods;

/// <summary>The treasures, in the order in which they are found.</summary>
public sealed class GoodsTreasureDataSet : DataAsset
{
    public GoodsTreasureData[] datas = [];

    /// <summary>The treasure that is due now, if there is one.</summary>
    public GoodsTreasureData? GetData(int dungeonClearNum, SavedGoods goods) =>
        Array.Find(datas, data => data.dungeonClearNum <= dungeonClearNum && !goods.HasGoods(data.goodsID));

    /// <summary>All that have been due so far, found or not.</summary>
    public List<GoodsTreasureData> GetDatas(int dungeonClearNum) => [.. datas.Where(data => data.dungeonClearNum <= dungeonClearNum)];

    public GoodsTreasureData? GetDataByID(int id) => Array.Find(datas, data => data.id == id);
    public GoodsTreasureData? GetDataByGoodsID(int goodsID) => Array.Find(datas, data => data.goodsID == goodsID);
}
