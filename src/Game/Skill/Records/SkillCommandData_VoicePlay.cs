namespace Kelvo.Battle.Skill.Command;

using Sound;

/// <summary>Lets the user call out.</summary>
public sealed class SkillCommandData_VoicePlay : ISkillCommandData
{
    public SoundManager.VoiceType voiceType { get; init; }
}
