/*
 * Checks how BestStones.Choose hands out free stones to the open places of a creature. Each test
 * puts stones into the storage of the fixture, prepares a creature with 100 life and 50 attack,
 * and looks at the pairs of place and stone that come back. Free offers the whole storage, so a
 * stone that is already worn has to be named there or it would be offered again.
 */
namespace Kelvo.CustomMonster;

using Xunit;

public sealed class BestStonesTests
{
    private readonly CreatureFixture m_fixture = new();

    [Fact]
    public void EachPlaceGetsTheStoneThatHelpsMost()
    {
        var creature = Creature(SlotPropertyType.Hp, SlotPropertyType.Attack, SlotPropertyType.Multi, SlotPropertyType.Hp, SlotPropertyType.Hp);
        // Place 4 is closed and place 3 holds a worn stone, so neither may turn up in the result,
        // although both ask for life.
        creature.potentialConnectMap.slots[4].isActive = false;
        var worn = Stone((CommandID.Parameter_HpValue, 900));
        creature.potentialConnectMap.AttachStone(3, worn, SlotType.Other);

        // With 100 life: 130, 101 x 1.1 and 120. The share alone must not outweigh the larger number.
        var large = Stone((CommandID.Parameter_HpValue, 30));
        Stone((CommandID.Parameter_HpValue, 1), (CommandID.Parameter_HpPercent, 0.1f));
        var both = Stone((CommandID.Parameter_HpValue, 20), (CommandID.Parameter_AttackValue, 20));
        // Left for the Multi place once the two better stones are gone: it brings 115 life and 54
        // attack, against 101 x 1.1 = 111.1 life from the stone with the share.
        var rest = Stone((CommandID.Parameter_HpValue, 15), (CommandID.Parameter_AttackValue, 4));
        // A skill stone must not be taken for these places; its 500 attack would otherwise win
        // place 1.
        m_fixture.Stone(PotentialType.SkillLink, (CommandID.Parameter_AttackValue, 500));

        Assert.Equal([new(0, large), new(1, both), new(2, rest)], BestStones.Choose(creature, Free(worn)));
    }

    [Fact]
    public void OfStonesThatHelpAlikeTheOneWithMorePropertiesIsWorn()
    {
        Stone((CommandID.Parameter_HpValue, 10));
        var richer = Stone((CommandID.Parameter_HpValue, 10), (CommandID.Parameter_MoveSpeedPercent, 0.1f));
        Assert.Equal([new(0, richer)], BestStones.Choose(Creature(SlotPropertyType.Hp), Free()));
    }

    [Fact]
    public void AnElementCountsOnlyForItsCreatures()
    {
        // The fixture's stones are all of element 0.
        Stone((CommandID.Parameter_HpValueType, 50));
        var creature = Creature(SlotPropertyType.Hp);
        (creature.m_type1, creature.m_type2) = ((Element)1, (Element)2);
        Assert.Empty(BestStones.Choose(creature, Free()));
        // One matching element of the two is enough for the stone to help.
        creature.m_type2 = 0;
        Assert.Single(BestStones.Choose(creature, Free()));
    }

    private Parameter Creature(params SlotPropertyType[] places)
    {
        var creature = m_fixture.Creature();
        // The number of arguments is the number of open places; slots beyond it are closed.
        foreach (var slot in creature.potentialConnectMap.slots)
            slot.isActive = slot.index < places.Length;
        for (var i = 0; i < places.Length; i++)
            creature.potentialConnectMap.slots[i].slotPropertyType = places[i];
        (creature.calc.hp, creature.calc.attack) = (100, 50);
        return creature;
    }

    private short Stone(params (CommandID id, float value)[] properties) => m_fixture.Stone(PotentialType.Passive, properties);

    /// <summary>
    /// The time is 0 for each stone, so age can't decide between them.
    /// </summary>
    private IEnumerable<SortStoneParam> Free(params short[] worn) => m_fixture.storage.potentialDatas.Where(stone => !worn.Contains((short)stone.Key))
        .Select(static stone => new SortStoneParam((short)stone.Key, 0, CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone.Value.stoneData)));
}
