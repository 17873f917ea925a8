namespace Kelvo.UI;

/// <summary>Says above a list how much is stored, and how much there is room for.</summary>
public sealed class StorageCount : Component
{
    [Authored] private Text m_now;
    [Authored] private Text m_most;
    [Authored] private Color m_overColor = new(1, 0, 0);
    [Authored] private Color m_defaultColor = Color.black;

    public void Show(int count, int capacity)
    {
        m_now.color = count > capacity ? m_overColor : m_defaultColor;
        m_now.text = Words.MiscSystem_GlimNum.With(count, 3);
        m_most.text = Words.MiscSystem_GlimMax.With(capacity, 3);
    }
}
