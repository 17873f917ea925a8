/*
 * Shows two creatures in turn through one view and checks that a single model stays on the
 * turntable, turns with it, and leaves the stage inactive once it is deleted.
 */
namespace Kelvo.Tests.Stone;

using Xunit;

public sealed class ModelViewTests
{
    [Fact]
    public void OneCreatureStandsOnTheTurntableAndTurnsWithIt()
    {
        var creatures = new GameFixture().game.glimbleDataManager;
        var factory = new GlimbleObjectFactory();
        factory.Initialize(creatures);
        var view = new SceneObject("View").Add<CustomMonsterModelManager>();
        (view.m_modelField, view.m_modelFieldParent) = (new("Stage"), new("Turntable"));

        view.ShowGlimbleModel(factory, Create(7));
        view.ShowGlimbleModel(factory, Create(9));
        GameLoop.Step(1 / 60f);
        // Two models were shown, so Assert.Single fails if the first one still hangs beside the
        // second.
        Assert.Same(view.GlimbleModel!.transform, Assert.Single(view.m_modelFieldParent.transform.children));

        var front = Front();
        // Eighteen units for 90 degrees makes 5 degrees per unit.
        for (var frame = 0; frame < 18; frame++)
            view.Turn(Vector2.UnitX);
        Assert.Equal(0, Vector3.Dot(front, Front()), 3); // a quarter turn

        view.DeleteModel();
        Assert.False(view.m_modelField.isActive);

        Vector3 Front() => Vector3.Transform(Vector3.UnitZ, view.GlimbleModel!.transform.rotation);
        Parameter Create(int species) => new(new Parameter.Description { characterData = SaveFixture.Creature(species), glimbleDataManager = creatures });
    }
}
