namespace Kelvo.Battle.Skill;

/// <summary>Where a hit object appears: at a node of its user, or at another hit object.</summary>
public readonly record struct CreatePoint
{
    public SkillObjectBase.CreatePointType type { get; init; }
    public float offsetDistance { get; init; }
    public float offsetAngle { get; init; }
    public float offsetY { get; init; }
    public float randomRangeMin { get; init; }
    public float randomRangeMax { get; init; }

    /// <summary>The other hit object, for <see cref="SkillObjectBase.CreatePointType.SkillObject"/>.</summary>
    public SkillObjectBase? parent { get; init; }

    /// <summary>The user's node that gives the place, and the one that gives the turn and carries what is attached.</summary>
    public static (Transform place, Transform carrier) GetNodes(SkillObjectBase.CreatePointType type, IAttackable attackable)
    {
        var place = type switch
        {
            SkillObjectBase.CreatePointType.Root => attackable.GetRootNode(),
            SkillObjectBase.CreatePointType.GameObject => attackable.GetFootNode(),
            SkillObjectBase.CreatePointType.Center => attackable.GetCenterNode(),
            _ => attackable.GetEffectNode(),
        };
        return (place, type == SkillObjectBase.CreatePointType.StaticNode ? attackable.GetFootNode() : place);
    }

    /// <summary>So far ahead, turned by an angle, and then somewhere around there.</summary>
    public static Vector3 GetOffset(Vector3 forward, float distance, float angle, float randomMin, float randomMax)
    {
        var stray = forward * Rng.Range(randomMin, randomMax);
        return Vector3.Transform(forward * distance, Rotations.Euler(0, angle, 0)) + Vector3.Transform(stray, Rotations.Euler(0, Rng.Range(0, 360), 0));
    }
}
