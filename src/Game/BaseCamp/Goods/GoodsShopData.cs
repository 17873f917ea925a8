namespace Kelvo.Goods;

/// <summary>Goods on offer in the ticket shop.</summary>
public sealed class GoodsShopData
{
    public int id;
    public int goodsID;
    public int price; // in gift tickets
}
