/*
 * Asks the user for the motion in the record and is done without waiting for its end.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_ChangeAnimation : SkillCommandExecutor<SkillCommandData_ChangeAnimation>
{
    protected override bool Execute(SkillCommandData_ChangeAnimation data, ExecuteArgs args)
    {
        args.attackable.RequestMotion(data.changeType);
        return true;
    }
}
