/*
 * Checks the board that holds a creature's skills and stones: a three by three field of passive
 * slots and a row of twelve skill slots. Map builds a board from saved data with skills at the
 * given places, and the tests then open slots, attach or remove stones and skills, and read the
 * result. They cover links between neighbours, which skill owns a slot, full lines, saving and
 * copying, and which stones a slot accepts.
 */
namespace Kelvo.Potential;

using Xunit;

public sealed class PotentialConnectMapTests
{
    private readonly CreatureFixture m_fixture = new();

    /// <summary>
    /// Links within rows are numbered first, then those between rows: 0 joins slots 0 and 1, 2
    /// joins 3 and 4, 6 joins 0 and 3, and 7 joins 1 and 4. Slots that touch at a corner have no
    /// link, hence the empty last case.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1 }, new[] { 0 })]
    [InlineData(new[] { 0, 1, 4 }, new[] { 0, 7 })]
    [InlineData(new[] { 0, 1, 3, 4 }, new[] { 0, 2, 6, 7 })]
    [InlineData(new[] { 0, 2, 4, 6, 8 }, new int[0])]
    public void OpenNeighboursAreLinked(int[] open, int[] expected)
    {
        var map = Map();
        foreach (var slot in open)
            map.AddSlot(slot);
        Assert.Equal(expected, map.links.Where(link => link.isActive).Select(link => link.index));

        map.RemoveSlot(0);
        // Closing a slot has to clear the reference its neighbour holds as well as the shared
        // link, so both are checked.
        Assert.DoesNotContain(map.slots[1..], slot => slot.GetLink(PotentialConnectMap.Slot.LinkIndex.Left) == map.slots[0]);
        Assert.False(map.links[0].isActive);
    }

    /// <summary>
    /// Link n joins skill slots n and n + 1. It is inactive where the right slot starts another
    /// skill, or where no skill lies at or to the left of slot n. Skills in 0, 4 and 8 thus break
    /// links 3 and 7.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 4, 8 }, new[] { 3, 7 })]
    [InlineData(new[] { 0, 6 }, new[] { 5 })]
    [InlineData(new[] { 3 }, new[] { 0, 1, 2 })]
    [InlineData(new int[0], new[] { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10 })]
    public void SkillOwnsTheSlotsUpToTheNext(int[] skills, int[] expectedGaps)
    {
        var map = Map(skills);
        Assert.Equal(expectedGaps, map.skillLinks.Where(link => !link.isActive).Select(link => link.index));
        for (var slot = 0; slot < 12; slot++)
        {
            var owner = Array.FindLastIndex(skills, skill => skill < slot);
            // The owner is the nearest skill to the left. With skills in 0, 4 and 8, slot 5
            // belongs to id 51. The slot that holds a skill gives Invalid itself, as do slots
            // before the first skill.
            Assert.Equal(owner < 0 || skills.Contains(slot) ? SkillID.Invalid : (SkillID)(50 + owner), map.GetSlotSkillID(slot));
            Assert.Equal(skills.Contains(slot), map.TryGetSkillIndex(out _, slot));
        }
    }

    /// <summary>
    /// A full board reports its three rows and no columns, while a single row and column that cross
    /// are both reported. Diagonals do not count.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1, 2, 3, 4, 5, 6, 7, 8 }, new[] { BingoType.Horizon_0, BingoType.Horizon_1, BingoType.Horizon_2 })]
    [InlineData(new[] { 0, 3, 6 }, new[] { BingoType.Vertical_0 })]
    [InlineData(new[] { 0, 1, 2, 3, 6 }, new[] { BingoType.Horizon_0, BingoType.Vertical_0 })]
    [InlineData(new[] { 0, 4, 8 }, new BingoType[0])]
    public void FullLinesCount(int[] stones, BingoType[] expected)
    {
        var map = Map();
        foreach (var slot in stones)
        {
            map.AddSlot(slot);
            map.AttachStone(slot, (short)slot, SlotType.Other);
        }
        Assert.Equal(expected, Enumerable.Range(0, map.GetBingoCount()).Select(line => map.GetBingo(line)!.type));

        // Attaching -1 empties the slot. The first stone is in slot 0 in each case, which belongs
        // to both the top row and the left column.
        map.AttachStone(stones[0], -1, SlotType.Other);
        Assert.DoesNotContain(Enumerable.Range(0, map.GetBingoCount()), line => map.GetBingo(line)!.type is BingoType.Horizon_0 or BingoType.Vertical_0);
    }

