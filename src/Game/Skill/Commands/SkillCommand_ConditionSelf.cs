namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_ConditionSelf : SkillCommandExecutor<SkillCommandData_ConditionSelf>;
