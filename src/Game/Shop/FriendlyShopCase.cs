/*
 * Sells more room for creatures and for stones from a table with one row for each, so that both
 * offers take the same way through the code. Initialize fills the labels and connects the buttons;
 * a button opens the manager's dialog through CreateBuyDialog. Once the manager has taken the
 * tickets it publishes the offer on onBuy, and Extend enlarges the storage in the save. The page
 * keeps no count of its own: UpdateUI reads the capacity from the save each time.
 */
namespace Kelvo.FriendlyShop;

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

    /// <summary>Room for creatures or for stones, as the shop sells it.</summary>
    /// <param name="most">More room than this can't be had.</param>
    private sealed record Room(
        BuyMode mode, Offer offer, Words name, Words description, string modelPath, int price, int added, int most, Func<int> capacity, Action extend);

    private static MiscData misc => hub.miscData;

    /// <summary>
    /// Built on first use and then kept, so the authored offers and the hub's data must be there by
    /// then. Prices, steps and limits are read at that moment; capacity and extend are delegates
    /// and look at the save on each call.
    /// </summary>
    private Room[] rooms => field ??=
    [
        new(BuyMode.Ball, m_ball, Words.FriendlyShop_MoreBeds, Words.FriendlyShop_MoreBedsFor, "G_glimblebox",
            misc.friendlyShop.ballStragePrice, misc.friendlyShop.ballStrageAddVolume, misc.characterStorage.maxCapacity, static () => save.characterStorage.dataCapacity,
            static () =>
            {
                save.characterStorage.AddDataCapacity(misc.friendlyShop.ballStrageAddVolume);
                Log.Info($"CharacterStorage = {save.characterStorage.dataCapacity}");
            }),
        new(BuyMode.Stone, m_stone, Words.FriendlyShop_StoneBox, Words.FriendlyShop_StoneBoxFor, "G_stonebox",
            misc.friendlyShop.stoneStragePrice, misc.friendlyShop.stoneStrageAddVolume, misc.potentialStorage.maxCapacity, static () => save.potentialStorage.dataCapacity,
            static () =>
            {
                save.potentialStorage.AddDataCapacity(misc.friendlyShop.stoneStrageAddVolume);
                Log.Info($"PotentialStorage = {save.potentialStorage.dataCapacity}");
            }),
    ];

    public void Initialize(FriendlyShopManager shop)
    {
        m_shop = shop;
        foreach (var room in rooms)
        {
            room.offer.nameText.text = room.name.text;
            room.offer.countText.text = Tickets(room.price);
            room.offer.offText.text = Words.FriendlyShop_LargestAlready.text;
            shop.uiAnimationManager.Add(room.offer.button, () => CreateBuyDialog(room.mode));
        }
        // Purchases of goods are left to the goods page. Each purchase needs a page that takes it,
        // because the manager throws when isHandedOver is still false after onBuy.
        shop.onBuy.Where(static bought => bought.buyMode != BuyMode.Goods).Subscribe(Extend).AddTo(this);
        shop.onChangeTab.Where(static tab => tab == TabID.Case).Subscribe(_ => UpdateUI()).AddTo(this);
        UpdateUI();
    }

    public void UpdateUI()
    {
        foreach (var room in rooms)
        {
            var isFull = room.capacity() >= room.most;
            room.offer.button.IsActiveButton = !isFull;
            room.offer.off.SetActive(isFull);
            room.offer.roomText.text = Words.MiscSystem_GlimNum.With(room.capacity(), 3);
        }
    }

    public void CreateBuyDialog(BuyMode mode)
    {
        // Only Ball and Stone have a row. BuyMode.Goods would find null and fail on the next line.
        var room = Array.Find(rooms, room => room.mode == mode)!;
        var capacity = room.capacity();
        m_shop.CreateBuyDialog(new()
        {
            buyMode = mode,
            price = room.price,
            sprite = room.offer.image.sprite,
            modelPath = room.modelPath,
            name = room.name.text,
            desc = Describe(capacity),
            descDelivery = Describe(Math.Min(capacity + room.added, room.most)),
        });

        // Near the limit the texts name only what still fits. With 95 places, a step of 10 and a
        // limit of 100, the gain shown is min(10, 5) = 5; desc tells of 95 places and descDelivery
        // of min(105, 100) = 100.
        string Describe(int places) => room.description.WithNumbers(3, Math.Min(room.added, room.most - capacity), places, room.most);
    }

    private void Extend(BuyDialogDescription bought)
    {
        // Runs inside the manager's onBuy call. The flag is set only after the storage has grown,
        // so an exception here leaves it false and the manager treats the purchase as failed.
        Array.Find(rooms, room => room.mode == bought.buyMode)!.extend();
        bought.isHandedOver = true;
        UpdateUI();
    }
}
