namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CharaMove : SkillCommandExecutor<SkillCommandData_CharaMove>;
