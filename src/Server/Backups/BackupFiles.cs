namespace Server.Backups;

using Server.Players;
using Server.Records;

/// <summary>One file a backup, which players may carry to another machine.</summary>
internal sealed class BackupFiles(RecordFolder files)
{
    /// <summary>The file's name counts, should somebody have changed it.</summary>
    public BackupRecord? Find(string id) => BackupId.IsOne(id) && files.Find<BackupRecord>(NameOf(id)) is { } backup ? backup with { id = id } : null;

    /// <summary>The player's own; one without an image if its file has been taken away.</summary>
    public BackupRecord? FindOf(PlayerRecord player)
    {
        if (player.backupId == "")
            return null;
        var backup = Find(player.backupId) ?? new(player.backupId, player.backupKey, player);
        return backup.BelongsTo(player) ? backup : null;
    }

    /// <exception cref="IOException">It could not be written.</exception>
    public void Write(BackupRecord backup) => files.Write(NameOf(backup.id), backup);
    public void Delete(BackupRecord backup) => files.Delete(NameOf(backup.id));

    private static string NameOf(string id) => $"{GameServer.BACKUP_FOLDER}/{GameServer.NameBackup(id)}";
}
