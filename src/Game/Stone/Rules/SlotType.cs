namespace Kelvo.Potential;

/// <summary>Whether a slot lies in the row beside the skills or on the 3 x 3 board.</summary>
public enum SlotType { SkillLink, Other }
