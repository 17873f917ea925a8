namespace Engine;

/// <summary>Fades everything below it together, and can let touches pass through all of it.</summary>
public sealed class CanvasGroup : Component, IFadeable
{
    [Authored] private float m_alpha = 1;
    [Authored] private bool m_takesTouches = true;

    /// <summary>The next group above, as of the last time the canvases were put in order.</summary>
    internal CanvasGroup? above;

    public float alpha
    {
        get => m_alpha;
        set
        {
            if (m_alpha == value)
                return;
            m_alpha = value;
            CanvasSystem.OnLookChanged();
        }
    }

    public bool takesTouches
    {
        get => m_takesTouches;
        set
        {
            m_takesTouches = value;
            CanvasSystem.OnLookChanged();
        }
    }

    internal float totalAlpha => above == null ? m_alpha : m_alpha * above.totalAlpha;

    /// <summary>What has faded away can't be touched.</summary>
    internal bool letsTouchesIn => m_takesTouches && m_alpha > 0 && (above == null || above.letsTouchesIn);

    protected internal override void OnEnabled() => CanvasSystem.OnTreeChanged();
    protected internal override void OnDisabled() => CanvasSystem.OnTreeChanged();
}
