namespace Kelvo.PreviousGame;

using static Kelvo.Network.API.GetAnnouncementsApi;

/// <summary>Shows the pages that the server has for this player, one after another, and tells it which need not come again.</summary>
public sealed class AnnouncementState : StateBase
{
    private const float PAUSE = 0.5f;

    [Authored] private WebviewManager m_WebviewObject;

    /// <summary>Without a connection there is simply no news.</summary>
    [Authored] private bool m_IgnoreNetworkError;

    protected override async Flow OnStartState()
    {
        server.CreateConnectingDialog();
        var (news, code) = await server.Converse<Response>(server.RequestAnnouncements);

        var seen = new List<long>();
        foreach (var page in (news?.m_Announcements ?? []).OrderByDescending(static page => page.m_Priority).ThenBy(static page => page.m_CreatedAt))
        {
            m_WebviewObject.Setup(page.m_URL ?? "");
            await Step.While(() => m_WebviewObject.IsRunning);
            if (page.m_IsOnce)
                seen.Add(page.m_Id);
            await Step.Seconds(PAUSE);
        }
        if (seen.Count > 0)
            (_, code) = await server.Converse<PostCheckedAnnouncementsApi.Response>(callback => server.RequestPostCheckedAnnouncements([.. seen], callback));

        m_StateSucceed = code == ResponseCode.SUCCESS;
        if (!m_StateSucceed && (!m_IgnoreNetworkError || code is ResponseCode.DEVICE_CHANGED or ResponseCode.VERSION_ERROR))
            await server.OpenCommonErrorDialog(code);
        ChangeState(GetNextStateKey(true));
    }
}
