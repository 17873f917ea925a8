/*
 * Sends the device and the version of the terms that the player agreed to, and gets back the
 * player key that RequestApiKeyApi takes. That call also needs a device UUID, so registering comes
 * first.
 */
namespace Kelvo.Network.API;

/// <summary>Makes the player known to the server.</summary>
public sealed class RegisterPlayerApi : ApiBase<RegisterPlayerApi.Request, RegisterPlayerApi.Response>
{
    public sealed class Request(string i_DeviceUUID, int i_AgreedTermsVersion) : ApiRequestBase(ApiId.RegisterPlayer, true, true)
    {
        public string? m_DeviceUUID = i_DeviceUUID;
        public EDeviceType m_DeviceType = NetworkDefines.DeviceType;
        public string? m_DeviceModel = NetworkDefines.DeviceModel;
        public int m_AgreedTermsVersion = i_AgreedTermsVersion;
    }

    public sealed class Response : ApiResponseBase
    {
        public string? m_PlayerKey;
        public string? m_SupportId;
    }
}
