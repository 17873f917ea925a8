namespace Kelvo.Worldmap;

using Xunit;

public sealed class StageLevelTests
{
    private readonly GameFixture m_fixture = new();

    [Theory] // With 20 on top of whichever is higher.
    [InlineData(45, 21, 95, 16, 10, 20, 33)]
    [InlineData(0, 21, 71, 10, 10, 20, 33)]
    [InlineData(0, 0, 50, 5)] // nobody is in the team
    public void BoundsFollowTheTeamAndItsBestResult(int best, int recommend, int max, int scale, params int[] levels)
    {
        var calculator = Create(levels);
        Assert.Equal(new(recommend, 30, max, scale), calculator.CreateParameter(30, best));
    }

    [Fact]
    public void RarerIngredientsAddMoreUpToTheBound()
    {
        var calculator = Create(10);
        calculator.CreateParameter(30, 0);
        Assert.True(calculator.CalculateValue(Ingredient.RedUnCommon) > calculator.CalculateValue(Ingredient.RedCommon));
        var some = calculator.CalculateAddStageLevel(new Dictionary<Ingredient, int> { [Ingredient.RedCommon] = 40 });
        Assert.Equal(calculator.CalculateValue(Ingredient.RedCommon), some, 3);
        Assert.Equal(30, calculator.CalculateAddStageLevel(new Dictionary<Ingredient, int> { [Ingredient.RedUnCommon] = 9999 }));
    }

    private StageLevelCalculator Create(params int[] levels)
    {
        var save = m_fixture.save;
        var team = save.battleData.selectFormationData;
        for (var i = 0; i < levels.Length; i++)
        {
            var creature = SaveFixture.Creature(i);
            creature.level = (ushort)levels[i];
            team.memberDatas[i].storageIndex = save.characterStorage.Add(creature);
        }
        var calculator = new StageLevelCalculator();
        calculator.Initialize(m_fixture.game.itemDataSet, team, save.characterStorage, m_fixture.game.miscData.stageLevel);
        return calculator;
    }
}
