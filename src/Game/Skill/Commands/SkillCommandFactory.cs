/*
 * Turns one entry of a skill file into a command object that is ready to run. Both methods work in
 * the same way: the manager gives the decoded record, a switch on the header's id picks the class,
 * and Initialize joins header and record. The records are shared by all bodies, but the command is
 * new for each call, because a command may keep the progress of its own body, as
 * SkillCommand_CreateEffect does.
 */
namespace Kelvo.Battle.Skill.Command;

/// <summary>
/// Makes the commands of a skill file for one body after another. There is one for each battle, so that every record is
/// decoded once.
/// </summary>
public sealed class SkillCommandFactory
{
    /// <summary>
    /// Looks a record up by skill, kind, sequence and command index, not by the bytes. A second
    /// call with the same four gets the first record, whatever skillData and dataOffset it brings.
    /// </summary>
    public SkillCommandDataManager skillCommandDataManager { get; } = new();

    public void CreateSkillCommand(
        SkillCommandDataHeader header, out ISkillCommand command, SkillID skillID, byte seqIndex, byte commandIndex, byte[] skillData, int dataOffset)
    {
        // A kind that is missing here becomes a Wait. Should its record be of another type,
        // Initialize leaves data null, and the command is done at once all the same.
        command = header.id switch
        {
            SkillCommandID.Move => new SkillCommand_Move(),
            SkillCommandID.MoveDirection => new SkillCommand_MoveDirection(),
            SkillCommandID.CreateSkillObjectOnetime => new SkillCommand_CreateSkillObject_Onetime(),
            SkillCommandID.CreateSkillObjectContinue => new SkillCommand_CreateSkillObject_Continue(),
            SkillCommandID.CreateEffect => new SkillCommand_CreateEffect(),
            SkillCommandID.ChangeAnimation => new SkillCommand_ChangeAnimation(),
            SkillCommandID.GroundSkillObject => new SkillCommand_GroundSkillObject(),
            SkillCommandID.CharaMove => new SkillCommand_CharaMove(),
            SkillCommandID.Delete => new SkillCommand_Delete(),
            SkillCommandID.EffectScale => new SkillCommand_EffectScale(),
            SkillCommandID.EffectSpeed => new SkillCommand_EffectSpeed(),
            SkillCommandID.ConditionSelf => new SkillCommand_ConditionSelf(),
            SkillCommandID.ChangeHP => new SkillCommand_ChangeHP(),
            SkillCommandID.VoicePlay => new SkillCommand_VoicePlay(),
            SkillCommandID.CreateSKillObjectDecoy => new SkillCommand_CreateSkillObject_Decoy(),
            SkillCommandID.NotifyMoveEnable => new SkillCommand_NotifyMoveEnable(),
            _ => new SkillCommand_Wait(),
        };
        skillCommandDataManager.CreateSkillCommandData(out var data, skillID, header.id, seqIndex, commandIndex, skillData, dataOffset);
        command.Initialize(header, data);
    }

    public void CreateAdditionalEffectCommand(
        AdditionalEffectCommandDataHeader header, out IAdditionalEffectCommand command, SkillID skillID, byte seqIndex, byte commandIndex,
        byte[] skillData, int dataOffset)
    {
        skillCommandDataManager.CreateAdditionalEffectCommandData(out var data, skillID, header.id, seqIndex, commandIndex, skillData, dataOffset);
        // Any other kind becomes a knockback. If the manager knows no format for it, the record is
        // null, and Execute still makes an effect from that.
        command = header.id switch
        {
            AdditionalEffectCommandID.Condition => new AdditionalEffectCommand_Condition(),
            AdditionalEffectCommandID.Attention => new AdditionalEffectCommand_Attention(),
            _ => new AdditionalEffectCommand_Knockback(),
        };
        command.Initialize(header, data);
    }
}
