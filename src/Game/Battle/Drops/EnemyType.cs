namespace Kelvo.Battle.Drop;

/// <summary>How much an enemy leaves behind: its row in the drop table.</summary>
public enum EnemyType { C, B, A, S, T, TB, N, R }
