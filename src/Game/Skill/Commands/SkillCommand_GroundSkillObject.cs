namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_GroundSkillObject : SkillCommandExecutor<SkillCommandData_GroundSkillObject>;
