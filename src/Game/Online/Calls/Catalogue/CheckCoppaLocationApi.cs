namespace Kelvo.Network.API;

/// <summary>Whether players in a country have to tell their age.</summary>
public sealed class CheckCoppaLocationApi : ApiBase<CheckCoppaLocationApi.Request, CheckCoppaLocationApi.Response>
{
    public sealed class Request(string? i_CheckLocation) : ApiRequestBase(ApiId.CheckCoppaLocation, true, true)
    {
        public string? m_CheckLocation = i_CheckLocation;
    }

    public sealed class Response : ApiResponseBase
    {
        public bool m_IsCoppaLocation;
    }
}
