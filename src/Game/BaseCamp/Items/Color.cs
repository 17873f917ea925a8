namespace Kelvo.Item;

/// <summary>The colour group of an ingredient or a creature. All means any of them where something is chosen by colour.</summary>
public enum Color { All, Red, Blue, Yellow, Grey, Legend, Max }
