namespace ServerProgram;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    /// <summary>What settings.json can hold.</summary>
    public const string EXAMPLE = """
        {
          "terms": { "version": 2, "url": "https://example.org/terms" },  // a higher version makes everybody agree again
          "country": "FR",  // where your players are: games do not find out
          "ageQuestionCountries": ["FR"],
          "minimumGameVersion": "1.2.0",
          "hoursBetweenTransfers": 24,  // a day is what games tell their players
          "announcements": [
            { "id": 1, "url": "https://example.org/new", "isOnce": true, "priority": 5, "createdAt": "2027-01-31T12:00:00Z", "languages": ["fr"] }
          ],
          "gifts": [  // category 1 gift tickets, 2 ingredients, 3 cooking pots, 4 goods, 5 a visitor, 6 a skill stone
            { "id": 1, "item": { "category": 2, "item": 3, "count": 5 }, "supportIds": ["0123456789ABCDEF"] }
          ],
          "trustedProxy": "10.0.0.1"  // it brings the certificate and tells in X-Forwarded-For who asks
        }
        """;

    public const string HELP = $"""
        Keeps copies of players' games, so that they can go on elsewhere.
        Usage: PipkinIsleServer [options]
          --data DIR       keep everything in DIR, not where the system keeps application data
          --port N         listen on this port, 8443 unless given
          --address URL    where games find this server, such as https://games.example.org;
                           the name of this machine and the port unless given
        Give server-card.json from that folder to the players. They start the game with --server server-card.json.

        settings.json in the same folder is read at each start. For example:
        {EXAMPLE}
        """;

    /// <summary>Also where the user of a service has no such folder yet: otherwise it would depend on where the server is started from.</summary>
    public string folder { get; init; } = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "pipkin-isle-server");

    public int port { get; init; } = 8443;
    public string? address { get; init; }

    /// <exception cref="ArgumentException">Says which option is wrong.</exception>
    public static Options Parse(string[] words)
    {
        var options = new Options();
        for (var i = 0; i < words.Length; i += 2)
        {
            var (option, value) = (words[i], words.ElementAtOrDefault(i + 1) ?? throw new ArgumentException($"{words[i]} needs a value."));
            options = option switch
            {
                "--data" => options with { folder = value },
                "--port" => options with { port = ushort.TryParse(value, out var port) ? port : throw new ArgumentException($"'{value}' is no port: give a number from 1 to 65535, or 0 for any that is free.") },
                "--address" => options with { address = Uri.TryCreate(value, UriKind.Absolute, out var uri) && uri.Scheme == Uri.UriSchemeHttps ? value : throw new ArgumentException($"'{value}' is no https address.") },
                _ => throw new ArgumentException($"Unknown option {option}."),
            };
        }
        return options;
    }
}
