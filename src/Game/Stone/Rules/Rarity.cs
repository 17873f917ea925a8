namespace Kelvo.Potential;

/// <summary>The rim of a board stone.</summary>
public enum Rarity { Normal, Bronze, Silver, Gold, Max }
