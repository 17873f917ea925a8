namespace Server.Wire;

using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text.Json;

/// <summary>A request on its way.</summary>
/// <param name="a">Version of the game.</param>
/// <param name="b">Access key.</param>
/// <param name="c">Lengths of the two parts that follow.</param>
/// <param name="d">Its fields.</param>
/// <param name="e">Its binary part; "" if it has none.</param>
/// <param name="f">Number of the call.</param>
internal sealed record Request(string a = "", string b = "", string c = "", string d = "", string e = "", int f = 0)
{
    private static readonly JsonSerializerOptions s_options = new() { RespectNullableAnnotations = true };

    public byte[] accessKey => Convert.FromBase64String(b);

    /// <exception cref="JsonException">The text is no request.</exception>
    public static Request Read(byte[] body) => JsonSerializer.Deserialize<Request>(body, s_options) ?? throw new JsonException("There is no request.");

    /// <param name="key">Null if the request is not encrypted.</param>
    /// <exception cref="FormatException">A part is damaged.</exception>
    /// <exception cref="CryptographicException">It was encrypted with another key.</exception>
    public (byte[] json, byte[]? binary) Open(byte[]? key)
    {
        using var aes = Cipher.Create(key);
        var (header, json, binary) = (Open(c), Open(d), e == "" ? null : Open(e));
        var isWhole = header.Length == (binary == null ? 4 : 8)
            && BinaryPrimitives.ReadUInt32LittleEndian(header) == json.Length
            && (binary == null || BinaryPrimitives.ReadUInt32LittleEndian(header.AsSpan(4)) == binary.Length);
        return isWhole ? (json, binary) : throw new FormatException("The parts are not as long as they should be.");

        byte[] Open(string part) => aes == null ? Convert.FromBase64String(part) : aes.DecryptCbc(Convert.FromBase64String(part), Cipher.start);
    }
}
