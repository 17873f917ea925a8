/*
 * Reserves the attacker as the body's target, with forced priority and for the life given in the
 * record, and finishes within Start.
 */
namespace Kelvo.Battle.Skill;

/// <summary>Turns the body on whoever has hit it.</summary>
public sealed class SkillAdditionalEffect_Attention : SkillAdditionalEffect<AdditionalEffectCommandData_Attention>
{
    public override AdditionalEffectID id => AdditionalEffectID.Attention;

    protected override void Start(AdditionalEffectCommandData_Attention data, SceneObject owner, ObjectBehavior.AdditionalEffect additionalEffect)
    {
        owner.Find<ITargetingable>()?.ReserveTarget(new()
        {
            target = additionalEffect.kicker,
            priority = (int)TargetingPriority.Force,
            life = data.life,
            withEffect = true,
        });
        // Also reached when the body has no ITargetingable, so the effect ends there too.
        m_isFinished = true;
    }
}
