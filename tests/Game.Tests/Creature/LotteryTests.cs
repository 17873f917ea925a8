/*
 * Tests the draws that open slots, hand out skills and pick bonuses. Since the results are random,
 * the tests either leave one possible outcome, through weights or a short skill list, or repeat
 * the draw and check what must hold every time. The fixture's species has plain skills and is
 * changed where a test needs fewer.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class LotteryTests
{
    private readonly CreatureFixture m_fixture = new();

    /// <summary>
    /// Growth is the total of open slots and not an addition: slot 0 is open already, so 3.25 opens
    /// two more and leaves 0.25 for the next. With 1.5 nothing opens, and 0.5 replaces the 0.9 set
    /// before. With 9 everything is open and no next slot is left, which is -1.
    /// </summary>
    [Theory]
    [InlineData(3.25f, 3)]
    [InlineData(1.5f, 1)]
    [InlineData(9f, 9)]
    public void AnnouncedPlaceOpensFirst(float growth, int expectedNum)
    {
        var map = m_fixture.Creature().potentialConnectMap;
        map.AddSlot(0);
        map.SetNextActivateSlot(4, 0.9f);
        Lottery.LotteryPotentialSlot(map, m_fixture.Species(MonsterNo.Needlet), new() { m_progresses = [growth] });

        Assert.Equal(expectedNum, map.CalculateActiveSlotNum());
        Assert.Equal(growth - expectedNum, map.GetNextActivateSlotProgress());
        Assert.Equal(expectedNum > 1, map.slots[4].isActive);
        var next = map.GetNextActivateSlotIndex();
        Assert.True(expectedNum == 9 ? next == -1 : !map.slots[next].isActive);
    }

    [Fact]
    public void UniqueSkillsStandFromLeftToRight()
    {
        Rng.Seed(5);
        var fullBoards = 0;
        for (var i = 0; i < 200; i++)
        {
            var board = SaveCharacterData.CreateEmptyCharacterPotentialData();
            Lottery.LotterySkillIDs(board, m_fixture.Species(MonsterNo.Needlet), 7);
            // Entry 0 holds the normal skill, which has no place on the board, so the unique ones
            // start at 1.
            var skills = board.potentialSkill.Skip(1).Where(skill => !skill.isEmpty).ToList();
            Assert.Equal(0, skills[0].slotIndex);
            Assert.Equal(skills.Select(skill => skill.slotIndex).Order(), skills.Select(skill => skill.slotIndex));
            Assert.Distinct(skills.Select(skill => skill.skillID));
            fullBoards += skills.Count == 3 ? 1 : 0;
        }
        // A second skill on the last place leaves no room for a third.
        Assert.InRange(fullBoards, 1, 199);
    }

    [Fact]
    public void TrainingNeverForgetsASkillForNothing()
    {
        var species = m_fixture.Species(MonsterNo.Needlet);
        species.m_skillIDs = [(SkillID)40, SkillID.Invalid];
        // The creature already knows 40, the one valid skill of its species, so there is nothing
        // to draw. The call must report false and leave 40 in place.
        var map = m_fixture.Creature(change: data => (data.potential.potentialSkill[1].slotIndex, data.potential.potentialSkill[1].skillID) = (0, 40)).potentialConnectMap;

        Assert.False(Lottery.HasSkillLeft(map, species));
        Assert.False(Lottery.LotterySkillID(0, 1, map, species));
        Assert.Equal((SkillID)40, map.GetSkillID(SkillIndex.Uniq_0));

        // Now 41 is the sole candidate, which makes the outcome certain without a seed.
        species.m_skillIDs[1] = (SkillID)41;
        Assert.True(Lottery.HasSkillLeft(map, species));
        Assert.True(Lottery.LotterySkillID(0, 1, map, species));
        Assert.Equal((SkillID)41, map.GetSkillID(SkillIndex.Uniq_0));
    }

    [Theory]
    [InlineData(40, 41, 42)]
    [InlineData(40, 41)] // nothing else to learn: they change places at most
    public void EvolvingBringsOtherSkillsInTheSamePlaces(params int[] skills)
    {
        Rng.Seed(3);
        var species = m_fixture.Species(MonsterNo.Needlet);
        species.m_skillIDs = [.. skills.Select(static skill => (SkillID)skill)];
        for (var i = 0; i < 20; i++)
        {
            var map = m_fixture.Creature(change: static data =>
            {
                (data.potential.potentialSkill[1].slotIndex, data.potential.potentialSkill[1].skillID) = (0, 40);
                (data.potential.potentialSkill[2].slotIndex, data.potential.potentialSkill[2].skillID) = (5, 41);
            }).potentialConnectMap;
            Lottery.LotteryEvolveSkillIDs(map, species);

            SkillID[] now = [map.GetSkillID(SkillIndex.Uniq_0), map.GetSkillID(SkillIndex.Uniq_1)];
            Assert.Distinct(now);
            // With three skills, 40 and 41 could simply swap and still be distinct. Asking for 42
            // every time shows that a skill not yet known goes before a swap.
            Assert.Equal(skills.Length > 2, now.Contains((SkillID)42));
            Assert.Equal((0, 5, 2), (map.GetSkillSlot(SkillIndex.Uniq_0)!.index, map.GetSkillSlot(SkillIndex.Uniq_1)!.index, map.CalculateUniqueSkillNum()));
        }
    }

    [Fact]
    public void WeightsDecide()
    {
        var bingo = new BingoData { m_weights_1 = [0, 0, 5], m_weights_2 = [0, 0, 0], m_weights_3 = [0, 1, 0] };
        // One weight above 0 makes the draw certain. The lines pick 2, 0 and 1, packed from the
        // lowest byte up; the second line has no weight at all and gives 0.
        Assert.Equal(0x010002u, Lottery.LotteryBingoPropertyIndices(bingo));

        var species = new GlimbleData { m_slotTypeWeightMulti = 10 };
        // The factor scales the Multi weight: 10 * 0.5 leaves 5, the sole weight, while 10 * 0.05
        // is 0.5 and is cut. When no weight is left, Attack is the result.
        Assert.Equal(SlotPropertyType.Multi, species.LotterySlotPropertyType(0.5f));
        Assert.Equal(SlotPropertyType.Attack, species.LotterySlotPropertyType(0.05f)); // the weight is cut to 0
    }
}
