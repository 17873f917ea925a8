namespace Kelvo.Goods;

/// <summary>Where placed goods face, a quarter turn each.</summary>
public enum Direction { Down, Left, Up, Right, Max }
