namespace Server.Keys;

using System.Security.Cryptography;

/// <summary>
/// The pairs of keys that games get for a run: an access key that tells who they are, and an encrypt key that never travels again.
/// None is stored. An access key carries all it stands for, and proves with the server's secret that it was given out here. It never
/// gets too old: games ask for it once in a run, and a run may last for months.
/// </summary>
internal sealed class AccessKeys(byte[] secret)
{
    private const int PLAYER = 1, DEVICE = 33, CHANCE = 49, PROOF = 65, LENGTH = 97; // where each part begins, behind the kind

    /// <param name="playerHash">Of the player key; null for somebody who has none yet.</param>
    public Access Create(AccessKind kind, byte[]? playerHash, Guid device)
    {
        var key = new byte[LENGTH];
        key[0] = (byte)kind;
        playerHash?.CopyTo(key, PLAYER);
        device.TryWriteBytes(key.AsSpan(DEVICE));
        RandomNumberGenerator.Fill(key.AsSpan(CHANCE, PROOF - CHANCE));
        Derive("access", key.AsSpan(0, PROOF)).CopyTo(key, PROOF);
        return Read(key);
    }

    /// <summary>Null if the key was not given out here.</summary>
    public Access? Find(byte[] key) =>
        key.Length == LENGTH && CryptographicOperations.FixedTimeEquals(Derive("access", key.AsSpan(0, PROOF)), key.AsSpan(PROOF)) ? Read(key) : null;

    /// <summary>The same temporary key and device always give the same player: a game that missed the reply asks again.</summary>
    public string CreatePlayerKey(Access temporary, Guid device) => PlayerKey.Write(Derive("player", [.. temporary.accessKey, .. device.ToByteArray()]));

    private Access Read(byte[] key) => new((AccessKind)key[0], key[PLAYER..DEVICE], new(key.AsSpan(DEVICE, CHANCE - DEVICE)), key, Derive("encrypt", key));

    private byte[] Derive(string purpose, ReadOnlySpan<byte> data) => HMACSHA256.HashData(HMACSHA256.HashData(secret, System.Text.Encoding.ASCII.GetBytes(purpose)), data);
}

internal enum AccessKind : byte
{
    None,
    Temporary,
    Player,
}

/// <summary>Who asks, as an access key tells it.</summary>
internal sealed record Access(AccessKind kind, byte[] playerHash, Guid device, byte[] accessKey, byte[] encryptKey);
