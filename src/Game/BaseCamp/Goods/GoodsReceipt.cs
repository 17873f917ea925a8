namespace Kelvo.Goods;

public static class GoodsReceipt
{
    /// <summary>The player gets goods: their bonuses count from now on.</summary>
    public static void AddGoods(this SavedGoods goods, int goodsID, GameData gamedata)
    {
        goods.AddGoods(goodsID);
        KPIManager.SendGetGoods(goodsID);
        gamedata.CalculateGoodsEffect();
    }
}
