namespace Kelvo.Battle.AI;

/// <summary>The temper of an enemy: which behaviour it gets.</summary>
public enum EnemyType { Normal, Normal_Random, SlowStarter_Priority, SlowStarter_Use, Pair, Runaway }
