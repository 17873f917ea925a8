namespace Engine;

using System.Numerics;

/// <summary>
/// The space that all canvases, the pointer and screen positions share. Its unit is a pixel of a 1280 x 720 picture, whatever
/// the window; the origin is the lower left corner. A wide window shows more at the sides, a 4:3 window more above and below.
/// In a window of a still more unusual shape the interface stays in the middle, and the scene goes on around it.
/// </summary>
public static class Screen
{
    public const float REFERENCE_WIDTH = 1280;
    public const float REFERENCE_HEIGHT = 720;
    private const float NARROWEST = 4f / 3;
    private const float WIDEST = 21f / 9;

    private sealed class State
    {
        public Vector2 window = new(REFERENCE_WIDTH, REFERENCE_HEIGHT);

        /// <summary>The part of the window that belongs to the interface, in pixels.</summary>
        public Rect shown = new(0, 0, REFERENCE_WIDTH, REFERENCE_HEIGHT);

        public float width = REFERENCE_WIDTH;
        public float height = REFERENCE_HEIGHT;
        public float pixelsPerUnit = 1;
        public Rect area = new(0, 0, REFERENCE_WIDTH, REFERENCE_HEIGHT);
    }

    private static State state => Session.Get<State>();

    public static float width { get => state.width; private set => state.width = value; }
    public static float height { get => state.height; private set => state.height = value; }
    public static Vector2 size => new(width, height);

    /// <summary>How many pixels of the window one unit takes.</summary>
    public static float pixelsPerUnit { get => state.pixelsPerUnit; private set => state.pixelsPerUnit = value; }

    /// <summary>The size of the window in pixels.</summary>
    public static Vector2 window => state.window;

    /// <summary>All that the window shows. It reaches beyond <see cref="size"/> where the window is wider or higher than the interface gets.</summary>
    public static Rect area { get => state.area; private set => state.area = value; }

    /// <summary>The host tells the window's size in pixels before every frame.</summary>
    public static void Resize(float pixelWidth, float pixelHeight)
    {
        var window = new Vector2(pixelWidth, pixelHeight);
        if (pixelWidth < 1 || pixelHeight < 1 || window == state.window)
            return; // a minimised window has no size; the game keeps the last one
        state.window = window;

        var shown = new Vector2(MathF.Min(pixelWidth, pixelHeight * WIDEST), MathF.Min(pixelHeight, pixelWidth / NARROWEST));
        state.shown = new((window - shown) / 2, shown);
        pixelsPerUnit = MathF.Min(shown.X / REFERENCE_WIDTH, shown.Y / REFERENCE_HEIGHT);
        width = shown.X / pixelsPerUnit;
        height = shown.Y / pixelsPerUnit;
        area = new(-state.shown.min / pixelsPerUnit, window / pixelsPerUnit);
        CanvasSystem.OnScreenChanged();
    }

    /// <summary>From a pixel of the window, counted from its upper left corner, to canvas units.</summary>
    public static Vector2 FromWindow(Vector2 pixel) =>
        new((pixel.X - state.shown.x) / pixelsPerUnit, height - (pixel.Y - state.shown.y) / pixelsPerUnit);

    /// <summary>From canvas units to a pixel of the window, counted from its upper left corner.</summary>
    public static Vector2 ToWindow(Vector2 position) =>
        new(position.X * pixelsPerUnit + state.shown.x, (height - position.Y) * pixelsPerUnit + state.shown.y);
}
