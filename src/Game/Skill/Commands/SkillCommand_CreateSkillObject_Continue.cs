namespace Kelvo.Battle.Skill.Command;

public sealed class SkillCommand_CreateSkillObject_Continue : SkillCommandExecutor<SkillCommandData_CreateSkillObject_Continue>
{
    public override bool isLinkAdditionalEffectCommand => true;
}
