namespace Kelvo.Battle.Character;

/// <summary>What an enemy is to the battle. How it fights is its temper.</summary>
public enum EnemyType { Normal, Boss, Runaway }
