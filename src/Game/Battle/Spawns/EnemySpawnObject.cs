namespace Kelvo.Battle;

/// <summary>A group of enemies of one kind that appears at one place of the field.</summary>
public sealed class EnemySpawnObject
{
    /// <summary>How a group enters, and which of a chip's places it enters at.</summary>
    public enum SpawnMode { Default, Surround, Rush, Call, Max }
}
