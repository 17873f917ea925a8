namespace Engine;

using System.Numerics;

/// <summary>A touch as gestures see it, whatever device it came from.</summary>
public sealed class TouchPoint(int id, Vector2 position, TouchTags tags)
{
    public int id { get; } = id;
    public TouchTags tags { get; } = tags;
    public Vector2 position { get; internal set; } = position;
    public Vector2 previousPosition { get; internal set; } = position;
    public Vector2 pressPosition { get; } = position;

    /// <summary>Those that follow this touch, since it began on their objects.</summary>
    internal readonly List<Gesture> gestures = [];
}

/// <summary>Names that tell where a touch came from.</summary>
public sealed record TouchTags(params string[] names)
{
    public bool Has(string name) => Array.IndexOf(names, name) >= 0;
}
