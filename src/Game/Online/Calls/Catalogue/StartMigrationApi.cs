namespace Kelvo.Network.API;

/// <summary>Fetches a backup. It is reserved for this device until <see cref="PostMigrationCompleteApi"/> or a few minutes have passed.</summary>
public sealed class StartMigrationApi : ApiBase<StartMigrationApi.Request, StartMigrationApi.Response>
{
    public sealed class Request(string i_BackupId, string i_BackupKey, string i_DeviceUUID) : ApiRequestBase(ApiId.StartMigration, true, true)
    {
        public string? m_BackupId = i_BackupId;
        public string? m_BackupKey = i_BackupKey;
        public int m_BackupAppVer = NetworkDefines.BackupVersion;
        public string? m_DeviceUUID = i_DeviceUUID;
    }

    public sealed class Response : ApiResponseBase
    {
        public bool m_NotFoundError;
        /// <summary>The backup comes from a newer game.</summary>
        public bool m_BackupVerError;
        /// <summary>It has moved only recently.</summary>
        public bool m_MigrationLimitError;
        /// <summary>Another device is fetching it.</summary>
        public bool m_OtherProcessError;
        public int m_BackupVer;
        public long m_BackupDate; // Unix milliseconds
    }
}
