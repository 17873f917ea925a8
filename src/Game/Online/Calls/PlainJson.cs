namespace Kelvo.Network.API;

using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

/// <summary>
/// Records of public fields as JSON, the way the server knows them: no white space, numbers for enums, "" and [] for what is not
/// there. Reading ignores what the record lacks.
/// </summary>
public static class PlainJson
{
    private static readonly JsonSerializerOptions s_options = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { WriteNullAsEmpty } },
    };

    public static string Write(object record) => JsonSerializer.Serialize(record, record.GetType(), s_options);

    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T Read<T>(string text) where T : class =>
        JsonSerializer.Deserialize<T>(text, s_options) ?? throw new JsonException($"There is no {typeof(T).Name} in the text.");

    private static void WriteNullAsEmpty(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
        {
            object? empty = field.PropertyType == typeof(string) ? "" : field.PropertyType.IsArray ? Array.CreateInstance(field.PropertyType.GetElementType()!, 0) : null;
            if (empty != null && field.Get is { } get)
                field.Get = record => get(record) ?? empty;
        }
    }
}
