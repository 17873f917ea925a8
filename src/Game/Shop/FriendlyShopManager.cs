/*
 * Runs the ticket shop: it starts the scene, switches between the pages and carries out purchases.
 * A page passes its offer to CreateBuyDialog; the buy button leads through Pay and HandOver to
 * Exchange, which takes the tickets and publishes the offer on onBuy. The page answers in the same
 * object by setting isHandedOver, and then the gift box shows what was bought. There is one buy
 * window for all offers, so m_currentBuyDialogDescription tells which one is meant.
 */
namespace Kelvo.FriendlyShop;

/// <summary>The ticket shop: three pages, and the way from an offer to what the player has bought.</summary>
public sealed class FriendlyShopManager : SingletonMonoBehaviourBase<FriendlyShopManager>
{
    private const float TICKET_NOT_ENOUGH_WAIT_SEC = 0.3f;
    private const int NOTICE_ORDER = 200;

    [Authored] private FriendlyShopService m_fsShopService;
    [Authored] private FriendlyShopGoods m_fsShopGoods;
    [Authored] private FriendlyShopCase m_fsShopCase;
    [Authored] private TabButton[] m_tabButtons = [];
    [Authored] private MyGiftCard m_myGiftCard;
    [Authored] private GiftBox m_giftBox;
    [Authored] private UIAnimator m_exitButton;
    [Authored] private ShopGuide m_guide;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private readonly Subject<Unit> m_ticketUpdateSubject = new();
    private readonly Subject<Unit> m_dailyTicketUpdateSubject = new();
    private readonly Subject<TabID> m_changeTabSubject = new();
    private readonly Subject<BuyDialogDescription> m_buySubject = new();
    /// <summary>
    /// The buy button is connected once, when the window is made, and finds the offer here when it
    /// is pressed. So this must be set before the window opens.
    /// </summary>
    private BuyDialogDescription m_currentBuyDialogDescription;
    private GeneralDialog? m_buyDialog;

    /// <summary>
    /// The values are indexes into m_tabButtons, so the authored buttons must stand in this order.
    /// Max is no page; it ends the loop over the tabs.
    /// </summary>
    public enum TabID { Service, Goods, Case, Max }

    /// <summary>What is for sale: beds for creatures, room for stones, goods for the camp.</summary>
    public enum BuyMode { Ball, Stone, Goods }

    /// <summary>
    /// Length is no layer but their number, with which the animator manager is created. A new layer
    /// belongs before it.
    /// </summary>
    public enum UILayer { Main, Dialog, Length }

    /// <summary>An offer as the player sees it before and after buying.</summary>
    public sealed record BuyDialogDescription
    {
        /// <summary>
        /// Decides who answers onBuy: the goods page takes Goods, the page for room takes the other
        /// two.
        /// </summary>
        public required BuyMode buyMode { get; init; }
        public required int price { get; init; }
        public required string name { get; init; }
        public required string desc { get; init; }

        /// <summary>Told when it comes out of its box.</summary>
        public required string descDelivery { get; init; }

        public required string modelPath { get; init; }
        public Sprite? sprite { get; init; }
        /// <summary>
        /// Has a meaning only with BuyMode.Goods; offers of room leave it at 0.
        /// </summary>
        public int goodsID { get; init; }

        /// <summary>The shop adds its own present.</summary>
        public bool hasPremium { get; init; }

        /// <summary>The page says so when the player has all of it. Without that nothing is paid.</summary>
        public bool isHandedOver { get; set; }
    }

    public Observable<Unit> onTicketUpdate => m_ticketUpdateSubject;
    public Observable<Unit> onDailyTicketUpdate => m_dailyTicketUpdateSubject;
    public Observable<TabID> onChangeTab => m_changeTabSubject;

    /// <summary>Paid for; the page that made the offer hands it over and notes that in it.</summary>
    public Observable<BuyDialogDescription> onBuy => m_buySubject;

    public TabID currentTabID { get; private set; }
    public UIAnimatorManager uiAnimationManager => m_uiAnimatorManager;
    internal GiftBox giftBox => m_giftBox;
    internal ShopGuide guide => m_guide;

