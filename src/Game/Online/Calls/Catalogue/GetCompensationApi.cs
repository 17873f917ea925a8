/*
 * Lists waiting gifts by ID only; what one contains is asked for with
 * RegisterCompensationApplyApi, one ID at a time.
 */
namespace Kelvo.Network.API;

/// <summary>Which gifts wait for the player.</summary>
public sealed class GetCompensationApi : ApiBase<GetCompensationApi.Request, GetCompensationApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.GetCompensation, true, true);

    public sealed class Response : ApiResponseBase
    {
        public long[]? m_CompensationIds;
    }
}
