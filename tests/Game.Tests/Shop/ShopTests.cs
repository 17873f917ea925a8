/*
 * Plays the shop through its scene: a test prepares the save data, enters with Visit, taps buttons
 * by their path and then reads tickets, goods and room from the save data. The constructor settles
 * lessons and presents beforehand, since their windows would otherwise stand before the page and
 * take the place of those a test expects. Tests about presents or lessons undo a part of that
 * before they call Visit. The claim of daily tickets is also tried against the server's time, and
 * the last test checks the list of goods without a scene.
 */
namespace Kelvo.Tests.Shop;

using Kelvo.Tests.Roster;
using Xunit;

public sealed class ShopTests : IDisposable
{
    /// <summary>
    /// These paths name the window as well as the button, so a tap on LOOKED, NOTICE or TICKETS
    /// also tells which kind of window should be open. BUY is the left button of the offer, while
    /// the windows that only inform are closed with the right one.
    /// </summary>
    private const string BUY = "Canvas_window_FS_buy_art(Clone)/Window/Buttons/Left", LOOKED = "Canvas_window_FS_1button_art(Clone)/Window/Buttons/Right",
        TABLE = "Canvas/Table", BEDS = $"{TABLE}/Panel/Room/Beds", STONES = $"{TABLE}/Panel/Room/Stones", FIRST_GOODS = $"{TABLE}/Panel/Goods/List/View/Content/0",
        NOTICE = "Canvas_window_FS_1button(Clone)/Window/Buttons/Right", TICKETS = "Canvas_window_FS_1button_giftcard(Clone)/Window/Buttons/Right";

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no case inherits the player
    /// of another. Dispose ends the fixture after the case.
    /// </summary>
    private readonly RosterFixture m_player = new();

