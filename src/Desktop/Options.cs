namespace Desktop;

using System.Globalization;
using System.Numerics;
using Desktop.Drawing3D;
using Desktop.Platform;
using Engine.Platform;
using Kelvo.Scene;
using Server;

/// <summary>What the command line asks for.</summary>
internal sealed record Options
{
    public static readonly string help = $"""
        Pipkin Isle {Device.info.build}
        Usage: PipkinIsle [options]
          --data DIR         keep saves and settings in DIR
          --server FILE      keep copies of the game where this server-card.json leads
          --size WxH         size of the window; without it, 1280x720 or what the screen has room for
          --full-screen      start on the whole screen; Alt+Enter changes it in play
          --silent           open no sound device
          --log-hits         tell how every number in a battle came about
          --log-events       tell what the player has achieved and spent
          --scene NAME       open any scene but a battle at once, such as worldmap or customstone. Without a save it begins with a
                             prepared one that has something to show there; that one is kept, so name a --data DIR of its own
        For pictures and tests; each frame then counts for 1/60 s, however long it takes:
          --frames N         end after N frames
          --shot FILE        write a picture of the window (png), by default of the last frame
          --tap X,Y          tap there, in canvas units (0,0 is the lower left, 1280,720 the upper right)
          --at N             the frame for the last --shot or --tap
          --quality NAME     least, low, medium, high or full; in play the game finds out by itself
        Without --data, saves and {LogFile.NAME} lie in {DesktopDevice.defaultHome}
        To report a fault, send {LogFile.NAME} with a few words about what you did just before.
        """;

    public string? dataFolder { get; init; }

    /// <summary>Null: the server inside the game.</summary>
    public ServerCard? server { get; init; }
    public int width { get; init; } = 1280;
    public int height { get; init; } = 720;

    /// <summary>The player has named no size.</summary>
    public bool fitsScreen { get; init; } = true;
    public bool isFullScreen { get; init; }
    public bool isSilent { get; init; }
    public bool logsHits { get; init; }
    public bool logsEvents { get; init; }

    /// <summary>Null: the game begins as always.</summary>
    public string? scene { get; init; }
    public Quality quality { get; init; } = Quality.low;

    /// <summary>Null: until the player ends the game.</summary>
    public int? frames { get; init; }
    public IReadOnlyList<Shot> shots { get; init; } = [];
    public IReadOnlyList<Tap> taps { get; init; } = [];

    /// <summary>Every run shows the same, since frames do not follow the clock.</summary>
    public bool isRehearsed => frames is not null || shots.Count > 0 || taps.Count > 0;

    public sealed record Shot(string file, int? frame);
    public sealed record Tap(Vector2 position, int frame);

    /// <exception cref="ArgumentException">Says which option is wrong.</exception>
    public static Options Parse(string[] words)
    {
        var options = new Options();
        var shots = new List<Shot>();
        var taps = new List<Tap>();
        var isShotLast = false;

        for (var i = 0; i < words.Length; i++)
        {
            var option = words[i];
            options = option switch
            {
                "--data" => options with { dataFolder = Next() },
                "--server" => options with { server = Card(Next()) },
                "--size" => Pair('x') is var (width, height) ? options with { width = (int)width, height = (int)height, fitsScreen = false } : throw Wrong("two numbers such as 1280x720"),
                "--full-screen" => options with { isFullScreen = true },
                "--silent" => options with { isSilent = true },
                "--log-hits" => options with { logsHits = true },
                "--log-events" => options with { logsEvents = true },
                "--scene" => options with { scene = Next() is var scene && ScenePath.Find(scene) != null ? scene : throw Wrong($"one of these names: {string.Join(", ", ScenePath.names)}") },
                "--quality" => options with { quality = Next() is var name && Array.Find(Quality.all, one => one.name == name) is { } quality ? quality : throw Wrong("least, low, medium, high or full") },
                "--frames" => options with { frames = Number() },
                "--shot" => Add(shots, new(Next(), null), isShot: true),
                "--tap" => Pair(',') is var (x, y) ? Add(taps, new(new(x, y), 1), isShot: false) : throw Wrong("a place such as 640,360"),
                "--at" => SetFrame(Number()),
                _ => throw new ArgumentException($"Unknown option {option}."),
            };

            string Next() => ++i < words.Length ? words[i] : throw new ArgumentException($"{option} needs a value.");
            int Number() => int.TryParse(Next(), out var number) && number > 0 ? number : throw Wrong("a number from 1");
            ArgumentException Wrong(string wanted) => new($"{option} needs {wanted}.");
            (float, float)? Pair(char separator)
            {
                var parts = Next().Split(separator);
                return parts.Length == 2 && Read(parts[0], out var first) && Read(parts[1], out var second) ? (first, second) : null;
            }
        }
        return options with { shots = shots, taps = taps };

        static ServerCard Card(string file)
        {
            try
            {
                return ServerCard.Read(File.ReadAllBytes(file));
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
            {
                throw new ArgumentException($"--server {file}: {error.Message}", error);
            }
        }

        static bool Read(string word, out float number) => float.TryParse(word, CultureInfo.InvariantCulture, out number) && number >= 0;

        Options Add<T>(List<T> list, T item, bool isShot)
        {
            list.Add(item);
            isShotLast = isShot;
            return options;
        }

        Options SetFrame(int frame)
        {
            if (isShotLast)
                shots[^1] = shots[^1] with { frame = frame };
            else if (taps.Count > 0)
                taps[^1] = taps[^1] with { frame = frame };
            else
                throw new ArgumentException("--at belongs behind the --shot or --tap that it dates.");
            return options;
        }
    }
}
