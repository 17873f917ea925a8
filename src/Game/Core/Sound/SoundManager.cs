namespace Kelvo.Sound;

/// <summary>The one way to the game's sounds.</summary>
public sealed class SoundManager
{
    /// <summary>The calls of a creature.</summary>
    public enum VoiceType { Normal, Dead, Resurrect, EnemyDead, BossDead }
}
