namespace Kelvo.Potential;

/// <summary>What kind of stat a property raises; it chooses the look of a stone.</summary>
public enum PropertyType { None, Attack, Defence, Speed, Heal, Max }
