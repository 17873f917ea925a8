/*
 * Creates hit objects that live for header.life and get the record's damage interval.
 */
namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Continue : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Continue>
{
    public override bool isLinkAdditionalEffectCommand => true;

    protected override bool Execute(SkillCommandData_CreateSkillObject_Continue data, ExecuteArgs args)
    {
        // The cast relies on SkillObjectID.Continue yielding a SkillObject_Continue; another type
        // would throw.
        ExtentionISkillCommand.CreateObject_ExecuteCore(
            header, data, args, SkillObjectID.Continue, header.life, created => ((SkillObject_Continue)created).Initialize(data.damageInterval));
        return true;
    }
}
