namespace Server.Players;

using Server.Backups;
using Server.Keys;
using Server.Records;

/// <summary>What the server remembers of a player.</summary>
/// <param name="keyHash">Of the player key.</param>
internal sealed record PlayerRecord(byte[] keyHash) : IRecord
{
    /// <summary>Players tell it when they need help. It comes from the key, so every server knows them by the same one.</summary>
    public string supportId => Base32.Write(keyHash.AsSpan(0, 10));

    /// <summary>Where the game is now.</summary>
    public Guid device { get; init; }

    /// <summary>The latest terms that the player has agreed to.</summary>
    public int termsVersion { get; init; }

    /// <summary>The month in which the player grows out of the age limit, such as 203105; 0 if never asked.</summary>
    public int ageLimitEnd { get; init; }

    /// <summary>"" if the player has none.</summary>
    public string backupId { get; init; } = "";
    public string backupKey { get; init; } = "";
    public IReadOnlyList<long> seenAnnouncements { get; init; } = [];
    public IReadOnlyList<long> receivedGifts { get; init; } = [];

    public bool IsSound() => keyHash.Length == 32 && (backupId == "" || BackupId.IsOne(backupId) && BackupKey.IsOne(backupKey));
}
