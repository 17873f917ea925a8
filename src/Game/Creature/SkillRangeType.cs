namespace Kelvo.Glimble;

/// <summary>Whether an ordinary attack strikes close up or from afar.</summary>
public enum SkillRangeType { Melee, Range }
