namespace Server;

/// <summary>A page that players see when they start the game.</summary>
public sealed record Announcement(long id, string url)
{
    /// <summary>In the order in which games count them, from 1.</summary>
    internal static string[] allLanguages { get; } = ["ja", "en", "fr", "it", "de", "es", "ko", "zh_hans", "zh_hant"];

    /// <summary>Otherwise they see it at every start.</summary>
    public bool isOnce { get; init; }

    /// <summary>Higher ones come first, and among equals the older ones.</summary>
    public int priority { get; init; }
    public DateTimeOffset createdAt { get; init; }

    /// <summary>Two-letter codes; none: everywhere.</summary>
    public IReadOnlyList<string> countries { get; init; } = [];

    /// <summary>Some of ja, en, fr, it, de, es, ko, zh_hans, zh_hant; none: all.</summary>
    public IReadOnlyList<string> languages { get; init; } = [];

    internal bool IsFor(int language) => languages.Count == 0 || languages.Contains(allLanguages.ElementAtOrDefault(language - 1));
}
