namespace Engine;

using System.Numerics;

/// <summary>Brings touches to the gestures on whose objects they began.</summary>
internal static class GestureSystem
{
    /// <summary>A finger that moves less has not moved.</summary>
    public const float STILL_DISTANCE = 10;
    private const float SIGHT = 1000;

    private static readonly List<TouchSource> s_sources = [];
    private static readonly List<Gesture> s_gestures = [];
    private static readonly List<TouchPoint> s_touches = [];
    private static readonly List<Gesture> s_found = [];
    private static readonly List<CanvasHit> s_hits = [];

    public static void Add(Gesture gesture) => s_gestures.Add(gesture);

    public static void Remove(Gesture gesture)
    {
        s_gestures.Remove(gesture);
        foreach (var touch in s_touches)
            touch.gestures.Remove(gesture);
    }

    public static void Add(TouchSource source) => s_sources.Add(source);
    public static void Remove(TouchSource source) => s_sources.Remove(source);

    public static void Update()
    {
        Follow(s_sources.Count > 0 ? s_sources[^1].touches : Input.touches, Input.furtherTouches);
        for (var i = 0; i < s_gestures.Count; i++)
            if (s_gestures[i].hasMoved)
                s_gestures[i].Move();
        if (Input.scroll.Y != 0)
            TurnWheel();
    }

    public static void Reset()
    {
        s_sources.Clear();
        s_gestures.Clear();
        s_touches.Clear();
    }

    private static void Follow(ReadOnlySpan<Touch> touches, ReadOnlySpan<Touch> further)
    {
        for (var i = s_touches.Count - 1; i >= 0; i--)
            if (!IsDown(s_touches[i].fingerId, touches) && !IsDown(s_touches[i].fingerId, further))
                End(s_touches[i], isCancelled: true);
        foreach (var touch in touches)
            Follow(touch, isFurther: false);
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

    private static void Follow(Touch touch, bool isFurther)
    {
        // One whose beginning was missed begins now.
        var known = Find(touch.fingerId) ?? (touch.isDown ? Begin(touch.fingerId, touch.position, isFurther) : null);
        if (known == null)
            return;
        Move(known, touch.position);
        if (!touch.isDown)
            End(known, touch.phase == TouchPhase.Canceled);
    }

    /// <param name="isFurther">It joins the others in a pinch, which is no tap any more, and begins nothing.</param>
    private static TouchPoint Begin(int fingerId, Vector2 position, bool isFurther)
    {
        var touch = new TouchPoint(fingerId, position);
        s_touches.Add(touch);
        FindGestures(position, touch.gestures);
        if (isFurther)
            touch.gestures.RemoveAll(static gesture => gesture.touches.Count == 0 || gesture is not (TransformGesture or TapGesture));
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

    private static void End(TouchPoint touch, bool isCancelled)
    {
        s_touches.Remove(touch);
        foreach (var gesture in touch.gestures.ToArray())
        {
            // Moved and lifted within one frame: afterwards the gesture would have no touch to move with.
            if (gesture.hasMoved)
                gesture.Move();
            gesture.End(touch, isCancelled);
        }
    }

    private static void TurnWheel()
    {
        s_found.Clear();
        FindGestures(Input.pointerPosition, s_found);
        for (var i = 0; i < s_found.Count; i++)
            (s_found[i] as TransformGesture)?.Turn(Input.pointerPosition, Input.scroll.Y);
    }

    private static void FindGestures(Vector2 position, List<Gesture> found)
    {
        s_hits.Clear();
        CanvasSystem.Raycast(position, s_hits, onlyNearest: true);
        if (s_hits.Count > 0)
        {
            AddAbove(s_hits[0].sceneObject, found);
            return;
        }
        if (Camera.main is { } camera)
        {
            var (origin, direction) = camera.ScreenRay(position);
            if (Physics.Raycast(origin, direction, SIGHT, Physics.ALL_LAYERS, out var hit))
                AddAbove(hit.collider.sceneObject, found);
        }
        foreach (var gesture in s_gestures)
            if (gesture.transform is not RectTransform && gesture.Find<Collider>() == null && !found.Contains(gesture))
                found.Add(gesture);
    }

    private static void AddAbove(SceneObject sceneObject, List<Gesture> found)
    {
        foreach (var gesture in s_gestures)
            if (sceneObject.transform.IsWithin(gesture.transform))
                found.Add(gesture);
    }

    private static TouchPoint? Find(int fingerId)
    {
        foreach (var touch in s_touches)
            if (touch.fingerId == fingerId)
                return touch;
        return null;
    }
}
