namespace Kelvo.Network;

using static Kelvo.Network.API.ApiBase;

// Copies of the player's game, and the way to another machine.
public sealed partial class WebRequestManagerImpl
{
    public Flow RequestBackupSummary(Func<GetBackupSummaryApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new GetBackupSummaryApi.Request(), i_Callback, reply =>
        {
            (m_BackupID, m_BackupKey) = reply.m_ExistsBackupId ? (reply.m_BackupId ?? "", reply.m_BackupKey ?? "") : ("", "");
            m_BackupDate = reply.m_ExistsBackupData ? reply.m_BackupDate : 0;
        });

    /// <summary>A player who has another ID already keeps it if this one is refused.</summary>
    public Flow RequestRegisterBackupID(string i_BackupID, Func<RegisterBackupIdApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, () => new RegisterBackupIdApi.Request(i_BackupID), i_Callback, reply =>
        {
            if (reply.m_Registered)
                (m_BackupID, m_BackupKey) = (i_BackupID, reply.m_BackupKey ?? "");
        });

    /// <summary>Sends the game as it is now. The caller saves afterwards.</summary>
    public async Flow RequestPostBackupData(Func<PostBackupDataApi.Response, ApiCallbackRet> i_Callback)
    {
        await RequestEncriptionKeyAssignMode(EEncryptionMode.Unique, i_Callback);
        if (m_EncryptionMode == EEncryptionMode.Unique && save.GetBuckupData() is { Length: > 0 } image)
            await Ask(EEncryptionMode.Unique, () => new PostBackupDataApi.Request(image), i_Callback, reply => m_BackupDate = reply.m_BackupDate);
    }

    /// <summary>
    /// Puts a backup in the place of the game on this device. Until the server has said that the game is here now, the old one stays
    /// as it is, in memory and on the disk: at whatever moment this ends, one of the two is whole.
    /// </summary>
    /// <param name="i_StartCallback">Hears whether there is such a backup.</param>
    /// <param name="i_CompleteCallback">Hears of the end, if the backup was a good one. On success it is stored afterwards.</param>
    public async Flow RequestMigration(string i_BackupID, string i_BackupKey, Func<StartMigrationApi.Response, ApiCallbackRet> i_StartCallback, Func<PostMigrationCompleteApi.Response, ApiCallbackRet> i_CompleteCallback)
    {
        byte[]? image = null;
        var version = 0;
        await Ask(EEncryptionMode.Unique, () => new StartMigrationApi.Request(i_BackupID, i_BackupKey, m_DeviceUUID), i_StartCallback, reply =>
        {
            var isRefused = reply.m_NotFoundError || reply.m_BackupVerError || reply.m_MigrationLimitError || reply.m_OtherProcessError;
            if (!isRefused && reply.GetAdditionalBinary() is { } found && save.CheckBackup(found))
                (version, image) = (reply.m_BackupVer, found);
        });
        // Once the server has said so, the game is gone from the other device: a disk that is full has to tell before.
        if (image == null || !await save.ReserveForBackup(image))
            return;

        var (device, isHere) = (m_DeviceUUID, false);
        await Ask(EEncryptionMode.Unique, () => new PostMigrationCompleteApi.Request(i_BackupID, i_BackupKey, device), i_CompleteCallback, _ =>
        {
            save.MigrationBackup(version, image);
            m_DeviceUUID = device; // the backup knows only the one that it comes from
            isHere = true;
        });
        save.ReleaseReserve();
        if (!isHere)
            return;
        save.UnLock();
        await save.SaveCoroutine(isForce: true);
    }
}
