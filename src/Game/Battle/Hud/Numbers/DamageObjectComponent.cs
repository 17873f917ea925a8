namespace Kelvo.Battle.Damage;

/// <summary>A number that pops up over a body, and its shadow. Each kind has a state of its own in its template's animator.</summary>
public abstract class DamageObjectComponent : Component, IDamageObject
{
    private const uint DIGITS = 7;

    /// <summary>From the root up to the middle of the number.</summary>
    private const float LIFT = 30;

    /// <summary>Beside each other, two numbers must not read as one.</summary>
    private const float GAP = 18;

    /// <summary>So much wider it is for a moment, as it pops up.</summary>
    private const float POP = 1.25f;

    [Authored] private NumberKind m_type;
    [Authored] private Animator m_animator;

    /// <summary>Goes where the body is on the screen.</summary>
    [Authored] private Transform m_root;

    [Authored] private Text m_text;
    [Authored] private Text m_shadowText;

    /// <summary>Stands before the number, if anything does.</summary>
    [Authored] private Text? m_sign;

    /// <summary>What the number stands on, if anything.</summary>
    [Authored] private RectTransform? m_burst;

    protected abstract int state { get; }

    public void Initialize() { }

    public void Play(int value, Vector3 position, Vector3 offset)
    {
        SetupPosition(position, offset);
        SetupText(value);
        m_animator.Play(state, 0, 0);
    }

    public bool IsFinished() => m_animator.IsFinished(0, state);
    public NumberKind GetEffectType() => m_type;

    public Rect area
    {
        get
        {
            var size = m_text.Measure(float.PositiveInfinity);
            size.X = (size.X + (m_sign?.Measure(float.PositiveInfinity).X ?? 0)) * POP + GAP;
            if (m_burst != null)
                size = Vector2.Max(size, m_burst.rect.size);
            return new(new Vector2(m_root.position.X, m_root.position.Y + LIFT) - size / 2, size);
        }
    }

    public void MoveTo(Vector2 middle) => m_root.position = new(middle.X, middle.Y - LIFT, 0);

    private void SetupPosition(Vector3 position, Vector3 offset)
    {
        if (EngineCamera.main is { } camera)
            m_root.position = camera.WorldToScreen(position + offset) with { Z = 0 };
    }

    private void SetupText(int value)
    {
        m_text.text = m_shadowText.text = Words.GlimStatus_DamageValue.With(value, DIGITS);
    }
}

/// <summary>What an enemy loses.</summary>
public sealed class NormalDamageObject : DamageObjectComponent
{
    protected override int state { get; } = Crc32.Of("damage");
}

/// <summary>What an enemy loses by a critical hit.</summary>
public sealed class RareDamageObject : DamageObjectComponent
{
    protected override int state { get; } = Crc32.Of("critical");
}

/// <summary>What a member of the team gains.</summary>
public sealed class HealObject : DamageObjectComponent
{
    protected override int state { get; } = Crc32.Of("heal");
}
