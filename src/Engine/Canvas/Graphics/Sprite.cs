namespace Engine;

using System.Numerics;

/// <summary>A part of a texture, with what it takes to stretch it.</summary>
/// <param name="area">In pixels of the texture, y counted down from its upper edge.</param>
/// <param name="pixelsPerUnit">How fine it is drawn: 2 for pictures that are sharp on a screen of twice the size.</param>
public sealed class Sprite(string name, Texture texture, Rect area, float pixelsPerUnit = 1) : Asset, IBundled<Sprite>
{
    public override string name { get; set; } = name;
    public Texture texture { get; } = texture;
    public Rect area { get; } = area;
    public float pixelsPerUnit { get; } = pixelsPerUnit;

    /// <summary>Widths of the edges that keep their size when the sprite is stretched, in pixels; the overhang is part of them.</summary>
    public Border border { get; init; }

    /// <summary>How far it reaches out of its element on each side, for shadows; in pixels.</summary>
    public Border overhang { get; init; }

    /// <summary>Its edges show their pattern a whole number of times instead of stretching it: stitches, pinked cloth.</summary>
    public bool repeats { get; init; }

    /// <summary>Nothing is to be seen between its edges, so nothing is drawn there.</summary>
    public bool isHollow { get; init; }

    /// <summary>The size in canvas units at which it is drawn as it is, without the overhang.</summary>
    public Vector2 size => new Vector2(area.width - overhang.left - overhang.right, area.height - overhang.top - overhang.bottom) / pixelsPerUnit;

    /// <summary>A bundle keeps fifteen numbers: the area, the scale, the border, the overhang, and whether it repeats and is hollow. The texture is its first reference.</summary>
    public static Sprite Load(AssetData data)
    {
        var n = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(data.bytes);
        var texture = data.Reference(0) as Texture ?? throw new InvalidDataException($"The texture of sprite '{data.name}' is missing. Build the content again.");
        return new(data.name, texture, new(n[0], n[1], n[2], n[3]), n[4])
        {
            border = new(n[5], n[6], n[7], n[8]),
            overhang = new(n[9], n[10], n[11], n[12]),
            repeats = n[13] != 0,
            isHollow = n[14] != 0,
        };
    }
}

public readonly record struct Border(float left, float top, float right, float bottom)
{
    public Border(float all) : this(all, all, all, all) { }
    public bool isEmpty => this == default;
}
