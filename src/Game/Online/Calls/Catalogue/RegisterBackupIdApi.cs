namespace Kelvo.Network.API;

/// <summary>Asks for an ID under which the player's game is kept.</summary>
public sealed class RegisterBackupIdApi : ApiBase<RegisterBackupIdApi.Request, RegisterBackupIdApi.Response>
{
    public sealed class Request(string i_BackupId) : ApiRequestBase(ApiId.RegisterBackupId, true, true)
    {
        public string? m_BackupId = i_BackupId;
    }

    public sealed class Response : ApiResponseBase
    {
        /// <summary>False: somebody else has it.</summary>
        public bool m_Registered;
        public string? m_BackupKey;
    }
}
