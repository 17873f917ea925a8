namespace Kelvo.Network;

using Engine;
using Kelvo.Network.API;
using static Kelvo.Network.API.ApiBase;

// Terms, registration and age. Nothing here saves: the screens do when they are done.
public sealed partial class WebRequestManagerImpl
{
    public IEnumerator<Step?> RequestLatestTerms(Func<GetLatestTermsApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Temp, static () => new GetLatestTermsApi.Request(), i_Callback, reply => m_TermsVersion = reply.m_TermsVersion);

    public IEnumerator<Step?> RequestLatestTermsWithApiKey(Func<GetLatestTerms2Api.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new GetLatestTerms2Api.Request(), i_Callback, reply => m_TermsVersion = reply.m_TermsVersion);

    /// <summary>For a player who comes back.</summary>
    public IEnumerator<Step?> RequestCheckStatusUpdate(Func<CheckStatusUpdateApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new CheckStatusUpdateApi.Request(), i_Callback,
            reply => (m_TermsVersion, m_COPPALimit) = (reply.m_TermsVersion, reply.m_NeedCoppaLimit));

    /// <summary>Makes the player known, having agreed to the terms that were asked for last. Who is known already stays so, and nobody is called.</summary>
    public IEnumerator<Step?> RequestRegisterPlayer(Func<RegisterPlayerApi.Response, ApiCallbackRet> i_Callback)
    {
        if (m_PlayerKey != "")
            yield break;
        yield return Step.Run(Ask(EEncryptionMode.Temp, () =>
        {
            player.termsVersion = m_TermsVersion;
            m_DeviceUUID = NetworkUtil.GenerateUUID();
            return new RegisterPlayerApi.Request(m_DeviceUUID, m_TermsVersion);
        }, i_Callback, reply => (m_PlayerKey, m_SupportID) = (reply.m_PlayerKey ?? "", reply.m_SupportId ?? "")));
    }

    /// <summary>
    /// The same on a server that has no terms, such as the one inside the game. Others wait until the player has read theirs. Hands out
    /// the code of the last answer.
    /// </summary>
    public IEnumerator<Step?> RequestRegisterWithoutTerms()
    {
        var (code, hasNoTerms) = (ResponseCode.SUCCESS, false);
        if (m_PlayerKey == "")
            yield return Step.Run(RequestLatestTerms(reply =>
            {
                hasNoTerms = string.IsNullOrEmpty(reply.m_TermsURL);
                return Keep(reply);
            }));
        if (hasNoTerms && code == ResponseCode.SUCCESS)
            yield return Step.Run(RequestRegisterPlayer(Keep));
        yield return Step.Result(code);

        ApiCallbackRet Keep(ApiResponseBase reply)
        {
            code = reply.GetResponseCode();
            return ApiCallbackRet.FINISH;
        }
    }

    public IEnumerator<Step?> RequestUpdatreAgreeTerms(Func<UpdateAgreeTermsApi.Response, ApiCallbackRet> i_Callback) => Ask(EEncryptionMode.Unique, () =>
    {
        player.termsVersion = m_TermsVersion;
        return new UpdateAgreeTermsApi.Request(m_TermsVersion);
    }, i_Callback);

    /// <summary>Finds out where the player is, and whether players there are asked for their age.</summary>
    public IEnumerator<Step?> RequestLocationCOPPA(Func<CheckCoppaLocationApi.Response, ApiCallbackRet> i_Callback)
    {
        yield return Step.Run(RequestEncriptionKeyAssignMode(EEncryptionMode.Temp, i_Callback));
        if (m_EncryptionMode != EEncryptionMode.Temp)
            yield break;
        yield return Step.Run(FindCountry(i_Callback), out var country);
        if (country.result is not string found)
            yield break;
        m_Location = found;
        yield return Step.Run(Ask(EEncryptionMode.Temp, () => new CheckCoppaLocationApi.Request(found), i_Callback));
    }

    /// <param name="dateOfBirth">Year and month, such as 201207; 0 where nobody is asked.</param>
    public IEnumerator<Step?> RequestRegisterCOPPASettings(int dateOfBirth, Func<RegisterCoppaSettingApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, () => dateOfBirth == 0 ? new RegisterCoppaSettingApi.Request(m_Location) : new(m_Location, dateOfBirth), i_Callback,
            reply => m_COPPALimit = reply.m_NeedCoppaLimit);

    /// <summary>Undoes a registration that could not be finished. Whoever has a backup stays its owner.</summary>
    internal void ForgetPlayer()
    {
        if (m_BackupID != "")
            return;
        m_PlayerKey = m_SupportID = "";
        m_EncryptionMode = EEncryptionMode.None;
        ForgetKeys();
    }

    /// <summary>Hands out the country, or nothing once the caller has heard why and given up.</summary>
    private static IEnumerator<Step?> FindCountry<TResp>(Func<TResp, ApiCallbackRet> callback) where TResp : ApiResponseBase, new()
    {
        string? country = null;
        yield return Step.Run(GlimbleLocationApi.CallCoroutine(reply =>
        {
            if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                return callback(Failure<TResp>(reply.GetResponseCode()));
            country = reply.country ?? "";
            return ApiCallbackRet.FINISH;
        }));
        yield return Step.Result(country);
    }
}
