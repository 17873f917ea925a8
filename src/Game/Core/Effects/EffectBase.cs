namespace Kelvo.Effect;

/// <summary>A visible effect. The pool owns it and lends it out; nobody else destroys it.</summary>
public abstract class EffectBase : Component
{
    protected static readonly int STATE_HASH_START = Crc32.Of("Start");
    private static readonly int STATE_HASH_STOP = Crc32.Of("Stop");

    protected Animator? m_animator;
    protected Vector3 m_defaultScale = Vector3.One;

    public Types effectType { get; private set; } = Types.Unknown;
    public ActionType actionType { get; private set; }
    public EffectData? data { get; private set; }

    /// <summary>Lent out at present.</summary>
    public bool isUse { get; set; }

    /// <summary>Goes back to the pool by itself when it is over.</summary>
    public bool isAutoDelete { get; set; }

    /// <summary>Seconds until it goes back; below 0 only its animation counts.</summary>
    public float life { get; set; } = -1;

    protected void SetData(EffectData row, ActionType kind)
    {
        data = row;
        actionType = kind;
        effectType = row.effectType;
        m_defaultScale = transform.localScale;
    }

    /// <summary>Puts the effect in its place and plays it from the start.</summary>
    public abstract void Initialize(Vector3 pos, Quaternion rot, Transform? parent);

    /// <summary>Has it rest until it is lent out again.</summary>
    public abstract void Terminate();

    /// <summary>The pool is being emptied.</summary>
    public virtual void Destroy() { }

    public abstract bool IsFinished();

    /// <summary>Lets a loop come to its end.</summary>
    public virtual void PlayEndEffect() { }

    public void Play(int hash, int layer, float normalizedTime)
    {
        if (m_animator == null)
            return;
        m_animator.Play(hash, layer, normalizedTime);
        m_animator.speed = 1;
    }

    public void Stop() => Stop(m_animator);

    protected static void Stop(Animator? animator) => animator?.Play(STATE_HASH_STOP);

    /// <summary>Holds until the next start.</summary>
    public void SetSpeed(float speed)
    {
        if (m_animator != null)
            m_animator.speed = speed;
    }

    public void SetAnimatorUpdateMode(AnimatorUpdateMode mode)
    {
        if (m_animator != null)
            m_animator.updateMode = mode;
    }

    protected void Place(Vector3 pos, Quaternion rot)
    {
        transform.SetPose(pos, rot);
        transform.localScale = m_defaultScale;
    }
}
