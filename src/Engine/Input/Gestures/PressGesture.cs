namespace Engine;

using R3;

/// <summary>A finger has come down.</summary>
public sealed class PressGesture : Gesture
{
    private readonly Subject<PressGesture> m_pressed = new();

    public Observable<PressGesture> pressed => m_pressed;
}
