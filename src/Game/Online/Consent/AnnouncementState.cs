namespace Kelvo.PreviousGame;

using Engine;
using Kelvo.Network;
using Kelvo.Network.API;
using Kelvo.StateMachine;
using Kelvo.UI;
using static Kelvo.Network.API.GetAnnouncementsApi;

/// <summary>Shows the pages that the server has for this player, one after another, and tells it which need not come again.</summary>
public sealed class AnnouncementState : StateBase
{
    private const float PAUSE = 0.5f;

    [Authored] private WebviewManager m_WebviewObject;

    /// <summary>Without a connection there is simply no news.</summary>
    [Authored] private bool m_IgnoreNetworkError;

    private static WebRequestManagerImpl server => WebRequestManagerImpl.instance;

    protected override IEnumerator<Step?> OnStartState()
    {
        server.CreateConnectingDialog();
        Announcement[] news = [];
        yield return Step.Run(server.Converse<Response>(server.RequestAnnouncements, reply => news = reply.m_Announcements ?? []), out var code);

        var seen = new List<long>();
        foreach (var page in news.OrderByDescending(static page => page.m_Priority).ThenBy(static page => page.m_CreatedAt))
        {
            m_WebviewObject.Setup(page.m_URL ?? "");
            yield return Step.While(() => m_WebviewObject.IsRunning);
            if (page.m_IsOnce)
                seen.Add(page.m_Id);
            yield return Step.Seconds(PAUSE);
        }
        if (seen.Count > 0)
            yield return Step.Run(server.Converse<PostCheckedAnnouncementsApi.Response>(callback => server.RequestPostCheckedAnnouncements([.. seen], callback)), out code);

        m_StateSucceed = code.result is ResponseCode.SUCCESS;
        if (!m_StateSucceed && (!m_IgnoreNetworkError || code.result is ResponseCode.DEVICE_CHANGED or ResponseCode.VERSION_ERROR))
            yield return Step.Run(server.OpenCommonErrorDialog(code.Get<ResponseCode>()));
        ChangeState(GetNextStateKey(true));
    }
}
