/*
 * Checks what clips do to the position of an object, above all when something else moves it or the
 * clip is broken off. The tests build controllers from clips, mostly made by Move, and compare
 * localPosition after a number of steps. With steps of 0.02 s and the first at time zero, three
 * steps reach 0.04 s, which is where Move puts its second key.
 */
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
        // The first key holds as soon as the controller is set, before any step.
        Assert.Equal(-100, child.transform.localPosition.X);
        Step(3);
        Assert.Equal(-60, child.transform.localPosition.X, 2);
        // The clip adds its change and doesn't write its value: -60 + 500 = 440, and the remaining
        // 60 lead to 500. Written values would end at 0.
        child.transform.localPosition += new Vector3(500, 0, 0);
        Step(10);
        Assert.Equal(500, child.transform.localPosition.X, 2);
        Assert.Contains("'missing'", Assert.Single(complaints));
    }

    /// <summary>Else a button would stay a little larger, or aside, until it moves like that again.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void WhatIsBrokenOffDoesNotStayHalfway(bool isLooping)
    {
        var sign = new SceneObject("sign").Add<Animator>();
        sign.controller = new()
        {
            layers =
            [
                new()
                {
                    states =
                    [
                        new() { name = "nod", motion = Move(ClipProperty.Y, 0, 8, 0), isLooping = isLooping },
                        new() { name = "slide", motion = Move(ClipProperty.X, 0, 50) },
                    ],
                },
            ],
        };
        Step(3);
        Assert.Equal(8, sign.transform.localPosition.Y, 2);
        // "slide" has no track for Y, so the 8 units must be taken back by the change of state
        // itself.
        sign.Play(Crc32.Of("slide"));
        Step();
        Assert.Equal(Vector3.Zero, sign.transform.localPosition);
        Step(20);
        Assert.Equal(new(50, 0, 0), sign.transform.localPosition);
    }

    [Fact]
    public void NobodyWaitsUntilAnObjectHasSettled()
    {
        var sign = new SceneObject("sign").Add<Animator>();
        // The keys reach to 0.08 s, but the state counts as ended at 0.04 s, when X is -8; the way
        // back to 0 is the settling.
        var slide = Move(ClipProperty.X, 100, -8, 0);
        (slide.length, slide.settling) = (0.04f, 0.04f);
        sign.controller = new() { layers = [new() { states = [new() { name = "slide", motion = slide }, new() { name = "nod", motion = Move(ClipProperty.Y, 0, 8) }] }] };
        Step(3);
        Assert.True(sign.GetState().normalizedTime >= 1);
        Assert.Equal(-8, sign.transform.localPosition.X, 2);
        sign.Play(Crc32.Of("nod")); // whoever goes on leaves it where it belongs
        Step();
        Assert.Equal(0, sign.transform.localPosition.X, 2);
    }

    [Fact]
    public void WhoeverIsSwitchedOffByItsOwnReleaseStandsUpAgain()
    {
        var button = new SceneObject("button").Add<Animator>();
        // "rest" has no motion, so it can't bring the button back from -4 once it is the current
        // state again.
        button.controller = new() { layers = [new() { states = [new() { name = "rest" }, new() { name = "press", motion = Move(ClipProperty.Y, 0, -4) }, new() { name = "release", motion = Move(ClipProperty.Y, -4, 0) }] }] };
        button.Play(Crc32.Of("press"));
        Step(10);
        button.Play(Crc32.Of("release"));
        button.sceneObject.SetActive(false);
        Step(10);
        button.sceneObject.SetActive(true);
        Step(10);
        Assert.Equal(0, button.transform.localPosition.Y, 2);
    }

    /// <summary>
    /// Puts the values 0.04 s apart, on the animator's own object: 0, 8, 0 gives keys at 0, 0.04
    /// and 0.08 s and a length of 0.08 s.
    /// </summary>
    private static UiClip Move(ClipProperty property, params float[] values) => new()
    {
        length = 0.04f * (values.Length - 1),
        tracks = [new() { property = property, keys = [.. values.Select(static (value, i) => new ClipKey { time = 0.04f * i, value = value })] }],
    };
}
