namespace Engine;

using System.Numerics;

/// <summary>
/// Brings touches to the gestures. Without one, they are those of the input; the component of this kind that was enabled last
/// replaces them.
/// </summary>
public abstract class TouchSource : Component
{
    /// <summary>Called once a frame; the place to begin, move and end touches.</summary>
    public abstract void UpdateInput();

    /// <summary>
    /// A gesture gives up a touch. With <paramref name="isReturned"/> the finger counts as a new touch from now on. Returns
    /// whether the touch was one of this source.
    /// </summary>
    public abstract bool CancelTouch(TouchPoint touch, bool isReturned);

    /// <param name="isFresh">False for the new touch of a finger whose old one was given back.</param>
    protected static TouchPoint BeginTouch(Vector2 position, TouchTags tags, bool isFresh = true) => GestureSystem.Begin(position, tags, isFresh);
    protected static void MoveTouch(int id, Vector2 position) => GestureSystem.Move(id, position);
    protected static void EndTouch(int id) => GestureSystem.End(id, isCancelled: false);
    protected static void CancelTouch(int id) => GestureSystem.End(id, isCancelled: true);

    protected internal override void OnEnabled() => GestureSystem.Add(this);
    protected internal override void OnDisabled() => GestureSystem.Remove(this);
}
