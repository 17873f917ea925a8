namespace Kelvo.Glimble;

/// <summary>The only way to move a creature's body. Ask for a motion, then ask whether it is over.</summary>
public sealed class GlimbleAnimationComponent : Component
{
    private static readonly Dictionary<Type, Play> s_plays = new()
    {
        [Type.Attack] = new("ATTACK"),
        [Type.AttackStart] = new("ATTACKSTART", cancels: "ATTACKEND"),
        [Type.AttackEnd] = new("ATTACKEND"),
        [Type.DashStart] = new("DASHSTART", cancels: "DASHEND"),
        [Type.DashEnd] = new("DASHEND"),
        [Type.JumpStart] = new("JUMPSTART", cancels: "JUMPEND"),
        [Type.JumpEnd] = new("JUMPEND"),
        [Type.SmallStart] = new("SMALLSTART", cancels: "SMALLEND"),
        [Type.SmallEnd] = new("SMALLEND"),
        [Type.Turn360Start] = new("TURN360START", cancels: "TURN360END"),
        [Type.Turn360End] = new("TURN360END"),
        [Type.Joy] = new("JOY"),
        [Type.Suffer] = new("SUFFER"),
        [Type.Dead] = new("DEAD", ["DEADSTART", "MATDEAD"], isDead: true),
        [Type.DeadBoss] = new("DEADBOSS", ["DEADBOSSSTART", "MATDEADBOSS"], isDead: true),
        [Type.Return] = new("RETURN", ["RETURN", "MATRETURN"], isDead: false),
        [Type.Idle] = new("IDLE"),
        [Type.Bodyblow] = new("BODYBLOW"),
        [Type.Happy] = new("HAPPY"),
        [Type.Poking] = new("POKING"),
        [Type.Roar] = new("ROAR"),
        [Type.Rotate] = new("ROTATE"),
        [Type.Talk] = new("TALK"),
        [Type.Trembling] = new("TREMBLING"),
        [Type.RotateChange] = new("ROTATECHANGE"),
        [Type.Damage] = new("MAT_DAMAGE", ["MATDAMAGE"], layer: M_base.LAYER_MATERIAL_LAYER),
        [Type.EvolveIn] = new("MAT_EVOLVEIN", ["MATEVOLVEIN"], layer: M_base.LAYER_MATERIAL_LAYER),
        [Type.EvolveOut] = new("MAT_EVOLVEOUT", ["MATEVOLVEOUT"], layer: M_base.LAYER_MATERIAL_LAYER),
        [Type.DeadLastBoss] = new("DEADLASTBOSS", isDead: true),
        [Type.DeadLastBossEsc] = new("DEADLASTBOSSESC"),
    };

    private Animator? m_animator;

    /// <summary>Skill files store these by value: never renumber.</summary>
    public enum Type
    {
        Attack, AttackStart, AttackEnd, DashStart, DashEnd, JumpStart, JumpEnd, SmallStart, SmallEnd, Turn360Start, Turn360End,
        Joy, Suffer, Dead, DeadBoss, Return, Idle, Bodyblow, Happy, Poking, Roar, Rotate, Talk, Trembling, RotateChange, Damage,
        EvolveIn, EvolveOut, DeadLastBoss, DeadLastBossEsc,
    }

    public void Initialize(Animator? animator) => m_animator = animator;

    /// <summary>Starts a motion, at the usual speed.</summary>
    public void Change(Type type)
    {
        if (!m_animator.IsAlive())
            return;

        m_animator.speed = 1;
        if (!s_plays.TryGetValue(type, out var play) || (type == Type.Idle && m_animator.IsMatchState(play.layer, play.state)))
            return;
        if (play.isDead is { } isDead)
            m_animator.SetBool(M_base.PARAMETER_ISDEAD, isDead);
        foreach (var trigger in play.triggers)
            m_animator.SetTrigger(trigger);
        // An end that is still waiting would cut the new motion short.
        if (play.cancelledTrigger is { } cancelled)
            m_animator.ResetTrigger(cancelled);
    }

    /// <summary>Lets the creature walk as fast as it moves.</summary>
    public void ChangeMove(float speed) => m_animator?.SetFloat(M_base.PARAMETER_SPEED, speed);

    /// <summary>Until the next motion begins.</summary>
    public void SetAnimationSpeed(float speed)
    {
        if (m_animator != null)
            m_animator.speed = speed;
    }

    public void SetUpdateMode(AnimatorUpdateMode mode)
    {
        if (m_animator != null)
            m_animator.updateMode = mode;
    }

    public int GetHash(Type type) => s_plays.TryGetValue(type, out var play) ? play.state : 0;
    public int GetLayer(Type type) => s_plays.TryGetValue(type, out var play) ? play.layer : M_base.LAYER_BASE_LAYER;

    /// <summary>The motion has begun and ended. One that never begins keeps its caller waiting.</summary>
    public bool IsStateFinisehd(Type type) => m_animator.IsFinished_Legacy(GetLayer(type), GetHash(type));

    /// <summary>The motion is not to be seen: it has ended, or another one plays.</summary>
    public bool IsStateFinisehdWithCheckState(Type type) => m_animator.IsFinished(GetLayer(type), GetHash(type));

    /// <summary>What the shared controller calls a motion, and what has to be told to it.</summary>
    private sealed class Play(string state, string[]? triggers = null, string? cancels = null, bool? isDead = null, int layer = M_base.LAYER_BASE_LAYER)
    {
        public readonly int state = Crc32.Of(state);
        public readonly int[] triggers = [.. (triggers ?? [state]).Select(Trigger)];
        public readonly int? cancelledTrigger = cancels == null ? null : Trigger(cancels);
        public readonly bool? isDead = isDead;
        public readonly int layer = layer;

        private static int Trigger(string name) => Crc32.Of("IS" + name);
    }
}
