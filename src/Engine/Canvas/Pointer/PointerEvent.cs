namespace Engine;

using System.Numerics;

/// <summary>
/// What one pointer does now: a finger, the mouse, or the one that a pad moves. The same object serves the pointer for good,
/// so copy what has to last. Positions are in canvas units.
/// </summary>
public sealed class PointerEvent(int id)
{
    public int id { get; } = id;
    public Vector2 position { get; internal set; }

    /// <summary>Since the last frame.</summary>
    public Vector2 delta { get; internal set; }

    public Vector2 pressPosition { get; internal set; }

    /// <summary>In steps of the wheel.</summary>
    public Vector2 scroll { get; internal set; }

    public bool isPressed { get; internal set; }

    /// <summary>Since it went further than the threshold from where it was pressed.</summary>
    public bool isDragging { get; internal set; }

    /// <summary>The nearest element under the pointer.</summary>
    public SceneObject? hit { get; internal set; }

    /// <summary>The element that took the press.</summary>
    public SceneObject? pressed { get; internal set; }

    /// <summary>The element that follows the drag.</summary>
    public SceneObject? dragged { get; internal set; }

    /// <summary>The element that a click would go to, if the pointer is lifted on it.</summary>
    internal SceneObject? clickable;

    /// <summary>The element under the pointer when it last told who it is over, and all above it.</summary>
    internal readonly List<SceneObject> entered = [];

    /// <summary>One of them was told that the pointer left, though it is still there.</summary>
    internal bool hasToEnterAgain;

    /// <summary>Where the pointer was and how the canvases looked when <see cref="hit"/> was found.</summary>
    internal (Vector2, (long, long))? lastSeen;
}
