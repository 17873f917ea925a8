namespace Kelvo.Network;

using static Kelvo.Network.API.ApiBase;

// Terms, registration and age. The screens for them save when they are done.
public sealed partial class WebRequestManagerImpl
{
    /// <summary>The player has agreed to whatever this server asks, and told their age if it wants to know. The one inside the game asks nothing.</summary>
    internal static bool isServerKnown => serverNumber == 0 || player.knownServers.Contains(serverNumber);

    public Flow RequestLatestTerms(Func<GetLatestTermsApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Temp, static () => new GetLatestTermsApi.Request(), i_Callback, reply => m_TermsVersion = reply.m_TermsVersion);

    public Flow RequestLatestTermsWithApiKey(Func<GetLatestTerms2Api.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new GetLatestTerms2Api.Request(), i_Callback, reply => m_TermsVersion = reply.m_TermsVersion);

    /// <summary>For a player who comes back.</summary>
    public Flow RequestCheckStatusUpdate(Func<CheckStatusUpdateApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new CheckStatusUpdateApi.Request(), i_Callback,
            reply =>
            {
                (m_TermsVersion, m_COPPALimit) = (reply.m_TermsVersion, reply.m_NeedCoppaLimit);
                if (!reply.m_ExistsNewTerms)
                    player.termsVersion = m_TermsVersion;
            });

    /// <summary>Makes the player known, having agreed to the terms that were asked for last. Who is known already stays so, and nobody is called.</summary>
    public async Flow RequestRegisterPlayer(Func<RegisterPlayerApi.Response, ApiCallbackRet> i_Callback)
    {
        if (m_PlayerKey != "")
            return;
        await Ask(EEncryptionMode.Temp, () =>
        {
            (player.termsVersion, m_DeviceUUID) = (m_TermsVersion, NetworkUtil.GenerateUUID());
            return new RegisterPlayerApi.Request(m_DeviceUUID, m_TermsVersion);
        }, i_Callback, reply => (m_PlayerKey, m_SupportID) = (reply.m_PlayerKey ?? "", reply.m_SupportId ?? ""));
    }

    /// <summary>
    /// The same on a server that has no terms, such as the one inside the game. Others wait until the player has read theirs, also if
    /// another server has registered the player already.
    /// </summary>
    /// <param name="isForce">Stores the new player even during the lessons, when nothing else is.</param>
    public async Flow<ResponseCode> RequestRegisterWithoutTerms(bool isForce = false)
    {
        if (m_PlayerKey != "")
            return isServerKnown ? ResponseCode.SUCCESS : await CheckTerms();
        var (terms, code) = await Hear<GetLatestTermsApi.Response>(RequestLatestTerms);
        if (terms == null)
            return code;
        if (!string.IsNullOrEmpty(terms.m_TermsURL))
            return ResponseCode.TERMS_UNREAD;
        (_, code) = await Hear<RegisterPlayerApi.Response>(RequestRegisterPlayer);
        // What the server keeps from now on belongs to this player on this machine, so a game that is killed has to come back as the same.
        if (code == ResponseCode.SUCCESS)
            await save.SaveCoroutine(isForce);
        return code;

        async Flow<ResponseCode> CheckTerms()
        {
            var (status, failure) = await Hear<CheckStatusUpdateApi.Response>(RequestCheckStatusUpdate);
            if (status is { m_ExistsNewTerms: true })
                return ResponseCode.TERMS_UNREAD;
            return failure == ResponseCode.DEVICE_CHANGED ? ResponseCode.SUCCESS : failure; // a game that has moved can be fetched back
        }
    }

    public Flow RequestUpdatreAgreeTerms(Func<UpdateAgreeTermsApi.Response, ApiCallbackRet> i_Callback) => Ask(EEncryptionMode.Unique, () =>
    {
        player.termsVersion = m_TermsVersion;
        return new UpdateAgreeTermsApi.Request(m_TermsVersion);
    }, i_Callback);

    /// <summary>Finds out where the player is, and whether players there are asked for their age.</summary>
    public async Flow RequestLocationCOPPA(Func<CheckCoppaLocationApi.Response, ApiCallbackRet> i_Callback)
    {
        await RequestEncriptionKeyAssignMode(EEncryptionMode.Temp, i_Callback);
        if (m_EncryptionMode != EEncryptionMode.Temp)
            return;
        if (await FindCountry(i_Callback) is not { } found)
            return;
        m_Location = found;
        await Ask(EEncryptionMode.Temp, () => new CheckCoppaLocationApi.Request(found), i_Callback);
    }

    /// <param name="dateOfBirth">Year and month, such as 201207; 0 where nobody is asked.</param>
    public Flow RequestRegisterCOPPASettings(int dateOfBirth, Func<RegisterCoppaSettingApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, () => dateOfBirth == 0 ? new RegisterCoppaSettingApi.Request(m_Location) : new(m_Location, dateOfBirth), i_Callback,
            reply =>
            {
                m_COPPALimit = reply.m_NeedCoppaLimit;
                if (!isServerKnown)
                    player.knownServers.Add(serverNumber);
            });

    /// <summary>Returns the country, or nothing once the caller has heard why and given up.</summary>
    private static async Flow<string?> FindCountry<TResp>(Func<TResp, ApiCallbackRet> callback) where TResp : ApiResponseBase, new()
    {
        string? country = null;
        await GlimbleLocationApi.CallCoroutine(reply =>
        {
            if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                return callback(Failure<TResp>(reply.GetResponseCode()));
            country = reply.country ?? "";
            return ApiCallbackRet.FINISH;
        });
        return country;
    }
}
