/*
 * Checks creatures that are made from templates, first from one written here, then from the sets
 * in the bundles of the game. Create leaves to chance what a template does not fix, so the first
 * test makes forty and looks at what they share and where they differ. The last test makes none
 * and holds the templates against the table of skills.
 */
namespace Kelvo.Intro;

using Xunit;

public class FixedCreatureTests
{
    private readonly GameFixture m_fixture = new();

    [Fact]
    public void ATemplateFixesWhatItSaysAndNothingMore()
    {
        var template = new SelectGlimbleParameter
        {
            m_monsterNo = MonsterNo.Cumulet,
            m_level = 7,
            m_hp = 1,
            m_uniqueSkills = [SkillID.PitterPatter, SkillID.Invalid, SkillID.Invalid],
            m_uniqueSkillSlots = [0, -1, -1],
            m_bingoPropertyIndices = [2, 5, 1],
        };
        var creatures = Enumerable.Range(0, 40).Select(_ => template.Create(m_fixture.game.glimbleDataManager)).ToList();

        var first = creatures[0];
        // The indices are packed one to a byte, the first in the lowest: 2, 5 and 1 give 0x010002,
        // so the 5 has become 0.
        Assert.Equal((7, 0, 0x010002u), (first.level, first.potential.activeSlots, first.potential.bingoPropertyIndices));
        Assert.Equal((ushort)SkillID.PitterPatter, first.potential.potentialSkill[1].skillID);
        Assert.All(creatures, creature => Assert.False(creature.isRare));
        Assert.True(first.hp > 1); // as weak as its kind can be, not weaker
        // The template says nothing of seikaku, so it has to vary among the forty.
        Assert.True(creatures.DistinctBy(creature => creature.seikaku).Count() > 5);
    }

    [Theory]
    [InlineData("prefabs_intro", "SelectGlimbleParameterSet", "1 4 7 25 133")]
    [InlineData("prefabs_intro", "VisitGlimbleParameterSet", "28 95")]
    [InlineData("resident", "DLCGlimbleParameterSet", "89 6 35 117 137")]
    public void TheGameKnowsItsGuests(string bundle, string set, string numbers)
    {
        var creatures = Bundle.Open(bundle)!.Load<SelectGlimbleParameterSet>(set)!.Create(m_fixture.game.glimbleDataManager);
        // The numbers are compared in the order of the set, so an entry that moves fails as well.
        Assert.Equal(numbers, string.Join(' ', creatures.Select(creature => creature.monsterNo)));
        Assert.All(creatures, static creature => Assert.True(creature.potential.slotPropertyTypes.Distinct().Count() > 1, "It has patches for one kind of stones only."));
    }

    [Fact]
    public void EveryFirstFriendHurtsWithItsSkill()
    {
        // The table is indexed by skill id. Invalid is ruled out first and so never serves as an
        // index; one skill that does damage is enough.
        var skills = Bundle.Open("datas_skill")!.Load<SkillDataResourceSet>("SkillDataResourcesSet")!.datas;
        Assert.All(Bundle.Open("prefabs_intro")!.Load<SelectGlimbleParameterSet>("SelectGlimbleParameterSet")!.m_datas,
            friend => Assert.Contains(friend.m_uniqueSkills, skill => skill != SkillID.Invalid && skills[(int)skill].damagePercent > 0)); // bosses never fall asleep
    }
}
