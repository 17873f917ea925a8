namespace Engine;

using System.Numerics;

/// <summary>A movement of one skeleton: poses a fixed time apart, in the few bits that the eye needs.</summary>
public sealed class ModelMotion
{
    public const float MOVE_RANGE = 4, STRETCH_RANGE = 2;

    public string name = "";

    /// <summary>Seconds. A looping motion ends where it begins.</summary>
    public float length = 1;
    public bool isLooping;

    /// <summary>Number of moments, the first and the last included.</summary>
    public int moments = 1;

    /// <summary>Bones that turn, with four numbers a moment each (a quaternion).</summary>
    public byte[] turningBones = [];
    public short[] turns = [];

    /// <summary>Bones that move, with three numbers a moment each.</summary>
    public byte[] movingBones = [];
    public short[] moves = [];

    /// <summary>Bones that stretch, with three numbers a moment each.</summary>
    public byte[] stretchingBones = [];
    public short[] stretches = [];

    /// <summary>One a moment, or none when the face stays as it is.</summary>
    public FacePose[] faces = [];

    /// <summary>One a moment, or none when the skin stays as it is.</summary>
    public SkinPose[] skins = [];

    /// <summary>Lays this motion over a pose.</summary>
    /// <param name="part">0 the beginning, 1 the end; a looping motion goes on beyond.</param>
    /// <param name="weight">1 replaces the pose, less goes only part of the way.</param>
    public void Apply(ModelPose pose, float part, float weight = 1)
    {
        var (first, second, between) = Place(part);
        for (var i = 0; i < pose.bones.Length && weight >= 1; i++)
            pose.bones[i] = BonePose.rest;
        if (weight < 1)
            for (var i = 0; i < pose.bones.Length; i++)
            {
                ref var bone = ref pose.bones[i];
                bone.turn = Quaternion.Slerp(bone.turn, Quaternion.Identity, weight);
                bone.move *= 1 - weight;
                bone.stretch = Vector3.Lerp(bone.stretch, Vector3.One, weight);
            }

        int a = first * turningBones.Length * 4, b = second * turningBones.Length * 4;
        foreach (var bone in turningBones)
        {
            var turn = Quaternion.Normalize(Quaternion.Lerp(Turn(a), Turn(b), between));
            ref var current = ref pose.bones[bone].turn;
            current = weight >= 1 ? turn : Quaternion.Normalize(Quaternion.Slerp(Quaternion.Identity, turn, weight) * current);
            (a, b) = (a + 4, b + 4);
        }
        (a, b) = (first * movingBones.Length * 3, second * movingBones.Length * 3);
        foreach (var bone in movingBones)
        {
            pose.bones[bone].move += Vector3.Lerp(Vector(moves, a), Vector(moves, b), between) * (MOVE_RANGE * weight);
            (a, b) = (a + 3, b + 3);
        }
        (a, b) = (first * stretchingBones.Length * 3, second * stretchingBones.Length * 3);
        foreach (var bone in stretchingBones)
        {
            pose.bones[bone].stretch += (Vector3.Lerp(Vector(stretches, a), Vector(stretches, b), between) * STRETCH_RANGE - Vector3.One) * weight;
            (a, b) = (a + 3, b + 3);
        }
        if (weight < .5f)
            return;
        pose.face = faces.Length == 0 ? default : faces[between < .5f ? first : second];
    }

    /// <summary>Where the first bone has gone and which way it faces over the ground, in the units of the scene.</summary>
    public (Vector3 position, Quaternion turn) RootAt(float part, float scale)
    {
        var (first, second, between) = Place(part);
        var (position, turn) = (Vector3.Zero, Quaternion.Identity);
        if (movingBones is [0, ..])
        {
            var step = movingBones.Length * 3;
            position = Vector3.Lerp(Vector(moves, first * step), Vector(moves, second * step), between) * (MOVE_RANGE * scale);
        }
        if (turningBones is [0, ..])
        {
            var step = turningBones.Length * 4;
            var front = Vector3.Transform(Vector3.UnitZ, Quaternion.Normalize(Quaternion.Lerp(Turn(first * step), Turn(second * step), between)));
            turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(front.X, front.Z));
        }
        return (position, turn);
    }

    /// <summary>How the skin looks at a moment.</summary>
    public SkinPose SkinAt(float part)
    {
        if (skins.Length == 0)
            return default;
        var (first, second, between) = Place(part);
        var (from, to) = (skins[first], skins[second]);
        return new(Color.Lerp(from.tint, to.tint, between), from.fade + (to.fade - from.fade) * between);
    }

    private (int first, int second, float between) Place(float part)
    {
        if (moments < 2)
            return (0, 0, 0);
        part = isLooping ? part - MathF.Floor(part) : Math.Clamp(part, 0, 1);
        var place = part * (moments - 1);
        var first = Math.Min((int)place, moments - 2);
        return (first, first + 1, place - first);
    }

    private Quaternion Turn(int at) => new Quaternion(turns[at], turns[at + 1], turns[at + 2], turns[at + 3]) * (1f / short.MaxValue);
    private static Vector3 Vector(short[] values, int at) => new Vector3(values[at], values[at + 1], values[at + 2]) / short.MaxValue;
}
