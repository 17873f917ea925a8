namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_EffectScale : SkillCommandExecutor<SkillCommandData_EffectScale>;
