namespace Kelvo.Battle.UI;

/// <summary>The gauge over a body in the field. It follows the body on the screen.</summary>
public sealed class Gauge : Component
{
    private static readonly int TRIGGER_IN = Crc32.Of("IN");
    private static readonly int TRIGGER_DAMAGE = Crc32.Of("DAMAGE");
    private static readonly int TRIGGER_OUT = Crc32.Of("OUT");

    /// <summary>Between head and gauge; and what the row of waves needs above it.</summary>
    private const float RIM = 14, TOP = 112;

    [Authored] private Text? m_nameText;

    private EngineCamera? m_camera;
    private Slider? m_slider;
    private Animator? m_animator;
    private float m_max;

    public enum State { Nonde, In, Damage, Out }

    /// <summary>The animation that was last asked for.</summary>
    public State state { get; private set; } = State.Out;

    public SceneObject? parentObject { get; set; }
    public Vector3 parentOffsetPosition { get; set; }

    /// <summary>How high the body's head is, above which the gauge is drawn; 0 draws it where it is.</summary>
    public float headHeight { get; set; }

    /// <summary>Only bosses show theirs.</summary>
    public bool hasName => m_nameText != null;

    protected override void OnCreated()
    {
        m_camera = EngineCamera.main;
        m_slider = sceneObject.FindInChildren<Slider>(includeInactive: true);
        m_animator = Find<Animator>();
    }

    /// <summary>Where it is drawn on the screen, its name included.</summary>
    public Rect area
    {
        get
        {
            var own = ((RectTransform)transform).screenRect;
            return m_nameText == null ? own : own with { height = own.height + m_nameText.rectTransform.height };
        }
    }

    protected override void OnUpdate() => Follow();

    /// <summary>Goes where the body is now; while it is switched off, it does so only when asked.</summary>
    public void Follow()
    {
        if (parentObject.IsAlive() && m_camera.IsAlive())
        {
            transform.position = m_camera.WorldToScreen(parentObject.transform.position + parentOffsetPosition);
            if (headHeight > 0 && transform is RectTransform own)
            {
                // Its place stays; only what is drawn hangs higher or lower, below the row of waves.
                var head = m_camera.WorldToScreen(parentObject.transform.position + new Vector3(0, headHeight, 0)).Y + RIM;
                head = MathF.Min(head, Screen.height - TOP);
                own.pivot = own.pivot with { Y = .5f - (head - transform.position.Y) / (own.rect.height * own.lossyScale.Y) };
            }
        }
    }

    /// <summary>Full from now on.</summary>
    public void Initialize(float max)
    {
        m_max = max;
        Change(1);
    }

    public void Calculate(float now) => Change(MathF.Max(now, 0) / m_max);

    public void Change(float rate)
    {
        if (m_slider == null)
            return;
        m_slider.value = m_slider.maxValue * rate;
        m_slider.sceneObject.SetActive(m_slider.value > 0);
    }

    public void InitializeName(string name)
    {
        if (m_nameText != null)
            m_nameText.text = name;
    }

    public void ChangeAnimation(State state)
    {
        // One that has gone would show itself again in order to leave.
        if (m_animator == null || state == State.Nonde || (state, this.state) == (State.Out, State.Out))
            return;
        // An animator that is switched on starts anew, without the triggers that were set before.
        if (state == State.In)
            sceneObject.SetActive(true);
        m_animator.SetTrigger(state switch
        {
            State.In => TRIGGER_IN,
            State.Damage => TRIGGER_DAMAGE,
            _ => TRIGGER_OUT,
        });
        this.state = state;
    }

    public void SetAnimationUpdateMode(AnimatorUpdateMode mode)
    {
        if (m_animator != null)
            m_animator.updateMode = mode;
    }
}
