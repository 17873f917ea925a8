namespace Server.Backups;

/// <summary>The name that a player gives a backup. It is the same in capital and small letters.</summary>
internal static class BackupId
{
    public static bool IsOne(string text) => text.Length is >= 4 and <= 16 && text.All(char.IsAsciiLetterOrDigit);
    public static bool AreSame(string id, string other) => id.Equals(other, StringComparison.OrdinalIgnoreCase);
}
