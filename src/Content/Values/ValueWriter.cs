/*
 * Turns bound values into bytes: a table of texts, a table of shapes, then the body. Callers fill
 * the body through WriteCount, WriteRecord and Write, which number texts, shapes and assets as
 * they first meet them, and call Finish at the end, when the tables are complete. A shape is a
 * type with its list of fields, stored once, so that records need no field names of their own. The
 * public lists grow along the way and are not part of the bytes.
 */
namespace Content.Values;

using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

/// <summary>Writes values in the form that <see cref="ValueReader"/> reads.</summary>
public sealed class ValueWriter
{
    private readonly MemoryStream m_body = new();
    private readonly BinaryWriter m_writer;
    /// <summary>
    /// One table for string values, type names and field names alike.
    /// </summary>
    private readonly Dictionary<string, int> m_texts = [];
    private readonly Dictionary<string, int> m_shapeNumbers = [];
    /// <summary>
    /// The first record met of each shape, at its number minus 1. Finish takes its type and fields
    /// from here, not its values.
    /// </summary>
    private readonly List<RecordValue> m_shapes = [];

    /// <summary>Where each record comes from, in the order in which the reader meets them.</summary>
    public readonly List<Place> places = [];

    /// <summary>The assets that are referred to, in the order of their numbers.</summary>
    public readonly List<AssetReference> references = [];

    /// <summary>The objects of other templates that are referred to.</summary>
    public readonly List<TemplatePart> templateParts = [];

    public ValueWriter() => m_writer = new(m_body);

    public byte[] Finish()
    {
        // The shapes go to a stream of their own first, because writing them adds type and field
        // names to the texts, whose count has to be final before it is written.
        var shapes = new MemoryStream();
        var writer = new BinaryWriter(shapes);
        writer.Write7BitEncodedInt(m_shapes.Count);
        foreach (var shape in m_shapes)
        {
            writer.Write7BitEncodedInt(TextNumber(ContentTypeName.Of(shape.type)));
            writer.Write7BitEncodedInt(shape.fields.Count);
            foreach (var (field, _) in shape.fields)
            {
                writer.Write7BitEncodedInt(TextNumber(field.name));
                writer.Write7BitEncodedInt(TextNumber(field.type.ToString()));
            }
        }

        var result = new MemoryStream();
        writer = new(result);
        writer.Write7BitEncodedInt(m_texts.Count);
        // A text is found by its position, so the table has to follow the numbers; a dictionary
        // promises no order.
        foreach (var (text, _) in m_texts.OrderBy(pair => pair.Value))
            writer.Write(text);
        shapes.WriteTo(result);
        m_body.WriteTo(result);
        return result.ToArray();
    }

    /// <summary>From 1 on; 0 is none.</summary>
    private int TextNumber(string text)
    {
        if (!m_texts.TryGetValue(text, out var number))
            m_texts[text] = number = m_texts.Count + 1;
        return number;
    }

    /// <summary>
    /// Counts from 0. The place is not compared, so the first mention is the one kept; the same
    /// asset wanted as another type gets a number of its own.
    /// </summary>
    private int ReferenceNumber(AssetReference asset)
    {
        var number = references.FindIndex(known => (known.bundle, known.name, known.type) == (asset.bundle, asset.name, asset.type));
        if (number >= 0)
            return number;
        references.Add(asset);
        return references.Count - 1;
    }

    private int ShapeNumber(RecordValue record)
    {
        // The order of the fields is part of the shape, because WriteRecord writes bare values in
        // that order. The same class filled as a, b and as b, a makes two shapes.
        var key = record.type.AssemblyQualifiedName + "\n" + string.Join('\n', record.fields.Select(pair => pair.field.name));
        if (!m_shapeNumbers.TryGetValue(key, out var number))
        {
            m_shapes.Add(record);
            // The record is already in the list, so numbers start at 1 and 0 is left for null.
            m_shapeNumbers[key] = number = m_shapes.Count;
        }
        return number;
    }

    /// <summary>
    /// Seven bits to a byte: 127 takes one byte, 300 takes two. It also serves for the numbers of
    /// texts, shapes and references.
    /// </summary>
    public void WriteCount(int count) => m_writer.Write7BitEncodedInt(count);

