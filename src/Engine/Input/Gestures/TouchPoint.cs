namespace Engine;

using System.Numerics;

/// <summary>A touch as gestures see it, whatever device it came from.</summary>
public sealed class TouchPoint(int fingerId, Vector2 position)
{
    public int fingerId { get; } = fingerId;
    public Vector2 pressPosition { get; } = position;
    public Vector2 position { get; internal set; } = position;

    /// <summary>Those on whose objects it began.</summary>
    internal readonly List<Gesture> gestures = [];
}
