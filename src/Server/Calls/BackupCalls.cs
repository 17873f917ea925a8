namespace Server.Calls;

using Server.Backups;
using Server.Players;
using Server.Wire;

/// <summary>Keeps one copy of each player's game, under a name that the player chooses.</summary>
internal sealed class BackupCalls(BackupFiles backups, PlayerFiles players, TimeProvider clock)
{
    public sealed record NameRequest(string backupId = "");
    public sealed record NameReply(bool registered, string backupKey);
    public sealed record Summary(bool existsBackupId, bool existsBackupData, string backupId, string backupKey, long backupDate);
    public sealed record Copy(int backupAppVer = 0);
    public sealed record Copied(long backupDate);

    private static readonly Result s_refusal = Result.Done(new NameReply(false, ""));

    public Result Register(Caller caller, NameRequest request)
    {
        if (!BackupId.IsOne(request.backupId))
            return s_refusal;
        var player = caller.player;
        var own = backups.FindOf(player);
        var isKept = own != null && BackupId.AreSame(own.id, request.backupId);
        var there = isKept ? own : backups.Find(request.backupId);
        if (!isKept && own?.image != null || there != null && !there.BelongsTo(player) && IsInUse(there))
            return s_refusal;

        // Killed between these files, the server finds the player's name by the owner in the first one.
        var key = there != null && there.BelongsTo(player) ? there.key : BackupKey.Create();
        player = player with { backupId = request.backupId, backupKey = key };
        if (there?.image == null)
            backups.Write(new(request.backupId, key, player));
        players.Write(player);
        if (own != null && !isKept)
            backups.Delete(own);
        return Result.Done(new NameReply(true, key));
    }

    public Result GetSummary(Caller caller) => backups.FindOf(caller.player) is { } backup
        ? Result.Done(new Summary(true, backup.image != null, backup.id, backup.key, backup.date))
        : Result.Done(new Summary(false, false, "", "", 0));

    public Result Store(Caller caller, Copy request, byte[]? image)
    {
        if (image is not { Length: > 0 and <= BackupRecord.MAX_IMAGE_BYTES } || request.backupAppVer < 0 || backups.FindOf(caller.player) is not { } backup)
            return Code.Malformed;
        var now = clock.GetUtcNow().ToUnixTimeMilliseconds();
        backups.Write(backup with { owner = caller.player, version = request.backupAppVer, date = now, image = image });
        return Result.Done(new Copied(now));
    }

    /// <summary>A name without a copy is free again once its player has another, or was never told that it is theirs.</summary>
    private bool IsInUse(BackupRecord backup) => backup.image != null || BackupId.AreSame(players.Get(backup.owner.keyHash).backupId, backup.id);
}
