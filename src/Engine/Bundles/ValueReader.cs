/*
 * Turns a byte array into objects by reading forward once. The constructor takes in the texts,
 * then the shapes, and leaves the position at the first value; from there callers must ask for
 * values in the order in which they were written, since nothing in the data marks where one
 * begins. Read looks up a delegate for the type, and a record runs the delegates of its fields, so
 * nesting in the data becomes recursion here. Delegates and makers are static and shared, while
 * position, texts and shapes belong to one reader.
 */
namespace Engine;

using System.Collections;
using System.Collections.Concurrent;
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
    /// <summary>
    /// Shared by all readers, so a delegate gets its reader as the argument and must not capture
    /// one.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Func<ValueReader, object?>> s_readings = new();

    private readonly byte[] m_data;
    /// <summary>
    /// The next byte to read. It moves without a lock, so a reader serves one thread at a time.
    /// </summary>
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
        // The texts have to come first, because the shapes name their types and fields by numbers
        // in this table.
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

    public object? Read(Type type) => ReadingOf(type)(this);

    // PERF: thousands of values are read while the game starts, so what to do for a type is found out once.
    private static Func<ValueReader, object?> ReadingOf(Type type) => s_readings.GetOrAdd(type, static type =>
    {
        if (type == typeof(string))
            return static reader => reader.ReadText();
        if (type.IsEnum)
            return ReadingOfEnum(type);
        if (type.IsPrimitive)
            return ReadingOfPrimitive(Type.GetTypeCode(type));
        if (type == typeof(Vector3))
            return static reader => reader.ReadBlock<Vector3>();
        if (type == typeof(Vector2))
            return static reader => reader.ReadBlock<Vector2>();
        if (type == typeof(Vector4))
            return static reader => reader.ReadBlock<Vector4>();
        if (type == typeof(Quaternion))
            return static reader => reader.ReadBlock<Quaternion>();
        if (type == typeof(Color))
            return static reader => reader.ReadBlock<Color>();
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return reader => reader.Take(1)[0] == 0 ? null : reader.Read(inner);
        // Has to come before the test for object references: that one says yes to any interface,
        // so a list interface would be read as a reference.
        if (ContentField.ElementOf(type) is { } element)
            return type.IsArray || type.IsInterface ? reader => reader.ReadArray(element) : reader => reader.ReadList(type, element);
        if (typeof(Asset).IsAssignableFrom(type))
            return static reader => reader.ReadAsset();
        if (IsObjectReference(type))
            return reader => reader.ReadObject(type);
        // The declared type plays no part: the number in the data picks the shape, so a field can
        // hold a derived class. No maker is looked up yet either, so a class with a field of its
        // own type doesn't recurse without end.
        return static reader => reader.ReadRecord();
    });

    private static Func<ValueReader, object?> ReadingOfEnum(Type type)
    {
        var number = ReadingOfPrimitive(Type.GetTypeCode(type));
        // Keeps one boxed enum per number, so a value that comes again costs no new box for the
        // enum.
        var known = new ConcurrentDictionary<object, object>();
        return reader => known.GetOrAdd(number(reader)!, value => Enum.ToObject(type, value));
    }

    private static Func<ValueReader, object?> ReadingOfPrimitive(TypeCode code) => code switch
    {
        TypeCode.Boolean => static reader => reader.Take(1)[0] != 0,
        TypeCode.Byte => static reader => reader.Take(1)[0],
        TypeCode.SByte => static reader => (sbyte)reader.Take(1)[0],
        TypeCode.Int16 => static reader => reader.ReadBlock<short>(),
        TypeCode.UInt16 => static reader => reader.ReadBlock<ushort>(),
        TypeCode.Char => static reader => reader.ReadBlock<char>(),
        TypeCode.Int32 => static reader => reader.ReadBlock<int>(),
        TypeCode.UInt32 => static reader => reader.ReadBlock<uint>(),
        TypeCode.Int64 => static reader => reader.ReadBlock<long>(),
        TypeCode.UInt64 => static reader => reader.ReadBlock<ulong>(),
        TypeCode.Single => static reader => reader.ReadBlock<float>(),
        TypeCode.Double => static reader => reader.ReadBlock<double>(),
        _ => throw new InvalidDataException($"A bundle cannot hold a {code}."),
    };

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
        // With 0 the object stays as it is and created isn't called.
        var number = ReadCount();
        if (number > 0)
            Fill(m_shapes[number - 1], record);
    }

    private void Fill(Shape shape, object record)
    {
        // Called before the fields are read, so the places run from the outside in: a record gets
        // 0, the first record inside it 1. The callee sees the object as its constructor left it.
        created?.Invoke(m_created++, record);
        foreach (var (field, read) in shape.fields)
            field.SetValue(record, read(this));
    }

    /// <summary>0 is none, 1 an asset of its own that follows, else a reference.</summary>
    private object? ReadAsset()
    {
        // A 5 asks for Reference(3). Without an AssetData a reference gives null, while an asset
        // that follows in the data can still be read.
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
            // This number is used as it is, without the 2 that ReadAsset takes off.
            var template = (Template?)m_asset?.Reference(ReadCount());
            var path = ReadText()!;
            return template is null ? null : Part(path == "" ? template.prototype : template.prototype.transform.FindChild(path)!.sceneObject, type);
        }
        // 2 is the first of the objects. The list starts out empty, so it must be set before such
        // a reference is read, or the index fails.
        return Part(objects[number - 2], type);
    }

    private static object? Part(SceneObject target, Type type)
    {
        if (type == typeof(SceneObject))
            return target;
        // The transform is asked before the components, so it wins where both fit an interface.
        // Among components the first that fits does.
        if (type.IsInstanceOfType(target.transform))
            return target.transform;
        foreach (var component in target.components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    private Array? ReadArray(Type element)
    {
        // Stored one higher, to keep null apart from empty: 0 is null, 1 an empty array, 4 three
        // elements.
        var count = ReadCount() - 1;
        if (count < 0)
            return null;
        var array = Array.CreateInstance(element, count);
        // Numbers and enums lie packed, just as in memory, so they are copied in one go: three
        // ints are 12 bytes.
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
        // The list class needs a constructor that takes a capacity, and must implement IList.
        var list = (IList)Activator.CreateInstance(type, count)!;
        for (var i = 0; i < count; i++)
            list.Add(Read(element));
        return list;
    }

    internal string? ReadText()
    {
        var number = ReadCount();
        return number == 0 ? null : m_texts[number - 1];
    }

    /// <summary>
    /// The layout of T in memory is part of the format: another field in such a struct would shift
    /// whatever follows it in the data.
    /// </summary>
    private T ReadBlock<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Unsafe.SizeOf<T>()));

    private ReadOnlySpan<byte> Take(int length)
    {
        // Throws when fewer bytes are left than asked for, before the position moves. The span is
        // a view of the data, not a copy.
        var span = m_data.AsSpan(m_position, length);
        m_position += length;
        return span;
    }

    /// <summary>
    /// Seven bits to a byte, the lowest first; a set high bit says that another byte follows. 300
    /// is AC 02: 0x2C is 44, and 2 &lt;&lt; 7 adds 256. Numbers below 128 take one byte.
    /// </summary>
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
        var maker = Maker.Of(ReadText()!);
        var fields = new (FieldInfo, Func<ValueReader, object?>)[ReadCount()];
        for (var i = 0; i < fields.Length; i++)
        {
            var (name, fieldType) = (ReadText()!, ReadText()!);
            // The type is compared too, because the delegate of another type could take a
            // different number of bytes and put all later values out of step.
            if (!maker.fields.TryGetValue(name, out var field) || field.typeName != fieldType)
                throw new InvalidDataException($"The bundles hold a {fieldType} for '{maker.type}.{name}', which this program lacks. Build the content again.");
            fields[i] = (field.info, field.read);
        }
        return new(maker, fields);
    }

    /// <summary>The fields that content has filled for a type.</summary>
    private sealed record Shape(Maker maker, (FieldInfo field, Func<ValueReader, object?> read)[] fields)
    {
        public object Create() => maker.Create();
    }

    /// <summary>What is known of a class: how to make one, and how to fill each field.</summary>
    private sealed class Maker
    {
        private static readonly ConcurrentDictionary<string, Maker> s_makers = new();

        public readonly Type type;
        public readonly Dictionary<string, (FieldInfo info, string typeName, Func<ValueReader, object?> read)> fields;
        private readonly ConstructorInvoker? m_constructor;
        private readonly object?[] m_arguments = [];

        public static Maker Of(string typeName) => s_makers.GetOrAdd(typeName, static name => new(ContentTypeName.Find(name)));

        /// <summary>
        /// Takes the constructor with the fewest parameters, but passes over one whose single
        /// parameter is the class itself: that is how a record copies itself, and it would be given
        /// null here.
        /// </summary>
        private Maker(Type type)
        {
            this.type = type;
            fields = ContentField.Of(type).ToDictionary(static field => field.name, static field => (field.info, field.type.ToString(), ReadingOf(field.type)));
            // A record with parameters is made with their defaults first.
            var constructor = type.GetConstructors(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                .Where(one => one.GetParameters() is not [var only] || only.ParameterType != type)
                .MinBy(static one => one.GetParameters().Length);
            // A struct that declares no constructor shows none here; Create then makes it with all
            // fields zero.
            if (constructor is null)
                return;
            m_constructor = ConstructorInvoker.Create(constructor);
            // A parameter without a default gets the zero of its type or null, so the constructor
            // has to bear that.
            m_arguments = [.. constructor.GetParameters().Select(static one => one.HasDefaultValue ? one.DefaultValue
                : one.ParameterType.IsValueType ? RuntimeHelpers.GetUninitializedObject(one.ParameterType) : null)];
        }

        public object Create() => m_constructor is null ? RuntimeHelpers.GetUninitializedObject(type) : m_constructor.Invoke(m_arguments.AsSpan());
    }
}
