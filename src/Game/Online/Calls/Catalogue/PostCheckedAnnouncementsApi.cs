/*
 * Takes the IDs that AnnouncementState collects from once-only pages; the response adds no fields,
 * so its code alone tells the outcome.
 */
namespace Kelvo.Network.API;

/// <summary>Tells which news the player has seen.</summary>
public sealed class PostCheckedAnnouncementsApi : ApiBase<PostCheckedAnnouncementsApi.Request, PostCheckedAnnouncementsApi.Response>
{
    public sealed class Request(long[] i_CheckedIds) : ApiRequestBase(ApiId.PostCheckedAnnouncements, true, true)
    {
        public long[]? m_CheckedIds = i_CheckedIds;
    }

    public sealed class Response : ApiResponseBase;
}