    // ---- Coming and going

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        // Released when the flow ends, also by an exception, so it spans the lesson and the
        // handing over of presents.
        using var hold = Controls.Hold(this);
        await Step.nextFrame;
        Initialize();
        // Asked once, so that Open runs exactly when the guide was initialized, even if the answer
        // changes during the fade.
        var isLesson = ShopGuide.IsTutorialEnable();
        if (isLesson)
            await m_guide.Initialize(this);
        hub.titleLogoController.Destroy(); // behind the curtain: it would lie over the page
        await scenes.FadeIn();
        if (isLesson)
            await m_guide.Open();
        await new PresentHandover(this).ReceiveDLC();
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Main);
    }

    private void Initialize()
    {
        m_uiAnimatorManager.AddExit(m_exitButton, Leave);
        m_uiAnimatorManager.BeginAt((int)UILayer.Main, m_fsShopService, m_fsShopGoods, m_fsShopCase, m_tabButtons[(int)TabID.Goods]);

        for (var tab = TabID.Service; tab < TabID.Max; tab++)
        {
            m_tabButtons[(int)tab].Initialize((int)tab, m_uiAnimatorManager);
            m_tabButtons[(int)tab].OnPointerDownObservable.Subscribe(index => ChangeTab((TabID)index)).AddTo(this);
        }
        m_myGiftCard.Initialize(this);
        m_fsShopService.Initialize(this);
        m_fsShopGoods.Initialize(this);
        m_fsShopCase.Initialize(this);

        // At the start currentTabID is Service, the enum's first value. Its button is selected
        // here because ChangeTab does nothing if the default is Service as well. With Goods as the
        // default, ChangeTab moves the selection and publishes the change, which the pages hear
        // only because they were initialized above.
        m_tabButtons[(int)currentTabID].Select(1);
        ChangeTab(hub.friendlyShopGameData.GetDefaultTabID());
        // The wish for a certain page holds for one visit; the next one begins at Service unless
        // it is set again.
        hub.friendlyShopGameData.Reset();
    }

    private static void Leave() => scenes.Back(FadeType.Wipe_Shop_End);

    /// <summary>Opens a page. Nothing happens if it is open.</summary>
    public void ChangeTab(TabID next)
    {
        if (next == currentTabID)
            return;
        m_tabButtons[(int)currentTabID].UnSelect();
        m_tabButtons[(int)next].Select(0);
        // Set before the change is published, so that subscribers who read currentTabID see the
        // new page.
        currentTabID = next;
        m_changeTabSubject.OnNext(next);
    }

    internal void UpdateTickets(bool isDailyToo)
    {
        m_ticketUpdateSubject.OnNext(Unit.Default);
        if (isDailyToo)
            m_dailyTicketUpdateSubject.OnNext(Unit.Default);
    }

    // ---- Buying

    /// <summary>Asks whether the player wants to buy. For goods that the player owns it only shows them.</summary>
    public void CreateBuyDialog(BuyDialogDescription desc)
    {
        m_currentBuyDialogDescription = desc;
        var dialog = m_buyDialog ??= CreateBuyWindow();
        // Goods can be owned only once, while room can be bought repeatedly. For owned goods the
        // buy button is off and the other one reads as a confirmation, not a refusal.
        var isOwned = desc.buyMode == BuyMode.Goods && save.goods.HasGoods(desc.goodsID);
        dialog.SetupTitleText(desc.name);
        dialog.SetupTicketText(Tickets(desc.price), desc.desc, Tickets(save.misc.fsGiftTicketNum));
        dialog.SetupOneImage(desc.sprite);
        dialog.SetupButtonText(Words.FriendlyShop_Buy.text, (isOwned ? Words.CommonDialog_Ok : Words.CommonDialog_NoShop).text);
        dialog.SetupButtonActive(!isOwned, true, false);
        dialog.SetupButtonSound(EventID.None, isOwned ? EventID.Play_SE_SYS_DECIDE : EventID.Play_SE_SYS_CANCEL); // the till rings for the other one
        // Raises the stage, which covers the page until Return. That comes when the window has
        // closed on Cancel, after the notice of too few tickets, or at the end of HandOver.
        m_giftBox.BGScreenIn();
        dialog.WindowIn();
    }

    /// <summary>
    /// Runs for the first offer only, since the window is kept. What differs between offers must
    /// therefore be set in CreateBuyDialog each time, or the last offer's texts and buttons would
    /// remain.
    /// </summary>
    private GeneralDialog CreateBuyWindow()
    {
        var dialog = GeneralDialogWindow.CreateDialogFriendlyShop(GeneralDialogWindow.FSWindowType.TwoButtonImageTextTicket, isEnableButtonDecide: false);
        dialog.leadsToNo = true;
        dialog.OnLeftButtonUpObservable.Subscribe(_ => Pay()).AddTo(this);
        // Only Cancel lowers the stage here. After the buy button it has to stay up for the gift
        // box or for the notice.
        dialog.OnFinishOut.Where(static button => button == UIAnimator.ButtonType.Cancel).Subscribe(_ => Return()).AddTo(this);
        return dialog;
    }

    /// <summary>Clears the stage; then the page can be used again.</summary>
    internal void Return() => m_giftBox.BGScreenOut();

    private void Pay()
    {
        // The amount is negative because the question is about a change to the balance. This only
        // asks; Exchange takes the tickets.
        if (save.misc.CanUpdateFsGiftTicket(-m_currentBuyDialogDescription.price))
        {
            Run(HandOver(m_currentBuyDialogDescription));
            return;
        }
        EventID.Play_SE_SYS_BUZZER.Post();
        Run(TellShortage());
    }

    private async Flow TellShortage()
    {
        using var hold = Controls.Hold(this);
        await Step.Seconds(TICKET_NOT_ENOUGH_WAIT_SEC);
        await Tell(Words.FriendlyShop_TooFewTickets.text, mustAnswer: true);
        // Only after the answer, so that the page stays covered while the notice is open.
        Return();
    }

    private static void Report(BuyDialogDescription bought)
    {
        switch (bought.buyMode)
        {
            case BuyMode.Ball:
                KPIManager.SendGiftTicketSpendByCharacterStorage(bought.price);
                break;
            case BuyMode.Stone:
                KPIManager.SendGiftTicketSpendByPotencialStorage(bought.price);
                break;
            case BuyMode.Goods:
                KPIManager.SendGiftTicketSpendByGoods(bought.price);
                KPIManager.SendBuyGoods(bought.goodsID);
                break;
        }
    }

    /// <summary>Tickets for goods.</summary>
    private async Flow Exchange(BuyDialogDescription bought)
    {
        save.misc.UpdateFsGiftTicket(-bought.price);
        // The subject calls its subscribers before OnNext returns, so the page has changed the
        // save and set the flag by the next line. If it has not, the exception ends the flow
        // before the award and the report, and goes on to hub.ChangeSave, which runs it.
        m_buySubject.OnNext(bought);
        if (!bought.isHandedOver) // an error of the page is only logged
            throw new InvalidOperationException($"The shop can't hand over '{bought.name}'. The error above says why.");
        hub.achievementSaveAccessor.Increment(AwardID.Key_FriendryShopBuy);
        Report(bought);
    }

    private async Flow HandOver(BuyDialogDescription bought)
    {
        using var hold = Controls.Hold(this);
        EventID.Play_SE_BASE_BUY.Post();
        // Awaited before anything is shown: if the exchange fails, the exception ends this flow as
        // well, and neither the new balance nor the box appears.
        await hub.ChangeSave(Exchange(bought));
        m_ticketUpdateSubject.OnNext(Unit.Default);

        await m_giftBox.GiftBoxCoroutine(bought.modelPath, bought.name, bought.descDelivery, UIAnimator.ButtonType.None);
        // The goods page has put the present into the save during the exchange; here it is only
        // shown, as a second box after the first.
        if (bought.hasPremium)
        {
            await m_giftBox.Reveal(DLC.DLCManager.FriendlyShopSpecialGoodsID, UIAnimator.ButtonType.None);
            await Tell(Words.FriendlyShop_ThanksForGoods.With(hub.miscData.friendlyShop.premiumBallCount, 2));
        }
        Return();
    }

    internal static Flow Tell(string text, bool mustAnswer = false) => Dialog.Show(GeneralDialogWindow.FSWindowType.OneButtonText, notice =>
    {
        notice.SetupText(text);
        notice.SetupButtonText("", Words.CommonDialog_Ok.text);
        notice.SetSortingOrder(NOTICE_ORDER);
        notice.SetTapBackGroundForce(true); // the stage has darkened the page already
    }, mustAnswer);

    // ---- Texts

    internal static string Tickets(int count) => Words.MiscSystem_GiftTicketNum.With(count, 5);
}
