namespace Kelvo.Battle.Character;

/// <summary>The mimic comes to the battle as itself, and turns into the creature that it copies when the battle begins.</summary>
internal sealed class MimicReveal
{
    private const float WAIT_SECOND = 1;
    private const EventID TRANSFORM_SOUND = EventID.Play_SE_BATTLE_IMPRINT;

    private readonly FormationMember m_member;
    private readonly EffectBase? m_transformEffect;
    private readonly SceneObject m_transformModel;

    public MimicReveal(FormationMember member, GlimbleObjectFactory factory)
    {
        m_member = member;
        m_transformEffect = FormationMember.CreateHiddenEffect(Types.E_EF_Smoke, member.transform);
        var own = member.originalParameter;
        m_transformModel = factory.Create(
            own.monsterNo, own.formNo, own.isRare, Vector3.Zero, Quaternion.Identity, Side.Default, addShadow: false, GlimbleObjectFactory.RingType.None);
        m_transformModel.transform.SetParentClean(member.transform);
        m_transformModel.Get<GlimbleAnimationComponent>().ChangeMove(1);
        // The body lies flat until then, so that only the mimic is to be seen.
        member.characterComponent.RequestMotion(Motion.Dead);
    }

    public async Flow PlayTransformEffect()
    {
        await Step.Seconds(WAIT_SECOND);
        m_transformEffect?.sceneObject.SetActive(true);
        (m_transformEffect as EffectSimple)?.Play();
        TRANSFORM_SOUND.Post(m_member.sceneObject);
        await Step.nextFrame;

        m_transformModel.SetActive(false);
        m_member.characterComponent.RequestMotion(Motion.Return);
        await Step.Until(() => m_transformEffect?.IsFinished() != false && m_member.characterComponent.IsFinishedMotion(Motion.Return));
        m_member.characterComponent.glimbleAnimation.ChangeMove(1);
    }

    public void Terminate()
    {
        effects.Delete(m_transformEffect);
        if (m_transformModel.IsAlive())
            EngineObject.Destroy(m_transformModel);
    }
}
