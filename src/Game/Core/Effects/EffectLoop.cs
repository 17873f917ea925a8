namespace Kelvo.Effect;

/// <summary>An effect that comes, goes on until it is told to end, and then goes. Each phase is an object of its own.</summary>
public sealed class EffectLoop : EffectBase
{
    private Animator? m_animatorIn;
    private Animator? m_animatorLoop;
    private Animator? m_animatorOut;
    private StepSequence? m_playInCoroutine;

    protected override void OnCreated() => m_animator = Find<Animator>();

    public void Create(EffectData row, SceneObject loop, SceneObject end)
    {
        m_animatorIn = m_animator;
        m_animatorLoop = loop.Find<Animator>();
        m_animatorOut = end.Find<Animator>();
        foreach (var phase in (SceneObject[])[loop, end])
        {
            var scale = phase.transform.localScale;
            phase.transform.SetParent(transform, keepWorldPose: false);
            phase.transform.SetScaleNotAffectedByParent(scale);
            phase.SetActive(false);
        }
        SetData(row, ActionType.Loop);
    }

    public override void Initialize(Vector3 pos, Quaternion rot, Transform? parent)
    {
        Place(pos, rot);
        m_playInCoroutine?.Dispose();
        SetChildrenActive(true);
        m_animatorLoop?.sceneObject.SetActive(false);
        m_animatorOut?.sceneObject.SetActive(false);
        m_playInCoroutine = Run(PlayIn());
    }

    private async Flow PlayIn()
    {
        m_animator = m_animatorIn;
        Play(STATE_HASH_START, 0, 0);
        await Step.Until(() => m_animator.IsFinished(0));
        Enter(m_animatorLoop);
    }

    public override void PlayEndEffect()
    {
        m_playInCoroutine?.Dispose();
        Enter(m_animatorOut);
    }

    private void Enter(Animator? phase)
    {
        SetChildrenActive(false);
        phase?.sceneObject.SetActive(true);
        m_animator = phase;
        Play(STATE_HASH_START, 0, 0);
    }

    private void SetChildrenActive(bool isActive)
    {
        foreach (var child in transform.children)
            child.sceneObject.SetActive(isActive);
    }

    public override void Terminate()
    {
        Stop(m_animatorIn);
        Stop(m_animatorLoop);
        Stop(m_animatorOut);
    }

    public override bool IsFinished() => m_animator == m_animatorOut && m_animator.IsFinished(0);
}
