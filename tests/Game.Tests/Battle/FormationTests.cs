namespace Kelvo.Battle.Formation;

using Xunit;

public class FormationTests
{
    private readonly GameFixture m_fixture = new();

    [Theory] // M fights up close, R from afar, - is an empty slot; achievements know the shapes by number
    [InlineData("M--", 0)]
    [InlineData("-R-", 1)]
    [InlineData("M-M", 2)]
    [InlineData("-RM", 3)]
    [InlineData("R-R", 4)]
    [InlineData("MMM", 5)]
    [InlineData("MRM", 6)]
    [InlineData("RRM", 7)]
    [InlineData("RRR", 8)]
    public void EveryTeamHasItsShape(string team, int shape)
    {
        var formation = Choose(team);
        Assert.Equal(shape, formation.id);

        var root = new SceneObject("team").transform;
        root.position = new(100, 0, 0);
        root.rotation = Rotations.About(Vector3.UnitY, 90);
        List<Vector3> places = [.. formation.CalculateFormationPositions(root).Where((_, slot) => team[slot] != '-')];
        Assert.Equal(places.Count, places.Distinct().Count());
        Assert.All(places, place => Assert.InRange((place - root.position).Length(), 0, 6));
    }

    [Fact]
    public void FightersStandInFront()
    {
        var root = new SceneObject("team").transform;
        var places = Choose("RMR").CalculateFormationPositions(root);
        Assert.True(places[1].Z > places[0].Z && places[1].Z > places[2].Z);
    }

    private TeamFormation Choose(string team)
    {
        var storage = m_fixture.save.characterStorage;
        var members = m_fixture.save.battleData.selectFormationData.memberDatas;
        for (var slot = 0; slot < team.Length; slot++)
        {
            if (team[slot] == '-')
                continue;
            var creature = SaveFixture.Creature(slot);
            creature.potential.potentialSkill[0].skillID = (ushort)SkillUtility.GetNormalSkill(team[slot] == 'R' ? Glimble.SkillRangeType.Range : Glimble.SkillRangeType.Melee, Element.Tide);
            members[slot].storageIndex = storage.Add(creature);
        }
        return m_fixture.game.formationDataSet.GetDataAndInitialize(members, storage);
    }
}
