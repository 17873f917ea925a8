namespace Kelvo.Network;

using System.Security.Cryptography;
using Engine;
using Kelvo.Network.API;
using Kelvo.Save;
using static Kelvo.Network.API.ApiBase;

// The keys of a run. They are exchanged when somebody first needs them, and never stored.
public sealed partial class WebRequestManagerImpl
{
    private static byte[]? m_TempAccessKey;
    private static byte[]? m_TempEncryptKey;
    private static byte[]? m_ApiAccessKey;
    private static byte[]? m_ApiEncryptKey;

    /// <summary>Keys are on their way. Two exchanges at once would put their own into each other's messages.</summary>
    private static bool s_isExchanging;

    /// <summary>Whose keys messages are packed with.</summary>
    public enum EEncryptionMode
    {
        None,

        /// <summary>Those that everybody gets.</summary>
        Temp,

        /// <summary>The player's own.</summary>
        Unique,
    }

    public EEncryptionMode m_EncryptionMode { get; private set; }

    /// <summary>A new run of the game begins without keys.</summary>
    internal static void ForgetKeys()
    {
        m_TempAccessKey = m_TempEncryptKey = m_ApiAccessKey = m_ApiEncryptKey = null;
        s_isExchanging = false;
    }

    /// <summary>Puts the keys of a mode in force, if it can: without a registered player there are none of their own.</summary>
    /// <param name="i_Callback">Only hears of failures, and says whether to try again.</param>
    public IEnumerator<Step?> RequestEncriptionKeyAssignMode<TResp>(EEncryptionMode mode, Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (mode == EEncryptionMode.None || mode == m_EncryptionMode || mode == EEncryptionMode.Unique && m_PlayerKey == "")
            yield break;
        yield return Step.While(static () => s_isExchanging);
        s_isExchanging = true;
        try
        {
            if (mode == EEncryptionMode.Temp || m_EncryptionMode == EEncryptionMode.None)
                yield return Step.Run(RequestTempKey(i_Callback));
            if (mode == EEncryptionMode.Unique && m_EncryptionMode == EEncryptionMode.Temp)
                yield return Step.Run(RequestApiKey(i_Callback));
        }
        finally
        {
            s_isExchanging = false;
        }
    }

    public IEnumerator<Step?> RequestTempKey<TResp>(Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (m_TempAccessKey == null)
        {
            EncryptionUtil.SetupAsFirstRequest(RandomNumberGenerator.GetBytes(16));
            yield return Step.Run(RequestTempKeyApi.CallCoroutine(WebRequestManager.instance, new(), reply =>
            {
                if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                    return i_Callback(Failure<TResp>(reply.GetResponseCode()));
                (m_TempAccessKey, m_TempEncryptKey) = (reply.m_TempAccessKey, reply.m_TempEncryptKey);
                return ApiCallbackRet.FINISH;
            }));
        }
        if (m_TempAccessKey == null)
            yield break;
        EncryptionUtil.SetupAsTempKeyRequest(m_TempAccessKey, m_TempEncryptKey!);
        m_EncryptionMode = EEncryptionMode.Temp;
    }

    /// <summary>Expects the temporary keys in force.</summary>
    public IEnumerator<Step?> RequestApiKey<TResp>(Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (m_ApiAccessKey == null)
            yield return Step.Run(RequestApiKeyApi.CallCoroutine(WebRequestManager.instance, new(m_PlayerKey, m_DeviceUUID), reply =>
            {
                if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                    return i_Callback(Failure<TResp>(reply.GetResponseCode()));
                (m_ApiAccessKey, m_ApiEncryptKey) = (reply.m_ApiAccessKey, reply.m_ApiEncryptKey);
                return ApiCallbackRet.FINISH;
            }));
        if (m_ApiAccessKey == null)
            yield break;
        EncryptionUtil.SetupAsApiKeyRequest(m_ApiAccessKey, m_ApiEncryptKey!);
        m_EncryptionMode = EEncryptionMode.Unique;
    }
}
