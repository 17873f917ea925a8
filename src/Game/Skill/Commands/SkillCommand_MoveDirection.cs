namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_MoveDirection : SkillCommandExecutor<SkillCommandData_MoveDirection>;
