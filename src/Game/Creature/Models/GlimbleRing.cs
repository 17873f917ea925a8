namespace Kelvo.Glimble;

/// <summary>The ring under a team member. It fills while a skill rests.</summary>
public sealed class GlimbleRing : Component
{
    private Animator? m_animator;

    public void ChargeStart() => m_animator?.SetBool(Base_glimring.PARAMETER_ISCHARGE, true);

    /// <param name="progress">0 when the rest begins, 1 at its end.</param>
    public void ChargeProgress(float progress) => m_animator.SetTime(0, Base_glimring.STATE_HASH_CHARGE, progress);

    public void ChargeEnd() => m_animator?.SetBool(Base_glimring.PARAMETER_ISCHARGE, false);

    protected override void OnCreated() => m_animator = sceneObject.Find<Animator>();
}
