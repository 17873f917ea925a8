/*
 * Packs a made-up picture and checks that alpha returns exactly, colours within one step, and that
 * tighter packing changes nothing more.
 */
namespace Engine.Tests.Drawing;

using Xunit;

public sealed class PictureTests
{
    [Fact]
    public void PackedPictureLooksAsBefore()
    {
        const int SIDE = 64;
        var (random, pixels) = (new Random(1), new byte[SIDE * SIDE * 4]);
        // Alpha grows with the column: 0 up to column 6, 4 in column 7, 255 from column 58. It is
        // set first because it caps the colours.
        for (var i = 0; i < pixels.Length; i += 4)
        {
            // Clear, half clear and solid; the colours come near both ends of what is possible.
            pixels[i + 3] = (byte)(i / 4 % SIDE * 5 / 2 * 2 - 30 is var alpha and > 0 ? Math.Min(alpha, 255) : 0);
            for (var part = 0; part < 3; part++)
                pixels[i + part] = (byte)Math.Min(pixels[i + 3], part == 0 ? 255 - random.Next(4) : part == 1 ? random.Next(4) : random.Next(256));
        }

        var packed = Picture.Pack(SIDE, SIDE, pixels);
        var seen = Picture.Load(new("picture", packed)).pixels;

        for (var i = 0; i < pixels.Length; i++)
        {
            Assert.InRange(seen[i] - pixels[i], (i & 3) == 3 ? 0 : -1, (i & 3) == 3 ? 0 : 1);
            Assert.True(seen[i] <= seen[i | 3]); // More colour than cover would shine.
        }
        Assert.Equal(seen, Picture.Load(new("picture", Picture.PackTighter(packed))).pixels);
    }
}