    /// <summary>No presents wait, and no guide is to be read.</summary>
    public ShopTests()
    {
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33);
        // A flag that is set marks its present as handed over. The tests below reset single flags
        // to make just that present due again.
        save.flagWork.SetFlagRange(Flag.DLC_SkillStone_1, Flag.DLC_SkillStone_6);
        save.flagWork.SetFlagRange(Flag.FsGiftTicketBonus_00, Flag.FsGiftTicketBonus_04);
        foreach (var id in (int[])[404, 405, 406, 407, 408, 409])
            save.goods.AddGoods(id, hub);
    }

    public void Dispose() => m_player.Dispose();

    /// <summary>
    /// Reads the hub at each use, so it follows a change of m_friendlyShop in the middle of a test.
    /// </summary>
    private static MiscData.FriendlyShop prices => hub.miscData.friendlyShop;

    /// <summary>
    /// Tickets and tab are set before the scene loads, so the page opens with them. Changes to the
    /// save data that decide which presents wait must come before this call, too.
    /// </summary>
    private void Visit(FriendlyShopManager.TabID tab, int tickets)
    {
        save.misc.fsGiftTicketNum = tickets;
        hub.friendlyShopGameData.SetDefaultTabID(tab);
        m_player.Visit(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
    }

    [Theory]
    [InlineData(BEDS, true)]
    [InlineData(STONES, false)]
    public void RoomIsPaidAndStored(string offer, bool isForCreatures)
    {
        Visit(FriendlyShopManager.TabID.Case, tickets: isForCreatures ? prices.ballStragePrice : prices.stoneStragePrice); // to the last ticket
        // Both capacities are kept, because buying room of one kind must leave the other as it
        // was.
        var before = (beds: save.characterStorage.dataCapacity, stones: save.potentialStorage.dataCapacity);
        m_player.game.Tap(offer);
        m_player.game.Tap(BUY);
        m_player.game.Tap(LOOKED);
        m_player.game.Tap("Canvas/Exit");
        // Waiting for the camp shows that the way out works after a purchase, and errors raised
        // while leaving are still caught below.
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);

        Assert.Equal(0, save.misc.fsGiftTicketNum);
        Assert.Equal(before.beds + (isForCreatures ? prices.ballStrageAddVolume : 0), save.characterStorage.dataCapacity);
        Assert.Equal(before.stones + (isForCreatures ? 0 : prices.stoneStrageAddVolume), save.potentialStorage.dataCapacity);
        Assert.Empty(m_player.game.errors);
    }

    [Fact]
    public void WithoutEnoughTicketsNothingChanges()
    {
        // One ticket short is the closest case that must fail. The offer still has its buy button;
        // the refusal comes as a notice after the tap.
        Visit(FriendlyShopManager.TabID.Case, tickets: prices.ballStragePrice - 1);
        var room = save.characterStorage.dataCapacity;
        m_player.game.Tap(BEDS);
        m_player.game.Tap(BUY);
        m_player.game.Tap(NOTICE);
        m_player.game.Tap(BEDS); // the page can be used again

        Assert.Equal((prices.ballStragePrice - 1, room), (save.misc.fsGiftTicketNum, save.characterStorage.dataCapacity));
    }

    [Fact]
    public void TicketsStayIfTheGoodsCannotBeHandedOver()
    {
        Visit(FriendlyShopManager.TabID.Case, tickets: 500);
        // The prices are kept here because the property has nothing to return once the field is
        // null.
        var (room, shop) = (save.characterStorage.dataCapacity, prices);
        m_player.game.Tap(BEDS);
        // The offer has to be open before the data goes. Otherwise the error could strike while
        // the window is built, and the purchase itself would not be tried.
        m_player.game.Wait(static () => GameHost.Find(BUY) != null, "The offer");
        hub.miscData.m_friendlyShop = null!; // says how many beds there are to a room
        m_player.game.Tap(BUY);
        m_player.game.Wait(() => m_player.game.errors.Count > 0, "The error");
        // The data returns only after the error has been seen, and before the shop is used again,
        // as the page needs it too.
        hub.miscData.m_friendlyShop = shop;
        // The scene awaited next is the one the test is already in. The two steps give what
        // follows the error time to begin.
        GameHost.Step(2);
        m_player.game.WaitForScene(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);

        // Both values must be as before: a failure between paying and handing over may cost no
        // tickets and give no beds.
        Assert.Equal((500, room), (save.misc.fsGiftTicketNum, save.characterStorage.dataCapacity));
    }

    [Fact]
    public void GoodsAreSoldOnce()
    {
        Visit(FriendlyShopManager.TabID.Goods, tickets: 500);
        // Row 0 of the page shows the first entry of the data, so the price and the ID can be
        // taken from there.
        var offer = resources.GetAsset<GoodsShopDataSet>("datas_goods", "GoodsShopDataSet").datas[0];
        m_player.game.Tap(FIRST_GOODS);
        m_player.game.Tap(BUY);
        m_player.game.Tap(LOOKED);
        m_player.game.Tap(FIRST_GOODS);
        // Waits for the other button of the same window. Without that, the missing buy button
        // below would also be "missing" while the window has not opened yet.
        m_player.game.Wait(static () => GameHost.Find("Canvas_window_FS_buy_art(Clone)/Window/Buttons/Right") != null, "The window");

        Assert.Null(GameHost.Find(BUY));
        Assert.True(save.goods.HasGoods(offer.goodsID));
        Assert.Equal(500 - offer.price, save.misc.fsGiftTicketNum);
    }

    [Fact] // The mark in the corner invites a tap anywhere, and where "buy" was, the words of the next window are.
    public void WhoeverHasBoughtSomethingGoesOnWithoutMovingTheMouse()
    {
        Visit(FriendlyShopManager.TabID.Goods, tickets: 500);
        m_player.game.Tap(FIRST_GOODS);
        m_player.game.Tap(BUY);
        m_player.game.Wait(static () => GameHost.Find(LOOKED) != null, "What was bought");
        GameHost.Step(60);
        // The pointer still rests where the buy button was tapped. The steps before let the new
        // window settle, those after let it close.
        GameHost.Tap(EngineInput.pointerPosition);
        GameHost.Step(60);
        Assert.Null(GameHost.Find(LOOKED));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)] // a gift from elsewhere has made the number full before
    public void GoodCustomersGetAPresent(int gifts)
    {
        var offers = resources.GetAsset<GoodsShopDataSet>("datas_goods", "GoodsShopDataSet").datas;
        // Offer 0 is left out because it is bought below. If premiumBallCount were 5, no gifts
        // would mean four goods owned and a fifth bought; one gift would mean five owned and a
        // sixth bought. The present must therefore come when the number is passed as well as when
        // it is met.
        foreach (var offer in offers[1..(prices.premiumBallCount + gifts)])
            save.goods.AddGoods(offer.goodsID, hub);
        Visit(FriendlyShopManager.TabID.Goods, tickets: 500);
        m_player.game.Tap(FIRST_GOODS);
        m_player.game.Tap(BUY);
        // Two windows with a picture and a plain notice follow here, where an ordinary purchase
        // has just one window with a picture.
        m_player.game.Tap(LOOKED);
        m_player.game.Tap(LOOKED);
        m_player.game.Tap(NOTICE);
        m_player.game.Tap(FIRST_GOODS); // the page can be used again

        Assert.True(save.goods.HasGoods(DLC.DLCManager.FriendlyShopSpecialGoodsID));
        var list = (RectTransform)GameHost.Find($"{TABLE}/Panel/Goods/List/View/Content")!.transform;
        // Goods that are not for sale stand at the end of the list, so it is scrolled by its whole
        // height and given two steps before the rows are searched.
        list.anchoredPosition = new(0, list.height);
        GameHost.Step(2);
        Assert.Contains(list.sceneObject.FindAll<FriendlyShopGoodsButton>(), static row => row.goods.id == DLC.DLCManager.FriendlyShopSpecialGoodsID);
    }

    [Fact]
    public void TicketsOfTheDayComeOnceADay()
    {
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        // The amount has to be read before the claim, as it is 0 afterwards until the next one is
        // due.
        var amount = hub.dlcManager.GetOneDay();
        m_player.game.Tap($"{TABLE}/Panel/Tickets/Collect");
        m_player.game.Tap(TICKETS);
        GameHost.Step(60);

        Assert.True(amount > 0);
        Assert.Equal(amount, save.misc.fsGiftTicketNum);
        Assert.Null(GameHost.Find($"{TABLE}/Panel/Tickets/Collect"));
        // The wait is 18 hours and some time has passed since the claim, so 17:50 to 17:59 is
        // accepted.
        Assert.StartsWith("17:5", Shown());

        Engine.Time.clock += TimeSpan.FromHours(18); // the shop stays open
        m_player.game.Tap($"{TABLE}/Panel/Tickets/Collect");
        // The text that counted down shows the amount again as soon as the claim is due, without a
        // new visit.
        Assert.Equal($"{amount}", Shown());
        m_player.game.Tap(TICKETS);
        Assert.Equal(2 * amount, save.misc.fsGiftTicketNum);

        static string Shown() => GameHost.Find($"{TABLE}/Panel/Tickets/Today/Count")!.Get<Text>().text;
    }

    /// <summary>
    /// The hours are relative to now: -19 is a claim 19 hours ago, which is past the 18 hours, -17
    /// is one too recent, and a positive number lies in the future.
    /// </summary>
    [Theory]
    [InlineData(-19, true)]
    [InlineData(-17, false)] // the device's clock has been set forward
    [InlineData(20_000, false)] // the server's clock was wrong the last time: it takes one more interval, not years
    public void ServerHasTheLastWordOnTheDay(int hoursToLastClaim, bool isDue)
    {
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        var now = new DateTimeOffset(Engine.Time.clock.UtcDateTime).ToUnixTimeMilliseconds();
        // The time is kept in milliseconds, 3,600,000 to the hour. The factor is a long because
        // 20,000 hours are 72,000,000,000 milliseconds, far beyond an int.
        save.time.lastFsGiftTicketServerTime = now + hoursToLastClaim * 3_600_000L;
        // Only the server's time was changed. The save data knows of no earlier claim, so the
        // button is there even when the server is going to refuse.
        m_player.game.Tap($"{TABLE}/Panel/Tickets/Collect");
        if (!isDue)
        {
            const string TOO_EARLY = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";
            m_player.game.Tap(TOO_EARLY);
            // The refusal has to be confirmed twice, and the pause keeps the second tap from
            // reaching the window that is just closing.
            GameHost.Step(30);
            m_player.game.Tap(TOO_EARLY);
        }
        GameHost.Step(60);
        Assert.Equal(isDue, save.misc.fsGiftTicketNum > 0);
        // A stored time far in the future must have been brought back to about now, or the claim
        // would stay barred for 20,000 hours. The minute leaves room for the steps of the test.
        Assert.True(save.time.lastFsGiftTicketServerTime < now + 60_000);
    }

    [Fact]
    public void FifthClaimRemindsOfTheBackup()
    {
        // Four claims are counted already, so the one below is the fifth. The count starts again
        // at 0 after the reminder.
        save.flagWork.SetWork(Work.GiftTicketGetCount, 4);
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        m_player.game.Tap($"{TABLE}/Panel/Tickets/Collect");
        m_player.game.Tap(TICKETS);
        m_player.game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        m_player.game.WaitForScene(ScenePath.OPTION_SP_DATABACKUP);
        Assert.Equal(0, save.flagWork.GetWork(Work.GiftTicketGetCount));
    }

    [Fact]
    public void PresentsAreHandedOverBeforeTheShopOpens()
    {
        save.flagWork.SetWorkRange(Work.Dungeon00_00, Work.Dungeon00_10, GameProgressDefine.FIRST_CLEAR_VALUE);
        // With all places cleared, only what has no flag is still due. Of the stones that is this
        // one, hence the single stone more at the end.
        save.flagWork.ResetFlag(Flag.DLC_SkillStone_2); // comes without tickets
        save.flagWork.ResetFlag(Flag.FsGiftTicketBonus_00);
        save.goods.hasDatas.RemoveAll(static goods => goods.id == 405);
        var stones = save.potentialStorage.GetDataCount();
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        // The presents' windows must be confirmed in this order before the exit can be used.
        m_player.game.Tap(LOOKED);
        m_player.game.Tap(TICKETS);
        m_player.game.Tap(LOOKED);
        m_player.game.Tap(NOTICE);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);

        Assert.Equal(stones + 1, save.potentialStorage.GetDataCount());
        Assert.Empty(hub.dlcManager.GetNewDLCResults());
        Assert.Empty(m_player.game.errors);
    }

    [Theory]
    [InlineData(1, "Porcelynx is waiting at your camp.\nYour camp has another pot.")]
    [InlineData(4, "Porcelynx is waiting at your camp.")] // gifts have filled the stoves
    public void ParcelComesForWhoeverHasItsGoodsAlready(int openPots, string news)
    {
        // One bit stands for each open pot: 1 gives binary 1, and 4 gives 1111, which is 15.
        save.cook.potOpen = (1 << openPots) - 1;
        // Two places are cleared because the second pack is the one that brings a pot.
        save.flagWork.SetWorkRange(Work.Dungeon00_00, Work.Dungeon00_01, GameProgressDefine.FIRST_CLEAR_VALUE);
        save.flagWork.ResetFlag(Flag.FsGiftTicketBonus_01); // a gift has brought the goods
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        m_player.game.Tap(TICKETS);
        // The words are read while the window is open, so the test waits for it before it taps the
        // notice away.
        m_player.game.Wait(static () => GameHost.Find("Canvas_window_FS_1button(Clone)/Window/Words") != null, "The news");
        Assert.Equal(news, GameHost.Find("Canvas_window_FS_1button(Clone)/Window/Words")!.Get<Text>().text);
        m_player.game.Tap(NOTICE);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);

        // The 10 tickets are those of the second pack, as the first one's flag is set. The pot
        // count rises in both cases, from 4 to 5 too, although the news does not mention it there.
        Assert.Equal((10, openPots + 1, true), (save.misc.fsGiftTicketNum, save.cook.GetOpenCount(), save.flagWork.CheckFlag(Flag.DLC_Glimble_2)));
        Assert.Empty(hub.dlcManager.GetNewDLCResults());
        Assert.Empty(m_player.game.errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the lesson can't be left without the tickets
    public void LessonLeadsFromTheTicketsToTheExit(bool isServerThere)
    {
        var server = Device.network!;
        // Keeps the handler and the server of the fixture and replaces only the answer to whether
        // the network can be reached.
        Device.network = new(server.handler, () => server.server) { isReachable = () => isServerThere };
        RosterFixture.TeachUntil(TutorialSeq.Seq_4400_Howto_FriendryShop);
        Visit(FriendlyShopManager.TabID.Service, tickets: 0);
        m_player.game.Wait(static () => TutorialProgress.Equal(TutorialSeq.Seq_4500_Guide_FriendryShop), "The lesson");
        GameHost.Step(30);
        // During the lesson, neither another tab nor the exit may react. The steps give a wrong
        // reaction time to show before the tab and the scene are checked.
        m_player.game.Tap($"{TABLE}/GoodsTab");
        m_player.game.Tap("Canvas/Exit");
        GameHost.Step(30);
        Assert.Equal(FriendlyShopManager.TabID.Service, FriendlyShopManager.instance.currentTabID);
        Assert.False(scenes.isSceneChangeRunning);

        m_player.game.Tap($"{TABLE}/Panel/Tickets/Collect");
        m_player.game.Tap(TICKETS);
        m_player.game.Tap(NOTICE);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.Wait(static () => scenes.isSceneChangeRunning, "The way out");

        // The lesson has moved on by the time the way out begins, and the tickets were given with
        // and without a server.
        Assert.Equal(TutorialSeq.Seq_4800_Dialog_Worldmap, TutorialProgress.GetNow());
        Assert.True(save.misc.fsGiftTicketNum > 0);
    }

    /// <summary>An older version of the game had them.</summary>
    [Fact]
    public void GoodsThatAreNoMoreLeaveThePageWhole()
    {
        save.goods.AddGoods(9999, hub);
        Visit(FriendlyShopManager.TabID.Goods, tickets: 0);
        var list = (RectTransform)GameHost.Find($"{TABLE}/Panel/Goods/List/View/Content")!.transform;
        // Only the height changes. The ten steps let the end of the list come into view, where a
        // row without data would raise its error.
        list.anchoredPosition = list.anchoredPosition with { Y = list.height }; // they would stand at the end
        GameHost.Step(10);
        Assert.Empty(m_player.game.errors);
    }

    /// <summary>Goods of packs are not for sale; what came another way stands at the end.</summary>
    [Fact]
    public void ListHoldsWhatIsForSaleAndWhatIsOwned()
    {
        // ID 1 is for sale, 2 is hidden, and 3 is both for sale and owned, yet is listed once. ID
        // 7 is only owned, so it comes last with price 0.
        var shop = new GoodsShopDataSet { datas = [new() { goodsID = 1, price = 5 }, new() { goodsID = 2, price = 5 }, new() { goodsID = 3, price = 5 }] };
        Assert.Equal([(1, 5), (3, 5), (7, 0)], FriendlyShopGoods.GetEntries(shop, ownedIDs: [3, 7], hiddenIDs: [2]).Select(static entry => (entry.goodsID, entry.price)));
    }
}
