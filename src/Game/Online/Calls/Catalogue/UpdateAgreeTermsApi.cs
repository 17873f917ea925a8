namespace Kelvo.Network.API;

/// <summary>Tells that the player has agreed to newer terms.</summary>
public sealed class UpdateAgreeTermsApi : ApiBase<UpdateAgreeTermsApi.Request, UpdateAgreeTermsApi.Response>
{
    public sealed class Request(int i_AgreeTermsVersion) : ApiRequestBase(ApiId.UpdateAgreeTerms, true, true)
    {
        public int m_AgreeTermsVersion = i_AgreeTermsVersion;
    }

    public sealed class Response : ApiResponseBase;
}
