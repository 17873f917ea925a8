namespace Kelvo.Battle.UI;

/// <summary>Shows what a gauge has just lost: it stays for a moment, then follows. What a gauge gains, it has at once. Little that is left has a colour of its own.</summary>
public sealed class GaugeTrail : Component
{
    private const float WAIT_SECOND = 0.35f;
    private const float FOLLOW_SECOND = 0.2f;
    private const float LITTLE = 0.3f;

    [Authored] private Image m_gauge;
    [Authored] private Image m_trail;
    [Authored] private Sprite m_low;

    /// <summary>What the gauge is made of while all is well.</summary>
    private Sprite? m_own;

    private float m_wait;

    /// <summary>A second's way.</summary>
    private float m_speed;

    protected override void OnCreated() => m_own = m_gauge.sprite;

    protected override void OnEnabled() => m_trail.fillAmount = m_gauge.fillAmount;

    protected override void OnUpdate()
    {
        m_gauge.sprite = m_gauge.fillAmount < LITTLE ? m_low : m_own;
        var lost = m_trail.fillAmount - m_gauge.fillAmount;
        if (lost <= 0)
        {
            m_trail.fillAmount = m_gauge.fillAmount;
            m_wait = WAIT_SECOND;
            return;
        }
        if (m_wait > 0)
        {
            m_wait -= Time.delta;
            m_speed = lost / FOLLOW_SECOND;
            return;
        }
        m_trail.fillAmount = MathF.Max(m_trail.fillAmount - m_speed * Time.delta, m_gauge.fillAmount);
    }
}
