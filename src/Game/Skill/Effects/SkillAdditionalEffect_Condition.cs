/*
 * Hands the record's state, chance and force flag to the body's IConditionable, together with who
 * attacked and how, and finishes within Start.
 */
namespace Kelvo.Battle.Skill;

/// <summary>Brings the body into a state.</summary>
public sealed class SkillAdditionalEffect_Condition : SkillAdditionalEffect<AdditionalEffectCommandData_Condition>
{
    public override bool isDuplicate => true;
    public override AdditionalEffectID id => AdditionalEffectID.Condition;

    protected override void Start(AdditionalEffectCommandData_Condition data, SceneObject owner, ObjectBehavior.AdditionalEffect additionalEffect)
    {
        owner.Find<IConditionable>()?.ApplyCondition(
            data.dataID, data.activeRatio, data.isForce, additionalEffect.kicker, additionalEffect.skillIndex, additionalEffect.attackValue);
        // Set without looking at the outcome: a body that has no IConditionable ends the effect as
        // well.
        m_isFinished = true;
    }
}
