namespace Server.Calls;

using System.Collections.Frozen;
using System.Security.Cryptography;
using System.Text.Json;
using Server.Backups;
using Server.Keys;
using Server.Players;
using Server.Records;
using Server.Wire;

/// <summary>Tests who asks and whether they may, before a call gets its answer.</summary>
internal sealed class CallDesk
{
    private const int FIRST_KEY_LENGTH = 16;

    private readonly FrozenDictionary<string, Call> m_calls;
    private readonly Version? m_minimum;
    private readonly RSA m_rsa;
    private readonly AccessKeys m_access;
    private readonly PlayerFiles m_players;
    private readonly BackupFiles m_backups;
    private readonly TimeProvider m_clock;
    private readonly ReplyWriter m_writer;
    private readonly Action<Exception> m_reportFailure;

    public CallDesk(RecordFolder files, RecordFolder backups, ServerKeys keys, ServerSettings settings, CallerLimits limits, TimeProvider clock, Action<Exception> reportFailure)
    {
        (m_clock, m_reportFailure) = (clock, reportFailure);
        m_minimum = GameVersion.Parse(settings.minimumGameVersion);
        m_rsa = keys.CreateRSA();
        m_writer = new(m_rsa, keys.hashKey);
        m_access = new(keys.secret);
        m_players = new(files);
        m_backups = new(backups);
        m_calls = CallTable.Create(m_access, m_players, m_backups, settings, limits, clock);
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
            if (call.waitsForTransfers && IsGoingElsewhere(player, access.device))
                return Code.TransferRunning;
        }
        return call.answer(new(address, access, player), json, binary);
    }

    private bool IsGoingElsewhere(PlayerRecord player, Guid device)
    {
        try
        {
            return m_backups.FindOf(player)?.IsGoingElsewhere(device, m_clock.GetUtcNow()) == true;
        }
        catch (TimeoutException)
        {
            return false; // from where nothing can be fetched, nothing goes anywhere
        }
    }

    /// <summary>
    /// Before there are keys, a game makes up the one for the reply and hides it so that only this server can read it. Telling
    /// that nothing could be opened would help to open, guess by guess, what others have hidden: the reply then has a key that
    /// nobody knows.
    /// </summary>
    private Access OpenFirst(Request request)
    {
        var (hidden, key) = (request.accessKey, RandomNumberGenerator.GetBytes(FIRST_KEY_LENGTH));
        try
        {
            if (m_rsa.Decrypt(hidden, RSAEncryptionPadding.Pkcs1) is { Length: FIRST_KEY_LENGTH } opened)
                key = opened;
        }
        catch (CryptographicException)
        {
        }
        return new(AccessKind.None, [], Guid.Empty, [], key);
    }
}
