namespace Server.Calls;

using System.Security.Cryptography;
using System.Text.Json;
using Server.Players;
using Server.Wire;

/// <summary>A gift waits until the game reports that it lies in the save. Only then is it gone here.</summary>
internal sealed class GiftCalls(IReadOnlyList<Gift> gifts, PlayerFiles players)
{
    public sealed record Waiting(IReadOnlyList<long> compensationIds);
    public sealed record Application(long compensationApplyId);
    public sealed record Choice(long compensationId = 0, bool isComplete = false);
    public sealed record Granted(bool success, string item);
    public sealed record Confirmed(string item);

    public Result GetWaiting(Caller caller) => Result.Done(new Waiting([.. gifts.Where(gift => gift.IsFor(caller.player.supportId) && !caller.player.receivedGifts.Contains(gift.id)).Select(static gift => gift.id)]));

    /// <summary>A number under which the game keeps its own books.</summary>
    public Result Apply(Caller caller) => Result.Done(new Application(BitConverter.ToInt64(RandomNumberGenerator.GetBytes(8)) & long.MaxValue));

    /// <summary>Changes nothing. A gift that is refused would stop all after it, so an unknown one is granted, but empty.</summary>
    public Result Grant(Caller caller, Choice request) => Result.Done(new Granted(true, Describe(caller, request.compensationId)));

    public Result Confirm(Caller caller, Choice request)
    {
        var item = Describe(caller, request.compensationId);
        if (request.isComplete && item != "" && !caller.player.receivedGifts.Contains(request.compensationId))
            players.Write(caller.player with { receivedGifts = [.. caller.player.receivedGifts, request.compensationId] });
        return Result.Done(new Confirmed(item));
    }

    private string Describe(Caller caller, long id) => gifts.FirstOrDefault(gift => gift.id == id && gift.IsFor(caller.player.supportId)) is { } gift ? JsonSerializer.Serialize(gift.item) : "";
}
