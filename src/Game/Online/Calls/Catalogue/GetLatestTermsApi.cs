namespace Kelvo.Network.API;

/// <summary>The terms of service as they are now, for players whom the server does not know yet.</summary>
public sealed class GetLatestTermsApi : ApiBase<GetLatestTermsApi.Request, GetLatestTermsApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.GetLatestTerms, true, true);

    public sealed class Response : ApiResponseBase
    {
        public int m_TermsVersion;
        public string? m_TermsURL;
    }
}
