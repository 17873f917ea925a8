namespace Kelvo.Battle.Skill.Command;

/// <summary>Creates objects that hit a body once for each time they touch it.</summary>
public sealed class SkillCommandData_CreateSkillObject_Onetime : SkillCommandData_CreateSkillObject;
