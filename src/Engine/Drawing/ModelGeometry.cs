namespace Engine;

using System.Numerics;

/// <summary>A joint. Its parent comes before it; the first bone has none (-1).</summary>
public sealed record ModelBone(string name, int parent, Vector3 position);

/// <summary>The shape of a model, shared by all its colourings: faces +z, stands on height 0.</summary>
public sealed class ModelGeometry : Asset, IBundled<ModelGeometry>, ILoadsAnywhere
{
    public ModelBone[] bones = [];

    /// <summary>The same shape with fewer and fewer triangles; the first is for close views, the last only for shadows.</summary>
    public ModelMesh[] levels = [];

    /// <summary>Sheets on the skin that carry eyes, mouth and cheeks: fine, then coarse.</summary>
    public ModelMesh[] faces = [];

    /// <summary>The box around the model at rest.</summary>
    public Vector3 min, max;

    /// <summary>Its movements by the names of the animator states that show them.</summary>
    public ModelMotion[] motions = [];

    /// <summary>Edge length in the scene of one unit of this shape.</summary>
    public float scale = 1;

    public Vector3 centre => (min + max) * .5f;
    public float radius => (max - min).Length() * .5f;

    public static ModelGeometry Load(AssetData data) => ModelFile.Read(data.bytes);
}
