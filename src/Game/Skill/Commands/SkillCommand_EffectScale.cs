/*
 * Scales the effects of linked hit objects to the record's size during header.life.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_EffectScale : SkillCommandExecutor<SkillCommandData_EffectScale>
{
    protected override bool Execute(SkillCommandData_EffectScale data, ExecuteArgs args)
    {
        foreach (var linked in LinkedObjects.Find(args, header))
        {
            // Older tweens would go on writing to the same scale.
            linked.CancelEffectTweens();
            // The object's growth multiplies the size: growth 1.5 and toX 2 end at 3.
            foreach (var effect in linked.controlEffects)
                linked.controlEffectsTweenIDs.Add(Tweens.Scale(effect.transform, linked.description.growth * new Vector3(data.toX, data.toY, data.toZ), header.life).id);
        }
        return true;
    }
}
