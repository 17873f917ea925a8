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

    /// <summary>Heights and paint along each side, read around the chip; paint below 0 is not seen.</summary>
    private static List<(float height, float path, float sand)>[] Rim(string text)
    {
        var land = LandReader.Read(text, "test.land", static _ => 0);
        const float HALF = Land.CHIP / 2;
        return [.. Enumerable.Range(0, 4).Select(side => Enumerable.Range(-20, 41).Select(i =>
        {
            var (along, edge) = (i / 20f * HALF, HALF);
            var corner = land.GroundAt(side switch { 0 => new(along, edge), 1 => new(edge, -along), 2 => new(-along, -edge), _ => new(-edge, along) }, []);
            return (MathF.Round(corner.position.Y, 3) + 0, Clamp(corner.paint.Z), Clamp(corner.paint.W));
        }).ToList())];

        static float Clamp(float paint) => MathF.Round(Math.Clamp(paint, -.05f, .2f), 2) + 0;
    }
}
