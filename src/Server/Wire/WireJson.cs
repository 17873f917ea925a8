namespace Server.Wire;

using System.Text.Encodings.Web;
using System.Text.Json;

/// <summary>Records as games know them: the property backupId is the field m_BackupId.</summary>
internal static class WireJson
{
    private static readonly JsonSerializerOptions s_options = new()
    {
        PropertyNamingPolicy = new FieldNames(),
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        RespectNullableAnnotations = true,
    };

    public static byte[] Write(object record) => JsonSerializer.SerializeToUtf8Bytes(record, record.GetType(), s_options);

    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T Read<T>(byte[] json) where T : class => JsonSerializer.Deserialize<T>(json, s_options) ?? throw new JsonException("There is no record.");

    private sealed class FieldNames : JsonNamingPolicy
    {
        public override string ConvertName(string name) => $"m_{char.ToUpperInvariant(name[0])}{name[1..]}";
    }
}
