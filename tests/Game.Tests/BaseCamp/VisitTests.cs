/*
 * Draws guests for the camp and reads them back from the save. The cooking and time lotteries put
 * their guests into the fixture's VisitCharacter, by visit type and slot number, and the visitors
 * property looks at that same object, so a test draws first and then asks visitors who has come.
 * How many come is tried on a VisitParameter alone, without a save.
 */
namespace Kelvo.Visit;

using Xunit;

public class VisitTests
{
    private readonly GameFixture m_fixture = new();
    private VisitCharacter visitors => m_fixture.save.visitCharacter;

    [Fact]
    public void EveryDishDrawsWhomItIsFor()
    {
        var game = m_fixture.game;
        var pot = game.cookVolumeDataSet.GetData(2)!;
        foreach (var dish in game.cookRecipeDataSet.m_datas)
            for (var rarity = 0; rarity < 4; rarity++)
            {
                // Guests of the round before would otherwise still be in slot 1 and be counted
                // with the new ones.
                m_fixture.save.visitCharacter.Format();
                Visit.LotteryCook(1, dish, pot, rarity, 2, game.visitTables, m_fixture.save);

                var guests = visitors.GetDictionary(VisitCharacter.VisitType.Cooking, 1)!;
                Assert.InRange(guests.Count, 1, 3);
                foreach (var (_, guest) in guests)
                {
                    var species = game.glimbleDataManager.GetSpecies((MonsterNo)guest.monsterNo);
                    Assert.InRange(guest.level, pot.glimLevelMin, pot.glimLevelMax);
                    if (dish.glimType == GlimType.Color)
                        Assert.Equal(dish.glimTypeValue, (int)species.m_color);
                    if (dish.glimType == GlimType.Type)
                        Assert.Contains((Element)dish.glimTypeValue, new[] { species.type1, species.type2 });
                }
            }
    }

    [Fact]
    public void ADishForNobodyDrawsSomebodyAnyway()
    {
        var dish = new CookRecipeData { m_glimType = GlimType.Type, m_glimTypeValue = (int)Element.Soot };
        Visit.LotteryCook(0, dish, m_fixture.game.cookVolumeDataSet.GetData(0)!, 0, 0, m_fixture.game.visitTables, m_fixture.save);
        Assert.True(visitors.GetDataCount(VisitCharacter.VisitType.Cooking, 0) > 0);
    }

    [Fact]
    public void AFullGroupTakesNobody()
    {
        var (game, save) = (m_fixture.game, m_fixture.save);
        // Nine draws would bring more than three guests if nothing stopped them, so the group is
        // full and turns the rest away; the time group stays at one after two draws.
        foreach (var _ in Enumerable.Range(0, 9))
            Visit.LotteryCook(0, game.cookRecipeDataSet.GetData(0)!, game.cookVolumeDataSet.GetData(0)!, 0, 0, game.visitTables, save);
        Visit.LotteryTime(5, 0, game.visitTables, save);
        Visit.LotteryTime(5, 0, game.visitTables, save);
        Assert.Equal((3, 1), (visitors.GetDataCount(VisitCharacter.VisitType.Cooking, 0), visitors.GetDataCount(VisitCharacter.VisitType.Time, 0)));
    }

    [Theory]
    [InlineData(1, 0.5)]
    [InlineData(2, 0.667)]
    public void GoodsBringMoreGuests(float bonus, double shareOfTwo)
    {
        var goods = new GoodsEffectParameter { visitWeightPercent = bonus };
        var parameter = new VisitParameter();
        // Weights 5 and 5 make one and two equally likely; a bonus of 2 counts the second as 10,
        // and 10 / 15 is 0.667. Over 3000 draws chance strays by about 0.01, well inside the 0.05
        // allowed.
        var numbers = Enumerable.Range(0, 3000).Select(_ => parameter.LotteryVisitNum(1, 2, [5, 5], goods)).ToList();
        Assert.InRange(numbers.Count(number => number == 2) / 3000.0, shareOfTwo - 0.05, shareOfTwo + 0.05);
        // Without any weight the least number comes out, and a weight beyond the range still gives
        // no more than 2.
        Assert.Equal(1, parameter.LotteryVisitNum(1, 2, [0, 0], goods));
        Assert.Equal(2, parameter.LotteryVisitNum(1, 2, [0, 0, 1], goods));
    }
}
