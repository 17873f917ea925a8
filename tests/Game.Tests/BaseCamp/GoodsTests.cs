/*
 * Checks the bonuses of owned goods and the choice of treasures on plain data, without a running
 * camp. Own puts goods into the save, builds a table with a row for each and has
 * GoodsEffectCalculator write the sums into m_bonus, which the tests then read. Flags must be set
 * before Own, as it calculates at once.
 */
namespace Kelvo.Goods;

using Xunit;

public class GoodsTests
{
    /// <summary>
    /// Comes first because field initializers run from top to bottom and the save is made within
    /// the session.
    /// </summary>
    private readonly Session m_session = Session.Begin();
    private readonly SerializeData m_save = SaveFixture.New();
    private readonly GoodsEffectParameter m_bonus = new();

    [Fact]
    public void BonusesOfOwnedGoodsAddUp()
    {
        m_save.flagWork.SetFlag(Flag.OpenGoodsEffect);
        Own((5, EffectID.ExpUpLv, 2, 20), (9, EffectID.ExpUpLv, 1.5f, 10), (1, EffectID.ExpUp, 1.1f, 0), (2, EffectID.ExpUp, 1.2f, 0),
            (3, EffectID.BatteryAdd, 2.9f, 0), (4, EffectID.ItemDropNumUp, 2, 2.7f), (6, EffectID.ItemDropNumUp, 3, 0), (7, EffectID.ItemDropNumUp, 5, 6),
            (8, EffectID.FsGiftTicketUp, 50, 0));

        // Factors multiply: 1.1 * 1.2 = 1.32.
        Assert.Equal(1.32f, m_bonus.expPercent, 4);
        // 2.9 is cut to 2, and goods 5 with (2, 20) beats goods 9 with (1.5, 10).
        Assert.Equal((2, 2f, 20), (m_bonus.batteryValue, m_bonus.expLvPercent, m_bonus.expMaxLevel)); // the best of them counts
        // A second value of 0 triples all six entries; 2.7 is cut to index 2 and doubles 3 to 6;
        // index 6 lies past the end and changes nothing.
        Assert.Equal([3, 3, 6, 3, 3, 3], m_bonus.itemDropNumPercents);
        Assert.Equal(1, m_bonus.visitWeightPercent);
    }

    [Fact]
    public void GoodsWithoutARowHaveNoEffect()
    {
        m_save.flagWork.SetFlag(Flag.OpenGoodsEffect);
        // Owned, but absent from the table that Own builds.
        m_save.goods.AddGoods(777);
        Own((1, EffectID.VisitNumUp, 2, 0));
        Assert.Equal(2, m_bonus.visitWeightPercent);
    }

    [Fact]
    public void NothingCountsBeforeBonusesAreOpen()
    {
        // A leftover value, which has to be cleared even while bonuses are closed.
        m_bonus.batteryValue = 3;
        Own((1, EffectID.BatteryAdd, 1, 0));
        Assert.Equal(0, m_bonus.batteryValue);
    }

    [Fact]
    public void TreasuresAreFoundInTheOrderOfTheirTable()
    {
        var treasures = new GoodsTreasureDataSet
        {
            datas = [new() { goodsID = 1, dungeonClearNum = 1 }, new() { goodsID = 2, dungeonClearNum = 3 }, new() { goodsID = 3, dungeonClearNum = 2 }],
        };
        Assert.Null(treasures.GetData(0, m_save.goods));
        Assert.Equal(1, treasures.GetData(3, m_save.goods)!.goodsID);
        m_save.goods.AddGoods(1);
        // With two clears goods 2 is still out of reach, so goods 3 comes; with three the earlier
        // row wins.
        Assert.Equal((3, 2), (treasures.GetData(2, m_save.goods)!.goodsID, treasures.GetData(3, m_save.goods)!.goodsID));
        // Owned goods count here too: rows 1 and 3.
        Assert.Equal(2, treasures.GetDatas(2).Count);
    }

    private void Own(params (int id, EffectID effect, float a, float b)[] goods)
    {
        foreach (var one in goods)
            m_save.goods.AddGoods(one.id);
        GoodsDataSet table = new() { datas = [.. goods.Select(one => new GoodsData { id = one.id, effectID = one.effect, effectValues = [one.a, one.b] })] };
        new GoodsEffectCalculator().Calculate(m_bonus, m_save.goods, table, m_save.flagWork);
    }
}
