namespace Server;

using Server.Calls;
using Server.Keys;
using Server.Records;
using Server.Words;

/// <summary>
/// Keeps copies of games, carries them to other machines and hands out gifts and news: a function from request to reply.
/// Everything it remembers lies in one folder, but for backups that players shall find.
/// </summary>
public sealed class GameServer
{
    /// <summary>The address of a server inside the game. It exists nowhere else.</summary>
    public const string EMBEDDED_ADDRESS = "https://game.invalid";

    /// <summary>Inside the server's folder. Each file in it is a backup that players may carry elsewhere.</summary>
    public const string BACKUP_FOLDER = "backups";

    private const string CALLS = "/prd/kelvo";
    private const int MAX_BYTES = 1 << 14, MAX_BYTES_WITH_COPY = 1 << 20; // the largest image makes 700 KB

    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly Lock m_turn = new();
    private readonly CallerLimits m_limits;
    private readonly CallDesk m_calls;
    private readonly WordService m_words;

    /// <param name="backupHome">Where the folder with the backups lies; with the rest if left out. If it doesn't answer, all other calls work.</param>
    public GameServer(string folder, ServerSettings settings, TimeProvider clock, string? backupHome = null)
    {
        m_limits = new(clock);
        var backups = new RecordFolder(backupHome ?? folder, m_limits, patience: backupHome == null ? null : new(s_patience));
        var files = new RecordFolder(folder, m_limits, earlier: backupHome == null ? null : backups);
        var keys = ServerKeys.Load(files);
        card = keys.CreateCard(EMBEDDED_ADDRESS);
        m_calls = new(files, backups, keys, settings, m_limits, clock, error => failed?.Invoke(error));
        m_words = new(settings.country, new(settings.wordLists));
    }

    /// <summary>A fault or a full disk has kept the server from answering a call. The game has been told so.</summary>
    public event Action<Exception>? failed;

    public ServerCard card { get; }

    /// <summary>Longer requests are refused. Only one call brings a copy of a game along.</summary>
    public static int GetMaxBytes(string path) => path == CALLS + CallTable.STORE_COPY ? MAX_BYTES_WITH_COPY : MAX_BYTES;

    public static string NameBackup(string id) => $"backup-{id.ToLowerInvariant()}.json";

    /// <summary>Can be called on any thread; requests are answered one at a time.</summary>
    /// <param name="path">All behind the address.</param>
    /// <param name="caller">The address of the sender; "" for the game itself, which has no limits.</param>
    public ServerReply Answer(string path, byte[] body, string caller)
    {
        lock (m_turn)
        {
            if (body.Length > GetMaxBytes(path))
                return new(413, []);
            if (!m_limits.TryRequest(caller, body.Length))
                return new(429, []);
            if (m_words.Answer(path, body) is { } words)
                return words;
            var reply = path.StartsWith(CALLS, StringComparison.Ordinal) ? m_calls.Answer(path[CALLS.Length..], body, caller) : null;
            return reply == null ? new(404, []) : m_limits.hasRefusedFile ? new(429, []) : new(200, reply);
        }
    }
}
