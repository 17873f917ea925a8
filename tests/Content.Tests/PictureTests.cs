namespace Content.Tests;

using Engine;

public sealed class PictureTests
{
    private const string SQUARE = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><path fill="currentColor" d="M0 0h10v10h-10z"/></svg>""";

    [Fact]
    public void SpritesOfAnAtlasShareATexture()
    {
        using var content = new ContentFolder(
            ("icons/own/square.svg", SQUARE),
            ("textures_food/Food.yaml", """
                atlas: 32
                salt: { from: icons/own/square.svg, color: FF0000 }
                pepper: { from: icons/own/square.svg, color: 00FF00, size: 40 20, border: 6 }
                """));
        var bundle = content.Open("textures_food");
        var (salt, pepper) = (bundle.Load<Sprite>("salt")!, bundle.Load<Sprite>("pepper")!);

        Assert.Same(bundle.Load<Texture>("Food"), salt.texture);
        Assert.Same(salt.texture, pepper.texture);
        Assert.Equal((new(32, 32), new(40, 20), new(12)), (salt.size, pepper.size, pepper.border));
        Assert.Equal([255, 0, 0, 255], PixelAt(salt, 32, 32));
        Assert.Equal([0, 255, 0, 255], PixelAt(pepper, 40, 20)); // The square stands in the middle.
        Assert.Equal([0, 0, 0, 0], PixelAt(pepper, 2, 20));
    }

    [Fact]
    public void ManySpritesFillSeveralTextures()
    {
        var sprites = Enumerable.Range(0, 40).Select(i => $"s{i}: {{ from: icons/own/square.svg }}");
        using var content = new ContentFolder(("icons/own/square.svg", SQUARE), ("textures_food/Food.yaml", $"atlas: 200\n{string.Join('\n', sprites)}"));
        var bundle = content.Open("textures_food");
        var areas = Enumerable.Range(0, 40).Select(i => bundle.Load<Sprite>($"s{i}")!).ToList();

        Assert.Equal(2, areas.Select(sprite => sprite.texture).Distinct().Count());
        foreach (var sprite in areas)
        {
            Assert.Equal([255, 255, 255, 255], PixelAt(sprite, 0, 0));
            Assert.Equal([255, 255, 255, 255], PixelAt(sprite, 399, 399));
            Assert.DoesNotContain(areas, other => other != sprite && other.texture == sprite.texture && other.area.Overlaps(sprite.area));
        }
    }

    [Theory]
    [InlineData("salt: { from: icons/none.svg }", "(2,7): error MissingFile")]
    [InlineData("salt: { from: icons/own/square.svg, size: 3000 3000 }", "(2,1): error TooLarge")]
    public void FaultIsNamedWithItsPlace(string sprite, string expected)
    {
        using var content = new ContentFolder(("icons/own/square.svg", SQUARE), ("textures_food/Food.yaml", $"atlas:\n{sprite}"));
        Assert.Contains(expected, Assert.Single(content.Compile()));
    }

    private static byte[] PixelAt(Sprite sprite, int x, int y)
    {
        var at = (((int)sprite.area.y + y) * sprite.texture.width + (int)sprite.area.x + x) * 4;
        return ((Picture)sprite.texture).pixels[at..(at + 4)];
    }
}
