namespace Server;

/// <summary>What the operator of a server, or the game that brings its own, decides. All empty unless set.</summary>
public sealed record ServerSettings
{
    public Terms terms { get; init; } = new(0, "");

    /// <summary>Two-letter codes of the countries in which new players are asked for their age.</summary>
    public IReadOnlyList<string> ageQuestionCountries { get; init; } = [];

    /// <summary>Where the players of this server are.</summary>
    public string country { get; init; } = "ZZ";

    /// <summary>Older games are asked to update, such as "1.2.0".</summary>
    public string minimumGameVersion { get; init; } = "";

    /// <summary>How long a game that has moved stays where it is.</summary>
    public double hoursBetweenTransfers { get; init; }

    public IReadOnlyList<Announcement> announcements { get; init; } = [];
    public IReadOnlyList<Gift> gifts { get; init; } = [];

    /// <summary>Words that no name may hold, by list: "word" rejects equal texts, "*word*" all that contain it.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<string>> wordLists { get; init; } = new Dictionary<string, IReadOnlyList<string>>();

    /// <summary>The IP address of a proxy that tells truly whose requests it passes on.</summary>
    public string trustedProxy { get; init; } = "";
}

/// <param name="url">The page that shows them.</param>
public sealed record Terms(int version, string url);

/// <summary>A page that players see when they start the game.</summary>
/// <param name="countries">Two-letter codes; none: everywhere.</param>
/// <param name="languages">"ja", "en", "fr", "it", "de", "es", "ko", "zh_hans", "zh_hant"; none: all.</param>
public sealed record Announcement(long id, string url, bool isOnce, int priority, DateTimeOffset createdAt, IReadOnlyList<string> countries, IReadOnlyList<string> languages);

/// <param name="supportIds">Whom it is for; none: everybody.</param>
public sealed record Gift(long id, GiftItem item, IReadOnlyList<string> supportIds);

/// <summary>What the game understands as a gift.</summary>
public sealed record GiftItem(int category, int item, int count);
