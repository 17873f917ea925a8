namespace Kelvo.Tests.Play;

/// <summary>Fetches awards and tickets, and spends them.</summary>
internal sealed class Errands(Hand hand, Camp camp)
{
    private const string AWARDS = "Canvas_Achievement(Clone)/";
    private const string AWARD = "Canvas_Receive(Clone)/Window/";
    private const string SHOP = "Canvas/Table/Panel/";
    private const string BUY = "Canvas_window_FS_buy_art(Clone)/Window/Buttons/Left";

    // ---- Shop

    public void Shop()
    {
        const int ROOM = 60, SAVINGS = 250;
        if (!Hand.save.flagWork.CheckFlag(Flag.OpenFriendryShop))
            return;
        camp.Go();
        camp.Open("Supplies/Tickets", ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
        WaitForShop();
        GameHost.Step(30);
        if (Hand.Answers(SHOP + "Tickets/Collect"))
        {
            hand.Press(SHOP + "Tickets/Collect");
            GameHost.Step(60);
            WaitForShop();
        }
        var (friends, stones) = (Hand.save.characterStorage, Hand.save.potentialStorage);
        if (Hand.save.misc.fsGiftTicketNum >= ROOM && stones.GetDataCount() > stones.CurrentDataCapacity - 15)
            BuyRoom("Stones");
        else if (Hand.save.misc.fsGiftTicketNum >= ROOM && friends.GetDataCount() > friends.CurrentDataCapacity - 8)
            BuyRoom("Beds");
        if (Hand.save.misc.fsGiftTicketNum >= SAVINGS)
            BuyGoods();
        camp.Go();
    }

    public void WaitForShop() => hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);

    private void BuyRoom(string kind)
    {
        hand.Press("Canvas/Table/RoomTab");
        GameHost.Step(60);
        Buy(SHOP + "Room/" + kind);
    }

    /// <summary>The dearest that is seen.</summary>
    private void BuyGoods()
    {
        const string ROWS = SHOP + "Goods/List/View/Content/";
        hand.Press("Canvas/Table/GoodsTab");
        GameHost.Step(60);
        hand.Until(static () => Hand.Answers(ROWS + "0"), "The goods");
        var offers = Enumerable.Range(0, 30).Select(static row => ROWS + row).Where(Hand.Answers)
            .Select(static row => (row, GameHost.Find(row)!.Get<FriendlyShopGoodsButton>().entry)).Where(static offer => offer.entry.price > 0 && !Hand.save.goods.HasGoods(offer.entry.goodsID)).ToList();
        if (offers.Count > 0)
            Buy(offers.MaxBy(static offer => offer.entry.price).row);
    }

    private void Buy(string offer)
    {
        hand.Press(offer);
        hand.Press(BUY, dismisses: false);
        GameHost.Step(60);
        WaitForShop();
    }

    // ---- Awards

    public void CollectAwards()
    {
        var (awards, flags) = (hub.achievementDataSet, Hand.save.flagWork);
        if (!flags.CheckFlag(Flag.OpenAchievement) || !awards.CanReceiveAny(flags))
            return;
        camp.Go();
        camp.Open("Left/Awards", ScenePath.ACHIEVEMENT_ACHIEVEMENT);
        hand.Until(static () => Hand.Answers(AWARDS + "Exit"), "The awards");
        Collect("Journey", () => awards.CanReceiveAnyMain(flags));
        Collect("Challenges", () => awards.CanReceiveAnyChallenge(flags));
        hand.PressUntil(AWARDS + "Exit", static () => Hand.scene is ScenePath.BASECAMP_BASECAMP or ScenePath.WORLDMAP_WORLDMAP, "The camp");
        hand.WaitUntilFree();
    }

    public static void CountCharges(Diary diary)
    {
        var charges = hub.achievementDataSet.m_datas.Where(static award => award.rewardType == AwardGift.Battery)
            .ToLookup(static award => $"{award.m_id}".Contains("Cooking"), static award => award.GetLevel(Hand.save.flagWork) * award.GetReward());
        (diary.chargesOfCooking, diary.chargesOfOthers) = (charges[true].Sum(), charges[false].Sum());
    }

    /// <summary>What can be received stands on top.</summary>
    private void Collect(string panel, Func<bool> canReceive)
    {
        if (!canReceive())
            return;
        hand.Press($"{AWARDS}Table/{panel}Tab");
        GameHost.Step(60);
        for (var num = 0; num < 12 && canReceive(); num++)
        {
            hand.Press($"{AWARDS}Table/Panel/{panel}/List/View/Content/0");
            GameHost.Step(60);
            hand.Press(AWARD + "Receive");
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers(AWARDS + "Exit") && !Hand.Answers(AWARD + "Close"), "The list of awards", tapsBeside: true);
            GameHost.Step(30);
        }
    }
}
