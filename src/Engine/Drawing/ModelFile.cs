namespace Engine;

using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

/// <summary>
/// How shapes, with their movements, lie in a bundle. They are most of what a player downloads, so they are laid out to be
/// packed well: each corner stands there once for all levels, and numbers as differences to the one before.
/// </summary>
public static class ModelFile
{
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
        var corners = new Dictionary<(UInt128, UInt128), int>();
        var meshes = geometry.levels.Concat(geometry.faces).Select(mesh => (mesh.reach, mesh.indices, corners: Array.ConvertAll(mesh.vertices, corner =>
        {
            var bits = Unsafe.BitCast<ModelVertex, (UInt128, UInt128)>(corner);
            return corners.TryGetValue(bits, out var number) ? number : corners[bits] = corners.Count;
        }))).ToList();
        WriteDifferences(writer, corners.OrderBy(static one => one.Value).Select(static one => one.Key).ToArray());
        writer.Write7BitEncodedInt(geometry.levels.Length);
        writer.Write7BitEncodedInt(geometry.faces.Length);
        foreach (var mesh in meshes)
        {
            writer.Write(mesh.reach);
            WriteDifferences(writer, mesh.corners);
            WriteDifferences(writer, CountBack(mesh.indices));
        }
        writer.Write7BitEncodedInt(geometry.motions.Length);
        foreach (var motion in geometry.motions)
            Write(writer, motion);
        writer.Flush();
        return bytes.ToArray();
    }

    public static ModelGeometry Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var (scale, min, max) = (reader.ReadSingle(), ReadVector(reader), ReadVector(reader));
        var bones = ReadList(reader, static r => new ModelBone(r.ReadString(), r.ReadInt16(), ReadVector(r)));
        var corners = ReadDifferences<ModelVertex>(reader);
        var (levels, faces) = (new ModelMesh[reader.Read7BitEncodedInt()], new ModelMesh[reader.Read7BitEncodedInt()]);
        foreach (var meshes in (ReadOnlySpan<ModelMesh[]>)[levels, faces])
            for (var i = 0; i < meshes.Length; i++)
                meshes[i] = new(reader.ReadSingle(), Array.ConvertAll(ReadDifferences<int>(reader), number => corners[number]), CountForth(ReadDifferences<ushort>(reader)));
        return new ModelGeometry { scale = scale, min = min, max = max, bones = bones, levels = levels, faces = faces, motions = ReadList(reader, ReadMotion) };
    }

    /// <summary>Corners counted back from the first that no triangle has named yet: most triangles join those that have just come.</summary>
    private static ushort[] CountBack(ushort[] indices)
    {
        var next = 0;
        return Array.ConvertAll(indices, index => (ushort)(index == next ? next++ - index : next - index));
    }

    private static ushort[] CountForth(ushort[] steps)
    {
        var next = 0;
        return Array.ConvertAll(steps, step => (ushort)(step == 0 ? next++ : next - step));
    }

    /// <summary>First the first byte of all values, then the second and so on, each as its difference to the one before.</summary>
    private static void WriteDifferences<T>(BinaryWriter writer, T[] values) where T : unmanaged
    {
        var from = MemoryMarshal.AsBytes(values.AsSpan());
        var size = Unsafe.SizeOf<T>();
        writer.Write7BitEncodedInt(values.Length);
        for (var part = 0; part < size; part++)
        {
            byte last = 0;
            for (var at = part; at < from.Length; at += size)
            {
                writer.Write((byte)(from[at] - last));
                last = from[at];
            }
        }
    }

    private static T[] ReadDifferences<T>(BinaryReader reader) where T : unmanaged
    {
        var (values, size) = (new T[reader.Read7BitEncodedInt()], Unsafe.SizeOf<T>());
        var to = MemoryMarshal.AsBytes(values.AsSpan());
        var differences = reader.ReadBytes(to.Length);
        if (differences.Length < to.Length)
            throw new EndOfStreamException();
        for (var (part, next) = (0, 0); part < size; part++)
        {
            byte last = 0;
            for (var at = part; at < to.Length; at += size)
                to[at] = last += differences[next++];
        }
        return values;
    }

    private static void Write(BinaryWriter writer, ModelMotion motion)
    {
        writer.Write(motion.name);
        writer.Write(motion.length);
        writer.Write(motion.isLooping);
        writer.Write7BitEncodedInt(motion.moments);
        Write(writer, motion.turningBones);
        Write(writer, motion.turns);
        Write(writer, motion.movingBones);
        Write(writer, motion.moves);
        Write(writer, motion.stretchingBones);
        Write(writer, motion.stretches);
        writer.Write7BitEncodedInt(motion.faces.Length);
        foreach (var face in motion.faces)
        {
            writer.Write((byte)face.eyes);
            writer.Write((sbyte)(face.mouth is { } mouth ? (int)mouth : -1));
            writer.Write((Half)face.lid);
            writer.Write((Half)face.frown);
        }
        Write(writer, motion.skins);
    }

    private static ModelMotion ReadMotion(BinaryReader reader) => new()
    {
        name = reader.ReadString(),
        length = reader.ReadSingle(),
        isLooping = reader.ReadBoolean(),
        moments = reader.Read7BitEncodedInt(),
        turningBones = ReadArray<byte>(reader),
        turns = ReadArray<short>(reader),
        movingBones = ReadArray<byte>(reader),
        moves = ReadArray<short>(reader),
        stretchingBones = ReadArray<byte>(reader),
        stretches = ReadArray<short>(reader),
        faces = ReadList(reader, static r =>
        {
            var (eyes, mouth) = ((EyeMood)r.ReadByte(), r.ReadSByte());
            return new FacePose(eyes, mouth < 0 ? null : (MouthShape)mouth, (float)r.ReadHalf(), (float)r.ReadHalf());
        }),
        skins = ReadArray<SkinPose>(reader),
    };

    private static T[] ReadList<T>(BinaryReader reader, Func<BinaryReader, T> read)
    {
        var list = new T[reader.Read7BitEncodedInt()];
        for (var i = 0; i < list.Length; i++)
            list[i] = read(reader);
        return list;
    }

    private static void Write<T>(BinaryWriter writer, T[] values) where T : unmanaged
    {
        writer.Write7BitEncodedInt(values.Length);
        writer.Write(MemoryMarshal.AsBytes(values.AsSpan()));
    }

    private static T[] ReadArray<T>(BinaryReader reader) where T : unmanaged
    {
        var values = new T[reader.Read7BitEncodedInt()];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(values.AsSpan()));
        return values;
    }

    private static void Write(BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.X);
        writer.Write(vector.Y);
        writer.Write(vector.Z);
    }

    private static Vector3 ReadVector(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
