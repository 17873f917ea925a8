namespace Engine.Tests.Animation;

using System.Numerics;
using Xunit;

public sealed class UiClipTests : EngineFixture
{
    [Fact]
    public void MovedObjectIsNotPulledBack()
    {
        var animator = new SceneObject("window").Add<Animator>();
        var child = new SceneObject("sign", animator.transform);
        var clip = new UiClip
        {
            name = "in",
            length = 0.1f,
            tracks =
            [
                new() { path = "sign", property = ClipProperty.X, keys = [new() { value = -100 }, new() { time = 0.1f, easing = EasingType.linear }] },
                new() { path = "missing", property = ClipProperty.X },
            ],
        };
        animator.controller = new() { layers = [new() { states = [new() { name = "in", motion = clip }] }] };
        Assert.Equal(-100, child.transform.localPosition.X);
        Step(3);
        Assert.Equal(-60, child.transform.localPosition.X, 2);
        child.transform.localPosition += new Vector3(500, 0, 0);
        Step(10);
        Assert.Equal(500, child.transform.localPosition.X, 2);
        Assert.Contains("'missing'", Assert.Single(complaints));
    }
}
