namespace Engine;

using System.Buffers.Binary;
using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

/// <summary>
/// Reads objects that the content compiler wrote. The data starts with the texts and with the shapes of its records: the
/// type and the fields that are filled. A field that content leaves out keeps what its class gives it.
/// </summary>
public sealed class ValueReader
{
    private readonly byte[] m_data;
    private int m_position;
    private readonly string[] m_texts;
    private readonly Shape[] m_shapes;

    /// <summary>Called for each record with its place in the order in which the compiler wrote them.</summary>
    public Action<int, object>? created;
    private int m_created;

    private readonly AssetData? m_asset;

    /// <summary>The objects to which references inside a template or scene point.</summary>
    internal IReadOnlyList<SceneObject> objects = [];

    /// <param name="data">The values.</param>
    /// <param name="asset">Finds the assets that they refer to.</param>
    public ValueReader(byte[] data, AssetData? asset = null)
    {
        m_data = data;
        m_asset = asset;
        m_texts = new string[ReadCount()];
        for (var i = 0; i < m_texts.Length; i++)
        {
            var length = ReadCount();
            m_texts[i] = Encoding.UTF8.GetString(Take(length));
        }
        m_shapes = new Shape[ReadCount()];
        for (var i = 0; i < m_shapes.Length; i++)
            m_shapes[i] = ReadShape();
    }

    public object? Read(Type type)
    {
        if (type == typeof(string))
            return ReadText();
        if (type.IsEnum)
            return Enum.ToObject(type, ReadPrimitive(Type.GetTypeCode(type)));
        if (type.IsPrimitive)
            return ReadPrimitive(Type.GetTypeCode(type));
        if (type == typeof(Vector3))
            return ReadBlock<Vector3>();
        if (type == typeof(Vector2))
            return ReadBlock<Vector2>();
        if (type == typeof(Vector4))
            return ReadBlock<Vector4>();
        if (type == typeof(Quaternion))
            return ReadBlock<Quaternion>();
        if (type == typeof(Color))
            return ReadBlock<Color>();
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return Take(1)[0] == 0 ? null : Read(inner);
        if (ContentField.ElementOf(type) is { } element)
            return type.IsArray || type.IsInterface ? ReadArray(element) : ReadList(type, element);
        if (typeof(Asset).IsAssignableFrom(type))
            return ReadAsset();
        if (IsObjectReference(type))
            return ReadObject(type);
        return ReadRecord();
    }

    /// <summary>Whether fields of this type point at an object of the tree or at one of its parts.</summary>
    public static bool IsObjectReference(Type type) =>
        type == typeof(SceneObject) || type.IsInterface || typeof(Component).IsAssignableFrom(type) || typeof(Transform).IsAssignableFrom(type);

    public object? ReadRecord()
    {
        var number = ReadCount();
        if (number == 0)
            return null;
        var shape = m_shapes[number - 1];
        var record = shape.Create();
        Fill(shape, record);
        return record;
    }

    /// <summary>Fills an object that is there already.</summary>
    internal void ReadInto(object record)
    {
        var number = ReadCount();
        if (number > 0)
            Fill(m_shapes[number - 1], record);
    }

    private void Fill(Shape shape, object record)
    {
        created?.Invoke(m_created++, record);
        foreach (var field in shape.fields)
            field.SetValue(record, Read(field.FieldType));
    }

    /// <summary>0 is none, 1 an asset of its own that follows, else a reference.</summary>
    private object? ReadAsset()
    {
        var number = ReadCount();
        return number == 0 ? null : number == 1 ? ReadRecord() : m_asset?.Reference(number - 2);
    }

    /// <summary>0 is none, 1 a part of another template, else the number of an object and of its part.</summary>
    private object? ReadObject(Type type)
    {
        var number = ReadCount();
        if (number == 0)
            return null;
        if (number == 1)
        {
            var template = (Template?)m_asset?.Reference(ReadCount());
            var path = ReadText()!;
            return template is null ? null : Part(path == "" ? template.prototype : template.prototype.transform.FindChild(path)!.sceneObject, type);
        }
        return Part(objects[number - 2], type);
    }

