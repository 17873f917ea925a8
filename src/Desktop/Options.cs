namespace Desktop;

using System.Globalization;
using System.Numerics;
using Desktop.Drawing3D;
using Desktop.Platform;
using Engine.Platform;
using Kelvo.Scene;
using Server;

/// <summary>What the command line asks for.</summary>
internal sealed class Options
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

    private readonly List<Shot> m_shots = [];
    private readonly List<Tap> m_taps = [];

    public string? dataFolder { get; private set; }

    /// <summary>Null: the server inside the game.</summary>
    public ServerCard? server { get; private set; }
    public int width { get; private set; } = 1280;
    public int height { get; private set; } = 720;

    /// <summary>The player has named no size.</summary>
    public bool fitsScreen { get; private set; } = true;
    public bool isFullScreen { get; private set; }
    public bool isSilent { get; private set; }
    public bool logsHits { get; private set; }
    public bool logsEvents { get; private set; }

    /// <summary>Null: the game begins as always.</summary>
    public string? scene { get; private set; }
    public Quality quality { get; private set; } = Quality.low;

    /// <summary>Null: until the player ends the game.</summary>
    public int? frames { get; private set; }
    public IReadOnlyList<Shot> shots => m_shots;
    public IReadOnlyList<Tap> taps => m_taps;

    /// <summary>Every run shows the same, since frames do not follow the clock.</summary>
    public bool isRehearsed => frames is not null || shots.Count > 0 || taps.Count > 0;

    public sealed record Shot(string file, int? frame);
    public sealed record Tap(Vector2 position, int frame);

    /// <exception cref="ArgumentException">Says which option is wrong.</exception>
    public static Options Parse(string[] words)
    {
        var options = new Options();
        // What --at dates: the shot or tap before it.
        Action<int>? date = null;
        for (var i = 0; i < words.Length; i++)
        {
            var option = words[i];
            switch (option)
            {
                case "--data": options.dataFolder = Next(); break;
                case "--server": options.server = ReadCard(Next()); break;
                case "--size":
                    var (width, height) = Pair('x', "two numbers such as 1280x720");
                    (options.width, options.height, options.fitsScreen) = ((int)width, (int)height, false);
                    break;
                case "--full-screen": options.isFullScreen = true; break;
                case "--silent": options.isSilent = true; break;
                case "--log-hits": options.logsHits = true; break;
                case "--log-events": options.logsEvents = true; break;
                case "--scene": options.scene = Next() is var scene && ScenePath.Find(scene) != null ? scene : throw Wrong($"one of these names: {string.Join(", ", ScenePath.names)}"); break;
                case "--quality": options.quality = Next() is var name && Array.Find(Quality.all, one => one.name == name) is { } quality ? quality : throw Wrong("least, low, medium, high or full"); break;
                case "--frames": options.frames = Number(); break;
                case "--shot":
                    options.m_shots.Add(new(Next(), null));
                    date = frame => options.m_shots[^1] = options.m_shots[^1] with { frame = frame };
                    break;
                case "--tap":
                    var (x, y) = Pair(',', "a place such as 640,360");
                    options.m_taps.Add(new(new(x, y), 1));
                    date = frame => options.m_taps[^1] = options.m_taps[^1] with { frame = frame };
                    break;
                case "--at": (date ?? throw new ArgumentException("--at belongs behind the --shot or --tap that it dates."))(Number()); break;
                default: throw new ArgumentException($"Unknown option {option}.");
            }

            string Next() => ++i < words.Length && words[i] != "" ? words[i] : throw new ArgumentException($"{option} needs a value.");
            int Number() => int.TryParse(Next(), out var number) && number > 0 ? number : throw Wrong("a number from 1");
            (float, float) Pair(char separator, string wanted) => Next().Split(separator) is [var one, var other] && Read(one, out var first) && Read(other, out var second) ? (first, second) : throw Wrong(wanted);
            ArgumentException Wrong(string wanted) => new($"{option} needs {wanted}.");
        }
        return options;

        static bool Read(string word, out float number) => float.TryParse(word, CultureInfo.InvariantCulture, out number) && number >= 0;
    }

    private static ServerCard ReadCard(string file)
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
}
