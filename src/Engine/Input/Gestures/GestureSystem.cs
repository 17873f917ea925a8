namespace Engine;

using System.Numerics;

/// <summary>Brings touches to the gestures on whose objects they began.</summary>
internal static class GestureSystem
{
    private static readonly List<TouchSource> s_sources = [];
    private static readonly List<TouchPoint> s_touches = [];
    private static int s_lastId;

    public static void Add(TouchSource source) => s_sources.Add(source);
    public static void Remove(TouchSource source) => s_sources.Remove(source);

    public static TouchPoint Begin(Vector2 position, TouchTags tags, bool isFresh)
    {
        var touch = new TouchPoint(++s_lastId, position, tags);
        s_touches.Add(touch);
        return touch;
    }

    public static void Move(int id, Vector2 position) { }
    public static void End(int id) => s_touches.RemoveAll(touch => touch.id == id);
    public static void Cancel(int id) => End(id);

    public static void Update()
    {
        if (s_sources.Count > 0)
            s_sources[^1].UpdateInput();
    }

    public static void Reset()
    {
        s_sources.Clear();
        s_touches.Clear();
        s_lastId = 0;
    }
}
