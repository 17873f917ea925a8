namespace Engine;

using System.Numerics;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger on the screen in this frame; the left mouse button is finger 0. Positions are in canvas units.</summary>
public readonly record struct Touch(int fingerId, TouchPhase phase, Vector2 position, Vector2 delta)
{
    public bool isDown => phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;
}
