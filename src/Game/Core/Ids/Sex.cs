namespace Kelvo.Config;

/// <summary>The gender of the words that speak to the player. Stored by value: never renumber.</summary>
public enum Sex { Male, Female, Neutral }
