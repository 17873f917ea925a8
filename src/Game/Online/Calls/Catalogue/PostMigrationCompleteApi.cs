/*
 * Closes the move that StartMigrationApi opened, with the same backup ID, key and device UUID. The
 * device type and model are not parameters: they are read from NetworkDefines when the request is
 * made.
 */
namespace Kelvo.Network.API;

/// <summary>From now on the game belongs to this device.</summary>
public sealed class PostMigrationCompleteApi : ApiBase<PostMigrationCompleteApi.Request, PostMigrationCompleteApi.Response>
{
    public sealed class Request(string i_BackupId, string i_BackupKey, string i_DeviceUUID) : ApiRequestBase(ApiId.PostMigrationComplete, true, true)
    {
        public string? m_BackupId = i_BackupId;
        public string? m_BackupKey = i_BackupKey;
        public string? m_DeviceUUID = i_DeviceUUID;
        public EDeviceType m_DeviceType = NetworkDefines.DeviceType;
        public string? m_DeviceModel = NetworkDefines.DeviceModel;
    }

    public sealed class Response : ApiResponseBase;
}
