namespace Kelvo.Network;

using Server;

/// <summary>The servers that a game can speak with. The host takes one before the first frame.</summary>
public static class GameServers
{
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(1);

    /// <summary>The one that the game brings along: it answers beside the game thread, and nothing leaves the machine.</summary>
    /// <param name="folder">Where it keeps what it knows of the player.</param>
    /// <param name="copies">Where it keeps copies of games, which the player can carry elsewhere; with the rest if left out.</param>
    public static ServerLink Inside(string folder, string? copies = null)
    {
        var server = CreateLater(folder, copies);
        return new(new ServerConnection(() => server.Value), () => Contact(server.Value.card, CreateBackupFolder(copies ?? folder)));
    }

    /// <summary>Players put backups there that they bring from elsewhere, so it is there before the first one is made here.</summary>
    private static string CreateBackupFolder(string folder)
    {
        var backups = Path.Combine(folder, GameServer.BACKUP_FOLDER);
        try
        {
            if (!Task.Run(() => Directory.CreateDirectory(backups)).Wait(s_patience))
                Log.Warning($"{backups} doesn't answer. Everything but backups works.");
        }
        catch (AggregateException error) when (error.InnerException is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No backups can be made in {backups}: {error.InnerException.Message}");
        }
        return backups;
    }

    /// <summary>One that keeps copies elsewhere. Names are still checked inside the game.</summary>
    /// <param name="card">From whoever runs it.</param>
    public static ServerLink Outside(ServerCard card, string folder)
    {
        var server = CreateLater(folder);
        var way = new CardCheck(card);
        var isNear = new Uri(card.address).IsLoopback;
        return new(new ServerConnection(() => server.Value, way), () => Contact(card, null))
        {
            isRightServer = () => way.isRightServer,
            isReachable = () => isNear || System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable(),
        };
    }

    private static ServerContact Contact(ServerCard card, string? folder) => new(card.address, card.modulus, card.exponent, card.hashKey, folder);

    /// <summary>Reads what the server has to know at once, since content belongs to the game thread, and makes it when it is first needed.</summary>
    private static Lazy<GameServer> CreateLater(string folder, string? copies = null)
    {
        var bundle = Bundle.Open("datas_server");
        var data = bundle?.Load<GameServerData>("GameServerData") ?? new();
        bundle?.Close(destroyLoaded: false);
        var settings = new ServerSettings
        {
            wordLists = new Dictionary<string, IReadOnlyList<string>> { ["g1"] = [.. data.rejectedNames.SelectMany(static names => names.words)] },
            gifts = [.. data.gifts.Select(static gift => new Gift(gift.id, new(gift.category, gift.item, gift.count)))],
        };
        return new(() =>
        {
            var server = new GameServer(folder, settings, new GameClock(), copies);
            server.failed += static error => Log.Error(error, "The server inside the game");
            return server;
        });
    }

    /// <summary>The server inside the game lives in the game's time, so that a run can be repeated.</summary>
    private sealed class GameClock : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => Time.clock.ToUniversalTime();
    }
}
