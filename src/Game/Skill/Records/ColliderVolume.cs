/*
 * Describes a hit volume as a box or a sphere, told apart by the type that each subclass returns
 * as a constant.
 */
namespace Kelvo.Battle.Skill;

/// <summary>Shape and size of a hit volume.</summary>
[Union(nameof(type))]
public abstract class ColliderVolume
{
    /// <summary>
    /// Union names this member, so each shape needs a value of its own.
    /// </summary>
    public abstract SkillObjectBase.ColliderType type { get; }
}

public sealed class BoxColliderVolume : ColliderVolume
{
    public override SkillObjectBase.ColliderType type => SkillObjectBase.ColliderType.Box;

    [Key(0)] public float sizeX { get; init; }
    [Key(1)] public float sizeY { get; init; }
    [Key(2)] public float sizeZ { get; init; }
}

public sealed class SphereColliderVolume : ColliderVolume
{
    public override SkillObjectBase.ColliderType type => SkillObjectBase.ColliderType.Sphere;

    [Key(0)] public float radius { get; init; }
}