    private static object? Part(SceneObject target, Type type)
    {
        if (type == typeof(SceneObject))
            return target;
        if (type.IsInstanceOfType(target.transform))
            return target.transform;
        foreach (var component in target.components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    private Array? ReadArray(Type element)
    {
        var count = ReadCount() - 1;
        if (count < 0)
            return null;
        var array = Array.CreateInstance(element, count);
        if (element.IsPrimitive || element.IsEnum)
        {
            var bytes = MemoryMarshal.CreateSpan(ref MemoryMarshal.GetArrayDataReference(array), Buffer.ByteLength(array));
            Take(bytes.Length).CopyTo(bytes);
            return array;
        }
        for (var i = 0; i < count; i++)
            array.SetValue(Read(element), i);
        return array;
    }

    private IList? ReadList(Type type, Type element)
    {
        var count = ReadCount() - 1;
        if (count < 0)
            return null;
        var list = (IList)Activator.CreateInstance(type, count)!;
        for (var i = 0; i < count; i++)
            list.Add(Read(element));
        return list;
    }

    private object ReadPrimitive(TypeCode code) => code switch
    {
        TypeCode.Boolean => Take(1)[0] != 0,
        TypeCode.Byte => Take(1)[0],
        TypeCode.SByte => (sbyte)Take(1)[0],
        TypeCode.Int16 => BinaryPrimitives.ReadInt16LittleEndian(Take(2)),
        TypeCode.UInt16 => BinaryPrimitives.ReadUInt16LittleEndian(Take(2)),
        TypeCode.Char => (char)BinaryPrimitives.ReadUInt16LittleEndian(Take(2)),
        TypeCode.Int32 => BinaryPrimitives.ReadInt32LittleEndian(Take(4)),
        TypeCode.UInt32 => BinaryPrimitives.ReadUInt32LittleEndian(Take(4)),
        TypeCode.Int64 => BinaryPrimitives.ReadInt64LittleEndian(Take(8)),
        TypeCode.UInt64 => BinaryPrimitives.ReadUInt64LittleEndian(Take(8)),
        TypeCode.Single => BinaryPrimitives.ReadSingleLittleEndian(Take(4)),
        TypeCode.Double => BinaryPrimitives.ReadDoubleLittleEndian(Take(8)),
        _ => throw new InvalidDataException($"A bundle cannot hold a {code}."),
    };

    internal string? ReadText()
    {
        var number = ReadCount();
        return number == 0 ? null : m_texts[number - 1];
    }

    private T ReadBlock<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    private ReadOnlySpan<byte> Take(int length)
    {
        var span = m_data.AsSpan(m_position, length);
        m_position += length;
        return span;
    }

    internal int ReadCount()
    {
        var value = 0;
        for (var shift = 0; ; shift += 7)
        {
            var next = m_data[m_position++];
            value |= (next & 0x7F) << shift;
            if (next < 0x80)
                return value;
        }
    }

    private Shape ReadShape()
    {
        var type = ContentTypeName.Find(ReadText()!);
        var fields = new FieldInfo[ReadCount()];
        for (var i = 0; i < fields.Length; i++)
        {
            var (name, fieldType) = (ReadText()!, ReadText()!);
            var field = ContentField.Find(type, name);
            if (field is null || field.type.ToString() != fieldType)
                throw new InvalidDataException($"The bundles hold a {fieldType} for '{type}.{name}', which this program lacks. Build the content again.");
            fields[i] = field.info;
        }
        return new(type, fields);
    }

    private sealed class Shape
    {
        public readonly FieldInfo[] fields;
        private readonly Type m_type;
        private readonly ConstructorInvoker? m_constructor;
        private readonly object?[] m_arguments = [];

        public Shape(Type type, FieldInfo[] fields)
        {
            this.fields = fields;
            m_type = type;
            // A record with parameters is made with their defaults first.
            var constructor = type.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Where(one => one.GetParameters() is not [var only] || only.ParameterType != type)
                .MinBy(one => one.GetParameters().Length);
            if (constructor is null)
                return;
            m_constructor = ConstructorInvoker.Create(constructor);
            m_arguments = [.. constructor.GetParameters().Select(one => one.HasDefaultValue ? one.DefaultValue
                : one.ParameterType.IsValueType ? RuntimeHelpers.GetUninitializedObject(one.ParameterType) : null)];
        }

        public object Create() => m_constructor is null ? RuntimeHelpers.GetUninitializedObject(m_type) : m_constructor.Invoke(m_arguments.AsSpan());
    }
}
