/*
 * Tests how a request in InitialSpec becomes a creature: what is asked for is kept or limited, and
 * the rest is drawn. One test fixes the full result for a seed, and the others check single fields
 * such as colour, level, talent and skills. Most go through Create, which uses Needlet and the
 * fixture's tables, so the expected numbers depend on the values set there.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class ParameterCreatorTests
{
    private readonly CreatureFixture m_fixture = new();

    [Fact] // Seeded battles make their enemies anew: the draws and their order are part of what is stored.
    public void SeedGivesTheSameCreatureForEver()
    {
        m_fixture.creatures.m_talentDataSet.m_datas = [new() { m_hpLower = 1, m_hpHigher = 40, m_atkLower = 1, m_atkHigher = 40 }];
        m_fixture.OpenSlots(7, 4.5f);
        var species = m_fixture.Species(MonsterNo.Radipop);
        (species.m_meleePercent, species.m_type1, species.m_type2) = (50, Element.Leaf, Element.Spice);
        (species.m_slotTypeWeightHp, species.m_slotTypeWeightMulti) = (1, 1);
        // Seeded right before the call, so that nothing else can draw in between. One draw added,
        // dropped or moved in the creator changes the string below.
        Rng.Seed(4711);

        var data = ParameterCreator.CreateSaveCharacterData(new() { monsterNo = MonsterNo.Radipop, level = 7 }, m_fixture.creatures)!;
        var board = data.potential;
        // The 150 is a bit set: 2 + 4 + 16 + 128 are slots 1, 2, 4 and 7, the four that a growth
        // of 4.5 opens, and slot 8 is next. Skills are written as number@slot, with -1 for no
        // slot.
        Assert.Equal("964804C3 BFFCEF00 19 110 90 150 8 211202101 18@-1 49@0 46@3 65535@-1", $"{data.id:X} {data.rareRandom:X} {data.seikaku} {data.hp} {data.attack} {board.activeSlots} {board.nextActivateSlotIndex} " +
            $"{string.Join("", board.slotPropertyTypes)} {string.Join(" ", board.potentialSkill.Select(skill => $"{skill.skillID}@{skill.slotIndex}"))}");
    }

    [Theory]
    [InlineData(InitialSpec.RareColorTrue, true)]
    [InlineData(InitialSpec.RareColorFalse, false)]
    public void ColourIsAsAsked(uint colour, bool isRare)
    {
        // The id is drawn as well and takes part in deciding the colour, so many seeds are needed
        // to show that the request holds for any of these ids.
        for (var seed = 0; seed < 100; seed++)
        {
            Rng.Seed(seed);
            Assert.Equal(isRare, Create(new() { rareRandom = colour }).isRare);
        }
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(150, 100)]
    public void LevelStaysInRange(ushort level, int expected) => Assert.Equal(expected, Create(new() { level = level }).level);

    [Fact]
    public void GivenTalentKeepsToItsRow()
    {
        m_fixture.creatures.m_talentDataSet.m_datas = [new() { m_hpLower = 5, m_hpHigher = 20, m_atkLower = 5, m_atkHigher = 20 }];
        var creature = Create(new() { hp = 500, attack = 1, isHpAtkClamp = true, level = 1 });
        // The hp of 500 is cut to the row's upper limit of 20. With the basis of 100 and 10 for
        // one level, that makes 130.
        Assert.Equal((130, 50), (creature.original.hp, creature.original.attack));
    }

    [Theory]
    [InlineData(300, 0, InitialSpec.SkillRangeTypeMelee)] // no skill: one of its own
    [InlineData(7, 7, InitialSpec.SkillRangeTypeMelee)] // a given one decides about the range
    [InlineData(InitialSpec.NormalSkillType2, 1, InitialSpec.SkillRangeTypeRange)]
    public void NormalSkillFitsTheCreature(ushort asked, int expected, byte range) =>
        Assert.Equal((SkillID)expected, Create(new() { normalSkill = asked, skillRangeType = range }).potentialConnectMap.GetSkillID(SkillIndex.Normal));

    [Fact]
    public void FixedSkillsFindTheirPlaces()
    {
        var map = Create(new()
        {
            isFixUniqueSkill = true,
            uniqueSkill = [InitialSpec.UniqueSkillRandom, InitialSpec.UniqueSkillInvalid, 12],
            uniqueSkillSlot = [InitialSpec.UniqueSkillSlotRandom, 5, InitialSpec.UniqueSkillSlotRandom],
        }).potentialConnectMap;
        Assert.Equal(0, map.GetSkillSlot(SkillIndex.Uniq_0)!.index);
        // The invalid entry gets no place although slot 5 was asked for, and it does not stop the
        // third skill from finding one.
        Assert.Null(map.GetSkillSlot(SkillIndex.Uniq_1));
        Assert.Equal((SkillID)12, map.GetSkillID(SkillIndex.Uniq_2));
        Assert.InRange(map.GetSkillSlot(SkillIndex.Uniq_2)!.index, 1, 3);
    }

    [Fact]
    public void NobodyIsNoCreature() => Assert.Null(ParameterCreator.CreateParameter(new(), m_fixture.creatures, true));

    private Parameter Create(InitialSpec spec)
    {
        // Overwrites any species in the spec, so callers leave it out.
        spec.monsterNo = MonsterNo.Needlet;
        return ParameterCreator.CreateParameter(spec, m_fixture.creatures, isParameterClamp: true)!;
    }
}
