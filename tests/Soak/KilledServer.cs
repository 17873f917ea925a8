namespace Soak;

using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Server;

/// <summary>The program as its operator starts it, on a port of its own. Each start brings another gift for everybody.</summary>
internal sealed class KilledServer : IDisposable
{
    private const int BYTES_WITHOUT_COPY = 10_000;

    private static int s_requests;

    private readonly string m_folder;
    private readonly int m_port = FindPort();
    private Process m_program;
    private int m_kills;

    public KilledServer(string folder)
    {
        m_folder = folder;
        m_program = Start();
        while (!File.Exists(cardFile))
            Thread.Sleep(50);
        card = ServerCard.Read(File.ReadAllBytes(cardFile));
    }

    private string cardFile => Path.Combine(m_folder, "server-card.json");

    public ServerCard card { get; }

    /// <summary>One ticket each.</summary>
    public int gifts { get; private set; }

    public bool HoldsCopy(string id) =>
        Path.Combine(m_folder, GameServer.BACKUP_FOLDER, GameServer.NameBackup(id)) is var file && File.Exists(file) && new FileInfo(file).Length > BYTES_WITHOUT_COPY;

    public void KillAndStart()
    {
        m_program.Kill();
        m_program.WaitForExit();
        m_program.Dispose();
        m_kills++;
        m_program = Start();
    }

    /// <summary>For a client with an address of its own, out of the 16 million that Linux and Windows have for themselves.</summary>
    public HttpMessageHandler CreateWay(string sender) => new Counter(new SocketsHttpHandler
    {
        UseCookies = false,
        PooledConnectionIdleTimeout = TimeSpan.FromMinutes(2), // keeps its place in the meantime
        ConnectCallback = async (_, end) => new NetworkStream(await Connect(sender, end), ownsSocket: true),
        SslOptions = { RemoteCertificateValidationCallback = (_, certificate, _, _) => IsMine(certificate) },
    });

    public async Task<Socket> Connect(string sender, CancellationToken end)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            socket.Bind(new IPEndPoint(IPAddress.Parse(sender), 0));
            await socket.ConnectAsync(IPAddress.Loopback, m_port, end);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    public bool IsMine(X509Certificate? certificate) => certificate?.GetCertHashString(HashAlgorithmName.SHA256) == card.certificate;

    public override string ToString()
    {
        m_program.Refresh();
        return $"server {m_program.WorkingSet64 >> 20} MB, {m_program.TotalProcessorTime.TotalSeconds:0} s of processor, {m_kills} kills, {s_requests} requests";
    }

    private Process Start()
    {
        gifts++;
        var settings = new ServerSettings { hoursBetweenTransfers = 0, gifts = [.. Enumerable.Range(1, gifts).Select(static id => new Gift(id, new(1)))] };
        File.WriteAllBytes(Path.Combine(m_folder, "settings.json"), settings.Write());
        var program = Path.Combine(AppContext.BaseDirectory, "PipkinIsleServer.dll");
        return Process.Start("/bin/sh", ["-c", $"exec dotnet '{program}' --data '{m_folder}' --port {m_port} --address https://localhost:{m_port} >> '{m_folder}/log.txt' 2>&1"]);
    }

    private sealed class Counter(HttpMessageHandler way) : DelegatingHandler(way)
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            Interlocked.Increment(ref s_requests);
            return base.SendAsync(request, cancellationToken);
        }
    }

    private static int FindPort()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    public void Dispose()
    {
        m_program.Kill();
        m_program.WaitForExit();
        m_program.Dispose();
    }
}
