/*
 * Checks what recycled stones yield, when the player is warned that ingredients may be lost, and
 * which stones can be picked. The first two tests put small recycle tables into the game data and
 * pass that same object to StoneRecycler. The least and the greatest count are equal in them, so
 * chance has no say in the amounts. The last test works on a RecycleSelection alone.
 */
namespace Kelvo.CustomMonster;

using Xunit;
using CalcType = Kelvo.Recycle.RecycleParameter.CalcType;

public sealed class StoneRecyclerTests
{
    private readonly CreatureFixture m_fixture = new();

    [Theory]
    [InlineData(PotentialType.Passive, 1, 1f, 2)]
    [InlineData(PotentialType.Passive, 4, 1f, 5)] // a silver rim: points are not rims
    [InlineData(PotentialType.Passive, 20, 1f, 7)]
    [InlineData(PotentialType.SkillLink, 1, 1f, 9)]
    [InlineData(PotentialType.Passive, 20, 2, 14)]
    public void BetterStonesGiveMore(PotentialType type, int rarity, float goods, int expected)
    {
        var game = hub;
        // Rarity 1 stays below the first threshold and counts as normal, 4 reaches the second and
        // counts as silver, 20 passes the last and counts as gold. With the goods at 2 the 7 of
        // gold become 14.
        game.miscData.potential.stoneGraphic.m_rarityThresholds = [2, 4, 9];
        game.goodsEffectParameter.recycleNumPercent = goods;
        game.recycleParameter = new()
        {
            recycleData = [new() { item = Ingredient.BlueCommon, weight = 1 }],
            recycleCountData = [Count(CalcType.PassiveNormal, 2), Count(CalcType.PassiveBronze, 3), Count(CalcType.PassiveSilver, 5), Count(CalcType.PassiveGold, 7), Count(CalcType.SkillStone, 9)],
        };
        // Two equal stones, of which only the first is recycled: the other has to stay in the
        // storage.
        var (stone, other) = (Stone(type, rarity), Stone(type, rarity));

        Assert.Equal([new(Ingredient.BlueCommon, expected)], StoneRecycler.Recycle([stone], game));
        Assert.Equal(expected, game.savedata.itemStorage.GetNum(Ingredient.BlueCommon));
        Assert.Equal((false, true), (m_fixture.storage.IsExistData(stone), m_fixture.storage.IsExistData(other)));
    }

    [Theory] // 2 ingredients a stone; the player can keep 999
    [InlineData(995, 1f, false)]
    [InlineData(996, 1f, true)]
    [InlineData(995, 1.1f, true)] // the goods may give one more
    public void WhoeverMayLoseIngredientsIsWarned(short kept, float goods, bool expected)
    {
        var game = GameData.instance;
        game.goodsEffectParameter.recycleNumPercent = goods;
        // Two stones give 2 x 2 = 4, so 995 ends at exactly 999 and passes, while 996 would end at
        // 1000. Legend gets no weight here and is full already, yet it must not cause a warning.
        game.recycleParameter = new() { recycleData = [new() { item = Ingredient.BlueCommon, weight = 1 }, new() { item = Ingredient.Legend }], recycleCountData = [Count(CalcType.SkillStone, 2)] };
        game.savedata.itemStorage.UpdateNum(Ingredient.BlueCommon, kept);
        game.savedata.itemStorage.UpdateNum(Ingredient.Legend, 999); // never drawn
        Assert.Equal(expected, StoneRecycler.MayOverflow([Stone(PotentialType.SkillLink, 1), Stone(PotentialType.SkillLink, 1)], game));
    }

    [Fact]
    public void NineFreeStonesCanBeChosen()
    {
        var selection = new RecycleSelection();
        // A stone that a creature wears is refused; -1 stands for no wearer.
        Assert.False(selection.TryToggle(50, monsterStorageIndex: 3));
        for (var stone = 0; stone < 9; stone++)
            Assert.True(selection.TryToggle(stone, -1));
        Assert.False(selection.TryToggle(9, -1));
        // Toggling a chosen stone takes it out, which makes room for the one that was refused as
        // the tenth.
        Assert.True(selection.TryToggle(4, -1));
        Assert.True(selection.TryToggle(9, -1));
        Assert.Equal([0, 1, 2, 3, 5, 6, 7, 8, 9], selection.stones);
    }

    private static RecycleParameter.RecycleCountData Count(CalcType type, int count) => new() { calcType = type, minCountWeight = count, maxCountWeight = count };

    private int Stone(PotentialType type, int rarity)
    {
        CommandFactory.CreateHeader(out var header, type, 1, StoneGraphicType.Attack, 0, 1, rarity);
        CommandFactory.CreateCommand(out var command, CommandID.Parameter_HpValue, new(1, 0, 1, true));
        return m_fixture.storage.AddData(PotentialStoneCreator.CreatePotentialData(header, [command]));
    }
}
