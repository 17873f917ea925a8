namespace Kelvo.Network.API;

/// <summary>Whether the player has to hear of anything before going on.</summary>
public sealed class CheckStatusUpdateApi : ApiBase<CheckStatusUpdateApi.Request, CheckStatusUpdateApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.CheckStatusUpdated, true, true)
    {
        public int m_ClientYYYYMM = NetworkUtil.GetYearAndMonth();
    }

    public sealed class Response : ApiResponseBase
    {
        public bool m_ExistsNewTerms;
        public int m_TermsVersion;
        public string? m_TermsURL;
        public bool m_NeedCoppaLimit;
    }
}
