namespace Kelvo.Network.API;

/// <summary>Tells the age of a player, or that nobody had to ask for it.</summary>
public sealed class RegisterCoppaSettingApi : ApiBase<RegisterCoppaSettingApi.Request, RegisterCoppaSettingApi.Response>
{
    /// <summary>Where the question is not asked, only the country is told.</summary>
    public sealed class Request(string? i_RegisterLocation) : ApiRequestBase(ApiId.RegisterCoppaSetting, true, true)
    {
        public int m_BirthYYYYMM;
        public int m_ClientYYYYMM;
        public string? m_RegisterLocation = i_RegisterLocation;
        public bool m_RegisterLocationCoppa;

        public Request(string? i_RegisterLocation, int i_BirthYYYYMM) : this(i_RegisterLocation)
        {
            m_BirthYYYYMM = i_BirthYYYYMM;
            m_ClientYYYYMM = NetworkUtil.GetYearAndMonth();
            m_RegisterLocationCoppa = true;
        }
    }

    public sealed class Response : ApiResponseBase
    {
        public bool m_NeedCoppaLimit;
    }
}
