namespace Server.Calls;

using Server.Keys;
using Server.Players;
using Server.Wire;

/// <summary>One thing that games can ask for.</summary>
/// <param name="key">With which key.</param>
/// <param name="answer">Gets the fields and the binary part.</param>
internal sealed record Call(int id, string path, AccessKind key, Func<Caller, byte[], byte[]?, Result> answer)
{
    /// <summary>A game that has moved to another device can fetch itself back.</summary>
    public bool isForMovedGames { get; init; }

    /// <summary>It would change what another device is just taking over.</summary>
    public bool waitsForTransfers { get; init; }

    public static Call For(int id, string path, AccessKind key, Func<Caller, Result> answer) => new(id, path, key, (caller, _, _) => answer(caller));
    public static Call For<T>(int id, string path, AccessKind key, Func<Caller, T, Result> answer) where T : class => new(id, path, key, (caller, json, _) => answer(caller, WireJson.Read<T>(json)));
    public static Call For<T>(int id, string path, AccessKind key, Func<Caller, T, byte[]?, Result> answer) where T : class => new(id, path, key, (caller, json, binary) => answer(caller, WireJson.Read<T>(json), binary));
}

/// <summary>Who asks.</summary>
/// <param name="address">Of the machine; "" for the game that the server is part of.</param>
/// <param name="player">Means nothing under a temporary key.</param>
internal sealed record Caller(string address, Access access, PlayerRecord player)
{
    /// <summary>Games also write their device into some requests. It has to be the one that got the key.</summary>
    public bool IsOn(string deviceUUID) => Guid.TryParseExact(deviceUUID, "N", out var device) && device == access.device;
}
