/*
 * Has its own ID, path and response type, so a callback written for GetLatestTermsApi's response
 * does not fit here.
 */
namespace Kelvo.Network.API;

/// <summary>The same as <see cref="GetLatestTermsApi"/>, for registered players.</summary>
public sealed class GetLatestTerms2Api : ApiBase<GetLatestTerms2Api.Request, GetLatestTerms2Api.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.GetLatestTerms2, true, true);

    public sealed class Response : ApiResponseBase
    {
        public int m_TermsVersion;
        public string? m_TermsURL;
    }
}
