/*
 * Needs a round ID from StartCompensationApplyApi and one gift ID from GetCompensationApi;
 * PostCompensationApplyCompleteApi later takes the same pair. The response has its own success
 * flag besides the response code.
 */
namespace Kelvo.Network.API;

/// <summary>What is in a gift. Asking for it changes nothing.</summary>
public sealed class RegisterCompensationApplyApi : ApiBase<RegisterCompensationApplyApi.Request, RegisterCompensationApplyApi.Response>
{
    public sealed class Request(long i_CompensationApplyId, long i_CompensationId) : ApiRequestBase(ApiId.RegisterCompensationApply, true, true)
    {
        public long m_CompensationApplyId = i_CompensationApplyId;
        public long m_CompensationId = i_CompensationId;
    }

    public sealed class Response : ApiResponseBase
    {
        public bool m_Success;
        public string? m_Item;
    }
}
