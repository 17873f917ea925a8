namespace Engine;

using System.Numerics;

/// <summary>Brings touches to the gestures on whose objects they began.</summary>
internal static class GestureSystem
{
    /// <summary>A finger that moves less has not moved.</summary>
    public const float STILL_DISTANCE = 10;
    private const float SIGHT = 1000;

    private static readonly TouchTags s_tags = new("Touch");
    private static readonly List<TouchSource> s_sources = [];
    private static readonly List<Gesture> s_gestures = [];
    private static readonly List<TouchPoint> s_touches = [];
    private static readonly Dictionary<int, int> s_fingers = [];
    private static readonly List<Gesture> s_found = [];
    private static readonly List<CanvasHit> s_hits = [];
    private static int s_lastId;

    public static void Add(Gesture gesture) => s_gestures.Add(gesture);

    public static void Remove(Gesture gesture)
    {
        s_gestures.Remove(gesture);
        foreach (var touch in s_touches)
            touch.gestures.Remove(gesture);
    }

    public static void Add(TouchSource source)
    {
        foreach (var id in s_fingers.Values)
            End(id, isCancelled: true);
        s_fingers.Clear();
        s_sources.Add(source);
    }

    public static void Remove(TouchSource source) => s_sources.Remove(source);

    public static TouchPoint Begin(Vector2 position, TouchTags tags, bool isFresh)
    {
        var touch = new TouchPoint(++s_lastId, position, tags, isFresh);
        s_touches.Add(touch);
        FindGestures(position, touch.gestures);
        foreach (var gesture in touch.gestures.ToArray())
            gesture.Begin(touch);
        return touch;
    }

    public static void Move(int id, Vector2 position)
    {
        if (Find(id) is not { } touch || touch.position == position)
            return;
        touch.position = position;
        foreach (var gesture in touch.gestures)
            gesture.hasMoved = true;
    }

    public static void End(int id, bool isCancelled)
    {
        if (Find(id) is not { } touch)
            return;
        s_touches.Remove(touch);
        foreach (var gesture in touch.gestures.ToArray())
            gesture.End(touch, isCancelled);
    }

    public static void Update()
    {
        if (s_sources.Count > 0)
            s_sources[^1].UpdateInput();
        else
            FollowInput();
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
        s_fingers.Clear();
        s_lastId = 0;
    }

    private static void FollowInput()
    {
        foreach (var touch in Input.touches)
        {
            if (touch.phase == TouchPhase.Began)
                s_fingers[touch.fingerId] = Begin(touch.position, s_tags, isFresh: true).id;
            else if (s_fingers.TryGetValue(touch.fingerId, out var id))
            {
                Move(id, touch.position);
                if (touch.isDown)
                    continue;
                s_fingers.Remove(touch.fingerId);
                End(id, touch.phase == TouchPhase.Canceled);
            }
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

    private static TouchPoint? Find(int id)
    {
        foreach (var touch in s_touches)
            if (touch.id == id)
                return touch;
        return null;
    }
}
