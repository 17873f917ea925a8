/*
 * Creates the handlers for keys, consent, backups, transfers, gifts and news, and binds their
 * methods to the paths under which games call them. CallDesk looks a request up by its path, then
 * refuses it unless its number and the kind of its key equal those given here. Call.For wraps each
 * method, so that one with a request type gets the JSON already read into it.
 */
namespace Server.Calls;

using System.Collections.Frozen;
using Server.Backups;
using Server.Keys;
using Server.Players;

/// <summary>All that games can ask for.</summary>
internal static class CallTable
{
    public const string STORE_COPY = "/post-backup-data";

    /// <returns>By path.</returns>
    public static FrozenDictionary<string, Call> Create(AccessKeys accessKeys, PlayerFiles players, BackupFiles backupFiles, ServerSettings settings, CallerLimits limits, TimeProvider clock)
    {
        // The table keeps these objects, so requests share them; what belongs to one request comes
        // in its Caller.
        var keys = new KeyCalls(accessKeys, players, settings.terms);
        var consent = new ConsentCalls(settings, players, clock);
        var backups = new BackupCalls(backupFiles, players, clock);
        // Without a setting the span is 0 hours.
        var transfers = new TransferCalls(backupFiles, players, limits, TimeSpan.FromHours(settings.hoursBetweenTransfers ?? 0), clock);
        var gifts = new GiftCalls(settings.gifts, players);
        var news = new NewsCalls(settings, players, clock);

        // The kind of key has to match exactly, so GetTerms needs two entries, one for temporary
        // keys and one for players' keys. Paths are compared with their capitals, and two entries
        // with the same path would throw here. In CallDesk, isForMovedGames skips the device check
        // and with it the one for running transfers, so waitsForTransfers would do nothing beside
        // it.
        return new[]
        {
            Call.For(1, "/request-temp-key", AccessKind.None, keys.CreateTemporaryPair),
            Call.For<KeyCalls.PairRequest>(2, "/request-api-key", AccessKind.Temporary, keys.CreatePair),
            Call.For(1001, "/get-latest-terms", AccessKind.Temporary, consent.GetTerms),
            Call.For(7001, "/get-latest-terms-2", AccessKind.Player, consent.GetTerms),
            Call.For<ConsentCalls.Place>(1002, "/check-coppa-location", AccessKind.Temporary, consent.IsAgeAsked),
            Call.For<KeyCalls.Registration>(1003, "/register-player", AccessKind.Temporary, keys.Register),
            Call.For<ConsentCalls.Age>(1004, "/register-coppa-setting", AccessKind.Player, consent.RegisterAge),
            Call.For<ConsentCalls.Agreement>(1101, "/update-agree-terms", AccessKind.Player, consent.Agree),
            Call.For(1102, "/check-status-update", AccessKind.Player, consent.GetStatus),
            Call.For<BackupCalls.NameRequest>(2001, "/register-backup", AccessKind.Player, backups.Register) with { waitsForTransfers = true },
            Call.For(2002, "/get-backup-summary", AccessKind.Player, backups.GetSummary),
            Call.For<BackupCalls.Copy>(2003, STORE_COPY, AccessKind.Player, backups.Store) with { waitsForTransfers = true },
            Call.For<TransferCalls.Start>(3001, "/start-migration", AccessKind.Player, transfers.Begin) with { isForMovedGames = true },
            Call.For<TransferCalls.Completion>(3002, "/post-migration-complete", AccessKind.Player, transfers.Complete) with { isForMovedGames = true },
            Call.For(5001, "/get-compensation", AccessKind.Player, gifts.GetWaiting),
            Call.For(5002, "/start-compensation-apply", AccessKind.Player, gifts.Apply),
            Call.For<GiftCalls.Choice>(5003, "/register-compensation-apply", AccessKind.Player, gifts.Grant),
            Call.For<GiftCalls.Choice>(5004, "/post-compensation-apply-complete", AccessKind.Player, gifts.Confirm) with { waitsForTransfers = true },
            Call.For(6002, "/get-current-server-time", AccessKind.Player, news.GetTime),
            Call.For<NewsCalls.Audience>(8001, "/get-announcements", AccessKind.Player, news.GetAnnouncements),
            Call.For<NewsCalls.Seen>(8002, "/post-checked-announcements", AccessKind.Player, news.NoteSeen),
        }.ToFrozenDictionary(static call => call.path);
    }
}
