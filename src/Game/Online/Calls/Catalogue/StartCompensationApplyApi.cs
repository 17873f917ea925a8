namespace Kelvo.Network.API;

/// <summary>Opens a round in which gifts are received.</summary>
public sealed class StartCompensationApplyApi : ApiBase<StartCompensationApplyApi.Request, StartCompensationApplyApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.StartCompensationApply, true, true);

    public sealed class Response : ApiResponseBase
    {
        public long m_CompensationApplyId;
    }
}
