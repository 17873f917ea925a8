namespace Kelvo.Battle.Skill.Command;

/// <summary>The values of one command in a skill file. All bodies that use the skill share them, so nothing changes them.</summary>
public interface ISkillCommandData;
