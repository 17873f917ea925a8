namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_Wait : SkillCommandExecutor<SkillCommandData_Wait>;