    public void WriteRecord(RecordValue record)
    {
        WriteCount(ShapeNumber(record));
        // Added before the fields are written, so a record stands ahead of those inside it.
        places.Add(record.place);
        foreach (var (field, one) in record.fields)
            Write(one, field.type);
    }

    /// <summary>
    /// The declared type decides whether a marker goes in front, so it has to be the type of the
    /// field or element and not that of the value.
    /// </summary>
    public void Write(object? value, Type type)
    {
        if (Nullable.GetUnderlyingType(type) is { } inner)
        {
            m_writer.Write(value is not null);
            if (value is not null)
                Write(value, inner);
            return;
        }
        // Numbers and enums have no marker for none, so null is not allowed here.
        if (type.IsPrimitive || type.IsEnum)
        {
            WritePrimitive(value!, Type.GetTypeCode(type));
            return;
        }
        switch (value)
        {
            case null: WriteCount(0); break;
            case string text: WriteCount(TextNumber(text)); break;
            // For an asset 0 is none, 1 a record written in place and the rest a reference: the
            // first one, number 0, is written as 2.
            case AssetReference asset: WriteCount(ReferenceNumber(asset) + 2); break;
            // Shifted by 2 as well: 0 is none and 1 announces a part of another template.
            case ObjectReference target: WriteCount(target.number + 2); break;
            case ListValue list:
                // One more than there are items, so an empty list is 1 and differs from null,
                // which is 0.
                WriteCount(list.items.Count + 1);
                foreach (var item in list.items)
                    Write(item, list.element);
                break;
            case RecordValue record:
                // Without this 1 the number of the shape would be taken for a reference. Other
                // records need no marker, as their fields can hold nothing else.
                if (typeof(Asset).IsAssignableFrom(type))
                    WriteCount(1);
                WriteRecord(record);
                break;
            case TemplatePart part:
                templateParts.Add(part);
                WriteCount(1);
                // No shift here, since a part always has a template.
                WriteCount(ReferenceNumber(part.template));
                Write(part.path, typeof(string));
                break;
            case Vector2 block: m_writer.Write(Bytes(block)); break;
            case Vector3 block: m_writer.Write(Bytes(block)); break;
            case Vector4 block: m_writer.Write(Bytes(block)); break;
            case Quaternion block: m_writer.Write(Bytes(block)); break;
            case Color block: m_writer.Write(Bytes(block)); break;
            default: throw new InvalidOperationException($"A bundle cannot hold a {value.GetType()}.");
        }

        // Copies the memory of the struct, so the order of its fields is part of the format.
        static ReadOnlySpan<byte> Bytes<T>(T block) where T : unmanaged => MemoryMarshal.AsBytes(new[] { block }.AsSpan());
    }

    private void WritePrimitive(object value, TypeCode code)
    {
        // GetTypeCode gives the number type beneath an enum, so one based on byte takes a single
        // byte.
        value = value is Enum ? Convert.ChangeType(value, code) : value;
        switch (code)
        {
            case TypeCode.Boolean: m_writer.Write((bool)value); break;
            case TypeCode.Byte: m_writer.Write((byte)value); break;
            case TypeCode.SByte: m_writer.Write((sbyte)value); break;
            case TypeCode.Int16: m_writer.Write((short)value); break;
            case TypeCode.UInt16: m_writer.Write((ushort)value); break;
            // As a number it takes two bytes; BinaryWriter would encode a char in a varying length
            // and refuse half of a surrogate pair.
            case TypeCode.Char: m_writer.Write((ushort)(char)value); break;
            case TypeCode.Int32: m_writer.Write((int)value); break;
            case TypeCode.UInt32: m_writer.Write((uint)value); break;
            case TypeCode.Int64: m_writer.Write((long)value); break;
            case TypeCode.UInt64: m_writer.Write((ulong)value); break;
            case TypeCode.Single: m_writer.Write((float)value); break;
            case TypeCode.Double: m_writer.Write((double)value); break;
            default: throw new InvalidOperationException($"A bundle cannot hold a {code}.");
        }
    }
}
