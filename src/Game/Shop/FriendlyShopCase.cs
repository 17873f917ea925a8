namespace Kelvo.FriendlyShop;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Misc;
using Kelvo.Save;
using Kelvo.UI;
using R3;
using static FriendlyShopManager;

/// <summary>The page that sells room for creatures and for stones.</summary>
public sealed class FriendlyShopCase : Component
{
    [Authored] private Offer m_ball;
    [Authored] private Offer m_stone;

    private FriendlyShopManager m_shop;

    private sealed class Offer
    {
        public required UIAnimator button;
        public required Text nameText;
        public required Text countText;

        /// <summary>Tells how much room there is now.</summary>
        public required Text roomText;

        /// <summary>Lies over an offer that has nothing more to give.</summary>
        public required SceneObject off;
        public required Text offText;
        public required Image image;
    }

    private static MiscData misc => GameData.instance.miscData;
    private static SaveData save => GameData.instance.savedata;

    public void Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        Setup(m_ball, BuyMode.Ball, Words.FriendlyShop_FS_004, misc.friendlyShop.ballStragePrice);
        Setup(m_stone, BuyMode.Stone, Words.FriendlyShop_FS_006, misc.friendlyShop.stoneStragePrice);
        shop.onBuy.Subscribe(bought => Extend(bought.buyMode)).AddTo(this);
        shop.onChangeTab.Where(static tab => tab == TabID.Case).Subscribe(_ => UpdateUI()).AddTo(this);
        UpdateUI();
    }

    private void Setup(Offer offer, BuyMode mode, Words name, int price)
    {
        offer.nameText.text = name.text;
        offer.countText.text = Tickets(price);
        offer.offText.text = Words.FriendlyShop_FS_038.text;
        m_shop.uiAnimationManager.Add(offer.button, () => CreateBuyDialog(mode));
    }

    public void UpdateUI()
    {
        Show(m_ball, save.characterStorage.IsDataCapacityMax(), save.characterStorage.dataCapacity);
        Show(m_stone, save.potentialStorage.IsDataCapacityMax(), save.potentialStorage.dataCapacity);
    }

    private static void Show(Offer offer, bool isFull, int capacity)
    {
        offer.button.IsActiveButton = !isFull;
        offer.off.SetActive(isFull);
        offer.roomText.text = Words.MiscSystem_GlimNum.With(capacity, 3);
    }

    public void CreateBuyDialog(BuyMode mode)
    {
        var isBall = mode == BuyMode.Ball;
        var shop = misc.friendlyShop;
        var volume = isBall ? shop.ballStrageAddVolume : shop.stoneStrageAddVolume;
        var capacity = isBall ? save.characterStorage.dataCapacity : save.potentialStorage.dataCapacity;
        var most = isBall ? misc.characterStorage.maxCapacity : misc.potentialStorage.maxCapacity;
        m_shop.CreateBuyDialog(new()
        {
            buyMode = mode,
            price = isBall ? shop.ballStragePrice : shop.stoneStragePrice,
            sprite = (isBall ? m_ball : m_stone).image.sprite,
            modelPath = isBall ? "G_glimblebox" : "G_stonebox",
            name = (isBall ? Words.FriendlyShop_FS_004 : Words.FriendlyShop_FS_006).text,
            desc = Describe(capacity),
            descDelivery = Describe(Math.Min(capacity + volume, most)),
        });

        string Describe(int places)
        {
            MessageManager.instance.RegisterNumber(0, Math.Min(volume, most - capacity), 3, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
            MessageManager.instance.RegisterNumber(1, places, 3, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
            MessageManager.instance.RegisterNumber(2, most, 3, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);
            return (isBall ? Words.FriendlyShop_FS_005 : Words.FriendlyShop_FS_007).text;
        }
    }

    private void Extend(BuyMode mode)
    {
        if (mode == BuyMode.Ball)
        {
            save.characterStorage.AddDataCapacity(misc.friendlyShop.ballStrageAddVolume);
            Log.Info($"CharacterStorage = {save.characterStorage.dataCapacity}");
        }
        else if (mode == BuyMode.Stone)
        {
            save.potentialStorage.AddDataCapacity(misc.friendlyShop.stoneStrageAddVolume);
            Log.Info($"PotentialStorage = {save.potentialStorage.dataCapacity}");
        }
        UpdateUI();
    }
}
