namespace Server.Keys;

using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

/// <summary>The text by which a server knows a player. It lies in the player's save and goes where that goes.</summary>
internal static class PlayerKey
{
    private const int BYTES = 32;

    public static string Write(byte[] bytes) => Base64Url.EncodeToString(bytes);
    public static bool IsOne(string text) => text.Length == 43 && Base64Url.IsValid(text, out var length) && length == BYTES;

    /// <summary>All that a server keeps of it.</summary>
    public static byte[] Hash(string key) => SHA256.HashData(Encoding.ASCII.GetBytes(key));
}
