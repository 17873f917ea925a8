/*
 * Trades the player key and device UUID for two keys, which arrive as Base64 text and are turned
 * into bytes by Setup.
 */
namespace Kelvo.Network.API;

/// <summary>Brings the keys for everything that a registered player asks for.</summary>
public sealed class RequestApiKeyApi : ApiBase<RequestApiKeyApi.Request, RequestApiKeyApi.Response>
{
    public sealed class Request(string i_PlayerKey, string i_DeviceUUID) : ApiRequestBase(ApiId.GenerateApiKey, true, true)
    {
        public string? m_PlayerKey = i_PlayerKey;
        public string? m_DeviceUUID = i_DeviceUUID;
    }

    public sealed class Response : ApiResponseBase
    {
        public string? m_ApiAccessKeyStr;
        public string? m_ApiEncryptKeyStr;
        /// <summary>
        /// Empty until Setup has run. Being internal, the byte fields are skipped by PlainJson,
        /// which reads public ones.
        /// </summary>
        internal byte[] m_ApiAccessKey = [];
        internal byte[] m_ApiEncryptKey = [];

        /// <summary>
        /// Throws if either text is missing or not Base64; both are decoded before either field is
        /// set.
        /// </summary>
        public override void Setup() =>
            (m_ApiAccessKey, m_ApiEncryptKey) = (Convert.FromBase64String(m_ApiAccessKeyStr!), Convert.FromBase64String(m_ApiEncryptKeyStr!));
    }
}
