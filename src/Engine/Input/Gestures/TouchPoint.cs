namespace Engine;

using System.Numerics;

/// <summary>A touch as gestures see it, whatever device it came from.</summary>
/// <param name="isFresh">False when the finger was down before and its earlier touch was given back.</param>
public sealed class TouchPoint(int id, Vector2 position, TouchTags tags, bool isFresh)
{
    public int id { get; } = id;
    public TouchTags tags { get; } = tags;
    public bool isFresh { get; } = isFresh;
    public Vector2 pressPosition { get; } = position;
    public Vector2 position { get; internal set; } = position;

    /// <summary>Those on whose objects it began.</summary>
    internal readonly List<Gesture> gestures = [];
}

/// <summary>Names that tell where a touch came from.</summary>
public sealed record TouchTags(params string[] names)
{
    public bool Has(string name) => Array.IndexOf(names, name) >= 0;
}
