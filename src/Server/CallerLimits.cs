namespace Server;

/// <summary>What one address may ask for in a minute, so that nobody guesses keys or fills the disk.</summary>
internal sealed class CallerLimits(TimeProvider clock)
{
    private const int POINTS = 300, GUESS = 30, BYTES_A_POINT = 1 << 15;

    private readonly Dictionary<string, int> m_spent = [];
    private DateTimeOffset m_end;

    /// <summary>False once the address has to wait. The game that the server is part of never does.</summary>
    public bool TryRequest(string address, int bytes) => address == "" || Spend(address, 1 + bytes / BYTES_A_POINT) <= POINTS;

    public void NoteGuess(string address) => Spend(address, GUESS);

    private int Spend(string address, int points)
    {
        var now = clock.GetUtcNow();
        if (now >= m_end || now < m_end.AddMinutes(-1))
        {
            m_spent.Clear();
            m_end = now.AddMinutes(1);
        }
        return m_spent[address] = m_spent.GetValueOrDefault(address) + points;
    }
}
