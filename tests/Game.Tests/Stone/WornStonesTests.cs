/*
 * Checks the awards that WornStones gives for full rows, and what repeated skill stones add to a
 * skill. The first test makes the moves of a player by passing pairs of cells to Exchange and
 * single cells to Remove, then reads the award counters. The second leaves WornStones out: it
 * attaches stones to a board directly and has the calculator work out the skill after each one.
 */
namespace Kelvo.CustomMonster;

using Xunit;

public sealed class WornStonesTests
{
    private readonly GameFixture m_fixture = new();

    private GameData game => m_fixture.game;

    /// <summary>Moving stones about in full rows earns no award again.</summary>
    [Fact]
    public void RowsCountWhenTheyGetFull()
    {
        var record = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = MonsterNo.Almoink, level = 50 }, game.glimbleDataManager)!;
        var wearer = m_fixture.save.characterStorage.Add(record);
        // The creature is made from the record that went into the storage, and wearer is its index
        // there; cells with a worn stone carry that index.
        var creature = new Parameter(new Parameter.Description { characterData = record, glimbleDataManager = game.glimbleDataManager });
        var worn = new WornStones(m_fixture.save, game.achievementSaveAccessor, wearer, creature);
        // Filling 0 to 8 in turn completes each row just once, hence the three counters of 1
        // below.
        for (var slot = 0; slot < 9; slot++)
        {
            creature.potentialConnectMap.AddSlot(slot);
            worn.Exchange(Cell(stone: CreateStone()), Cell(slot));
        }
        // All nine places are taken, so swapping 0 and 1 leaves their row full. StoneOn is asked
        // anew in each round, as the stones have changed places.
        for (var i = 0; i < 5; i++)
            worn.Exchange(Cell(0, StoneOn(0), wearer), Cell(1, StoneOn(1), wearer));

        Assert.Equal([1, 1, 1], new[] { AwardID.Bingo_1, AwardID.Bingo_2, AwardID.Bingo_3 }.Select(game.achievementSaveAccessor.Get));

        // Only 0 and 1 keep their stones, so the next stone on 2 completes that row again.
        for (var slot = 8; slot >= 2; slot--)
            worn.Remove(Cell(slot, StoneOn(slot), wearer));
        worn.Exchange(Cell(stone: CreateStone()), Cell(2));
        Assert.Equal(2, game.achievementSaveAccessor.Get(AwardID.Bingo_1)); // the first row got full once more

        short StoneOn(int slot) => creature.potentialConnectMap.slots[slot].stoneStrageID;
    }

    /// <summary>A stone that repeats a skill makes it weaker each time, but another one is still worth its place.</summary>
    [Theory]
    [InlineData(4)]
    [InlineData(31)]
    [InlineData(32)]
    [InlineData(33)]
    public void EachStoneThatRepeatsASkillAddsToIt(int row)
    {
        var spec = new InitialSpec { monsterNo = MonsterNo.Almoink, level = 50, isFixUniqueSkill = true };
        (spec.uniqueSkill[0], spec.uniqueSkillSlot[0]) = ((ushort)SkillID.Timber, 0);
        var board = new PotentialConnectMap(ParameterCreator.CreateSaveCharacterData(spec, game.glimbleDataManager)!.potential);
        var before = 1f;
        for (var slot = 1; slot < 4; slot++)
        {
            board.AttachStone(slot, (short)m_fixture.save.potentialStorage.AddData(game.potentialDataManager.CreateSkillStone(row)), SlotType.SkillLink);
            var stones = game.potentialCalculator.Calculate(m_fixture.save.potentialStorage, board, new()).skillLinkPotentialParameters[1];
            // Repeats multiply with the changed strength: one more round at -0.3 would give 2 x
            // 0.7 = 1.4, just enough for the first stone. As before moves along, each stone has to
            // bring more than 0.35 of its own, so three end above 2.05.
            var power = (1 + stones.skillLoopNum) * (1 + stones.skillAttackPercent);
            Assert.True(power > before + 0.35f, $"With {slot} stones the skill does {power} instead of {before}.");
            before = power;
        }
    }

    private short CreateStone()
    {
        CommandFactory.CreateHeader(out var header, PotentialType.Passive, 1, StoneGraphicType.Attack, 0, 1, 0);
        CommandFactory.CreateCommand(out var command, CommandID.Parameter_HpValue, new(10, 0, 1, true));
        return (short)m_fixture.save.potentialStorage.AddData(PotentialStoneCreator.CreatePotentialData(header, [command]));
    }

    /// <summary>
    /// -1 means none: a cell with only a stone is one from the storage, a cell with only a slot is
    /// an empty place. The two view objects are null, so WornStones would throw if it used them
    /// here.
    /// </summary>
    private static StoneCellParam Cell(int slot = -1, short stone = -1, int wearer = -1) => new()
    {
        cellObj = null!,
        iconController = null!,
        slotIndex = slot,
        stoneStorageID = stone,
        monsterStorageIndex = wearer,
        potentialType = PotentialType.Passive,
    };
}
