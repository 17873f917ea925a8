namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_Move : SkillCommandExecutor<SkillCommandData_Move>;
