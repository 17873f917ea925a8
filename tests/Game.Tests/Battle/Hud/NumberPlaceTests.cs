/*
 * Checks that damage numbers over a character can be read, first by the arithmetic of NumberPlace
 * alone and then in a running battle. The first test hands Find the gauge and the numbers placed
 * so far, and adds each answer to that list, so every hit has to make way for those before it. The
 * second lets DamageObjectManager show three heals on one body and compares the screen rectangles
 * of their parts.
 */
namespace Kelvo.Battle.Damage;

using Kelvo.Tests;
using Xunit;

public sealed class NumberPlaceTests
{
    [Theory]
    [InlineData(640, 300)]
    [InlineData(640, 610)] // a boss whose head reaches up to the row of waves
    [InlineData(80, 610)] // and stands at the edge
    public void ManyHitsAtOnceCanAllBeRead(float x, float y)
    {
        using var session = Session.Begin();
        // The gauge is centred on x and y grows upwards. At y = 610 it reaches 654, above the
        // limit of 648 below, so no number fits over it and Find has to go sideways.
        var gauge = new Rect(x - 75, y, 150, 44);
        List<Rect> shown = [];
        for (var hit = 0; hit < 5; hit++)
        {
            var size = new Vector2(90, 46);
            var number = new Rect(NumberPlace.Find(size, gauge, shown) - size / 2, size);
            Assert.DoesNotContain(shown, other => (other with { height = other.height + 34 }).Overlaps(number)); // so far the earlier ones rise
            Assert.False(number.Overlaps(gauge));
            Assert.InRange(number.yMax, gauge.y - size.Y, 720 - 72);
            Assert.False(number.yMax < gauge.y && number.x < gauge.xMax && number.xMax > gauge.x, "It covers the face below the gauge.");
            Assert.InRange(MathF.Abs(number.center.X - x), 0, 360);
            shown.Add(number);
        }
    }

    /// <summary>A plus stands before each of them, and they pop up larger than they stay.</summary>
    [Fact]
    public void WhatOneGainsAtOnceDoesNotRunTogether()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.grass1, 0);
        host.WaitForFight();
        var body = host.battle.formationManager.members[0].characterComponent;
        for (var i = 0; i < 3; i++)
            DamageObjectManager.instance.Create(NumberKind.Heal, 1234, body.transform.position, default, body.hpGauge);
        GameHost.Step(6);
        var parts = Scenes.AllRoots().Where(static root => root.sceneObject is { name: "Heal_count(Clone)", isActive: true })
            .SelectMany(static root => root.Child(0).Child(0).FindChild("Above")!.children).Select(static part => ((RectTransform)part).screenRect).ToList();
        // Without this count an empty list would pass the next check.
        Assert.Equal(3 * 2, parts.Count);
        Assert.DoesNotContain(parts, one => parts.Exists(other => one != other && one.Overlaps(other)));
    }
}
