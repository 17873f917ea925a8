namespace Kelvo.Battle.Skill;

/// <summary>Shape and size of a hit volume.</summary>
public abstract class ColliderVolume
{
    public abstract SkillObjectBase.ColliderType type { get; }
}

public sealed class BoxColliderVolume : ColliderVolume
{
    public override SkillObjectBase.ColliderType type => SkillObjectBase.ColliderType.Box;

    public float sizeX { get; init; }
    public float sizeY { get; init; }
    public float sizeZ { get; init; }
}

public sealed class SphereColliderVolume : ColliderVolume
{
    public override SkillObjectBase.ColliderType type => SkillObjectBase.ColliderType.Sphere;

    public float radius { get; init; }
}
