namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_ChangeHP : SkillCommandExecutor<SkillCommandData_ChangeHP>;
