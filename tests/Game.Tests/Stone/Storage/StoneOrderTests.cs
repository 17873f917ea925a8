/*
 * Checks the order in which StoneOrder.Sort puts seven stones for five sort types. The stones
 * differ in look, value and age. The result is compared as a string of storage ids, so a single
 * wrong neighbour fails the row.
 */
namespace Kelvo.CustomMonster;

using Xunit;
using SortType = StoneOrder.SortType;

public sealed class StoneOrderTests
{
    [Theory]
    [InlineData(SortType.Power, "5 2 3 1 4 7 6")] // equal in value and number: the newer one first, life before attack
    [InlineData(SortType.HpStone, "2 1 5 3 4 7 6")]
    [InlineData(SortType.Atk, "5 3 4 2 1 7 6")]
    [InlineData(SortType.Skill, "7 6 2 1 5 3 4")]
    [InlineData(SortType.Get, "7 6 5 3 2 1 4")]
    public void StonesAreSorted(SortType type, string expected)
    {
        // Stone 3 stands before 2 here, so Power has to turn them round, while Get leaves stones
        // of equal age as they stand: 3 before 2, and 1 before 4.
        SortStoneParam[] stones =
        [
            Stone(1, StoneGraphicType.Defence, 10, time: 1), Stone(3, StoneGraphicType.Attack, 10, time: 2), Stone(2, StoneGraphicType.Defence, 10, time: 2),
            Stone(4, StoneGraphicType.Attack, 5, time: 1), Stone(5, StoneGraphicType.Attack, 20, time: 3),
            Stone(6, StoneGraphicType.SkillNway, 99, time: 4), Stone(7, StoneGraphicType.SkillCharge, 1, time: 5),
        ];
        Assert.Equal(expected, string.Join(' ', StoneOrder.Sort(stones, type).Select(static stone => stone.stoneStorageID)));
    }

    private static SortStoneParam Stone(short key, StoneGraphicType look, int value, long time)
    {
        // Looks numbered above Defence make a skill stone, so this depends on the order of the
        // enum.
        CommandFactory.CreateHeader(out var header, look > StoneGraphicType.Defence ? PotentialType.SkillLink : PotentialType.Passive, 1, look, 0, 1, 0);
        CommandFactory.CreateCommand(out var command, CommandID.Parameter_HpValue, new(value, 0, 1, true));
        var stone = PotentialStoneCreator.CreatePotentialData(header, [command]);
        return new(key, time, CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone));
    }
}
