namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

/// <summary>How shapes, with their movements, lie in a bundle.</summary>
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
        foreach (var meshes in (ModelMesh[][])[geometry.levels, geometry.faces])
        {
            writer.Write7BitEncodedInt(meshes.Length);
            foreach (var mesh in meshes)
            {
                writer.Write(mesh.reach);
                Write(writer, mesh.vertices);
                Write(writer, mesh.indices);
            }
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
        return new ModelGeometry
        {
            scale = reader.ReadSingle(),
            min = ReadVector(reader),
            max = ReadVector(reader),
            bones = ReadList(reader, static r => new ModelBone(r.ReadString(), r.ReadInt16(), ReadVector(r))),
            levels = ReadList(reader, ReadMesh),
            faces = ReadList(reader, ReadMesh),
            motions = ReadList(reader, ReadMotion),
        };
    }

    private static ModelMesh ReadMesh(BinaryReader reader) => new(reader.ReadSingle(), ReadArray<ModelVertex>(reader), ReadArray<ushort>(reader));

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
