/*
 * Moves the body over several frames along a direction that can turn on the way. Initialize works
 * out the distance factor on the pattern, and copies take it along. Start fixes distance, first
 * direction and spin, then a tween calls Push with each piece of the way and Finish at the end,
 * which alone marks a started push as finished.
 */
namespace Kelvo.Battle.Skill;

/// <summary>Pushes the body away from whoever has hit it, straight or in a curve.</summary>
public sealed class SkillAdditionalEffect_Knockback : SkillAdditionalEffect<AdditionalEffectCommandData_Knockback>
{
    /// <summary>Records give the turn of the push for a sixtieth of a second.</summary>
    private const float RATES_PER_SECOND = 60;

    private Vector3 m_direction;
    private float m_distanceRatio = 1;

    public override EffectTarget effectTarget => m_data?.effectTarget ?? EffectTarget.Other;
    public override AdditionalEffectID id => AdditionalEffectID.Knockback;

    /// <summary>Otherwise it pulls, or whirls around.</summary>
    public bool isAway => m_data is { } data && MathF.Abs(data.angleY) < 90;

    public override void Initialize(AdditionalEffect.Description desc)
    {
        base.Initialize(desc);
        // Both bonuses are shares added to 1: 0.2 and 0.1 give 1.3, so a distance of 4 becomes
        // 5.2.
        m_distanceRatio = 1 + desc.potentialResult.passivePotentialParameter.knockBackOtherDistancePercent +
            desc.potentialResult.skillLinkPotentialParameters[desc.skillIndex].knockBackOtherDistancePercent;
    }

    protected override void Start(AdditionalEffectCommandData_Knockback data, SceneObject owner, ObjectBehavior.AdditionalEffect additionalEffect)
    {
        var distance = data.distance * m_distanceRatio;
        if (owner.Find<IKnockBackable>() is { } body)
            distance = body.CalculateKnockBackDistance(distance);

        var direction = additionalEffect.direction;
        var gap = float.MaxValue;
        // Without an attacker, or with both at the same spot, the hit's own direction stays, as a
        // zero vector cannot be normalized, and gap limits nothing.
        if (additionalEffect.kicker is { isDestroyed: false } kicker && owner.transform.position - kicker.transform.position is var away && away != Vector3.Zero)
        {
            direction = Vector3.Normalize(away);
            // The free space between the two rims: centres 5 apart with radii 1 and 0.5 leave 3.5,
            // so a pull of 6 stops at 3.5.
            gap = MathF.Max(0, away.Length() - RadiusOf(owner) - RadiusOf(kicker));
        }
        m_direction = Vector3.Transform(direction, Rotations.Euler(0, data.angleY, 0));
        // Who is pulled ends in front of whoever pulls, not behind.
        if (Vector3.Dot(m_direction, direction) < 0)
            distance = MathF.Min(distance, gap);

        // Rolled once per push: 10 with a random range of 4 gives 8 to 12.
        var spin = data.angularSpeedY + Rng.Range(-data.angularSpeedYRandomRange / 2, data.angularSpeedYRandomRange / 2);
        var previous = 0f;
        // The tween reports the whole way so far, so only the difference to the previous value is
        // moved.
        Tweens.Value(owner, 0, distance, data.second, way =>
        {
            Push(data, owner.transform, way - previous, spin);
            previous = way;
        }, data.easing, Finish);
    }

    private static float RadiusOf(SceneObject body) => Blackboard.instance.GetObjectData(body.id)?.radius ?? 0;

    private void Push(AdditionalEffectCommandData_Knockback data, Transform body, float way, float spin)
    {
        body.position = Navigation.Carry(body.position, body.position + m_direction * way);
        if (data.isRotate)
            body.rotation = Rotations.Look(m_direction, body.up);
        // Turned after the step, so the next one uses it. A spin of 2 is 120 a second, or 6 in a
        // frame of 0.05 seconds.
        m_direction = Vector3.Transform(m_direction, Rotations.Euler(0, Time.delta * spin * RATES_PER_SECOND, 0));
    }

    private void Finish()
    {
        m_isFinished = true;
        // Who was off the ground finds back to it here.
        if (m_owner.IsAlive() && m_owner.Find<NavigationAgent>() is { } agent)
            agent.Warp(m_owner.transform.position);
    }
}
