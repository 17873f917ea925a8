/*
 * Puts linked hit objects and their effects at one height, the user's plus an offset, once and
 * without following the user afterwards.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_GroundSkillObject : SkillCommandExecutor<SkillCommandData_GroundSkillObject>
{
    protected override bool Execute(SkillCommandData_GroundSkillObject data, ExecuteArgs args)
    {
        var height = args.owner.transform.position.Y + data.offsetY;
        foreach (var linked in LinkedObjects.Find(args, header))
        {
            linked.transform.SetPosY(height);
            foreach (var effect in linked.controlEffects)
                effect.transform.SetPosY(height);
        }
        return true;
    }
}
