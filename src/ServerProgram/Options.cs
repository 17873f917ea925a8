namespace ServerProgram;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    public const string HELP = """
        Keeps copies of players' games, so that they can go on elsewhere.
        Usage: PipkinIsleServer [options]
          --data DIR       keep everything in DIR, here unless given. settings.json in it tells what can be decided
          --port N         listen on this port, 8443 unless given
          --address URL    where games find this server, such as https://games.example.org;
                           the name of this machine and the port unless given
        Give server-card.json from that folder to the players. They start the game with --server server-card.json.
        """;

    public string folder { get; init; } = ".";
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
