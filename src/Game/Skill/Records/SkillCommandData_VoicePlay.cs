namespace Kelvo.Battle.Skill.Command;

/// <summary>Lets the user call out.</summary>
public sealed class SkillCommandData_VoicePlay : ISkillCommandData
{
    [Key(0)] public SoundManager.VoiceType voiceType { get; init; }
}
