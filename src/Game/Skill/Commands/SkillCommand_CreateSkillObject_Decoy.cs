/*
 * Creates decoys for the user from the record's HP share and attention values. The command is done
 * at once, and the decoys live on by themselves.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Decoy : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Decoy>
{
    /// <summary>Decoys stay longer than the command that creates them.</summary>
    private const float LIFE_SECOND = 12;

    public override bool isLinkAdditionalEffectCommand => true;

    protected override bool Execute(SkillCommandData_CreateSkillObject_Decoy data, ExecuteArgs args)
    {
        // Built once and captured, so each object that this call creates is initialized with the
        // same description.
        var desc = new SkillObject_Decoy.Description
        {
            owner = args.owner,
            monsterNo = args.parameter.monsterNo,
            useHpPercent = data.useHpPercent,
            attentionDelay = data.attentionDelay,
            attentionSpan = data.attentionSpan,
            attentionHitRange = data.attentionHitRange,
            attentionLife = data.attentionLife,
        };
        // Passes LIFE_SECOND where the other creating commands pass header.life.
        ExtentionISkillCommand.CreateObject_ExecuteCore(
            header, data, args, SkillObjectID.Decoy, LIFE_SECOND, created => ((SkillObject_Decoy)created).Initialize(desc));
        return true;
    }
}
