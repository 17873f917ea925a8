namespace Content.Tests.Models;

using System.Numerics;
using Content.Stages;

public sealed class FieldCheckTests
{
    private const float HALF = 25;

    /// <summary>Each chip alone looks fine; what counts is how they can lie beside each other.</summary>
    [Theory]
    [InlineData("a rock in the middle", "", "-4 -4 4 4")]
    [InlineData("a wall with a gap at its end", "", "-25 -2 17 2")]
    [InlineData("a wall across", "pieces", "-25 -2 25 2")]
    [InlineData("a rock where enemies appear", "appears", "4 4 24 24")]
    [InlineData("three sides closed", "No way", "-25 -25 22 -20  -25 -25 -20 22  20 -22 25 25")]
    public void FindsWhereSomebodyWouldBeStuck(string what, string fault, string boxes)
    {
        List<Vector2[]> holes = [.. boxes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(float.Parse).Chunk(4).Select(static box => Box(box[0], box[1], box[2], box[3]))];
        var faults = FieldCheck.FindFaults([new(what, [Box(-HALF, -HALF, HALF, HALF)], holes, [new(14, 14)])], []);
        if (fault == "")
            Assert.Empty(faults);
        else
            Assert.Contains(faults, text => text.Contains(fault));
    }

    private static Vector2[] Box(float left, float near, float right, float far) => [new(left, near), new(right, near), new(right, far), new(left, far)];
}
