namespace Server;

/// <summary>Versions as games tell them: 1.2, 1.2.0 and 1.2.0-beta count as the same.</summary>
internal static class GameVersion
{
    public static Version? Parse(string text)
    {
        var end = text.AsSpan().IndexOfAny('-', '+');
        return Version.TryParse(end < 0 ? text : text.AsSpan(0, end), out var version)
            ? new(version.Major, version.Minor, Math.Max(version.Build, 0), Math.Max(version.Revision, 0))
            : null;
    }
}
