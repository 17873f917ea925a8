namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_ChangeAnimation : SkillCommandExecutor<SkillCommandData_ChangeAnimation>;
