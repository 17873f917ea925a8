namespace Engine;

using System.Numerics;

public enum NavigationPathStatus { Complete, Partial, Invalid }

/// <summary>The corners of a way, the start not counted. One object can be filled again and again.</summary>
public sealed class NavigationPath
{
    internal readonly List<Vector3> m_corners = [];

    public IReadOnlyList<Vector3> corners => m_corners;
    public NavigationPathStatus status { get; internal set; } = NavigationPathStatus.Invalid;

    public void Clear()
    {
        m_corners.Clear();
        status = NavigationPathStatus.Invalid;
    }
}
