namespace Kelvo.Glimble;

/// <summary>The motions of a creature's body.</summary>
public sealed class GlimbleAnimationComponent
{
    /// <summary>Skill files store these by value: never renumber.</summary>
    public enum Type
    {
        Attack, AttackStart, AttackEnd, DashStart, DashEnd, JumpStart, JumpEnd, SmallStart, SmallEnd, Turn360Start, Turn360End,
        Joy, Suffer, Dead, DeadBoss, Return, Idle, Bodyblow, Happy, Poking, Roar, Rotate, Talk, Trembling, RotateChange, Damage,
        EvolveIn, EvolveOut, DeadLastBoss, DeadLastBossEsc,
    }
}
