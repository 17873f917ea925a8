namespace Engine;

using System.Numerics;

/// <summary>An upright rectangle. On the canvas y points up, so x and y are its lower left corner.</summary>
public readonly record struct Rect(float x, float y, float width, float height)
{
    public Rect(Vector2 min, Vector2 size) : this(min.X, min.Y, size.X, size.Y) { }

    public Vector2 min => new(x, y);
    public Vector2 max => new(x + width, y + height);
    public Vector2 size => new(width, height);
    public Vector2 center => new(x + width / 2, y + height / 2);
    public float xMax => x + width;
    public float yMax => y + height;
    public float area => width * height;

    public static Rect Between(Vector2 min, Vector2 max) => new(min, max - min);

    /// <summary>The lower and left edges belong to it, the upper and right ones to its neighbours.</summary>
    public bool Contains(Vector2 point) => point.X >= x && point.Y >= y && point.X < xMax && point.Y < yMax;

    public bool Overlaps(Rect other) => x < other.xMax && other.x < xMax && y < other.yMax && other.y < yMax;

    /// <summary>What both have in common; of no size when they lie apart.</summary>
    public Rect Cut(Rect other)
    {
        var from = Vector2.Max(min, other.min);
        return Between(from, Vector2.Max(from, Vector2.Min(max, other.max)));
    }
}
