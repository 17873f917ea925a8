namespace Kelvo.Potential;

/// <summary>The look of a stone, which also names its kind.</summary>
public enum StoneGraphicType
{
    Attack, Defence, SkillCharge, SkillContinue, SkillExtend, SkillNway, SkillAddTeamBuff, SkillBuffTimeUp, Max,
}
