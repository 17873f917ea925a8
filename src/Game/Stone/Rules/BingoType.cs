namespace Kelvo.Potential;

/// <summary>The lines of the board, rows from top to bottom, then columns from left to right.</summary>
public enum BingoType { None, Horizon_0, Horizon_1, Horizon_2, Vertical_0, Vertical_1, Vertical_2 }
