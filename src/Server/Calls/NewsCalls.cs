/*
 * Tells games the time and which announcements to show, and remembers which one-time pages a
 * player has seen. NoteSeen adds their ids to the player's record, and GetAnnouncements then
 * leaves those pages out. Pages keep the order of the settings, and their priority is only passed
 * along.
 */
namespace Server.Calls;

using System.Text.Json.Serialization;
using Server.Players;
using Server.Wire;

/// <summary>The time, and pages that players see when they start the game.</summary>
internal sealed class NewsCalls(ServerSettings settings, PlayerFiles players, TimeProvider clock)
{
    public sealed record Now(long serverTime);
    public sealed record Audience(string location = "", int language = 0);
    public sealed record News(IReadOnlyList<Page> announcements);
    public sealed record Page(long id, [property: JsonPropertyName("m_URL")] string url, bool isOnce, int priority, long createdAt);
    public sealed record Seen(IReadOnlyList<long>? checkedIds = null);

    public Result GetTime(Caller caller) => Result.Done(new Now(clock.GetUtcNow().ToUnixTimeMilliseconds()));

    public Result GetAnnouncements(Caller caller, Audience request) => Result.Done(new News([.. settings.announcements
        .Where(one => (one.countries.Count == 0 || settings.IsIn(one.countries, request.location)) && one.IsFor(request.language) && !(one.isOnce && caller.player.seenAnnouncements.Contains(one.id)))
        .Select(static one => new Page(one.id, one.url, one.isOnce, one.priority, one.createdAt.ToUnixTimeMilliseconds()))]));

    public Result NoteSeen(Caller caller, Seen request)
    {
        // Ids that are unknown or belong to repeating pages are dropped, so they can't fill the
        // record. A missing list counts as empty.
        var seen = settings.announcements.Where(one => one.isOnce && request.checkedIds?.Contains(one.id) == true).Select(static one => one.id);
        var all = caller.player.seenAnnouncements.Union(seen).ToArray();
        // With 3 seen before and 3 and 5 reported, the union has 2 ids against 1 and is written;
        // reporting 3 again writes nothing.
        if (all.Length > caller.player.seenAnnouncements.Count)
            players.TryWrite(caller.player with { seenAnnouncements = all });
        return Result.done;
    }
}
