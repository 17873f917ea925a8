/*
 * Chooses by reflection how a type is stored, and holds the formatters for single values. Create
 * picks one formatter for a type; those for arrays and records call it again for what they hold,
 * so one call builds the whole tree before anything is written. Write and Read of a formatter must
 * mirror each other, because the bytes carry no type names.
 */
namespace Kelvo.Save;

using System.Reflection;
using System.Text;

/// <summary>Writes and reads values of one type.</summary>
internal abstract class Formatter<T>
{
    public abstract void Write(RecordWriter writer, T value);
    public abstract T Read(ref RecordReader reader);
}

internal static class Formatter
{
    /// <summary>The formatter for a type, with what the code says about null in it.</summary>
    public static Formatter<T> Create<T>(NullabilityInfo? nullability = null) => (Formatter<T>)Create(typeof(T), nullability);

    /// <summary>
    /// The order counts: unions and maps must be caught before the last resort, which treats a type
    /// as a record with keys. Nothing is cached, so a record type that holds itself, even through a
    /// list, would build formatters without end.
    /// </summary>
    private static object Create(Type type, NullabilityInfo? nullability)
    {
        if (type == typeof(bool))
            return new BoolFormatter();
        if (type == typeof(string))
            return new TextFormatter();
        if (type == typeof(UnknownPart))
            return new UnknownPartFormatter();
        if (IsScalar(type))
            return New(typeof(ScalarFormatter<>), [type]);
        if (type.IsDefined(typeof(UnionAttribute), inherit: false))
            return New(typeof(UnionFormatter<>), [type]);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(RecordDictionary<>))
            return New(typeof(DictionaryFormatter<>), type.GenericTypeArguments);

        var element = type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : null;
        if (element == null)
            return New(typeof(ObjectFormatter<>), [type]);

        // For a List<int> this gives a ScalarArrayFormatter<int> inside a ListFormatter<int>.
        // Entries that are not scalar must be classes, as ArrayFormatter accepts nothing else.
        // What is known about null in them sits in ElementType for an array, but in the first type
        // argument for a list.
        var array = IsScalar(element)
            ? New(typeof(ScalarArrayFormatter<>), [element])
            : New(typeof(ArrayFormatter<>), [element], type.IsArray ? nullability?.ElementType : nullability?.GenericTypeArguments[0]);
        return type.IsArray ? array : New(typeof(ListFormatter<>), [element], array);
    }

    /// <summary>
    /// These are stored as their bytes in memory. ObjectFormatter replaces the enum type of a
    /// property by its number type beforehand, so the limit to int and uint concerns enums met
    /// elsewhere, such as in lists.
    /// </summary>
    private static bool IsScalar(Type type) =>
        type.IsEnum && Enum.GetUnderlyingType(type) is var number && (number == typeof(int) || number == typeof(uint))
        || type == typeof(sbyte) || type == typeof(byte) || type == typeof(short) || type == typeof(ushort) || type == typeof(char)
        || type == typeof(int) || type == typeof(uint) || type == typeof(long) || type == typeof(float);

    private static object New(Type formatter, Type[] types, params object?[] arguments) =>
        Activator.CreateInstance(formatter.MakeGenericType(types), arguments)!;
}

internal sealed class ScalarFormatter<T> : Formatter<T> where T : unmanaged
{
    public override void Write(RecordWriter writer, T value) => writer.Write(value);
    public override T Read(ref RecordReader reader) => reader.Read<T>();
}

internal sealed class BoolFormatter : Formatter<bool>
{
    public override void Write(RecordWriter writer, bool value) => writer.Write((byte)(value ? 1 : 0));
    public override bool Read(ref RecordReader reader) => reader.Read<byte>() switch
    {
        0 => false,
        1 => true,
        var other => throw reader.Damaged($"{other} stands for neither yes nor no"),
    };
}

internal sealed class TextFormatter : Formatter<string?>
{
    /// <summary>
    /// Throws on broken text in both directions: half a surrogate pair already fails in
    /// GetByteCount, before its length is written.
    /// </summary>
    private static readonly UTF8Encoding s_encoding = new(false, throwOnInvalidBytes: true);

    public override void Write(RecordWriter writer, string? value)
    {
        if (value == null)
        {
            writer.Write(-1);
            return;
        }
        // Counts bytes, not characters: "é" is stored with length 2. An empty text has length 0
        // and so stays distinct from null, which is -1.
        var length = s_encoding.GetByteCount(value);
        writer.Write(length);
        s_encoding.GetBytes(value, writer.Append(length));
    }

    public override string? Read(ref RecordReader reader)
    {
        var length = reader.Read<int>();
        if (length == -1)
            return null;
        try
        {
            return s_encoding.GetString(reader.Take(length));
        }
        catch (DecoderFallbackException)
        {
            throw reader.Damaged("a text is not UTF-8");
        }
    }
}
