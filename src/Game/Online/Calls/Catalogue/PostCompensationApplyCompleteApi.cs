namespace Kelvo.Network.API;

/// <summary>The gift lies in the player's save, or could not be put there.</summary>
public sealed class PostCompensationApplyCompleteApi : ApiBase<PostCompensationApplyCompleteApi.Request, PostCompensationApplyCompleteApi.Response>
{
    public sealed class Request(long i_CompensationApplyId, long i_CompensationId, bool i_IsComplete) : ApiRequestBase(ApiId.PostCompensationApplyComplete, true, true)
    {
        public long m_CompensationApplyId = i_CompensationApplyId;
        public long m_CompensationId = i_CompensationId;
        public bool m_IsComplete = i_IsComplete;
    }

    public sealed class Response : ApiResponseBase
    {
        public string? m_Item;
    }
}
