namespace Kelvo.Potential;

/// <summary>Which stones a place of the board takes: attack stones, life stones or any.</summary>
public enum SlotPropertyType { Attack, Hp, Multi, Max }
