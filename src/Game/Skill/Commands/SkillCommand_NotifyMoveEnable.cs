namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_NotifyMoveEnable : SkillCommandExecutor<SkillCommandData_NotifyMoveEnable>;
