namespace Server.Backups;

using Server.Players;
using Server.Records;

/// <summary>A copy of a game, and all that is needed to go on with it elsewhere.</summary>
/// <param name="owner">The player as the server knew them when the copy was made.</param>
internal sealed record BackupRecord(string id, string key, PlayerRecord owner) : IRecord
{
    public const int MAX_IMAGE_BYTES = 512 * 1024;

    /// <summary>Of the image's format.</summary>
    public int version { get; init; }

    /// <summary>When it was stored, in Unix milliseconds.</summary>
    public long date { get; init; }

    /// <summary>The save as the game gave it; null while there is only a name.</summary>
    public byte[]? image { get; init; }

    /// <summary>A device that has fetched the image and not yet told that all went well.</summary>
    public Transfer? runningTransfer { get; init; }

    /// <summary>The last one that ended well.</summary>
    public Transfer? lastTransfer { get; init; }

    /// <summary>A device has this long to take a game over.</summary>
    private static readonly TimeSpan s_transferLimit = TimeSpan.FromMinutes(10);

    public bool IsGoingTo(Guid device, DateTimeOffset now) => runningTransfer is { } running && running.device == device && running.IsWithin(s_transferLimit, now);
    public bool IsGoingElsewhere(Guid device, DateTimeOffset now) => runningTransfer is { } running && running.device != device && running.IsWithin(s_transferLimit, now);
    public bool BelongsTo(PlayerRecord player) => owner.keyHash.AsSpan().SequenceEqual(player.keyHash);
    public bool IsSound() => BackupId.IsOne(id) && BackupKey.IsOne(key) && owner.IsSound() && image is not { Length: 0 or > MAX_IMAGE_BYTES };
}

/// <param name="time">In Unix milliseconds.</param>
internal sealed record Transfer(Guid device, long time)
{
    /// <summary>A time that is still to come tells that a clock was wrong, and counts as long ago.</summary>
    public bool IsWithin(TimeSpan span, DateTimeOffset now)
    {
        var age = now.ToUnixTimeMilliseconds() - time;
        return age >= 0 && age < span.TotalMilliseconds;
    }
}
