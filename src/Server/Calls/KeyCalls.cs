/*
 * Leads a game from no key to the keys of a player. With a temporary pair it can register and
 * receive a player key, and it then trades that key and its device for the pair that player calls
 * need. Pairs go out as Base64.
 */
namespace Server.Calls;

using Server.Keys;
using Server.Players;
using Server.Wire;

/// <summary>Gives out keys and makes new players.</summary>
internal sealed class KeyCalls(AccessKeys keys, PlayerFiles players, Terms terms)
{
    public sealed record TemporaryPair(string tempAccessKeyStr, string tempEncryptKeyStr);
    public sealed record PairRequest(string playerKey = "", string deviceUUID = "");
    public sealed record Pair(string apiAccessKeyStr, string apiEncryptKeyStr);
    public sealed record Registration(string deviceUUID = "", int agreedTermsVersion = 0);
    public sealed record Registered(string playerKey, string supportId);

    public Result CreateTemporaryPair(Caller caller)
    {
        // No player or device is known yet, so the pair is bound to neither.
        var access = keys.Create(AccessKind.Temporary, null, Guid.Empty);
        return Result.Done(new TemporaryPair(Convert.ToBase64String(access.accessKey), Convert.ToBase64String(access.encryptKey)));
    }

    public Result CreatePair(Caller caller, PairRequest request)
    {
        if (!PlayerKey.IsOne(request.playerKey) || !Guid.TryParseExact(request.deviceUUID, "N", out var device))
            return Code.Malformed;
        // Only the hash of the player key goes in, by which CallDesk looks the player up on later
        // calls.
        var access = keys.Create(AccessKind.Player, PlayerKey.Hash(request.playerKey), device);
        return Result.Done(new Pair(Convert.ToBase64String(access.accessKey), Convert.ToBase64String(access.encryptKey)));
    }

    public Result Register(Caller caller, Registration request)
    {
        if (!Guid.TryParseExact(request.deviceUUID, "N", out var device))
            return Code.Malformed;
        var key = keys.CreatePlayerKey(caller.access, device);
        var player = players.Get(PlayerKey.Hash(key));
        // If no agreement counts, nothing is written here, not even the device; the reply has the
        // key and support id all the same.
        if (terms.GetAgreed(request.agreedTermsVersion) is > 0 and var agreed)
            players.TryWrite(player with { device = device, termsVersion = agreed });
        return Result.Done(new Registered(key, player.supportId));
    }
}