    [Fact]
    public void RecordGoesRound()
    {
        var map = Map(0, 5);
        map.AddSlot(7);
        map.AttachStone(7, 300, SlotType.Other);
        map.AttachStone(6, 2, SlotType.SkillLink);
        map.AttachStone(3, 9, SlotType.Other); // still closed
        map.AttachNormalSkill((SkillID)3);
        map.SetNextActivateSlot(2, 0.25f);
        var before = Serializer.Serialize(map.Serialize());
        // The copy must serialize exactly like its source, including the normal skill and the slot
        // set to open next.
        Assert.Equal(before, Serializer.Serialize(new PotentialConnectMap(map).Serialize()));
        // Stone 9 went to a slot that is not open, so the board did not take it.
        Assert.Null(map.GetStoneAttachedSlot(9));
        Assert.Equal((SlotType.SkillLink, 6), (map.GetStoneAttachedSlot(2)!.slotType, map.GetStoneAttachedSlot(2)!.index));
    }

    [Fact]
    public void NewSkillTakesOverTheSlotsToItsRight()
    {
        var map = Map(0);
        map.AttachSkill(3, (SkillID)60, SkillIndex.Uniq_1, isReplace: false);
        // Slot 0 already has a skill and isReplace is false, so id 61 is refused and slot 2 still
        // belongs to id 50.
        map.AttachSkill(0, (SkillID)61, SkillIndex.Uniq_0, isReplace: false);
        Assert.Equal([(SkillID)50, (SkillID)60], new[] { map.GetSlotSkillID(2), map.GetSlotSkillID(4) });
    }

    [Fact]
    public void StonesComeOffAndAreFree()
    {
        var map = Map(0);
        var (passive, link) = (m_fixture.Stone(PotentialType.Passive), m_fixture.Stone(PotentialType.SkillLink));
        // The storage keeps its own record of who wears a stone, and RemoveStone has to clear that
        // along with the slot.
        m_fixture.storage.RegistAttachCharacterStorageIndex(passive, 5);
        map.AddSlot(0);
        map.AttachStone(0, passive, SlotType.Other);
        map.AttachStone(1, link, SlotType.SkillLink);

        Assert.True(map.RemoveStone(m_fixture.storage, PotentialConnectMap.RemoveStoneMode.PassiveStone));
        // The result tells whether a stone came off, so a second call on the same board gives
        // false.
        Assert.False(map.RemoveStone(m_fixture.storage, PotentialConnectMap.RemoveStoneMode.PassiveStone));
        Assert.False(m_fixture.storage.IsAttachCharacter(passive));
        Assert.Equal(link, map.skillSlots[1].stoneStrageID);
    }

    /// <summary>
    /// An Hp place takes the plain value but not the percentage, which fits a Multi place.
    /// </summary>
    [Theory]
    [InlineData(SlotPropertyType.Attack, CommandID.Parameter_AttackValue, true)]
    [InlineData(SlotPropertyType.Attack, CommandID.Parameter_HpValue, false)]
    [InlineData(SlotPropertyType.Hp, CommandID.Parameter_HpValue, true)]
    [InlineData(SlotPropertyType.Hp, CommandID.Parameter_HpPercent, false)]
    [InlineData(SlotPropertyType.Multi, CommandID.Parameter_HpPercent, true)]
    public void PlaceTakesStonesByTheirMainProperty(SlotPropertyType place, CommandID mainProperty, bool expected)
    {
        var slot = new PotentialConnectMap.Slot(0, -1) { slotPropertyType = place };
        var stone = new PotentialCalculator.PotentialCommandsExecutor();
        CommandFactory.CreateCommand(out var command, mainProperty, new(1, -1, 1, true));
        stone.commands = [command];
        Assert.Equal(expected, slot.CanAttachByMainProperty(command));
        // The check by property type has to agree with the one by command above. Link stones are
        // refused whatever their property is.
        Assert.Equal(expected, slot.CanAttach(PotentialType.Passive, stone.GetSlotPropertyType()));
        Assert.False(slot.CanAttach(PotentialType.SkillLink, stone.GetSlotPropertyType()));
    }

    private PotentialConnectMap Map(params int[] skillSlots) => m_fixture.Creature(change: data =>
    {
        // Skill records are filled from index 1, so the first given slot gets skill index 1 and id
        // 50, the next one index 2 and id 51.
        for (var i = 0; i < skillSlots.Length; i++)
            (data.potential.potentialSkill[i + 1].slotIndex, data.potential.potentialSkill[i + 1].skillID) = ((sbyte)skillSlots[i], (ushort)(50 + i));
    }).potentialConnectMap;
}
