namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Onetime : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Onetime>
{
    public override bool isLinkAdditionalEffectCommand => true;
}
