namespace Kelvo.Fade;

/// <summary>Covers the screen with a graphic that moves by itself; colours and times are its own.</summary>
public sealed class WipeFade : Component, IFade
{
    public static readonly Color OUT_START_DUMMY = new(1, 1, 1, 0);
    public static readonly Color OUT_END_DUMMY = new(1, 1, 1, 1);

    private static readonly int s_none = Crc32.Of("None");
    private static readonly int s_out = Crc32.Of("Out");
    private static readonly int s_in = Crc32.Of("In");
    private static readonly int s_isOut = Crc32.Of("isOut");
    private static readonly int s_isIn = Crc32.Of("isIn");

    /// <summary>So much of its way in the cloth has left most of the screen. What it still covers can't be touched.</summary>
    private const float OPEN = 0.5f;

    private Animator m_animator;
    private bool m_isIn;
    private bool m_isRunning;

    public void Initialize() => m_animator = transform.Child(0).sceneObject.Get<Animator>();

    public void RequestOut(Color start, Color end, float time)
    {
        m_animator.sceneObject.SetActive(true);
        Begin(isIn: false);
    }

    public void RequestIn(float time) => Begin(isIn: true);

    public bool IsFinished() => isGone || m_isIn && m_animator.IsMatchState(0, s_in) && m_animator.GetState().normalizedTime >= OPEN;
    public bool isGone => !m_isRunning;

    private void Begin(bool isIn)
    {
        // A closed cloth keeps a second request to close: it would do so over the next scene.
        m_animator.ResetTrigger(isIn ? s_isOut : s_isIn);
        m_animator.SetTrigger(isIn ? s_isIn : s_isOut);
        m_isIn = isIn;
        m_isRunning = true;
    }

    protected override void OnUpdate()
    {
        if (!m_isRunning || !(m_isIn ? m_animator.IsMatchState(0, s_none) : m_animator.IsMatchState(0, s_out) && m_animator.IsFinished(0)))
            return;
        m_isRunning = false;
        if (m_isIn)
            m_animator.sceneObject.SetActive(false);
    }
}
