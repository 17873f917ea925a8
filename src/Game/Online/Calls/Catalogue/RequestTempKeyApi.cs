namespace Kelvo.Network.API;

/// <summary>The first call of a run: brings the keys for players whom the server does not know yet.</summary>
public sealed class RequestTempKeyApi : ApiBase<RequestTempKeyApi.Request, RequestTempKeyApi.Response>
{
    public sealed class Request : ApiRequestBase
    {
        public Request() : base(ApiId.GenerateTempKey, false, true) => SetSucceedResponseVerifyWithSignature(true);
    }

    public sealed class Response : ApiResponseBase
    {
        public string? m_TempAccessKeyStr;
        public string? m_TempEncryptKeyStr;
        internal byte[] m_TempAccessKey = [];
        internal byte[] m_TempEncryptKey = [];

        public override void Setup() =>
            (m_TempAccessKey, m_TempEncryptKey) = (Convert.FromBase64String(m_TempAccessKeyStr!), Convert.FromBase64String(m_TempEncryptKeyStr!));
    }
}
