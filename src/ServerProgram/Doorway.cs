namespace ServerProgram;

/// <summary>
/// Lets only so many in at a time. Once it is full, whoever has most places gives one up for a newcomer: to keep others out, one
/// would need as many addresses as there are places.
/// </summary>
internal sealed class Doorway(int places)
{
    private readonly List<Guest> m_guests = []; // who came first stands first

    /// <param name="leave">Ends what the guest does here. The game of an honest one comes again by itself.</param>
    /// <returns>Gives the place back.</returns>
    public IDisposable Enter(string sender, Action leave)
    {
        var guest = new Guest(this, sender, leave);
        Guest? greediest = null;
        lock (m_guests)
        {
            m_guests.Add(guest);
            if (m_guests.Count > places)
            {
                greediest = m_guests.GroupBy(static one => one.sender).MaxBy(static group => group.Count())!.First();
                m_guests.Remove(greediest);
            }
        }
        greediest?.leave();
        return guest;
    }

    private sealed class Guest(Doorway doorway, string sender, Action leave) : IDisposable
    {
        public readonly string sender = sender;
        public readonly Action leave = leave;

        public void Dispose()
        {
            lock (doorway.m_guests)
                doorway.m_guests.Remove(this);
        }
    }
}
