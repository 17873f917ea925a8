namespace Engine;

using R3;

/// <summary>Pressed and lifted at the same place.</summary>
public sealed class TapGesture : Gesture
{
    private readonly Subject<TapGesture> m_tapped = new();

    public Observable<TapGesture> tapped => m_tapped;
}
