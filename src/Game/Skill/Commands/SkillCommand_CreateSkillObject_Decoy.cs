namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Decoy : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Decoy>
{
    public override bool isLinkAdditionalEffectCommand => true;
}
