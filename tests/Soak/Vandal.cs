namespace Soak;

using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Server;
using Server.Tests;

/// <summary>Somebody who tries to harm the server or to get at what others keep there.</summary>
internal sealed class Vandal(KilledServer victim, int number)
{
    private const string STORE = "/prd/kelvo/post-backup-data";

    private static int s_done;

    private readonly string m_address = $"127.2.0.{number + 1}";
    private readonly Random m_random = new(number);

    public static string count => $"vandals struck {s_done} times";

    public void Live(Action<string> report, CancellationToken end)
    {
        Action<CancellationToken>[] blows = [Flood, SendSlowly, LieAboutLengths, Replay, SendManyHeaders, SendGarbage, LeaveInTheMiddle, end => Guess(report, end)];
        while (!end.WaitHandle.WaitOne(m_random.Next(1000, 20_000)))
        {
            try
            {
                blows[m_random.Next(blows.Length)](end);
            }
            catch (Exception error) when (error is IOException or SocketException or HttpRequestException or OperationCanceledException or Xunit.Sdk.XunitException or AggregateException or System.Security.Authentication.AuthenticationException or ObjectDisposedException)
            {
                // The server has thrown it out, or has just been killed.
            }
            Interlocked.Increment(ref s_done);
        }
    }

    /// <summary>More connections than there are places, which it keeps as long as it may.</summary>
    private void Flood(CancellationToken end)
    {
        var sockets = new List<Socket>();
        try
        {
            for (var i = 0; i < 250; i++)
                sockets.Add(victim.Connect(m_address, end).GetAwaiter().GetResult());
            end.WaitHandle.WaitOne(m_random.Next(30_000));
        }
        finally
        {
            sockets.ForEach(static socket => socket.Dispose());
        }
    }

    private void SendSlowly(CancellationToken end)
    {
        using var line = Open(end);
        Write(line, $"POST {STORE} HTTP/1.1\r\nHost: a\r\nContent-Length: 1000000\r\n\r\n{new string('a', m_random.Next(900_000))}");
        for (var i = 0; i < 60 && !end.WaitHandle.WaitOne(1000); i++)
            Write(line, "a");
    }

    private void LieAboutLengths(CancellationToken end)
    {
        foreach (var length in new[] { "Content-Length: 5", "Content-Length: 2000000000", "Content-Length: -1", "Transfer-Encoding: chunked", "Content-Length: 5\r\nContent-Length: 50" })
        {
            using var line = Open(end);
            Write(line, $"POST {STORE} HTTP/1.1\r\nHost: a\r\n{length}\r\n\r\nFFFFFFFF\r\n{new string('a', 1000)}");
            line.ReadAtLeast(new byte[12], 12, throwOnEndOfStream: false);
        }
    }

    /// <summary>The same copy again and again, until it may send no more.</summary>
    private void Replay(CancellationToken end)
    {
        using var http = new HttpClient(victim.CreateWay(m_address));
        var game = Join(http);
        game.Backup($"vandal{number}", RandomNumberGenerator.GetBytes(512 * 1024));
        var copy = game.PackOwn(2003, new { m_BackupAppVer = 2 }, new byte[512 * 1024]);
        for (var i = 0; i < 30 && !end.IsCancellationRequested; i++)
            Post(http, STORE, copy);
    }

    private void SendManyHeaders(CancellationToken end)
    {
        using var line = Open(end);
        Write(line, "POST / HTTP/1.1\r\n");
        for (var i = 0; i < 1000; i++)
            Write(line, $"X-{i}: {new string('a', 10_000)}\r\n");
    }

    private void SendGarbage(CancellationToken end)
    {
        using var http = new HttpClient(victim.CreateWay(m_address));
        var whole = Join(http).PackOwn(2003, new { m_BackupAppVer = 2 }, [1, 2, 3]);
        for (var i = 0; i < 50 && !end.IsCancellationRequested; i++)
        {
            var request = whole.ToArray();
            for (var damage = 0; damage < 3; damage++)
                request[m_random.Next(request.Length)] = (byte)m_random.Next(256);
            Post(http, STORE, request);
        }
        using var socket = victim.Connect(m_address, end).GetAwaiter().GetResult();
        socket.Send(RandomNumberGenerator.GetBytes(100_000)); // not even a greeting
    }

    private void LeaveInTheMiddle(CancellationToken end)
    {
        for (var i = 0; i < 20; i++)
        {
            using var line = Open(end);
            Write(line, $"POST {STORE} HTTP/1.1\r\nHost: a\r\nContent-Length: 900000\r\n\r\n{new string('a', 100_000)}");
        }
    }

    /// <summary>Names that players have chosen, with keys that may be theirs.</summary>
    private void Guess(Action<string> report, CancellationToken end)
    {
        using var http = new HttpClient(victim.CreateWay(m_address));
        var game = Join(http);
        for (var i = 0; i < 15 && !end.IsCancellationRequested; i++)
        {
            var (id, key) = ($"soak{m_random.Next(100)}", RandomNumberGenerator.GetString("0123456789ABCDEFGHJKMNPQRSTVWXYZ", 16));
            if (game.StartTransfer(id, key).binary != null || game.CompleteTransfer(id, key) == 0)
                report($"{id} was opened with {key}.");
            if (victim.HoldsCopy(id) && game.Ask(2001, "/register-backup", new { m_BackupId = id }).Flag("Registered"))
                report($"{id} was taken over.");
        }
    }

    private SmallGame Join(HttpClient http) => new SmallGame(victim.card, (path, body) => Post(http, path, body)).Register();

    private ServerReply Post(HttpClient http, string path, byte[] body)
    {
        using var reply = http.PostAsync(victim.card.address + path, new ByteArrayContent(body)).GetAwaiter().GetResult();
        return new((int)reply.StatusCode, reply.Content.ReadAsByteArrayAsync().GetAwaiter().GetResult());
    }

    private SslStream Open(CancellationToken end)
    {
        var line = new SslStream(new NetworkStream(victim.Connect(m_address, end).GetAwaiter().GetResult(), ownsSocket: true), false, (_, certificate, _, _) => victim.IsMine(certificate));
        line.AuthenticateAsClient("localhost");
        line.ReadTimeout = line.WriteTimeout = 30_000;
        return line;
    }

    private static void Write(SslStream line, string text) => line.Write(Encoding.ASCII.GetBytes(text));
}
