namespace Kelvo.Battle.Skill;

/// <summary>How the copies of a hit object's effect stand, and how large the volume around them is.</summary>
public static class SkillObjectLayout
{
    private const float GROWTH_PER_COPY = 0.25f;

    // Rings stay a little inside of the volume. From six copies on there are two: three within, the others around them.
    private const float RING_RATIO = 0.9f;
    private const int INNER_RING_NUM = 3;
    private const int TWO_RINGS_FROM = 6;

    /// <summary>How much larger spheres and rings are with so many copies.</summary>
    public static float GetSphereExpendPercent(int effectNum) => 1 + GROWTH_PER_COPY * effectNum;

    /// <summary>How many copies the volume is sized for. A single one in the middle of a sphere has the room of two.</summary>
    public static int GetVolumeNum(SkillObjectBase.ExtendType type, int placedNum, int effectNum) =>
        type == SkillObjectBase.ExtendType.Radius && effectNum == 1 ? placedNum + 1 : placedNum;

    /// <summary>How much wide stones enlarge a ball with a single copy.</summary>
    public static float GetGrowth(int extendNum) => GetSphereExpendPercent(2 + extendNum) / GetSphereExpendPercent(2);

    /// <summary>The place of one copy, seen from the object.</summary>
    /// <param name="index">From 0.</param>
    /// <param name="size">Of one copy along the direction in which they stand.</param>
    public static Vector3 GetOffset(SkillObjectBase.ExtendType type, int index, int effectNum, float size, Transform transform) => type switch
    {
        SkillObjectBase.ExtendType.Depth => transform.forward * (size * index),
        SkillObjectBase.ExtendType.Width => transform.right * (size * GetPlaceInRow(index, effectNum)),
        _ => effectNum == 1 ? Vector3.Zero : GetPlaceOnRings(index, effectNum, transform.forward * size),
    };

    /// <summary>The box around a row of copies: it grows ahead from the object, or to both sides of it.</summary>
    public static (Vector3 size, Vector3 center) GetBox(SkillObjectBase.ExtendType type, BoxColliderVolume volume, int effectNum)
    {
        var size = new Vector3(volume.sizeX, volume.sizeY, volume.sizeZ);
        return type switch
        {
            SkillObjectBase.ExtendType.Depth => (size with { Z = size.Z * effectNum }, new(0, 0, size.Z * (effectNum - 1) / 2)),
            SkillObjectBase.ExtendType.Width => (size with { X = size.X * effectNum }, default),
            _ => (size, default),
        };
    }

    /// <summary>From the middle outward, right and left in turn.</summary>
    private static float GetPlaceInRow(int index, int effectNum)
    {
        if (effectNum % 2 == 0)
            return (index / 2 + 0.5f) * (index % 2 == 0 ? 1 : -1);
        return (index + 1) / 2 * (index % 2 == 0 ? -1 : 1);
    }

    private static Vector3 GetPlaceOnRings(int index, int effectNum, Vector3 ahead)
    {
        var hasTwoRings = effectNum >= TWO_RINGS_FROM;
        var innerNum = hasTwoRings ? INNER_RING_NUM : effectNum;
        var isInner = index < innerNum;
        var angle = isInner ? 360f / innerNum * index : 180 + 360f / (effectNum - INNER_RING_NUM) * (index - innerNum);
        var radius = hasTwoRings && isInner ? 0.5f : 1;
        return Vector3.Transform(ahead, Rotations.Euler(0, angle, 0)) * (radius * GetSphereExpendPercent(effectNum) * RING_RATIO);
    }
}
