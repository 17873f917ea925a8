/*
 * Checks which packs become due as places are cleared and what handing them over changes in the
 * save data: guests, stones, goods, pots and daily tickets. A test sets work values or owned
 * goods, asks the manager what is new, and runs the hand-over through the fixture. The manager and
 * the save data come from one fixture, so each step builds on what the last one stored.
 */
namespace Kelvo.DLC;

using Xunit;

public class PackTests
{
    private readonly GameFixture m_fixture = new();
    private DLCManager packs => m_fixture.game.dlcManager;
    private SaveData save => m_fixture.save;

    [Fact]
    public void EachClearedPlaceBringsAPackAndThreeOfThemAPot()
    {
        m_fixture.Run(save.SetupFirstOpen(m_fixture.game));
        Assert.Empty(packs.GetNewDLCResults());
        var pots = new List<int>();
        for (var place = 0; place < Constants.DataCount; place++)
        {
            // The work values of the places follow one another, so place 0 is Dungeon00_00 and
            // place 10 is Dungeon00_10. A single result below also proves that the packs of
            // earlier rounds are no longer due.
            save.flagWork.SetWork(Work.Dungeon00_00 + place, GameProgressDefine.FIRST_CLEAR_VALUE);
            var pack = Assert.Single(packs.GetNewDLCResults());
            packs.UpdateBonus(pack.dlcID, 0);
            m_fixture.Run(packs.UpdateSaveByDLC([pack.dlcID]));
            pots.Add(save.cook.GetOpenCount());
        }
        // The pot count rises with the second, fifth and eighth pack: 1 to 2, 2 to 3, 3 to 4.
        Assert.Equal([1, 2, 2, 2, 3, 3, 3, 4, 4, 4, 4], pots);
    }

    [Fact]
    public void EverythingIsHandedOverOnce()
    {
        save.flagWork.SetWorkRange(Work.Dungeon00_00, Work.Dungeon00_10, GameProgressDefine.FIRST_CLEAR_VALUE);
        var missing = packs.GetNewDLCResults();
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11], missing.Select(present => (int)present.dlcID));
        Assert.Equal([405, 406, 407, 408, 409], packs.GetGoodsExcludeDLC());
        Assert.False(packs.IsSpecialRecieve());

        List<PackID> all = [.. missing.Select(present => present.dlcID)];
        all.ForEach(pack => packs.UpdateBonus(pack, 0));
        m_fixture.Run(packs.UpdateSaveByDLC(all));
        Assert.Empty(packs.GetNewDLCResults());
        Assert.True(packs.IsSpecialRecieve());
        // The same list a second time must add nothing, so the counts below are those of one
        // hand-over.
        m_fixture.Run(packs.UpdateSaveByDLC(all));
        Assert.Equal((5, 6, 5), (save.visitCharacter.GetDataCount(VisitCharacter.VisitType.DLC, 0), save.potentialStorage.GetDataCount(), save.goods.GetHasGoodIDs().Count));
    }

    [Fact]
    public void AGuestWhoFindsNoPlaceComesLater()
    {
        for (var i = 0; i < VisitCharacter.DLCVisitMax; i++)
            save.visitCharacter.Add(VisitCharacter.VisitType.DLC, 0, SaveFixture.Creature(i));
        // With the guests' room full, the pack's flag stays unset. That is what lets the same call
        // succeed once a guest has left.
        m_fixture.Run(packs.UpdateSaveByDLC([PackID.DLC_01]));
        Assert.False(save.flagWork.CheckFlag(Flag.DLC_Glimble_1));

        save.visitCharacter.Remove(VisitCharacter.VisitType.DLC, 0, 2);
        m_fixture.Run(packs.UpdateSaveByDLC([PackID.DLC_01]));
        Assert.True(save.flagWork.CheckFlag(Flag.DLC_Glimble_1));
    }

    [Fact]
    public void TicketsComeOnceADay()
    {
        save.goods.AddGoods(405); // 2 tickets, from the first pack
        save.goods.AddGoods(403);
        save.goods.AddGoods(404); // 10 each
        // 20 tickets come without any goods, and 2 + 10 + 10 are added for the three goods.
        Assert.Equal(42, packs.GetOneDay());
        Assert.True(packs.CanGetOneDay());

        Assert.Equal(SavedMisc.ResultFsGiftTicket.Success, packs.UpdateOneDay(42));
        Assert.Equal((0, false), (packs.GetOneDay(), packs.CanGetOneDay()));

        TimeManager.instance.SetupSaveTime(save.time);
        TimeManager.instance.SetActive(true);
        // 17 hours are too few and 18 are enough.
        m_fixture.Pass(TimeSpan.FromHours(17));
        Assert.Equal(0, packs.GetOneDay());
        save.time.SetTime(save.time.GetTime() + TimeSpan.FromHours(1)); // at once, not with the next second
        Assert.Equal(42, packs.GetOneDay());
    }

    [Fact]
    public void TicketsThatDoNotFitStay()
    {
        save.misc.UpdateFsGiftTicket(99995);
        // 99995 + 20 would pass the limit. Nothing is added, not even a part, and the 20 can still
        // be claimed.
        Assert.Equal(SavedMisc.ResultFsGiftTicket.Over, packs.UpdateOneDay(20));
        Assert.Equal((99995, 20), (save.misc.fsGiftTicketNum, packs.GetOneDay()));
        Assert.False(packs.GetBonus(PackID.DLC_01, out var total, out _, out _));
        Assert.Equal(0, total);
        // A cleared first place makes its pack due elsewhere, but not while its tickets would not
        // fit.
        save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.FIRST_CLEAR_VALUE);
        Assert.Empty(packs.GetNewDLCResults());
    }

    [Fact]
    public void PacksKeepTheirLayout()
    {
        var bytes = Serializer.Serialize(new PackData { id = PackID.DLC_03, productID = [407, 0, 0, 0], productType = PackData.ProductType.Goods, sortID = 3 });
        Assert.Equal(16, BitConverter.ToInt32(bytes, 4)); // the last key
        Assert.Equal(407, Serializer.Deserialize<PackData>(bytes)!.productID[0]);
        // Comparing the bytes covers the fields that are not checked one by one.
        Assert.Equal(bytes, Serializer.Serialize(Serializer.Deserialize<PackData>(bytes)));
    }
}
