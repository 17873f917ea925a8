/*
 * Gives derived tests a session with a canvas, an event system and a sound manager, but no running
 * game. Input helpers feed EngineInput and then step the loop, because the interface reacts to
 * input only as frames pass. Lines logged as errors gather in a list, and Dispose fails the test
 * if there are any.
 */
namespace Kelvo.Tests.Ui;

using System.Reflection;
using Xunit;

/// <summary>A screen with mouse, keys and pad, on which pieces of the interface hang without the game behind them.</summary>
public abstract class ScreenFixture : IDisposable
{
    protected const float FRAME = 0.02f;

    private readonly Session m_session = Session.Begin();

    protected ScreenFixture()
    {
        // Listening starts before the first piece is made, so errors logged while the screen is
        // set up count as well.
        Log.written += Note;
        new SceneObject("SoundManager").Add<SoundManager>();
        SceneObject.Copy(Bundle.Open("prefabs_resident")!.Load<Template>("EventSystem")!);
        canvas = new SceneObject("Canvas", new RectTransform(), null);
        canvas.Add<Canvas>();
        Step();
    }

    protected SceneObject canvas { get; }
    protected List<string> errors { get; } = [];

    /// <summary>A shared piece in the middle of the screen.</summary>
    protected SceneObject Hang(string piece) => SceneObject.Copy(Bundle.Open("prefabs_parts")!.Load<Template>(piece)!, canvas.transform);

    /// <summary>An element that takes touches, by its middle on the screen.</summary>
    protected SceneObject Box(string name, float x, float y, float width, float height, Transform? parent = null)
    {
        var box = new SceneObject(name, parent ?? canvas.transform);
        box.Add<TouchArea>();
        var element = (RectTransform)box.transform;
        element.sizeDelta = new(width, height);
        element.position = new(x, y, 0);
        return box;
    }

    /// <summary>Sets fields as a template does.</summary>
    protected static T Author<T>(T component, params (string field, object value)[] fields) where T : Component
    {
        // Private fields of a base class are not found through a derived type, so each level is
        // asked for its own. A name that no level declares as a non-public instance field is
        // skipped silently.
        foreach (var (field, value) in fields)
            for (var type = component.GetType(); type != null; type = type.BaseType)
                type.GetField(field, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)?.SetValue(component, value);
        return component;
    }

    protected static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            GameLoop.Step(FRAME);
    }

    /// <summary>
    /// Rounds to whole frames: 1 second is 50 steps of 0.02.
    /// </summary>
    protected static void Wait(float seconds) => Step((int)MathF.Round(seconds / FRAME));

    protected static Vector2 MiddleOf(SceneObject element) => ((RectTransform)element.transform).screenRect.center;

    /// <summary>
    /// Leaves the pointer down; the press lasts over any Drag until Lift.
    /// </summary>
    protected static void PressAt(Vector2 position)
    {
        EngineInput.feed.MovePointer(position);
        EngineInput.feed.PressPointer();
        Step();
    }

    protected static void Drag(Vector2 position)
    {
        EngineInput.feed.MovePointer(position);
        Step();
    }

    protected static void Lift()
    {
        EngineInput.feed.ReleasePointer();
        Step();
    }

    protected static void Type(Key key)
    {
        EngineInput.feed.KeyDown(key);
        Step(2);
        EngineInput.feed.KeyUp(key);
        Step(2);
    }

    private void Note(LogLevel level, string line)
    {
        if (level == LogLevel.Error)
            errors.Add(line);
    }

    public void Dispose()
    {
        // The session ends before the assertion, which may throw and would otherwise leave it
        // open.
        m_session.Dispose();
        Assert.Empty(errors);
        GC.SuppressFinalize(this);
    }
}
