namespace Server.Tests;

using System.Security.Cryptography;
using System.Text.Json;
using Server.Keys;

/// <summary>A server with a folder of its own, which can be started anew.</summary>
internal sealed class ServerFixture : IDisposable
{
    /// <summary>It takes a fifth of a second to make one, so all servers share it. What tells them apart is new for each.</summary>
    private static readonly byte[] s_rsaKey = CreateRSAKey();

    public ServerFixture(ServerSettings? settings = null)
    {
        var keys = new ServerKeys(s_rsaKey, RandomNumberGenerator.GetBytes(32), RandomNumberGenerator.GetBytes(32));
        File.WriteAllBytes(Path.Combine(folder, "server.json"), JsonSerializer.SerializeToUtf8Bytes(keys));
        this.settings = settings ?? new();
        server = Restart();
    }

    public string folder { get; } = Directory.CreateTempSubdirectory("server").FullName;
    public TestClock clock { get; } = new();
    public ServerSettings settings { get; set; }
    public GameServer server { get; private set; }
    public string backups => Path.Combine(folder, "backups");
    public string players => Path.Combine(folder, "players");

    /// <summary>What has not reached the disk is gone.</summary>
    public GameServer Restart() => server = new(folder, settings, clock);

    /// <summary>A game that has registered. It speaks with whatever server runs now.</summary>
    public SmallGame CreateGame() => new SmallGame(server.card, (path, body) => server.Answer(path, body, "")).Register();

    private static byte[] CreateRSAKey()
    {
        using var rsa = RSA.Create(2048);
        return rsa.ExportRSAPrivateKey();
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
