/*
 * Has the user speak the record's voice type and is done without waiting for it.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_VoicePlay : SkillCommandExecutor<SkillCommandData_VoicePlay>
{
    protected override bool Execute(SkillCommandData_VoicePlay data, ExecuteArgs args)
    {
        args.attackable.PlayVoice(data.voiceType);
        return true;
    }
}
