/*
 * Changes the playing speed of the effects on linked hit objects gradually, during header.life.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_EffectSpeed : SkillCommandExecutor<SkillCommandData_EffectSpeed>
{
    protected override bool Execute(SkillCommandData_EffectSpeed data, ExecuteArgs args)
    {
        foreach (var linked in LinkedObjects.Find(args, header))
        {
            Tweens.Cancel(linked.effectSpeedTweenID);
            // Starts from 1, whatever speed the effects had before. One tween for each object
            // serves all of its effects.
            linked.effectSpeedTweenID = Tweens.Value(linked, 1, data.speed, header.life, speed =>
            {
                foreach (var effect in linked.controlEffects)
                    effect.SetSpeed(speed);
            }).id;
        }
        return true;
    }
}
