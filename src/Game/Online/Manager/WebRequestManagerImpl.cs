namespace Kelvo.Network;

using System.Security.Cryptography;
using static Kelvo.Network.API.ApiBase;

/// <summary>
/// All that the game asks its servers, each question as a sequence. None shows anything by itself: screens open the connecting
/// dialog around it, answer each reply, and tell the player what went wrong. The other files of this class hold the keys, the
/// dialogs, and the questions by their subject.
/// </summary>
public sealed partial class WebRequestManagerImpl : SingletonMonoBehaviourBase<WebRequestManagerImpl>
{
    /// <summary>The newest terms that the server has told of.</summary>
    public int m_TermsVersion { get; private set; }

    /// <summary>The player's country, two letters; null until somebody has asked for it.</summary>
    public string? m_Location { get; private set; }

    public string m_PlayerKey { get => player.GetPlayerKey(); set => player.SetPlayerKey(value); }
    public string m_DeviceUUID { get => player.GetDeviceUUID(); set => player.SetDeviceUUID(value); }
    public string m_SupportID { get => player.GetSupportID(); set => player.SetSupportID(value); }
    public bool m_COPPALimit { get => player.coppaLimit; set => player.coppaLimit = value; }
    public string m_BackupID { get => player.GetMigrationBackupId(); set => player.SetMigrationBackupId(value); }
    public string m_BackupKey { get => player.GetMigrationBackupKey(); set => player.SetMigrationBackupKey(value); }
    public long m_BackupDate { get => player.backupDatetime; set => player.backupDatetime = value; }

    private static PlayerData player => save.playerData;

    /// <summary>Tells servers apart. The one inside the game is the same on every machine, since players carry their copies from one to another.</summary>
    private static long serverNumber => Device.network?.server is { folder: null } elsewhere ? BitConverter.ToInt64(SHA256.HashData(elsewhere.modulus)) : 0;

    /// <summary>One question from the keys to the answer. Without the right keys nothing is asked.</summary>
    /// <param name="build">Makes the question once the keys are there.</param>
    /// <param name="onSuccess">Keeps what a good answer brings, before the caller hears of it.</param>
    private async Flow Ask<TReq, TResp>(EEncryptionMode mode, Func<TReq> build, Func<TResp, ApiCallbackRet> callback, Action<TResp>? onSuccess = null)
        where TReq : ApiRequestBase where TResp : ApiResponseBase, new()
    {
        await RequestEncriptionKeyAssignMode(mode, callback);
        if (m_EncryptionMode != mode)
            return;
        await ApiBase<TReq, TResp>.CallCoroutine(WebRequestManager.instance, build(), reply =>
        {
            if (reply.GetResponseCode() == ResponseCode.SUCCESS)
                onSuccess?.Invoke(reply);
            return callback(reply);
        });
    }

    /// <summary>Asks a question once. Returns the answer if it is a good one, and how it went: with nothing to send it is a failure of the game.</summary>
    private static async Flow<(TResp? answer, ResponseCode code)> Hear<TResp>(Func<Func<TResp, ApiCallbackRet>, Flow> ask) where TResp : ApiResponseBase
    {
        (TResp? answer, ResponseCode code) heard = (null, ResponseCode.CLIENT_EXCEPTION);
        await ask(reply =>
        {
            var code = reply.GetResponseCode();
            heard = (code == ResponseCode.SUCCESS ? reply : null, code);
            return ApiCallbackRet.FINISH;
        });
        return heard;
    }
}
