namespace Server;

using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

/// <summary>What a game needs to know to speak with a server, and to know it again.</summary>
/// <param name="address">Stands before the paths of all calls.</param>
/// <param name="modulus">Of the RSA key that signs the server's first reply.</param>
/// <param name="certificate">SHA-256 of a certificate that the server made itself, in hexadecimal digits; "" for the usual check.</param>
public sealed record ServerCard(string address, byte[] modulus, byte[] exponent, byte[] hashKey, string certificate)
{
    /// <summary>Stands over each reply and holds the <see cref="keyName"/> of whoever gives it.</summary>
    public const string KEY_HEADER = "Server-Key";

    private static readonly JsonSerializerOptions s_options = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        WriteIndented = true,
    };

    /// <exception cref="InvalidDataException">The text is no card.</exception>
    public static ServerCard Read(ReadOnlySpan<byte> json)
    {
        try
        {
            if (JsonSerializer.Deserialize<ServerCard>(TrimMark(json), s_options) is { modulus.Length: 256, exponent.Length: > 0 and <= 4, hashKey.Length: 32, certificate.Length: 0 or 64 } card
                && Uri.TryCreate(card.address, UriKind.Absolute, out var address) && address.Scheme == Uri.UriSchemeHttps)
                return card with { address = card.address.TrimEnd('/') };
        }
        catch (JsonException)
        {
        }
        throw new InvalidDataException("This is no card of a game server. Ask its operator for the file server-card.json.");
    }

    /// <summary>Tells the RSA keys of servers apart.</summary>
    [JsonIgnore] public string keyName => Convert.ToHexString(SHA256.HashData(modulus));

    /// <summary>Some editors put a mark before what they store.</summary>
    internal static ReadOnlySpan<byte> TrimMark(ReadOnlySpan<byte> text) => text.TrimStart("\uFEFF"u8);

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, s_options);
}
