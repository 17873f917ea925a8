namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_VoicePlay : SkillCommandExecutor<SkillCommandData_VoicePlay>;
