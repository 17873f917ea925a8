namespace Kelvo.UI;

/// <summary>A picture that walks, also while game time stands still.</summary>
public sealed class Walk : Component
{
    /// <summary>So many steps a second.</summary>
    private const double RATE = 16;

    [Authored] private Sprite[] m_steps = [];

    private Image m_image;

    protected override void OnCreated() => m_image = Get<Image>();
    protected override void OnUpdate() => m_image.sprite = m_steps[(int)(Time.unscaledNow * RATE) % m_steps.Length];
}
