/*
 * Turns the touches of each frame into calls on gestures. Update compares them with m_touches,
 * those already followed: a missing one is cancelled, and a new one gets the list of gestures
 * found under it, which it keeps even when the finger slides off their objects. Movement is at
 * first only marked on the gestures and passed on once the touches are taken in, so that two
 * moving fingers still make one Move. Input must already hold the touches of the frame when Update
 * runs.
 */
namespace Engine;

using System.Numerics;

/// <summary>Brings touches to the gestures on whose objects they began.</summary>
internal sealed class GestureSystem
{
    /// <summary>A finger that moves less has not moved.</summary>
    public const float STILL_DISTANCE = 10;
    private const float SIGHT = 1000;

    private readonly List<TouchSource> m_sources = [];
    private readonly List<Gesture> m_gestures = [];
    private readonly List<TouchPoint> m_touches = [];
    private readonly List<Gesture> m_found = [];
    private readonly List<CanvasHit> m_hits = [];

    public void Add(Gesture gesture) => m_gestures.Add(gesture);

    public void Remove(Gesture gesture)
    {
        m_gestures.Remove(gesture);
        // Touches still under way must drop it too, or they would go on marking a disabled gesture
        // as moved.
        foreach (var touch in m_touches)
            touch.gestures.Remove(gesture);
    }

    public void Add(TouchSource source) => m_sources.Add(source);
    public void Remove(TouchSource source) => m_sources.Remove(source);

    public void Update()
    {
        // The source added last wins, and when it is removed the one before it counts again.
        // Further touches come from Input either way.
        Follow(m_sources.Count > 0 ? m_sources[^1].touches : Input.touches, Input.furtherTouches);
        // By index, since what a gesture sets off may enable or disable gestures and so change
        // this list.
        for (var i = 0; i < m_gestures.Count; i++)
            if (m_gestures[i].hasMoved)
                m_gestures[i].Move();
        if (Input.scroll.Y != 0)
            TurnWheel();
    }

    private void Follow(ReadOnlySpan<Touch> touches, ReadOnlySpan<Touch> further)
    {
        // Backwards, because End takes the touch out of the list. This comes before anything
        // begins, so that a finger number used again gets a new TouchPoint.
        for (var i = m_touches.Count - 1; i >= 0; i--)
            if (!IsDown(m_touches[i].fingerId, touches) && !IsDown(m_touches[i].fingerId, further))
                End(m_touches[i], isCancelled: true);
        foreach (var touch in touches)
            Follow(touch, isFurther: false);
        // After the others, because a further touch joins only gestures that already have one.
        foreach (var touch in further)
            Follow(touch, isFurther: true);

        static bool IsDown(int fingerId, ReadOnlySpan<Touch> touches)
        {
            foreach (var touch in touches)
                if (touch.fingerId == fingerId)
                    return touch.phase != TouchPhase.Began; // the same finger anew
            return false;
        }
    }

    private void Follow(Touch touch, bool isFurther)
    {
        // One whose beginning was missed begins now.
        var known = Find(touch.fingerId) ?? (touch.isDown ? Begin(touch.fingerId, touch.position, isFurther) : null);
        if (known == null)
            return;
        // Before the end, so that gestures learn where the finger was lifted.
        Move(known, touch.position);
        if (!touch.isDown)
            End(known, touch.phase == TouchPhase.Canceled);
    }

    /// <param name="isFurther">It joins the others in a pinch, which is no tap any more, and begins nothing.</param>
    private TouchPoint Begin(int fingerId, Vector2 position, bool isFurther)
    {
        var touch = new TouchPoint(fingerId, position);
        m_touches.Add(touch);
        if (isFurther)
            touch.gestures.AddRange(m_gestures.FindAll(static gesture => gesture is TransformGesture or TapGesture && gesture.touches.Count > 0));
        else
            FindGestures(position, touch.gestures);
        // Over a copy: a gesture that is disabled during Begin is taken out of touch.gestures by
        // Remove.
        foreach (var gesture in touch.gestures.ToArray())
            gesture.Begin(touch);
        return touch;
    }

    private static void Move(TouchPoint touch, Vector2 position)
    {
        if (touch.position == position)
            return;
        touch.position = position;
        foreach (var gesture in touch.gestures)
            gesture.hasMoved = true;
    }

    private void End(TouchPoint touch, bool isCancelled)
    {
        m_touches.Remove(touch);
        foreach (var gesture in touch.gestures.ToArray())
        {
            // Moved and lifted within one frame: afterwards the gesture would have no touch to move with.
            if (gesture.hasMoved)
                gesture.Move();
            gesture.End(touch, isCancelled);
        }
    }

    private void TurnWheel()
    {
        m_found.Clear();
        FindGestures(Input.pointerPosition, m_found);
        // Three steps up scale by 1.1 * 1.1 * 1.1, about 1.33. Turn ignores the wheel while
        // fingers are on the gesture.
        for (var i = 0; i < m_found.Count; i++)
            (m_found[i] as TransformGesture)?.Turn(Input.pointerPosition, Input.scroll.Y);
    }

    private void FindGestures(Vector2 position, List<Gesture> found)
    {
        m_hits.Clear();
        CanvasSystem.Raycast(position, m_hits, onlyNearest: true);
        if (m_hits.Count > 0)
        {
            // A canvas element hides the scene behind it, even if no gesture is on it or above it.
            AddAbove(m_hits[0].sceneObject, found);
            return;
        }
        if (Camera.main is { } camera)
        {
            var (origin, direction) = camera.ScreenRay(position);
            if (Physics.Raycast(origin, direction, SIGHT, Physics.ALL_LAYERS, out var hit))
                AddAbove(hit.collider.sceneObject, found);
        }
        // Gestures with neither a RectTransform nor a collider get touches from anywhere outside
        // the canvas elements. One may sit above the object just hit and be in the list already,
        // hence the last check.
        foreach (var gesture in m_gestures)
            if (gesture.transform is not RectTransform && gesture.Find<Collider>() == null && !found.Contains(gesture))
                found.Add(gesture);
    }

    private void AddAbove(SceneObject sceneObject, List<Gesture> found)
    {
        foreach (var gesture in m_gestures)
            if (sceneObject.transform.IsWithin(gesture.transform))
                found.Add(gesture);
    }

    private TouchPoint? Find(int fingerId)
    {
        foreach (var touch in m_touches)
            if (touch.fingerId == fingerId)
                return touch;
        return null;
    }
}
