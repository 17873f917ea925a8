namespace Kelvo.Network.API;

/// <summary>The news for players of a country and a language.</summary>
public sealed class GetAnnouncementsApi : ApiBase<GetAnnouncementsApi.Request, GetAnnouncementsApi.Response>
{
    public sealed class Request(string? i_Location, Language i_Language) : ApiRequestBase(ApiId.GetAnnouncements, true, true)
    {
        public string? m_Location = i_Location;
        public int m_Language = (int)i_Language;
    }

    public sealed class Response : ApiResponseBase
    {
        public Announcement[]? m_Announcements;
    }

    public sealed class Announcement
    {
        public long m_Id;
        public string? m_URL;

        /// <summary>Not shown again once the server has heard that it was seen.</summary>
        public bool m_IsOnce;

        /// <summary>Higher ones come first; among equal ones the earlier.</summary>
        public int m_Priority;
        public long m_CreatedAt; // Unix milliseconds
    }
}
