namespace Kelvo.Battle.Drop;

/// <summary>What a drop is.</summary>
public enum Group { Item, Stone, Max }
