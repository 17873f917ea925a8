namespace Server.Calls;

using System.Collections.Frozen;
using System.Security.Cryptography;
using System.Text.Json;
using Server.Backups;
using Server.Keys;
using Server.Players;
using Server.Records;
using Server.Wire;

/// <summary>All that games can ask for, and what is tested before they get an answer.</summary>
internal sealed class CallDesk
{
    private const int FIRST_KEY_LENGTH = 16;

    private readonly FrozenDictionary<string, Call> m_calls;
    private readonly Version? m_minimum;
    private readonly RSA m_rsa;
    private readonly AccessKeys m_access;
    private readonly PlayerFiles m_players;
    private readonly BackupFiles m_backups;
    private readonly TransferCalls m_transfers;
    private readonly ReplyWriter m_writer;
    private readonly Action<Exception> m_reportFailure;

    public CallDesk(RecordFolder files, ServerKeys keys, ServerSettings settings, CallerLimits limits, TimeProvider clock, Action<Exception> reportFailure)
    {
        m_reportFailure = reportFailure;
        m_minimum = GameVersion.Parse(settings.minimumGameVersion);
        m_rsa = keys.CreateRSA();
        m_writer = new(m_rsa, keys.hashKey);
        m_access = new(keys.secret, clock);
        m_players = new(files);
        m_backups = new(files);

        var access = new KeyCalls(m_access, m_players, settings.terms);
        var consent = new ConsentCalls(settings, m_players, clock);
        var backups = new BackupCalls(m_backups, m_players, clock);
        var transfers = m_transfers = new(m_backups, m_players, limits, TimeSpan.FromHours(settings.hoursBetweenTransfers ?? 0), clock);
        var gifts = new GiftCalls(settings.gifts, m_players);
        var news = new NewsCalls(settings, m_players, clock);

        m_calls = new[]
        {
            Call.For(1, "/request-temp-key", AccessKind.None, access.CreateTemporaryPair),
            Call.For<KeyCalls.PairRequest>(2, "/request-api-key", AccessKind.Temporary, access.CreatePair),
            Call.For(1001, "/get-latest-terms", AccessKind.Temporary, consent.GetTerms),
            Call.For(7001, "/get-latest-terms-2", AccessKind.Player, consent.GetTerms),
            Call.For<ConsentCalls.Place>(1002, "/check-coppa-location", AccessKind.Temporary, consent.IsAgeAsked),
            Call.For<KeyCalls.Registration>(1003, "/register-player", AccessKind.Temporary, access.Register),
            Call.For<ConsentCalls.Age>(1004, "/register-coppa-setting", AccessKind.Player, consent.RegisterAge),
            Call.For<ConsentCalls.Agreement>(1101, "/update-agree-terms", AccessKind.Player, consent.Agree),
            Call.For(1102, "/check-status-update", AccessKind.Player, consent.GetStatus),
            Call.For<BackupCalls.NameRequest>(2001, "/register-backup", AccessKind.Player, backups.Register) with { waitsForTransfers = true },
            Call.For(2002, "/get-backup-summary", AccessKind.Player, backups.GetSummary),
            Call.For<BackupCalls.Copy>(2003, "/post-backup-data", AccessKind.Player, backups.Store) with { waitsForTransfers = true },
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

    /// <summary>The reply; null if nothing answers under this path.</summary>
    public byte[]? Answer(string path, byte[] body, string address)
    {
        if (!m_calls.TryGetValue(path, out var call))
            return null;
        byte[]? key = null;
        Result result;
        try
        {
            result = Answer(call, Request.Read(body), address, out key);
        }
        catch (Exception error) when (error is JsonException or FormatException or CryptographicException)
        {
            result = Code.Malformed;
        }
        catch (Exception error)
        {
            m_reportFailure(error);
            result = Code.Failed;
        }
        return m_writer.Write(result, key, isSigned: call.key == AccessKind.None);
    }

    private Result Answer(Call call, Request request, string address, out byte[]? key)
    {
        key = null;
        if (m_minimum != null && GameVersion.Parse(request.a) < m_minimum)
            return Code.GameTooOld;
        if (request.f != call.id)
            return Code.Malformed;

        if ((call.key == AccessKind.None ? OpenFirst(request) : m_access.Find(request.accessKey)) is not { } access || access.kind != call.key)
            return Code.Malformed;
        key = access.encryptKey;
        var (json, binary) = request.Open(call.key == AccessKind.None ? null : key);

        var player = access.kind == AccessKind.Player ? m_players.Get(access.playerHash) : new(access.playerHash);
        if (access.kind == AccessKind.Player && !call.isForMovedGames)
        {
            if (player.device != Guid.Empty && player.device != access.device)
                return Code.GameMoved;
            player = player with { device = access.device };
            if (call.waitsForTransfers && m_transfers.IsTransferring(m_backups.FindOf(player), access.device))
                return Code.TransferRunning;
        }
        return call.answer(new(address, access, player), json, binary);
    }

    /// <summary>Before there are keys, a game makes up the one for the reply and hides it so that only this server can read it.</summary>
    private Access? OpenFirst(Request request)
    {
        var key = m_rsa.Decrypt(request.accessKey, RSAEncryptionPadding.Pkcs1);
        return key.Length == FIRST_KEY_LENGTH ? new(AccessKind.None, [], Guid.Empty, [], key) : null;
    }
}
