namespace Content.Tests.Models;

using Content.Models;

public sealed class LandTests
{
    /// <summary>Whatever lies inside: a field is laid from any of them, turned at random.</summary>
    [Fact]
    public void ChipsMeetAtEverySide()
    {
        var first = Rim("land a 50 50 chip gates=3.4\npath line -25 0 25 0 wide=3.4\nwater blob 16 -16 9 9\nledge blob -20 18 8 8 high=4");
        var second = Rim("land b 50 50 chip gates=3.4\nsand blob 0 24 12 6\nledge blob 24 14 6 9 high=6");
        for (var side = 0; side < 4; side++)
        {
            Assert.Equal(first[0], first[side]);
            Assert.Equal(first[0], second[side]);
        }
    }

    /// <summary>What crosses the sides of a chip is the same on all of them, read from either end.</summary>
    [Theory]
    [InlineData("corner ledge 13 high=4\ncorner sand 16\ncorner sand 12.4 cut")]
    [InlineData("corner ledge 15 high=3\ncorner water 8")]
    [InlineData("side ledge 14 8 high=5 dome=8 face=99\nside trim 4.4 1 apart=7.6 turn=52")]
    public void HeightsGoOnInTheNextChip(string rims)
    {
        var sides = Rim($"land a 50 50 chip\n{rims}\nwater blob 14 2 4 4");
        Assert.Contains(sides[0], static place => place.height > .5f);
        foreach (var side in sides)
        {
            Assert.Equal(sides[0], side);
            Assert.Equal(side, Enumerable.Reverse(side));
        }
    }

    /// <summary>Heights and paint along each side, read around the chip; paint below 0 is not seen.</summary>
    private static List<(float height, float path, float sand, float lip)>[] Rim(string text)
    {
        var land = LandReader.Read(text, "test.land", static _ => 0);
        const float HALF = Land.CHIP / 2;
        return [.. Enumerable.Range(0, 4).Select(side => Enumerable.Range(-20, 41).Select(i =>
        {
            var (along, edge) = (i / 20f * HALF, HALF);
            var corner = land.GroundAt(side switch { 0 => new(along, edge), 1 => new(edge, -along), 2 => new(-along, -edge), _ => new(-edge, along) }, []);
            return (MathF.Round(corner.position.Y, 3) + 0, Clamp(corner.paint.Z), Clamp(corner.paint.W), Clamp(corner.paintMore.Y));
        }).ToList())];

        static float Clamp(float paint) => MathF.Round(Math.Clamp(paint, -.05f, .2f), 2) + 0;
    }
}
