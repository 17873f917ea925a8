namespace Kelvo.FriendlyShop;

/// <summary>Presents that wait for the player come out of their boxes before the shop opens.</summary>
internal sealed class PresentHandover(FriendlyShopManager shop)
{
    private const float GIFTBOX_SPAN_WAIT_SEC = 0.5f;

    /// <summary>The models of the gift stones by their numbers, from 1 on.</summary>
    private static readonly string[] s_stoneModelPaths = ["G_stone4", "G_stone3", "G_stone1", "G_stone2", "G_stone5", "G_stone6"];

    private static DLCManager packs => hub.dlcManager;

    public async Flow ReceiveDLC()
    {
        var presents = packs.GetNewDLCResults();
        if (presents.Count == 0 || !TutorialProgress.IsFinished())
            return;
        shop.giftBox.BGScreenIn();
        // Whoever ends the game before the last box is empty finds all of them again.
        await hub.ChangeSave(Unpack(presents));
        shop.UpdateTickets(isDailyToo: true);
        await Step.Callback(shop.giftBox.BGScreenOut);
    }

    private async Flow Unpack(List<DLCManager.NewDLCResult> presents)
    {
        var received = new List<PackID>();
        foreach (var present in presents)
        {
            // An earlier present may have filled the purse: the rest waits for another visit.
            if (!present.isNormalProduction || !packs.GetBonus(present.dlcID, out var tickets, out _, out _))
                continue;
            packs.UpdateBonus(present.dlcID, tickets);
            foreach (var id in present.productIDs)
            {
                await Reveal(present.productType, id);
                await Step.Seconds(GIFTBOX_SPAN_WAIT_SEC);
            }
            if (tickets > 0 || present.alreadyRecieveBonus)
                await TellBonus(tickets, present.alreadyRecieveBonus ? Words.FriendlyShop_TicketsTaken : present.productIDs.Count > 0 ? Words.FriendlyShop_SomethingElse : Words.FriendlyShop_SmallParcel);
            received.Add(present.dlcID);
        }

        if (received.Count > 0)
            await GoOnAtCamp(received);
        if (packs.IsSpecialRecieve() && !save.goods.HasGoods(DLCManager.SpecialGoodsID))
        {
            save.goods.AddGoods(DLCManager.SpecialGoodsID, hub);
            await shop.giftBox.Reveal(DLCManager.SpecialGoodsID, UIAnimator.ButtonType.None);
        }
    }

    /// <summary>Guests and pots of the parcels don't fit into a box.</summary>
    private static async Flow GoOnAtCamp(List<PackID> received)
    {
        var (guests, pots) = (save.visitCharacter.GetAll().ToList(), CountPots());
        await packs.UpdateSaveByDLC(received);
        List<string> news = [.. save.visitCharacter.GetAll().Except(guests).Select(static guest => Words.Option_WaitsAtCamp.With((MonsterNo)guest.monsterNo))];
        if (CountPots() > pots)
            news.Add(Words.Option_AnotherPot.text);
        if (news.Count > 0)
            await FriendlyShopManager.Tell(string.Join('\n', news));
    }

    /// <summary>Gifts may have opened more than the camp has room for.</summary>
    private static int CountPots() => Math.Min(save.cook.GetOpenCount(), VisitCharacter.CookingGroupMax);

    private Flow Reveal(PackData.ProductType type, int id)
    {
        const UIAnimator.ButtonType KEEP = UIAnimator.ButtonType.Decide | UIAnimator.ButtonType.Cancel;
        if (type == PackData.ProductType.Goods)
            return shop.giftBox.Reveal(id, KEEP);
        var stones = hub.potentialDataManager;
        var group = stones.skillPropertyGroupSet.GetData(id) ??
            throw new InvalidDataException($"A pack holds the stone {id}, which the table of skill stones lacks. Add it or correct the pack.");
        return shop.giftBox.GiftBoxCoroutine(s_stoneModelPaths[id - 1], stones.GetStoneName(group.stoneGraphicType), "", KEEP);
    }

    private static async Flow TellBonus(int tickets, Words about) => await Dialog.Show(GeneralDialogWindow.FSWindowType.OneButtonTextGiftCard, dialog =>
    {
        dialog.SetupText(about.text);
        dialog.SetupTicketText(FriendlyShopManager.Tickets(tickets), Words.FriendlyShop_ForYou.text, "");
        dialog.SetupButtonText("", Words.CommonDialog_Ok.text);
    });
}
