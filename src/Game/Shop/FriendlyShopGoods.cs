/*
 * Shows the shop's goods and the player's other goods in one scrolling list, whose rows take their
 * content from m_entries by index. Opening the tab rebuilds the list. A press on a row goes to
 * Offer, which describes the purchase to the manager; after payment Add puts the goods into the
 * save and redraws. m_entries has to be replaced before the scroll list is created, since the
 * setup of the rows reads from it.
 */
namespace Kelvo.FriendlyShop;

using static FriendlyShopManager;

/// <summary>The page with goods for the camp: those for sale, then the others that the player owns.</summary>
public sealed class FriendlyShopGoods : Component
{
    [Authored] private UIInfinityScroll m_infinityScroll;
    [Authored] private FriendlyShopGoodsButton m_baseItem;

    private FriendlyShopManager m_shop;
    private GoodsShopDataSet m_goodsShopDataSet;
    private List<GoodsShopData> m_entries = [];

    private static SavedGoods owned => save.goods;

    public void Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        m_goodsShopDataSet = new Asset<GoodsShopDataSet>("datas_goods/GoodsShopDataSet").Load();
        m_infinityScroll.OnSetupItem.Subscribe(item => item.itemObj.Get<FriendlyShopGoodsButton>().Setup(m_entries[item.itemIndex])).AddTo(this);
        shop.onChangeTab.Where(static tab => tab == TabID.Goods).Subscribe(_ => Open()).AddTo(this);
        shop.onBuy.Where(static bought => bought.buyMode == BuyMode.Goods).Subscribe(Add).AddTo(this);
    }

    private void Open()
    {
        UpdateGoodsList();
        hub.howToManager.ShowIfNeeded(HowToType.Goods_Effect, this);
        m_infinityScroll.Rect.anchoredPosition = m_infinityScroll.Rect.anchoredPosition with { Y = 0 };
    }

    /// <summary>Goods that come in a pack are not for sale; the player will get them.</summary>
    internal static List<GoodsShopData> GetEntries(GoodsShopDataSet shop, IReadOnlyCollection<int> ownedIDs, IReadOnlyCollection<int> hiddenIDs) =>
    [
        .. shop.datas.Where(offer => !hiddenIDs.Contains(offer.goodsID)),
        .. ownedIDs.Where(id => shop.GetDataByGoodsID(id) == null).Select(static id => new GoodsShopData { goodsID = id }),
    ];

    public void UpdateGoodsList()
    {
        var buttons = m_shop.uiAnimationManager;
        // The old rows must leave the animator manager while the scroll list still holds them;
        // after CreateScrollItemList it holds the new ones.
        foreach (var row in m_infinityScroll.ScrollItemList)
            buttons.UnRegist((int)UILayer.Main, row.sceneObject.Get<FriendlyShopGoodsButton>().animator);
        // Owned goods that the table of goods lacks are dropped here, because a row's Setup throws
        // for them. If the shop lists 1, 2 and 3, the packs hide 2 and the player owns 1, 2 and 7,
        // the entries are 1, 3, 7: the shop's table knows 2, so it does not come back as an owned
        // one.
        m_entries = GetEntries(m_goodsShopDataSet, owned.GetHasGoodIDs().FindAll(static id => hub.goodsDataSet.GetData(id) != null), hub.dlcManager.GetGoodsExcludeDLC());
        m_infinityScroll.CreateScrollItemList((RectTransform)m_baseItem.transform, m_entries.Count, m_entries.Count, item =>
        {
            var row = item.itemObj.Get<FriendlyShopGoodsButton>();
            row.Initialize(buttons);
            row.onSubmit.Subscribe(Offer).AddTo(row);
        });
        buttons.Activate((int)UILayer.Main); // the rows are new
    }

    private void Offer(FriendlyShopGoodsButton row)
    {
        // The 1 stands for the goods on offer, which are not in the save yet. Only goods in the
        // shop's table count: with a premium count of 5, owning four of them makes the next
        // purchase the fifth and brings the present.
        var ownedAfter = 1 + m_goodsShopDataSet.datas.Count(static offer => owned.HasGoods(offer.goodsID));
        m_shop.CreateBuyDialog(new()
        {
            buyMode = BuyMode.Goods,
            price = row.entry.price,
            sprite = row.picture,
            modelPath = row.goods.modelPath,
            name = row.goodName,
            desc = row.goodDesc,
            descDelivery = row.goodDesc,
            goodsID = row.entry.goodsID,
            // A gift may have made the number full before: then the next purchase brings it.
            hasPremium = ownedAfter >= hub.miscData.friendlyShop.premiumBallCount && !owned.HasGoods(DLCManager.FriendlyShopSpecialGoodsID),
        });
    }

    private void Add(BuyDialogDescription bought)
    {
        owned.AddGoods(bought.goodsID, hub);
        // Whether there is a present was settled in Offer. The manager reads the same flag later
        // to show it, so what is saved and what is shown agree.
        if (bought.hasPremium)
            owned.AddGoods(DLCManager.FriendlyShopSpecialGoodsID, hub);
        // Set once the save has everything, before the list is drawn: trouble with drawing does
        // not make the purchase count as failed.
        bought.isHandedOver = true;
        if (bought.hasPremium)
            UpdateGoodsList(); // it has a row more
        else
            m_infinityScroll.UpdateItemList();
    }
}
