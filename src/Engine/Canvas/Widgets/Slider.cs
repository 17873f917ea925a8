namespace Engine;

using R3;

/// <summary>A value in a range, shown by an image that fills up or by a bar that grows. With a handle the player can drag it.</summary>
public sealed class Slider : Component
{
    [Authored] private float m_minValue;
    [Authored] private float m_maxValue = 1;
    [Authored] private float m_value;
    [Authored] private RectTransform? m_bar;
    [Authored] private RectTransform? m_handle;
    private readonly Subject<float> m_changed = new();

    public float minValue { get => m_minValue; set => m_minValue = value; }
    public float maxValue { get => m_maxValue; set => m_maxValue = value; }
    public float value { get => m_value; set => m_value = value; }

    /// <summary>From 0 to 1.</summary>
    public float normalizedValue => m_maxValue > m_minValue ? (m_value - m_minValue) / (m_maxValue - m_minValue) : 0;

    public RectTransform? bar { get => m_bar; set => m_bar = value; }
    public RectTransform? handle { get => m_handle; set => m_handle = value; }
    public Observable<float> changed => m_changed;
}
