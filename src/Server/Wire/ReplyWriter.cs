namespace Server.Wire;

using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

/// <summary>Packs results so that a game can tell that they come from this server and are whole.</summary>
internal sealed class ReplyWriter(RSA rsa, byte[] hashKey)
{
    private static readonly JsonSerializerOptions s_options = new()
    {
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    private readonly byte[] m_hashKey = [(byte)(hashKey[0] + 0x5D), .. hashKey[1..]]; // games raise its first byte, too

    /// <param name="key">The game's encrypt key. Only good news is encrypted.</param>
    /// <param name="isSigned">With the RSA key: the first reply of all proves who the server is.</param>
    public byte[] Write(Result result, byte[]? key, bool isSigned, uint? mask = null)
    {
        var isDone = result.code == Code.Done;
        Func<byte[], byte[]> prove = isDone && isSigned
            ? data => rsa.SignData(data, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            : data => HMACSHA256.HashData(m_hashKey, data);
        var json = WireJson.Write(result.fields);

        using var aes = Cipher.Create(isDone ? key : null);
        var reply = new Reply(
            a: ((int)result.code).ToString(),
            b: Pack(WriteHeader(json.Length, result.binary?.Length ?? 0, mask ?? BitConverter.ToUInt32(RandomNumberGenerator.GetBytes(4))))!,
            c: Pack(json)!,
            d: Pack(result.binary),
            e: Convert.ToBase64String(prove(json)),
            f: result.binary == null ? "" : Convert.ToBase64String(prove(result.binary)));
        return JsonSerializer.SerializeToUtf8Bytes(reply, s_options);

        string? Pack(byte[]? part) => part == null ? null : Convert.ToBase64String(aes?.EncryptCbc(part, Cipher.start) ?? part);
    }

    /// <summary>Both lengths, mixed with a number that comes last.</summary>
    private static byte[] WriteHeader(int json, int binary, uint mask)
    {
        var header = new byte[12];
        BinaryPrimitives.WriteUInt32LittleEndian(header, (uint)json ^ mask);
        BinaryPrimitives.WriteUInt32LittleEndian(header.AsSpan(4), (uint)binary ^ mask);
        BinaryPrimitives.WriteUInt32LittleEndian(header.AsSpan(8), mask);
        return header;
    }

    private sealed record Reply(string a, string b, string c, string? d, string e, string f);
}
