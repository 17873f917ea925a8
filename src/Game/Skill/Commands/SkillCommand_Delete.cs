namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_Delete : SkillCommandExecutor<SkillCommandData_Delete>;
