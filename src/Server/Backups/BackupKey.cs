/*
 * Makes random 16-character keys from Base32.DIGITS, tests their form, and compares what somebody
 * typed with a stored key.
 */
namespace Server.Backups;

using System.Security.Cryptography;
using System.Text;
using Server.Keys;

/// <summary>Opens a backup. People copy it by hand, in whatever letters.</summary>
internal static class BackupKey
{
    private const int LENGTH = 16;

    public static string Create() => RandomNumberGenerator.GetString(Base32.DIGITS, LENGTH);
    public static bool IsOne(string text) => text.Length == LENGTH && text.All(Base32.DIGITS.Contains);
    /// <summary>
    /// Only the typed side goes through Base32.Read; key is compared just as it was stored.
    /// </summary>
    public static bool Opens(string typed, string key) => CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Base32.Read(typed)), Encoding.UTF8.GetBytes(key));
}
