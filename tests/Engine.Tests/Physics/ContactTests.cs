namespace Engine.Tests.Physics;

using System.Numerics;
using R3;
using Xunit;

public sealed class ContactTests : EngineFixture
{
    private readonly List<string> m_calls = [];

    public ContactTests() => Engine.Physics.SetMeets(9, 10);

    private SphereCollider Ball(string name, int layer, float x)
    {
        var ball = new SceneObject(name) { layer = layer }.Add<SphereCollider>();
        ball.transform.position = new(x, 0, 0);
        ball.entered.Subscribe(other => m_calls.Add($"{name} meets {other.name}"));
        ball.left.Subscribe(other => m_calls.Add($"{name} leaves {other.name}"));
        return ball;
    }

    [Fact]
    public void VolumesThatAreSwitchedOnOverEachOtherMeet()
    {
        Ball("a", 9, 0);
        var b = Ball("b", 10, 0.5f);
        Ball("same layer", 9, 0.2f).isEnabled = false;
        Step();
        Assert.Equal(["a meets b", "b meets a"], m_calls);

        // Switched off, it forgets the contact without a word; switched on, it meets anew.
        b.sceneObject.SetActive(false);
        Step(2);
        b.sceneObject.SetActive(true);
        Step(2);
        Assert.Equal(["a meets b", "b meets a", "a meets b", "b meets a"], m_calls);

        b.transform.position = new(5, 0, 0);
        Step();
        Assert.Equal(["a leaves b", "b leaves a"], m_calls[4..]);
    }

    [Fact]
    public void ContactGoesOnOncePerFixedStep()
    {
        var stays = 0;
        Ball("a", 9, 0).stayed.Subscribe(_ => stays++);
        Ball("b", 10, 0.5f);
        GameLoop.Step(0.1f);
        Assert.Equal(5, stays);
        Time.scale = 0;
        Step(5);
        Assert.Equal(5, stays);
    }

    [Theory]
    [InlineData(0, 0.9f, true)]
    [InlineData(0, 1.1f, false)]
    [InlineData(45, 1.1f, true)] // the corner reaches farther than the side
    [InlineData(45, 1.5f, false)]
    public void TurnedBoxesMeetWithTheirCorners(float degrees, float x, bool meets)
    {
        var one = new SceneObject("box") { layer = 9 }.Add<BoxCollider>();
        one.transform.rotation = Rotations.Euler(0, degrees, 0);
        one.entered.Subscribe(_ => m_calls.Add("hit"));
        new SceneObject("other") { layer = 10 }.Add<BoxCollider>().transform.position = new(x, 0, 0);
        Step();
        Assert.Equal(meets, m_calls.Count > 0);
    }

    [Fact]
    public void RayHitsTheNearestOnItsLayersAndSkipsWhatIsOff()
    {
        Ball("off", 9, 1).isEnabled = false;
        Ball("other layer", 10, 2);
        Ball("far", 9, 6);
        Ball("near", 9, 4);
        Assert.True(Engine.Physics.Raycast(Vector3.Zero, Vector3.UnitX, 100, 1 << 9, out var hit));
        Assert.Equal("near", hit.collider.name);
        Assert.Equal(3.5f, hit.point.X, 4);
        Assert.False(Engine.Physics.Raycast(Vector3.Zero, Vector3.UnitX, 3, 1 << 9, out _));
    }
}
