namespace Engine;

using System.Numerics;

/// <summary>How far a bone has left its place of rest.</summary>
public struct BonePose
{
    public Quaternion turn;
    public Vector3 move, stretch;

    public static readonly BonePose rest = new() { turn = Quaternion.Identity, stretch = Vector3.One };
}

/// <summary>What a face does at one moment. Lid and frown are added to those of the look.</summary>
public record struct FacePose(EyeMood eyes, MouthShape? mouth = null, float lid = 0, float frown = 0);

/// <summary>What happens to the whole skin: a colour laid over it, and how much of it is gone.</summary>
public record struct SkinPose(Color tint, float fade = 0);
