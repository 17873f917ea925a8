namespace Server.Calls;

using Server.Backups;
using Server.Players;
using Server.Wire;

/// <summary>
/// Carries a game to another device: the first call hands out the copy, the second one confirms that it has arrived. Until then
/// the old device keeps the game, and whatever fails, the player simply starts again.
/// </summary>
internal sealed class TransferCalls(BackupFiles backups, PlayerFiles players, CallerLimits limits, TimeSpan pause, TimeProvider clock)
{
    public sealed record Start(string backupId = "", string backupKey = "", int backupAppVer = 0, string deviceUUID = "");
    public sealed record Started(bool notFoundError, bool backupVerError, bool migrationLimitError, bool otherProcessError, int backupVer, long backupDate);
    public sealed record Completion(string backupId = "", string backupKey = "", string deviceUUID = "");

    public Result Begin(Caller caller, Start request)
    {
        if (!caller.IsOn(request.deviceUUID))
            return Code.Malformed;
        if (!limits.MayGuess(caller.address))
            return Code.Failed; // games then say to try again in a while
        if (Find(caller, request.backupId, request.backupKey) is not { image: { } image } backup)
            return Refuse(notFound: true);
        if (backup.version > request.backupAppVer)
            return Refuse(isGameTooOld: true);
        if (backup.lastTransfer is { } last && last.device != caller.access.device && last.IsWithin(pause, clock.GetUtcNow()))
            return Refuse(isTooSoon: true);
        if (backup.IsGoingElsewhere(caller.access.device, clock.GetUtcNow()))
            return Refuse(isTaken: true);

        backups.Write(backup with { runningTransfer = new(caller.access.device, clock.GetUtcNow().ToUnixTimeMilliseconds()) });
        return Result.Done(new Started(false, false, false, false, backup.version, backup.date), image);

        static Result Refuse(bool notFound = false, bool isGameTooOld = false, bool isTooSoon = false, bool isTaken = false) =>
            Result.Done(new Started(notFound, isGameTooOld, isTooSoon, isTaken, 0, 0));
    }

    public Result Complete(Caller caller, Completion request)
    {
        if (!caller.IsOn(request.deviceUUID))
            return Code.Malformed;
        var (device, now) = (caller.access.device, clock.GetUtcNow());
        if (Find(caller, request.backupId, request.backupKey) is not { } backup)
            return Code.TransferOver;
        if (!backup.IsGoingTo(device, now))
            return backup.runningTransfer == null && backup.lastTransfer?.device == device ? Result.done : Code.TransferOver; // done means that the reply got lost

        // The save goes back to what it was, and so does what the server knows of it: gifts received since then come again.
        // Killed between these files, the server finds the transfer still running when the game asks again.
        var hasMoved = players.Get(backup.owner.keyHash).device != device;
        players.Write(backup.owner with { device = device, backupId = backup.id, backupKey = backup.key });
        backups.Write(backup with { runningTransfer = null, lastTransfer = new(device, hasMoved ? now.ToUnixTimeMilliseconds() : backup.lastTransfer?.time ?? 0) });
        return Result.done;
    }

    private BackupRecord? Find(Caller caller, string id, string key)
    {
        if (backups.Find(id) is { } backup && BackupKey.Opens(key, backup.key))
            return backup;
        limits.NoteGuess(caller.address);
        return null;
    }
}
