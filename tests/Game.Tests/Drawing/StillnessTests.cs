namespace Kelvo.Tests.Drawing;

using Desktop.Drawing3D;
using Xunit;

public sealed class StillnessTests
{
    [Theory] // Else its old self would stay in the picture that is kept of all that stands, or it would be missing there.
    [InlineData(false, "moved")]
    [InlineData(false, "faded")]
    [InlineData(false, "clear")]
    [InlineData(true, "small")] // somebody is behind a tree
    public void WhateverChangesIsDrawnByItselfUntilItRests(bool isStatic, string change)
    {
        using var session = Session.Begin();
        Scenes.SetActive(new("Scene/Camp"));
        var thing = new SceneObject("Thing").Add<ModelRenderer>();
        (thing.geometry, thing.isStatic) = (new ModelGeometry(), isStatic);
        var stillness = new Stillness();
        Look(60);
        Assert.True(stillness.Has(thing));
        var before = stillness.things;

        thing.transform.position = change == "moved" ? Vector3.UnitX : Vector3.Zero;
        thing.skin.fade = change == "faded" ? .5f : 0;
        thing.material.color = Color.white.WithAlpha(change == "clear" ? .5f : 1);
        Look(1, isWhole: change != "small");
        Assert.False(stillness.Has(thing));
        Assert.NotEqual(before, stillness.things);

        (thing.skin.fade, thing.material.color) = (0, Color.white);
        Look(1);
        Assert.False(stillness.Has(thing)); // it may go on
        Look(60);
        Assert.True(stillness.Has(thing));

        void Look(int frames, bool isWhole = true)
        {
            for (var i = 0; i < frames; i++)
            {
                stillness.Begin();
                stillness.Look(thing, thing.place, isWhole);
            }
        }
    }
}
