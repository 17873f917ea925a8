namespace Engine;

using System.Numerics;

/// <summary>
/// Ground that agents can walk on, as outlines in the object's own x and z. All areas that are switched on join into one
/// field; where outlines touch, one can cross.
/// </summary>
public sealed class NavigationArea : Component
{
    /// <summary>One can walk inside any of these.</summary>
    [Authored] public Vector2[][] m_outlines = [];

    /// <summary>But not inside these: water, rocks, trees.</summary>
    [Authored] public Vector2[][] m_holes = [];

    protected internal override void OnEnabled() => Navigation.Add(this);
    protected internal override void OnDisabled() => Navigation.Remove(this);
}
