/*
 * Checks small helpers at their edges: angles, cutting decimals, reading bytes from a record, and
 * hiding or keeping scene objects. The number and byte tests work on plain values. The last test
 * needs a session and an active scene before it can create objects.
 */
namespace Kelvo.Tests.Core;

using Xunit;

public sealed class UtilityTests
{
    [Theory]
    [InlineData(360, 360)]
    [InlineData(370, 10)]
    [InlineData(-10, 350)]
    [InlineData(-720, 0)]
    public void AnglesBecomeOneTurnAtMost(float degree, float expected) => Assert.Equal(expected, MathUtility.NormalizeDegree(degree), 1e-4f);

    [Theory]
    [InlineData(1.25f, 1, 1.2f)]
    [InlineData(-1.25f, 1, -1.2f)]
    [InlineData(0.7f, 1, 0.7f)] // the nearest float is a little less
    [InlineData(0.29f, 2, 0.29f)]
    [InlineData(1e30f, 3, 1e30f)]
    public void DigitsAreCutNotRounded(float value, int digits, float expected) => Assert.Equal(expected, MathUtility.ToRoundDown(value, digits));

    [Fact]
    public void RecordsAreReadPieceByPieceAndNeverBeyondTheirEnd()
    {
        // The first four bytes are read lowest first as 0x80000001, which is -2147483647, and move
        // the offset to 4. Copying two bytes then moves it to 6.
        byte[] record = [1, 0, 0, 0x80, 7, 8, 9];
        var offset = 0;
        Assert.Equal(-2147483647, ByteParser.ParseInt(record, ref offset));
        ByteParser.BlockCopy(out var piece, record, ref offset, 2);
        Assert.Equal([7, 8], piece);
        Assert.Equal(6, offset);

        // From index 4 three bytes are left, one too few for an int; from index 6 there is one,
        // too few for a copy of two.
        Assert.Throws<IndexOutOfRangeException>(() => ByteParser.ParseInt(record, 4));
        Assert.ThrowsAny<ArgumentException>(() => ByteParser.BlockCopy(out _, record, 6, 2));
        Assert.ThrowsAny<ArgumentException>(() => ByteParser.BlockCopy(out _, record, 0, -1));
    }

    [Fact]
    public void WhatIsHiddenStaysAtWork()
    {
        using var session = Session.Begin();
        Scenes.SetActive(new("Scene/Camp"));
        var body = new SceneObject("Body");
        var skin = new SceneObject("Skin", body.transform).Add<ModelRenderer>();
        body.SetVisibleAllMeshRenderer(false);
        Assert.Equal((false, true), (skin.isEnabled, skin.sceneObject.isActiveInHierarchy));
        body.SetVisibleAllMeshRenderer(true);
        Assert.True(skin.isEnabled);

        // The child is asked although its parent is the one being kept: the answer has to follow
        // the hierarchy.
        Assert.False(skin.sceneObject.IsDontDestroyObject());
        Scenes.Keep(body);
        Assert.True(skin.sceneObject.IsDontDestroyObject());
    }
}
