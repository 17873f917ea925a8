namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_EffectSpeed : SkillCommandExecutor<SkillCommandData_EffectSpeed>;
