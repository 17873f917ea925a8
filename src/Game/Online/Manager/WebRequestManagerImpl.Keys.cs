namespace Kelvo.Network;

using System.Security.Cryptography;
using static Kelvo.Network.API.ApiBase;

// The keys of a run. They are exchanged when somebody first needs them, and never stored.
public sealed partial class WebRequestManagerImpl
{
    private sealed class State
    {
        public KeyPair? tempKeys;
        public KeyPair? apiKeys;

        /// <summary>Keys are on their way. Two exchanges at once would put their own into each other's messages.</summary>
        public bool isExchanging;
    }

    private static State state => Session.Get<State>();

    /// <summary>The access key travels with each message; the other one never does.</summary>
    private sealed record KeyPair(byte[] access, byte[] encrypt);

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
        state.tempKeys = state.apiKeys = null;
        state.isExchanging = false;
    }

    /// <summary>Puts the keys of a mode in force, if it can: without a registered player there are none of their own.</summary>
    /// <param name="i_Callback">Only hears of failures, and says whether to try again.</param>
    public async Flow RequestEncriptionKeyAssignMode<TResp>(EEncryptionMode mode, Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (mode == EEncryptionMode.None || mode == m_EncryptionMode || mode == EEncryptionMode.Unique && m_PlayerKey == "")
            return;
        await Step.While(static () => state.isExchanging);
        state.isExchanging = true;
        try
        {
            if (mode == EEncryptionMode.Temp || m_EncryptionMode == EEncryptionMode.None)
                await RequestTempKey(i_Callback);
            if (mode == EEncryptionMode.Unique && m_EncryptionMode == EEncryptionMode.Temp)
                await RequestApiKey(i_Callback);
        }
        finally
        {
            state.isExchanging = false;
        }
    }

    public async Flow RequestTempKey<TResp>(Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (state.tempKeys == null)
        {
            EncryptionUtil.SetupAsFirstRequest(RandomNumberGenerator.GetBytes(16));
            await RequestTempKeyApi.CallCoroutine(WebRequestManager.instance, new(), reply =>
            {
                if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                    return i_Callback(Failure<TResp>(reply.GetResponseCode()));
                state.tempKeys = new(reply.m_TempAccessKey, reply.m_TempEncryptKey);
                return ApiCallbackRet.FINISH;
            });
        }
        if (state.tempKeys is not var (access, encrypt))
            return;
        EncryptionUtil.SetupAsTempKeyRequest(access, encrypt);
        m_EncryptionMode = EEncryptionMode.Temp;
    }

    /// <summary>Expects the temporary keys in force.</summary>
    public async Flow RequestApiKey<TResp>(Func<TResp, ApiCallbackRet> i_Callback) where TResp : ApiResponseBase, new()
    {
        if (state.apiKeys == null)
            await RequestApiKeyApi.CallCoroutine(WebRequestManager.instance, new(m_PlayerKey, m_DeviceUUID), reply =>
            {
                if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                    return i_Callback(Failure<TResp>(reply.GetResponseCode()));
                state.apiKeys = new(reply.m_ApiAccessKey, reply.m_ApiEncryptKey);
                return ApiCallbackRet.FINISH;
            });
        if (state.apiKeys is not var (access, encrypt))
            return;
        EncryptionUtil.SetupAsApiKeyRequest(access, encrypt);
        m_EncryptionMode = EEncryptionMode.Unique;
    }
}
