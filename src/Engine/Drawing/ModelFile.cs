namespace Engine;

using System.Numerics;
using System.Text;

/// <summary>
/// How shapes, with their movements, lie in a bundle. They are most of what a player downloads, so they are laid out to be
/// packed well: each corner stands there once for all levels, and only what one cannot guess from what came before is stored.
/// </summary>
public static class ModelFile
{
    /// <summary>To be raised when shapes are written in another way: finished ones are kept beside the compiler.</summary>
    public const int VERSION = 2;

    public static byte[] Write(ModelGeometry geometry)
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes, Encoding.UTF8);
        writer.Write(geometry.scale);
        Write(writer, geometry.min);
        Write(writer, geometry.max);
        writer.Write7BitEncodedInt(geometry.bones.Length);
        foreach (var bone in geometry.bones)
        {
            writer.Write(bone.name);
            writer.Write((short)bone.parent);
            Write(writer, bone.position);
        }
        writer.Write7BitEncodedInt(geometry.levels.Length);
        writer.Write7BitEncodedInt(geometry.faces.Length);
        var (known, stored) = (new Dictionary<(UInt128, UInt128), int>(), 0);
        foreach (var mesh in geometry.levels.Concat(geometry.faces))
            MeshFile.Write(writer, mesh, known, ref stored);
        MotionFile.Write(writer, geometry.motions);
        writer.Flush();
        return bytes.ToArray();
    }

    public static ModelGeometry Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var (scale, min, max) = (reader.ReadSingle(), ReadVector(reader), ReadVector(reader));
        var bones = ReadList(reader, static r => new ModelBone(r.ReadString(), r.ReadInt16(), ReadVector(r)));
        var (levels, faces) = (new ModelMesh[reader.Read7BitEncodedInt()], new ModelMesh[reader.Read7BitEncodedInt()]);
        var known = new List<ModelVertex[]>();
        foreach (var meshes in (ReadOnlySpan<ModelMesh[]>)[levels, faces])
            for (var i = 0; i < meshes.Length; i++)
                meshes[i] = MeshFile.Read(reader, known);
        return new ModelGeometry { scale = scale, min = min, max = max, bones = bones, levels = levels, faces = faces, motions = MotionFile.Read(reader) };
    }

    private static T[] ReadList<T>(BinaryReader reader, Func<BinaryReader, T> read)
    {
        var list = new T[reader.Read7BitEncodedInt()];
        for (var i = 0; i < list.Length; i++)
            list[i] = read(reader);
        return list;
    }

    private static void Write(BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.X);
        writer.Write(vector.Y);
        writer.Write(vector.Z);
    }

    private static Vector3 ReadVector(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
