namespace Engine;

using System.Numerics;

/// <summary>Where all bones of a model stand at one moment, and what its face does.</summary>
public sealed class ModelPose
{
    private readonly ModelBone[] m_skeleton;
    private readonly Matrix4x4[] m_places;

    public readonly BonePose[] bones;
    public FacePose face;

    /// <summary>Three rows of a matrix for each bone, as shaders want them: from the model at rest to the posed one.</summary>
    public readonly Vector4[] rows;

    public ModelPose(ModelBone[] skeleton)
    {
        m_skeleton = skeleton;
        m_places = new Matrix4x4[skeleton.Length];
        bones = new BonePose[skeleton.Length];
        rows = new Vector4[skeleton.Length * 3];
        Reset();
        Solve();
    }

    public void Reset()
    {
        Array.Fill(bones, BonePose.rest);
        face = default;
    }

    /// <summary>Works out <see cref="rows"/> after the last change of a bone.</summary>
    public void Solve()
    {
        for (var i = 0; i < m_places.Length; i++)
        {
            var (_, parent, position) = m_skeleton[i];
            ref readonly var bone = ref bones[i];
            var joint = bone.move + (parent < 0 ? position : position - m_skeleton[parent].position);
            var place = Matrix4x4.CreateFromQuaternion(bone.turn);
            place = new(
                place.M11 * bone.stretch.X, place.M12 * bone.stretch.X, place.M13 * bone.stretch.X, 0,
                place.M21 * bone.stretch.Y, place.M22 * bone.stretch.Y, place.M23 * bone.stretch.Y, 0,
                place.M31 * bone.stretch.Z, place.M32 * bone.stretch.Z, place.M33 * bone.stretch.Z, 0,
                joint.X, joint.Y, joint.Z, 1);
            if (parent >= 0)
                place *= m_places[parent];
            m_places[i] = place;
            var foot = place.Translation - Vector3.TransformNormal(position, place);
            rows[i * 3] = new(place.M11, place.M21, place.M31, foot.X);
            rows[i * 3 + 1] = new(place.M12, place.M22, place.M32, foot.Y);
            rows[i * 3 + 2] = new(place.M13, place.M23, place.M33, foot.Z);
        }
    }

    /// <summary>The joint of a bone in the solved pose, in the units of the model.</summary>
    public Matrix4x4 PlaceOf(int bone) => m_places[bone];
}
