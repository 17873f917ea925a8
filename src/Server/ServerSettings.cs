namespace Server;

using System.Net;
using System.Text.Json;
using System.Text.Json.Serialization;
using Server.Keys;

/// <summary>What the operator of a server, or the game that brings its own, decides. All empty unless set.</summary>
public sealed record ServerSettings
{
    /// <summary>What a game tells that has not found out where it is.</summary>
    private const string UNKNOWN = "ZZ";

    private static readonly JsonSerializerOptions s_options = new()
    {
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
        WriteIndented = true,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow, // a name with a typing error would otherwise do nothing
    };

    public Terms terms { get; init; } = new(0, "");

    /// <summary>Two-letter codes of the countries in which new players are asked for their age.</summary>
    public IReadOnlyList<string> ageQuestionCountries { get; init; } = [];

    /// <summary>Where the players of this server are, unless their games know it.</summary>
    public string country { get; init; } = UNKNOWN;

    /// <summary>Older games are asked to update, such as "1.2.0".</summary>
    public string minimumGameVersion { get; init; } = "";

    /// <summary>How long a game that has moved stays where it is; 0 if left out.</summary>
    public double? hoursBetweenTransfers { get; init; }

    public IReadOnlyList<Announcement> announcements { get; init; } = [];
    public IReadOnlyList<Gift> gifts { get; init; } = [];

    /// <summary>What no name may hold, by list: "word" rejects equal texts, "*word*" all that contain it.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<string>> wordLists { get; init; } = new Dictionary<string, IReadOnlyList<string>>();

    /// <summary>The IP address of a proxy that tells truly whose requests it passes on.</summary>
    public string trustedProxy { get; init; } = "";

    /// <summary>Reads them from a JSON text, in which what is left out stays as it is here.</summary>
    /// <exception cref="InvalidDataException">Tells all that is wrong.</exception>
    public static ServerSettings Read(ReadOnlySpan<byte> json)
    {
        ServerSettings settings;
        try
        {
            settings = JsonSerializer.Deserialize<ServerSettings>(ServerCard.TrimMark(json), s_options) ?? new();
        }
        catch (JsonException error)
        {
            throw new InvalidDataException(error.Message, error);
        }
        var faults = settings.FindFaults().ToArray();
        return faults.Length == 0 ? settings : throw new InvalidDataException(string.Join('\n', faults));
    }

    /// <summary>Whether a player is in one of these countries.</summary>
    /// <param name="told">By the game.</param>
    internal bool IsIn(IReadOnlyList<string> countries, string told) => countries.Contains(told) || told == UNKNOWN && countries.Contains(country);

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, s_options);

    private IEnumerable<string> FindFaults()
    {
        if (terms.version < 0 || terms.version > 0 != IsPage(terms.url))
            yield return "terms: give a version from 1 together with the http address of their page, or neither.";
        if (minimumGameVersion != "" && GameVersion.Parse(minimumGameVersion) == null)
            yield return $"minimumGameVersion: '{minimumGameVersion}' is not of the form 1.2.0.";
        if (hoursBetweenTransfers is not (null or >= 0 and <= 10_000))
            yield return "hoursBetweenTransfers: give a number from 0 to 10000.";
        if (trustedProxy != "" && !IPAddress.TryParse(trustedProxy, out _))
            yield return $"trustedProxy: '{trustedProxy}' is no IP address.";
        foreach (var code in ageQuestionCountries.Append(country).Concat(announcements.SelectMany(static one => one.countries)))
            if (code is not [>= 'A' and <= 'Z', >= 'A' and <= 'Z'])
                yield return $"'{code}' is no country. Give its two capital letters.";

        foreach (var announcement in announcements)
        {
            if (!IsPage(announcement.url))
                yield return $"announcement {announcement.id}: '{announcement.url}' is no http address.";
            foreach (var language in announcement.languages.Except(Announcement.allLanguages))
                yield return $"announcement {announcement.id}: '{language}' is none of {string.Join(", ", Announcement.allLanguages)}.";
        }
        foreach (var group in announcements.CountBy(static one => one.id).Where(static group => group.Value > 1))
            yield return $"announcement {group.Key}: {group.Value} have this id.";
        foreach (var gift in gifts.Where(static gift => gift.item is not { category: >= 1 and <= 6, item: >= 0, count: >= 1 }))
            yield return $"gift {gift.id}: the category is 1 to 6, the item from 0 and the count from 1.";
        foreach (var (gift, player) in gifts.SelectMany(static gift => (gift.supportIds ?? []).Select(player => (gift.id, player))))
            if (player == null || Base32.Read(player) is not { Length: 16 } digits || !digits.All(Base32.DIGITS.Contains)) // nobody would ever get it
                yield return $"gift {gift}: '{player}' is no support ID. Give its 16 letters and digits.";
        foreach (var group in gifts.CountBy(static gift => gift.id).Where(static group => group.Value > 1))
            yield return $"gift {group.Key}: {group.Value} have this id.";
    }

    private static bool IsPage(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttp || uri.Scheme == Uri.UriSchemeHttps);
}
