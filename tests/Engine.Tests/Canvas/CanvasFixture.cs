namespace Engine.Tests.Canvas;

using System.Numerics;

/// <summary>One canvas of 1280 x 720 with a working event system, and a mouse.</summary>
public abstract class CanvasFixture : EngineFixture
{
    protected CanvasFixture()
    {
        canvas = new SceneObject("Canvas", new RectTransform(), null);
        canvas.Add<Engine.Canvas>();
        events = new SceneObject("Events").Add<EventSystem>();
        events.sceneObject.Add<PointerModule>();
        Step();
    }

    protected SceneObject canvas { get; }
    protected EventSystem events { get; }

    /// <summary>What a test has noted.</summary>
    protected List<string> noted { get; } = [];

    /// <summary>All that was noted since the last question.</summary>
    protected string heard
    {
        get
        {
            var all = string.Join(", ", noted);
            noted.Clear();
            return all;
        }
    }

    /// <summary>A plain rectangle, by its lower left corner on the screen and its size.</summary>
    protected Image Box(string name, float x, float y, float width, float height, Transform? parent = null)
    {
        var image = new SceneObject(name, parent ?? canvas.transform).Add<Image>();
        image.rectTransform.size = new(width, height);
        image.transform.position = new(x + width / 2, y + height / 2, 0);
        return image;
    }

    protected static void Press(float x, float y)
    {
        Input.feed.MovePointer(new(x, y));
        Input.feed.PressPointer();
        Step();
    }

    protected static void MoveTo(float x, float y)
    {
        Input.feed.MovePointer(new(x, y));
        Step();
    }

    protected static void Release()
    {
        Input.feed.ReleasePointer();
        Step();
    }

    protected static void Tap(float x, float y)
    {
        Press(x, y);
        Release();
    }

    protected static void AssertRect(Rect expected, Rect actual)
    {
        var farthest = MathF.Max(Vector2.Distance(expected.min, actual.min), Vector2.Distance(expected.max, actual.max));
        Xunit.Assert.True(farthest < 0.01f, $"Expected {expected}, got {actual}");
    }
}
