/*
 * Checks how PotentialCalculator sums up a creature's board. The tests place skills through the
 * creature's saved data, open slots and attach stones on its PotentialConnectMap, and hand that
 * map to the fixture's Calculate, with or without line bonuses. Passive stones and full lines go
 * into the passive total, while link stones count for the skill that owns their slot. A last test
 * checks the formula that joins a base value with both kinds of bonus.
 */
namespace Kelvo.Potential;

using Xunit;

public sealed class PotentialCalculatorTests
{
    private readonly CreatureFixture m_fixture = new();

    [Fact]
    public void BoardSkillsAndLinesAddUp()
    {
        var map = m_fixture.Creature(change: data =>
        {
            // Skill 1 gets id 51 in slot 0 and owns slots 1 to 3; skill 2 gets id 52 in slot 4 and
            // owns the slots after it.
            foreach (var (skill, slot) in new[] { (1, 0), (2, 4) })
                (data.potential.potentialSkill[skill].slotIndex, data.potential.potentialSkill[skill].skillID) = ((sbyte)slot, (ushort)(50 + skill));
            data.potential.SetPropertyIndex(0, 1);
            data.potential.SetPropertyIndex(1, 2);
        }).potentialConnectMap;
        for (var slot = 0; slot < 9; slot++)
        {
            map.AddSlot(slot);
            // Nine stones give 9 x 10 = 90 and 9 x 0.125 = 1.125. An eighth is exact in binary, so
            // the sum can be compared without a tolerance.
            map.AttachStone(slot, m_fixture.Stone(PotentialType.Passive, (CommandID.Parameter_HpValue, 10), (CommandID.Parameter_HpPercent, 0.125f)), SlotType.Other);
        }
        foreach (var slot in new[] { 1, 3, 5 })
            map.AttachStone(slot, m_fixture.Stone(PotentialType.SkillLink, (CommandID.Parameter_NwayValue, 1), (CommandID.Parameter_AttackValue, slot)), SlotType.SkillLink);
        // The first skill takes fans, the second does not: only the value stays away, the stone still counts.
        hub.skillDataResourceSet.datas[51].isEnablePotential_Nway = true;
        foreach (var skill in new[] { 51, 52 })
            hub.skillDataResourceSet.datas[skill].isEnablePotential_Damage = true;

        var bingo = new BingoData
        {
            m_commandIDs_1 = [CommandID.Invalid, CommandID.Parameter_HpValue, CommandID.Invalid],
            m_values_1_1 = [0, 1000, 0],
            m_commandIDs_2 = [CommandID.Invalid, CommandID.Invalid, CommandID.Parameter_AttackValueType],
            m_values_2_1 = [0, 0, 7],
            m_values_2_2 = [0, 0, 3],
        };
        var result = m_fixture.Calculate(map, bingo);

        Assert.Equal((1090, 1.125f, 7), (result.passivePotentialParameter.hpValue, result.passivePotentialParameter.hpPercent, result.passivePotentialParameter.glimTypeValues[3].attackValue));
        // The stone total leaves the line bonuses out.
        Assert.Equal((90, 0), (result.stonePotentialParameter.hpValue, result.stonePotentialParameter.glimTypeValues[3].attackValue));
        Assert.Equal([0, 4, 5, 0], result.skillLinkPotentialParameters.Take(4).Select(total => total.attackValue));
        Assert.Equal([0, 2, 0, 0], result.skillLinkPotentialParameters.Take(4).Select(total => total.nwayNum));
        Assert.Equal([0, 2, 1, 0], result.potentialEffectCounts.Take(4).Select(count => count.nwayCount));
    }

    [Fact]
    public void StonesOfTheWrongKindOrGoneAddNothing()
    {
        var map = m_fixture.Creature(change: data => (data.potential.potentialSkill[1].slotIndex, data.potential.potentialSkill[1].skillID) = (0, 50)).potentialConnectMap;
        map.AddSlot(0);
        map.AddSlot(1);
        // A link stone in a passive slot, an id with no stone behind it and a passive stone in a
        // link slot are each passed over without an error.
        map.AttachStone(0, m_fixture.Stone(PotentialType.SkillLink, (CommandID.Parameter_HpValue, 10)), SlotType.Other);
        map.AttachStone(1, 999, SlotType.Other);
        map.AttachStone(1, m_fixture.Stone(PotentialType.Passive, (CommandID.Parameter_HpValue, 10)), SlotType.SkillLink);
        var result = m_fixture.Calculate(map);
        Assert.Equal((0, 0), (result.passivePotentialParameter.hpValue, result.skillLinkPotentialParameters[1].hpValue));
    }

    /// <summary>
    /// The percentages are added before they are applied. First row: 15 x (1 - 0.5 - 0.7) is below
    /// 0 and becomes 0, while multiplying them one by one would leave 2.25. Second row: 10 x 1.5 =
    /// 15.
    /// </summary>
    [Theory]
    [InlineData(10, 2, 3, -0.5, -0.7, 0)]
    [InlineData(10, 0, 0, 0.25, 0.25, 15)]
    public void ValuesNeverTurnNegative(float value, float passive, float link, float passivePercent, float linkPercent, float expected) =>
        Assert.Equal(expected, PotentialCalculator.CalculateValue(value, passive, link, passivePercent, linkPercent));
}
