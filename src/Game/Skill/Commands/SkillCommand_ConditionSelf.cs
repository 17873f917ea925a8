/*
 * Brings the user into a state by its own skill. It builds the same effect that a hit would carry
 * and hands it to the user's own additionalEffectable.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>The state reaches the user like one from a hit, with the same chances.</summary>
public sealed class SkillCommand_ConditionSelf : SkillCommandExecutor<SkillCommandData_ConditionSelf>
{
    protected override bool Execute(SkillCommandData_ConditionSelf data, ExecuteArgs args)
    {
        var effect = new SkillAdditionalEffect_Condition();
        // The record is made anew for each use from the command's own, with the user fixed as the
        // target.
        var record = new AdditionalEffectCommandData_Condition
        {
            dataID = data.dataID,
            activeRatio = data.activeRatio,
            isForce = data.isForce,
            effectTarget = EffectTarget.Self,
        };
        effect.Initialize(new(record, args.potentialResult, args.skillIndex, args.parameter));
        // The user is both kicker and receiver, so its own attack value goes in.
        args.additionalEffectable.ApplyAdditionalEffect(new()
        {
            effect = effect,
            kicker = args.owner,
            positon = args.owner.transform.position,
            direction = args.owner.transform.forward with { Y = 0 },
            skillIndex = args.skillIndex,
            attackValue = args.attackable.GetAttackValue(),
        });
        return true;
    }
}
