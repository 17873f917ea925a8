namespace Kelvo.Battle.Skill.Command;

/// <summary>How what a skill moves finds to the nearest opponent.</summary>
/// <param name="args">The use of the skill.</param>
/// <param name="angularSpeedY">What the command turns in a thirtieth of a second. Stones add to it.</param>
internal sealed class Homing(ExecuteArgs args, float angularSpeedY)
{
    /// <summary>Records give turns, jumps and gravity for a thirtieth of a second.</summary>
    public const float RATES_PER_SECOND = 30;

    private readonly bool m_isOwnerSelf = args.owner.layer == LayerIndex.Self;
    private readonly float m_rangeSqr = args.dataHeader.homingRange * args.dataHeader.homingRange;
    private readonly float m_turnRate = args.skillLinkPotential.homingValue + angularSpeedY * RATES_PER_SECOND;

    public SceneObject? FindTarget(Transform mover) => SkillUtility.GetHomingTarget(m_isOwnerSelf, mover, m_rangeSqr);

    /// <summary>Whoever homes in on a target waits at it instead of running past.</summary>
    public bool HasArrived(SceneObject? target, Transform mover) => angularSpeedY != 0 && SkillUtility.IsHomingTargetNear(target, mover);

    /// <summary>Along the ground toward the target, as far as the rate allows; unchanged without one.</summary>
    public Vector3 Turn(SceneObject? target, Transform mover, Vector3 direction, float second) =>
        target == null ? direction : SkillUtility.GetHomingDirection(target, mover, direction, m_turnRate, second);

    /// <summary>A value somewhere in a range around 0.</summary>
    public static float Stray(float range) => Rng.Range(-range / 2, range / 2);

    public static Quaternion TurnAboutY(float ratePerThirtieth, float second) => Rotations.Euler(0, second * ratePerThirtieth * RATES_PER_SECOND, 0);
}
