namespace Kelvo.Network;

using static Kelvo.Network.API.ApiBase;

// What the server has to tell: news, its time, where the player is, whether a word can be used.
public sealed partial class WebRequestManagerImpl
{
    /// <summary>A word that the service does not answer is sent so many times.</summary>
    private const int WORD_SENDS = 3;

    public async Flow RequestAnnouncements(Func<GetAnnouncementsApi.Response, ApiCallbackRet> i_Callback)
    {
        await RequestEncriptionKeyAssignMode(EEncryptionMode.Unique, i_Callback);
        if (m_EncryptionMode != EEncryptionMode.Unique)
            return;
        if (await FindCountry(i_Callback) is { } found)
            await Ask(EEncryptionMode.Unique, () => new GetAnnouncementsApi.Request(found, hub.language), i_Callback);
    }

    public Flow RequestPostCheckedAnnouncements(long[] i_CheckedIds, Func<PostCheckedAnnouncementsApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, () => new PostCheckedAnnouncementsApi.Request(i_CheckedIds), i_Callback);

    public Flow GetCurrentServerTime(Func<GetCurrentServerTimeApi.Response, ApiCallbackRet> i_Callback) =>
        Ask(EEncryptionMode.Unique, static () => new GetCurrentServerTimeApi.Request(), i_Callback);

    public Flow RequestLocation(Func<GlimbleLocationApi.Response, ApiCallbackRet> i_Callback) => GlimbleLocationApi.CallCoroutine(i_Callback);

    /// <summary>Whether the word is a bad one, and whether nobody could tell.</summary>
    public static async Flow<(bool isBad, bool isUnknown)> RequestCheckNgWord(string i_Text)
    {
        var (isBad, isAnswered, sends) = (false, false, 0);
        await GlimbleBadwordApi.CallCoroutine([i_Text], GlimbleBadwordApi.ECheckType.G1C1, reply =>
        {
            if (reply.GetResponseCode() != ResponseCode.SUCCESS)
                return ApiCallbackRet.FINISH;
            if (Array.Find(reply.results ?? [], result => result.text == i_Text) is { } found)
            {
                (isBad, isAnswered) = (!string.IsNullOrEmpty(found.rejectedBy), true);
                return ApiCallbackRet.FINISH;
            }
            return ++sends < WORD_SENDS ? ApiCallbackRet.RETRY : ApiCallbackRet.FINISH;
        });
        return (isBad, !isAnswered);
    }
}
