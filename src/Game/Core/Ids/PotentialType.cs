namespace Kelvo.Potential;

/// <summary>Where a stone belongs: on the 3 x 3 board, or beside a skill.</summary>
public enum PotentialType { Passive, SkillLink, Max }
