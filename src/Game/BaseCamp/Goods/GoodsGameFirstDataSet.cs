namespace Kelvo.Goods;

/// <summary>The goods that a new player owns.</summary>
public sealed class GoodsGameFirstDataSet : DataAsset
{
    public GoodsGameFirstData[] datas = [];

    public void Save(SavedGoods goods, GameData game)
    {
        foreach (var data in datas)
            goods.AddGoods(data.goodsID, game);
    }
}

public sealed class GoodsGameFirstData
{
    public int id;
    public int goodsID;
}
