/*
 * Reads texts of one word or a few numbers into primitives, enums, strings, colours, vectors and
 * rotations. Reads tells a caller which types are accepted, and TryRead picks a private reader by
 * the type. These readers answer null for what they cannot read, and TryRead turns that into a
 * message with the words of Describe or the names of the enum. Nothing is kept between calls;
 * named colours come from the function that the caller passes.
 */
namespace Content.Values;

using System.Globalization;
using System.Numerics;
using Engine;

/// <summary>Values that are written as one word or a few numbers.</summary>
public static class Scalars
{
    /// <summary>
    /// Binder asks this before it calls TryRead, so a new type needs an entry here as well as a
    /// reader.
    /// </summary>
    public static bool Reads(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(Color) ||
        type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4) || type == typeof(Quaternion);

    /// <summary>
    /// Also gets types that are no scalars, such as the element of a list, and then gives their
    /// name. An Int32 becomes "whole number (Int32)".
    /// </summary>
    public static string Describe(Type type) => type == typeof(string) ? "text" : type.IsEnum || !type.IsPrimitive ? type.Name
        : Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => "true or false",
            TypeCode.Single or TypeCode.Double => "number",
            TypeCode.Char => "single character",
            _ => $"whole number ({type.Name})",
        };

    /// <param name="findColor">Finds a colour by its name.</param>
    public static bool TryRead(string text, Type type, out object? value, out string problem, Func<string, Color?>? findColor = null)
    {
        // Null stands for failure, so a string succeeds even when empty. A colour that ReadColor
        // does not know is tried as a row of numbers, such as "1 0.5 0".
        value = type == typeof(string) ? text : type.IsEnum ? ReadEnum(text, type) : type.IsPrimitive ? ReadPrimitive(text, type)
            : type == typeof(Color) && ReadColor(text, findColor) is { } color ? color : ReadNumbers(text, type);
        problem = value is not null ? "" : type.IsEnum
            ? $"'{text}' is no {type.Name}. There are {string.Join(", ", Enum.GetNames(type).Take(40))}."
            : $"'{text}' is no {Describe(type)}.";
        return value is not null;
    }

    private static object? ReadEnum(string text, Type type)
    {
        // Enum.Parse takes any number, also one that the enum does not name.
        if (!Enum.TryParse(type, text, out var value))
            return null;
        // Combined flags are not defined as one value, so their spelling decides. With A = 1 and B
        // = 2, "A, B" is spelled in names and passes, while 8 is spelled "8" and is refused.
        return Enum.IsDefined(type, value) || type.IsDefined(typeof(FlagsAttribute), false) && !char.IsDigit(value.ToString()![0]) ? value : null;
    }

    /// <summary>
    /// The result is boxed as exactly the type asked for, which the casts in ValueWriter rely on. A
    /// number out of range gives null, as 256 does for a byte.
    /// </summary>
    private static object? ReadPrimitive(string text, Type type)
    {
        var culture = CultureInfo.InvariantCulture;
        var isHex = text.StartsWith("0x");
        var digits = isHex ? text[2..] : text;
        // Hexadecimal digits take no sign: "0xFF" is 255 for a byte and -1 for an sbyte, and
        // "-0x10" is refused. Decimal ones take a sign but no spaces or separators. Floating-point
        // types read the whole text and refuse NaN and infinity.
        var style = isHex ? NumberStyles.AllowHexSpecifier : NumberStyles.AllowLeadingSign;
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Boolean => text switch { "true" => true, "false" => false, _ => null },
            TypeCode.Byte => byte.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.SByte => sbyte.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.Int16 => short.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.UInt16 => ushort.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.Int32 => int.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.UInt32 => uint.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.Int64 => long.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.UInt64 => ulong.TryParse(digits, style, culture, out var number) ? number : null,
            TypeCode.Single => float.TryParse(text, NumberStyles.Float, culture, out var number) && float.IsFinite(number) ? number : null,
            TypeCode.Double => double.TryParse(text, NumberStyles.Float, culture, out var number) && double.IsFinite(number) ? number : null,
            TypeCode.Char => text.Length == 1 ? text[0] : null,
            _ => null,
        };
    }

    /// <summary>
    /// One part that is no number spoils the whole. Several spaces in a row count as one.
    /// </summary>
    private static object? ReadNumbers(string text, Type type)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var n = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (ReadPrimitive(parts[i], typeof(float)) is not float number)
                return null;
            n[i] = number;
        }
        // The count has to suit the type, or the result is null. Three numbers for a Quaternion
        // are Euler angles, four are its components as they stand.
        return n.Length switch
        {
            2 when type == typeof(Vector2) => new Vector2(n[0], n[1]),
            3 when type == typeof(Vector3) => new Vector3(n[0], n[1], n[2]),
            4 when type == typeof(Vector4) => new Vector4(n[0], n[1], n[2], n[3]),
            3 when type == typeof(Quaternion) => Rotations.Euler(n[0], n[1], n[2]),
            4 when type == typeof(Quaternion) => new Quaternion(n[0], n[1], n[2], n[3]),
            3 when type == typeof(Color) => new Color(n[0], n[1], n[2]),
            4 when type == typeof(Color) => new Color(n[0], n[1], n[2], n[3]),
            _ => null,
        };
    }

    /// <summary>A colour by its name, and, if asked, how much it covers: "ink", "night 0.58". Or its six or eight digits.</summary>
    private static Color? ReadColor(string text, Func<string, Color?>? find)
    {
        // "night 0.58" has its space at 5, so "night" is looked up and .58 becomes the alpha. An
        // unknown name sends the whole text to Color.TryParse.
        var space = text.IndexOf(' ');
        if (find?.Invoke(space < 0 ? text : text[..space]) is not { } named)
            return Color.TryParse(text, out var color) ? color : null;
        return space < 0 ? named : ReadPrimitive(text[(space + 1)..], typeof(float)) is float alpha ? named.WithAlpha(alpha) : null;
    }
}
