namespace Kelvo.Layout;

/// <summary>A part of the screen that a group of the interface keeps to.</summary>
public enum ELayoutTarget { CenterFill, CenterFit, Top, Bottom, Left, Right }

/// <summary>
/// Knows the parts of the screen that a layout can hang on, whatever its shape, and keeps them clear of what the device
/// covers at its edges.
/// </summary>
public sealed class LayoutCanvasManager : SingletonMonoBehaviourBase<LayoutCanvasManager>
{
    private static readonly Vector2 s_reference = new(Screen.REFERENCE_WIDTH, Screen.REFERENCE_HEIGHT);

    [Authored] private bool m_EnableLayoutAdjust = true;
    [Authored] private bool m_EnableKeepAspect = true;

    // In canvas units.
    [Authored] private int m_SafeAreaTop;
    [Authored] private int m_SafeAreaBottom;
    [Authored] private int m_SafeAreaLeft;
    [Authored] private int m_SafeAreaRight;

    /// <param name="position">Of its own edge or middle, from the middle of the screen.</param>
    public readonly record struct Area(Vector2 position, Vector2 size, float scale, Vector2 pivot);

    public bool EnableLayoutAdjust => m_EnableLayoutAdjust;
    public bool EnableKeepAspect => m_EnableKeepAspect;
    public int SafeAreaTop => m_SafeAreaTop;
    public int SafeAreaBottom => m_SafeAreaBottom;
    public int SafeAreaLeft => m_SafeAreaLeft;
    public int SafeAreaRight => m_SafeAreaRight;

    public void Initialize() => Scenes.Keep(sceneObject);

    public Area GetArea(ELayoutTarget target)
    {
        var safe = Screen.size - new Vector2(m_SafeAreaLeft + m_SafeAreaRight, m_SafeAreaTop + m_SafeAreaBottom);
        var ratio = safe / s_reference;
        var middle = new Vector2(m_SafeAreaLeft - m_SafeAreaRight, m_SafeAreaBottom - m_SafeAreaTop) / 2;
        var edge = Screen.size / 2;
        return target switch
        {
            // The ground of a screen covers all of it, also what the device hides.
            ELayoutTarget.CenterFill => new(default, s_reference, MathF.Max(Screen.width / s_reference.X, Screen.height / s_reference.Y), new(0.5f)),
            ELayoutTarget.Top => Along(ratio.X, middle with { Y = edge.Y - m_SafeAreaTop }, new(0.5f, 1)),
            ELayoutTarget.Bottom => Along(ratio.X, middle with { Y = m_SafeAreaBottom - edge.Y }, new(0.5f, 0)),
            ELayoutTarget.Left => Along(ratio.Y, middle with { X = m_SafeAreaLeft - edge.X }, new(0, 0.5f)),
            ELayoutTarget.Right => Along(ratio.Y, middle with { X = edge.X - m_SafeAreaRight }, new(1, 0.5f)),
            _ => new(middle, s_reference, MathF.Min(ratio.X, ratio.Y), new(0.5f)),
        };

        // Groups at an edge shrink with the room there, but never grow: the space between them does.
        Area Along(float room, Vector2 position, Vector2 pivot) => room > 1 ? new(position, safe, 1, pivot) : new(position, s_reference, room, pivot);
    }
}
