namespace Content.Skin;

using SkiaSharp;

/// <summary>The few colours of the interface by what they are for. Content may write their names wherever it gives a colour.</summary>
public static class Palette
{
    public static readonly SKColor white = new(0xFFFFFFFF);

    /// <summary>Text on light cloth, and the edge around text over the scene.</summary>
    public static readonly SKColor ink = new(0xFF43283A);

    /// <summary>Plates over the scene, shadows and grooves.</summary>
    public static readonly SKColor night = new(0xFF2F1D38);

    /// <summary>What holds something.</summary>
    public static readonly SKColor hollow = new(0xFFF0DFC3);

    private static readonly Dictionary<string, SKColor> s_colors = new()
    {
        ["white"] = white,
        ["ink"] = ink,
        ["soft"] = new(0xFF775862),
        ["night"] = night,
        ["chalk"] = new(0xFFFFF8EA),
        ["pale"] = new(0xFFDCCDD6),
        ["hollow"] = hollow,
        ["hollow-dark"] = new(0xFFD9C09A),
        ["coral"] = new(0xFFEB594A),
        ["coral-dark"] = new(0xFFA5333D),
        ["sun"] = new(0xFFFFC63A),
        ["sun-ink"] = new(0xFF5C3514),
        ["life"] = new(0xFF80D552),
        ["leaf"] = new(0xFF5FB548),
        ["gain"] = new(0xFFB6EE7E),
        ["off"] = new(0xFF67594F),
        ["plum"] = new(0xFF6B4863),
        ["first"] = new(0xFFF2705F),
        ["second"] = new(0xFF6DBB46),
        ["third"] = new(0xFF4C9BE8),
    };

    private static readonly Dictionary<string, Cloth> s_cloths = new()
    {
        ["cream"] = new(new(0xFFFFFEFA), new(0xFFFDF2DE), new(0xFFD8B98C), new(0xFFEAD3AE)),
        ["sand"] = new(new(0xFFFAEBD0), new(0xFFF0D9B4), new(0xFFC9A673), new(0xFFFFF8E8)),
        // Words on it are white: no lighter, or they are hard to read.
        ["coral"] = new(new(0xFFD2452F), new(0xFFCC3F2E), new(0xFF8E2833), new(0xFFFFBE9E)),
        ["sun"] = new(new(0xFFFFE07A), new(0xFFFFC33A), new(0xFFC98A22), new(0xFFFFF3C4)),
        ["plum"] = new(new(0xFF6B4863), new(0xFF4A2D44), new(0xFF2A1728), new(0xFF8A6681)),
        ["off"] = new(new(0xFFEDE5DB), new(0xFFE0D6C9), new(0xFFC3B5A4), new(0xFFEDE5DB)),
    };

    public static IEnumerable<string> clothNames => s_cloths.Keys;

    public static SKColor? FindColor(string name) => s_colors.TryGetValue(name, out var color) ? color : null;

    /// <summary>One of the named cloths, or one that is dyed: "cream", "6E9BD8".</summary>
    public static Cloth? FindCloth(string name) =>
        s_cloths.GetValueOrDefault(name) ?? (FindColor(name) is { } named ? Cloth.Of(named) : SKColor.TryParse(name, out var color) ? Cloth.Of(color) : null);

    /// <summary>Lighter (towards white) or, below 0, darker (towards plum) without going grey.</summary>
    public static SKColor Shade(SKColor color, float by) => Mix(color, by > 0 ? white : new(0xFF3A1838), Math.Abs(by));

    public static SKColor Mix(SKColor from, SKColor to, float share)
    {
        return new(Part(from.Red, to.Red), Part(from.Green, to.Green), Part(from.Blue, to.Blue), from.Alpha);

        byte Part(byte one, byte other) => (byte)MathF.Round(one * (1 - share) + other * share);
    }

    /// <summary>The same colour, stronger: the soft colours of elements need it behind a white sign.</summary>
    public static SKColor Vivid(SKColor color)
    {
        color.ToHsl(out var hue, out var strength, out var light);
        if (strength >= 12)
            strength = Math.Min(80, strength * 1.08f + 4);
        return SKColor.FromHsl(hue, strength, Math.Min(light, 60) * 0.90f);
    }
}
