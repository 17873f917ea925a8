namespace Kelvo.Item;

/// <summary>What kind of food an ingredient is.</summary>
public enum ItemGroup { All, Mushroom, Plant, Sweet, Mineral, Legend, None }
