namespace Server.Tests;

/// <summary>A server with a folder of its own, which can be started anew.</summary>
internal sealed class ServerFixture : IDisposable
{
    public ServerFixture(ServerSettings? settings = null)
    {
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

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
