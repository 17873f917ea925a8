/*
 * Is done on its first call and does not read header.life itself.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>Only takes its time.</summary>
public sealed class SkillCommand_Wait : SkillCommandExecutor<SkillCommandData_Wait>
{
    protected override bool Execute(SkillCommandData_Wait data, ExecuteArgs args) => true;
}
