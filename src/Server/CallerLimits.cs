namespace Server;

/// <summary>What one address may ask for, so that nobody guesses keys or fills the disk. The game that the server is part of has no limits.</summary>
internal sealed class CallerLimits(TimeProvider clock)
{
    private const int POINTS = 300, BYTES_A_POINT = 1 << 15; // a minute
    private const int GUESSES = 20; // an hour
    private const int NEW_FILES = 30; // a day
    private const long LEAST_ROOM = 1 << 30;

    private readonly Tally m_points = new(TimeSpan.FromMinutes(1)), m_guesses = new(TimeSpan.FromHours(1)), m_files = new(TimeSpan.FromDays(1));
    private string m_address = "";

    /// <summary>The request that is being answered would have made one file too many.</summary>
    public bool hasRefusedFile { get; private set; }

    /// <summary>False once the address has to wait.</summary>
    public bool TryRequest(string address, int bytes)
    {
        (m_address, hasRefusedFile) = (address, false);
        return address == "" || m_points.Add(address, 1 + bytes / BYTES_A_POINT, clock.GetUtcNow()) <= POINTS;
    }

    /// <summary>False once the address has named too many wrong backups or keys. Then not even the right ones open anything.</summary>
    public bool MayGuess(string address) => address == "" || m_guesses.Add(address, 0, clock.GetUtcNow()) < GUESSES;

    public void NoteGuess(string address) => m_guesses.Add(address, 1, clock.GetUtcNow());

    /// <summary>To be called before a file is written.</summary>
    /// <exception cref="IOException">It must not be.</exception>
    public void CheckFile(string folder, bool isNew)
    {
        if (m_address == "")
            return;
        if (IsNearlyFull(folder))
            throw new IOException($"The disk with {folder} is nearly full. Make room, so that the server can keep more.");
        hasRefusedFile |= isNew && m_files.Add(m_address, 1, clock.GetUtcNow()) > NEW_FILES;
        if (hasRefusedFile)
            throw new IOException($"{m_address} has made {NEW_FILES} files today and may not make another.");
    }

    private static bool IsNearlyFull(string folder)
    {
        try
        {
            return new DriveInfo(folder).AvailableFreeSpace < LEAST_ROOM;
        }
        catch (ArgumentException)
        {
            return false; // a share of the network does not tell
        }
    }

    /// <summary>Counts for each address, and starts over after a while.</summary>
    private sealed class Tally(TimeSpan span)
    {
        private readonly Dictionary<string, int> m_counts = [];
        private DateTimeOffset m_end;

        public int Add(string address, int count, DateTimeOffset now)
        {
            if (now >= m_end || now < m_end - span)
            {
                m_counts.Clear();
                m_end = now + span;
            }
            return m_counts[address] = m_counts.GetValueOrDefault(address) + count;
        }
    }
}
