/*
 * Creates hit objects that live for header.life and need no values of their own from the record
 * beyond those that the shared creation reads.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Onetime : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Onetime>
{
    public override bool isLinkAdditionalEffectCommand => true;

    protected override bool Execute(SkillCommandData_CreateSkillObject_Onetime data, ExecuteArgs args)
    {
        ExtentionISkillCommand.CreateObject_ExecuteCore(
            header, data, args, SkillObjectID.Onetime, header.life, static created => ((SkillObject_Onetime)created).Initialize());
        return true;
    }
}
