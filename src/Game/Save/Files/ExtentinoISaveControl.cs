/*
 * Computes the HMAC-SHA256 that signs a save's root, and compares it with the stored one in
 * constant time.
 */
namespace Kelvo.Save;

using System.Security.Cryptography;
using System.Text;

public static class ExtentinoISaveControl
{
    public static byte[] GetCheckHash(this ISaveControl control, string key, ReadOnlySpan<byte> data) =>
        HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), data);

    /// <summary>
    /// Hashes of different lengths count as unequal.
    /// </summary>
    public static bool IsEqualHash(this ISaveControl control, ReadOnlySpan<byte> hash, ReadOnlySpan<byte> bytes) =>
        CryptographicOperations.FixedTimeEquals(hash, bytes);
}
