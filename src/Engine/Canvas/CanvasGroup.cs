namespace Engine;

/// <summary>Fades everything below it together, and can let touches pass through all of it.</summary>
public sealed class CanvasGroup : Component, IFadeable
{
    [Authored] private float m_alpha = 1;
    [Authored] private bool m_takesTouches = true;
    private float m_strength = 1;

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

    /// <summary>Fades it further, whatever its alpha is: for those who don't lead its coming and going.</summary>
    public float strength
    {
        get => m_strength;
        set
        {
            if (m_strength == value)
                return;
            m_strength = value;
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

    internal float totalAlpha => m_alpha * m_strength * (above?.totalAlpha ?? 1);

    /// <summary>What has faded away can't be touched.</summary>
    internal bool letsTouchesIn => m_takesTouches && m_alpha > 0 && (above == null || above.letsTouchesIn);

    protected internal override void OnEnabled() => CanvasSystem.OnTreeChanged();
    protected internal override void OnDisabled() => CanvasSystem.OnTreeChanged();
}
