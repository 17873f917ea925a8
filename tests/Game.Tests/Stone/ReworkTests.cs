/*
 * Checks the rules for reworking stones and skill boards. StoneRework and CharmRework each offer a
 * kind of work with GetOffer, which tells whether it is possible and, depending on the work, its
 * price or chance, and carry it out with Try. Stones are bytes that Find draws from the game's
 * tables, and Try returns the changed stone or null if the attempt failed. Boards are changed in
 * place, so tests build a new one wherever they need the state from before.
 */
namespace Kelvo.Tests.Stone;

using Kelvo.Tests.Roster;
using Xunit;
using Charm = Kelvo.CustomCharm.CustomCharmManager.StateType;
using Stone = Kelvo.CustomStone.CustomStoneManager.StateType;

/// <summary>What the benches offer, and what becomes of stones and boards.</summary>
public sealed class ReworkTests(RosterFixture fixture) : IClassFixture<RosterFixture>
{
    private readonly RosterFixture m_fixture = fixture.Enter();

    private static PotentialDataManager tables => hub.potentialDataManager;

    private static PotentialCalculator.PotentialCommandsExecutor Unpack(byte[] stone) => CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone);

    /// <summary>A stone with so many properties.</summary>
    private byte[] Find(PotentialType kind, int properties, int level)
    {
        // Errors the game has already logged are reported here, before the loop below starts
        // drawing.
        Assert.Empty(m_fixture.game.errors);
        // This draws until a stone fits, so the level has to be able to give that number of
        // properties. The number is not checked for link stones.
        while (true)
        {
            tables.Initialize(level, isTutorial: false);
            // Four properties are looked for among rare drops, which take all that their group
            // offers.
            tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, level, kind, isRareDrop: properties == 4);
            if (stone != null && (kind == PotentialType.SkillLink || Unpack(stone).commands.Count == properties))
                return stone;
        }
    }

    [Theory]
    [InlineData(Stone.PropertyValue, PotentialType.Passive, 4, 1, true)]
    [InlineData(Stone.AddProperty, PotentialType.Passive, 3, 3, true)]
    [InlineData(Stone.AddProperty, PotentialType.Passive, 4, 3, false)]
    [InlineData(Stone.DeleteProperty, PotentialType.Passive, 2, 2, true)]
    [InlineData(Stone.DeleteProperty, PotentialType.Passive, 1, 2, false)]
    [InlineData(Stone.PropertyValue, PotentialType.SkillLink, 1, 1, false)]
    [InlineData(Stone.PropertyValue, PotentialType.Passive, 1, 1, false, 1)] // all stones of the first stage are alike
    [InlineData(Stone.PropertyValue, PotentialType.Passive, 1, 1, true, 3)]
    public void StonesHaveTheirLimits(Stone work, PotentialType kind, int properties, int price, bool isPossible, int level = 30)
    {
        RosterFixture.Begin();
        // The prices in the rows above are these three costs. An offer states its price even when
        // the work is not possible.
        var rework = new StoneRework(new() { m_nonOpenFactor = 0.3f, m_changeCost = 1, m_addCost = 3, m_removeCost = 2 }, tables);
        var offer = rework.GetOffer(work, Unpack(Find(kind, properties, level)));
        Assert.Equal((price, isPossible), (offer.price, offer.isPossible));
    }

    [Fact]
    public void NewValuesAreOthers()
    {
        RosterFixture.Begin();
        var rework = new StoneRework(new(), tables);
        var stone = Find(PotentialType.Passive, 1, 3); // of two or three values
        // The first argument is read before the second assigns stone, so each new stone is
        // compared with the one before it, byte by byte.
        for (var i = 0; i < 100; i++)
            Assert.NotEqual(stone, stone = rework.Try(Stone.PropertyValue, stone)!);
    }

    [Fact] // Every hundredth of a level counts: rank 60 halves what is sure at rank 30.
    public void AsManyPropertiesAreAddedAsTheChanceSays()
    {
        RosterFixture.Begin();
        var rework = new StoneRework(new() { m_nonOpenFactor = 0.3f }, tables);
        var stone = Find(PotentialType.Passive, 2, 80);
        var chance = rework.GetOffer(Stone.AddProperty, Unpack(stone)).chance;
        // Rank 30 gives 0.3 / 0.3 = 1 and rank 60 gives 0.3 / 0.6 = 0.5.
        Assert.Equal(0.3 / (Unpack(stone).header!.rank * 0.01), chance, 0.001);

        // A failed attempt gives null, which OfType drops, so the length is the number of
        // successes. All attempts start from the same stone.
        var changed = Enumerable.Range(0, 400).Select(_ => rework.Try(Stone.AddProperty, stone)).OfType<byte[]>().ToArray();
        // With 400 attempts the share strays by at most 0.025 in standard deviation, so 0.1 leaves
        // four times that.
        Assert.InRange(changed.Length / 400.0, chance - 0.1, chance + 0.1);
        // The new property comes last and the older ones keep their order.
        Assert.All(changed, after => Assert.Equal(Unpack(stone).commands.Select(static property => property.id), Unpack(after).commands.SkipLast(1).Select(static property => property.id)));
    }

    [Theory]
    [InlineData(new[] { 0 }, false, false)] // nobody forgets everything, and the first slot is never empty
    [InlineData(new[] { 0, 1 }, true, true)]
    [InlineData(new[] { 0, 1, 3 }, true, true)]
    public void SkillsMoveAndGoWithinTheirRow(int[] slots, bool canMove, bool canForget)
    {
        RosterFixture.Begin();
        var rework = new CharmRework(new());
        var record = RosterFixture.save.characterStorage.GetData(RosterFixture.Befriend((Kelvo.Glimble.MonsterNo)7))!.potential;
        // Try changes the board it is given, so each attempt starts from a new one with ids 50, 51
        // and so on from left to right.
        PotentialConnectMap Create()
        {
            var board = new PotentialConnectMap(record);
            board.ArrangeSkills(slots.Select(static (slot, number) => (slot, (SkillID)(50 + number))));
            return board;
        }
        Assert.Equal((canMove, canForget), (rework.GetOffer(Charm.ChangeSkillPos, Create()).isPossible, rework.GetOffer(Charm.DeleteSkill, Create()).isPossible));

        var rows = new HashSet<string>();
        for (var i = 0; canMove && i < 100; i++)
        {
            var board = Create();
            Assert.Equal(2, rework.Try(Charm.ChangeSkillPos, board, 0).Length);
            Check(board, slots.Length);
            // The text lists the whole row, so a move that ends where it began would fail here.
            Assert.DoesNotContain(Describe(Create()), Describe(board));
            rows.Add(Describe(board));
        }
        foreach (var forgotten in canForget ? slots : [])
        {
            var board = Create();
            // The id is read before the skill is forgotten, because places and numbers may shift
            // afterwards.
            var skill = board.skillSlots[forgotten].skillID;
            rework.Try(Charm.DeleteSkill, board, forgotten);
            Check(board, slots.Length - 1);
            Assert.DoesNotContain(board.skillSlots, slot => slot.skillID == skill);
        }
        // Over 100 tries the moves have to lead to more than one row. Without a possible move the
        // set stays empty.
        Assert.Equal(canMove, rows.Count > 1);

        static string Describe(PotentialConnectMap board) => string.Join(' ', CharmRework.GetSkillSlot(board).Select(static slot => $"{slot.index}:{(int)slot.skillID}"));

        // What battles and later lessons rely on: counted from the left, without a gap, the first at the very left.
        static void Check(PotentialConnectMap board, int count)
        {
            // The board goes through its saved form first, so the checks apply to what a later
            // load would find.
            var stored = new PotentialConnectMap(board.Serialize());
            var row = CharmRework.GetSkillSlot(stored);
            Assert.Equal((count, 0), (row.Count, row[0].index));
            // Skill numbers have to run from 1 to count in the same order as the places, also
            // after a skill in the middle is gone.
            Assert.Equal(row.Select(static slot => slot.skillID), Enumerable.Range(1, count).Select(index => stored.GetSkillID((Kelvo.Glimble.SkillIndex)index)));
        }
    }

    [Fact]
    public void PlacesOpenUntilAllAreOpenAndGrowthKnowsTheNextOne()
    {
        RosterFixture.Begin();
        var rework = new CharmRework(new() { m_nonOpenNumFactor = 0.12f });
        var board = new PotentialConnectMap(RosterFixture.save.characterStorage.GetData(RosterFixture.Befriend((Kelvo.Glimble.MonsterNo)7))!.potential);
        // The offer is asked for anew in each round, and the loop ends when no place can be opened
        // any more.
        for (var tries = 0; rework.GetOffer(Charm.OpenSlot, board) is { isPossible: true } offer; tries++)
        {
            Assert.InRange(tries, 0, 500);
            // The chance grows with the places still closed: four of them give 4 x 0.12 = 0.48.
            Assert.Equal(0.12 * CharmRework.GetNoneSlot(board).Count, offer.chance, 0.001);
            // Try runs before the open places are counted, so the difference is what this attempt
            // opened. A failed one returns an empty array and leaves the count as it was.
            Assert.Equal(rework.Try(Charm.OpenSlot, board, 0).Length, board.CalculateActiveSlotNum() - offer.before);
            // Opening a place may use up the one that growth had picked as next. Afterwards the
            // pick must be -1 or a place that is still closed.
            Assert.False(board.GetNextActivateSlotIndex() is not -1 and var next && board.slots[next].isActive);
        }
        Assert.True(board.IsActiveSlotAll());
    }
}
