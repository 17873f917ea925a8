namespace Server.Keys;

using System.Buffers.Binary;
using System.Security.Cryptography;

/// <summary>
/// The pairs of keys that games get for a run: an access key that tells who they are, and an encrypt key that never travels again.
/// None is stored. An access key carries all it stands for, and proves with the server's secret that it was given out here.
/// </summary>
internal sealed class AccessKeys(byte[] secret, TimeProvider clock)
{
    private const int PLAYER = 9, DEVICE = 41, CHANCE = 57, PROOF = 73, LENGTH = 105; // where each part begins, behind kind and end
    private static readonly TimeSpan s_life = TimeSpan.FromDays(30); // games never ask twice in a run

    /// <param name="playerHash">Of the player key; null for somebody who has none yet.</param>
    public Access Create(AccessKind kind, byte[]? playerHash, Guid device)
    {
        var key = new byte[LENGTH];
        key[0] = (byte)kind;
        BinaryPrimitives.WriteInt64LittleEndian(key.AsSpan(1), (clock.GetUtcNow() + s_life).ToUnixTimeMilliseconds());
        playerHash?.CopyTo(key, PLAYER);
        device.TryWriteBytes(key.AsSpan(DEVICE));
        RandomNumberGenerator.Fill(key.AsSpan(CHANCE, PROOF - CHANCE));
        Derive("access", key.AsSpan(0, PROOF)).CopyTo(key, PROOF);
        return Read(key);
    }

    /// <summary>Null if the key was not given out here, or too long ago.</summary>
    /// <param name="isOwnGame">The server is part of it, and lives in its time: however long it runs, and wherever its clock is set, it is the same run.</param>
    public Access? Find(byte[] key, bool isOwnGame)
    {
        if (key.Length != LENGTH || !CryptographicOperations.FixedTimeEquals(Derive("access", key.AsSpan(0, PROOF)), key.AsSpan(PROOF)))
            return null;
        return isOwnGame || BinaryPrimitives.ReadInt64LittleEndian(key.AsSpan(1)) >= clock.GetUtcNow().ToUnixTimeMilliseconds() ? Read(key) : null;
    }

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
