namespace ServerProgram;

using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Connections;

/// <summary>Lets only so many connections of one sender in at a time, so that nobody takes up the room of all others.</summary>
internal sealed class Doorway(Sender sender)
{
    private const int MOST_OF_ONE = 50; // a school may play behind one address

    private readonly ConcurrentDictionary<string, int> m_counts = [];

    public ConnectionDelegate Guard(ConnectionDelegate next) => async connection =>
    {
        var address = (connection.RemoteEndPoint as IPEndPoint)?.Address;
        if (sender.IsProxy(address))
        {
            await next(connection);
            return;
        }
        var name = sender.Find(address, null);
        try
        {
            if (m_counts.AddOrUpdate(name, 1, static (_, count) => count + 1) <= MOST_OF_ONE)
                await next(connection);
            else
                connection.Abort();
        }
        finally
        {
            if (m_counts.AddOrUpdate(name, 0, static (_, count) => count - 1) == 0)
                m_counts.TryRemove(new(name, 0));
        }
    };
}
