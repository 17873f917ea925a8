namespace Engine;

/// <summary>A gauge: shows a value in a range by an image that fills up, or by an element that takes a part of its parent's width.</summary>
public sealed class Slider : Component
{
    [Authored] private float m_minValue;
    [Authored] private float m_maxValue = 1;
    [Authored] private float m_value;
    [Authored] private RectTransform? m_bar;

    public float minValue { get => m_minValue; set => SetRange(value, m_maxValue); }
    public float maxValue { get => m_maxValue; set => SetRange(m_minValue, value); }

    /// <summary>Kept within the range.</summary>
    public float value
    {
        get => m_value;
        set
        {
            value = Math.Clamp(float.IsNaN(value) ? m_minValue : value, m_minValue, MathF.Max(m_minValue, m_maxValue));
            if (m_value == value)
                return;
            m_value = value;
            Show();
        }
    }

    /// <summary>From 0 to 1.</summary>
    public float normalizedValue => m_maxValue > m_minValue ? (m_value - m_minValue) / (m_maxValue - m_minValue) : 0;

    /// <summary>What grows with the value.</summary>
    public RectTransform? bar
    {
        get => m_bar;
        set
        {
            m_bar = value;
            Show();
        }
    }

    protected internal override void OnCreated() => Show();

    private void SetRange(float min, float max)
    {
        (m_minValue, m_maxValue) = (min, max);
        m_value = Math.Clamp(m_value, min, MathF.Max(min, max));
        Show();
    }

    private void Show()
    {
        if (m_bar == null)
            return;
        if (m_bar.sceneObject.Find<Image>() is { fill: not ImageFill.None } image)
            image.fillAmount = normalizedValue;
        else
            m_bar.anchorMax = m_bar.anchorMax with { X = m_bar.anchorMin.X + normalizedValue * (1 - m_bar.anchorMin.X) };
    }
}
