namespace Kelvo.Cook;

/// <summary>What a recipe asks of its ingredients.</summary>
public enum ItemType { All, Color, Hardness, Category, Legend }
