namespace Server.Players;

using Server.Records;

/// <summary>All players of whom there is something to remember.</summary>
internal sealed class PlayerFiles(RecordFolder files)
{
    /// <summary>A player who is not known is a new one: nobody is locked out where files were lost or the server is another.</summary>
    public PlayerRecord Get(byte[] keyHash)
    {
        var player = new PlayerRecord(keyHash);
        try
        {
            return files.Find<PlayerRecord>(NameOf(player)) is { } known && known.keyHash.AsSpan().SequenceEqual(keyHash) ? known : player;
        }
        catch (TimeoutException)
        {
            return player; // where players lay before can't be looked into now
        }
    }

    /// <exception cref="IOException">It could not be written.</exception>
    public void Write(PlayerRecord player) => files.Write(NameOf(player), player);

    /// <summary>For what does no harm when it is forgotten.</summary>
    public void TryWrite(PlayerRecord player) => files.TryWrite(NameOf(player), player);

    private static string NameOf(PlayerRecord player) => $"players/{player.supportId}.json";
}
