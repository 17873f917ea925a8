namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateEffect : SkillCommandExecutor<SkillCommandData_CreateEffect>;
