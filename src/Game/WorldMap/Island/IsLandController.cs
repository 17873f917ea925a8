namespace Kelvo;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>
/// The isle as a thing: its ship, the mist over the islet in the bay, which lifts near the end of the story, and the far isles
/// that drift past afterwards.
/// </summary>
public sealed class IsLandController : Component
{
    [Authored] private SceneObject m_shipObj;
    [Authored] private SpecialLegend m_specialLegend;
    [Authored] private SpecialKouro m_specialKouro;

    public enum EffectType
    {
        /// <summary>The ship has not come yet.</summary>
        Intro,

        /// <summary>Mist lies over the islet.</summary>
        LegendIdle,

        /// <summary>The mist lifts.</summary>
        LegendApper,

        /// <summary>The islet stands in the bay.</summary>
        LegendAfterIdle,

        /// <summary>Far isles drift past.</summary>
        KouroIdle,

        Length,
    }

    public sealed class SpecialLegend
    {
        public required UIAnimator idleEffect;
        public required UIAnimator apperEffect;
        public required UIAnimator afterEffect;
    }

    public sealed class SpecialKouro
    {
        public required UIAnimator apperEffect;
        public required UIAnimator idleEffect;
    }

    public void Initialize()
    {
        Initialize(m_specialLegend.apperEffect, In, Crc32.Of("MistLifts"));
        Initialize(m_specialLegend.idleEffect, Idle, Crc32.Of("MistLies"));
        Initialize(m_specialLegend.afterEffect, Idle, Crc32.Of("IsletStands"));
        Initialize(m_specialKouro.apperEffect, In, Crc32.Of("IslesCome"));
        Initialize(m_specialKouro.idleEffect, Idle, Crc32.Of("IslesPass"));
        m_specialLegend.apperEffect.OnFinishIn.Subscribe(_ => ChangeState(EffectType.LegendAfterIdle)).AddTo(this);
        m_specialKouro.apperEffect.OnFinishIn.Subscribe(_ => ChangeState(EffectType.KouroIdle)).AddTo(this);
    }

    private static void Initialize(UIAnimator effect, UIAnimation type, int state) =>
        effect.Initialize(new Dictionary<UIAnimation, int> { [type] = state });

    public void ChangeState(EffectType type)
    {
        m_shipObj.SetActive(type != EffectType.Intro);
        m_specialLegend.idleEffect.sceneObject.SetActive(type is EffectType.Intro or EffectType.LegendIdle);
        m_specialLegend.apperEffect.sceneObject.SetActive(type == EffectType.LegendApper);
        m_specialLegend.afterEffect.sceneObject.SetActive(type is EffectType.LegendAfterIdle or EffectType.KouroIdle);
        m_specialKouro.idleEffect.sceneObject.SetActive(type == EffectType.KouroIdle);
        switch (type)
        {
            case EffectType.Intro or EffectType.LegendIdle:
                m_specialLegend.idleEffect.PlayIdleAnimation();
                break;
            case EffectType.LegendApper:
                EventID.Play_SE_WORLD_QUAKE.Post(1);
                EventID.Play_SE_WORLD_LAST_OPEN.Post(5.5f);
                m_specialLegend.apperEffect.PlayInAnimation();
                break;
            case EffectType.LegendAfterIdle:
                m_specialLegend.afterEffect.PlayIdleAnimation();
                break;
            case EffectType.KouroIdle:
                m_specialKouro.idleEffect.PlayIdleAnimation();
                break;
        }
    }

    /// <summary>Only the lifting of the mist takes time.</summary>
    public bool IsFinish(EffectType type) => type != EffectType.LegendApper || m_specialLegend.apperEffect.IsFinish(In);
}
