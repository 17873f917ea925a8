namespace Kelvo.Network.API;

/// <summary>What time it is for the server.</summary>
public sealed class GetCurrentServerTimeApi : ApiBase<GetCurrentServerTimeApi.Request, GetCurrentServerTimeApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.GetCurrentServerTime, true, true);

    public sealed class Response : ApiResponseBase
    {
        public long m_ServerTime; // Unix milliseconds
    }
}
