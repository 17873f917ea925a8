/*
 * Sets isMoveEnable for the skill's user; the assignment's value, true, also reports the command
 * as done.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_NotifyMoveEnable : SkillCommandExecutor<SkillCommandData_NotifyMoveEnable>
{
    protected override bool Execute(SkillCommandData_NotifyMoveEnable data, ExecuteArgs args) => args.isMoveEnable = true;
}
