namespace Kelvo.Network.API;

/// <summary>Puts the player's game in the place of the last backup.</summary>
public sealed class PostBackupDataApi : ApiBase<PostBackupDataApi.Request, PostBackupDataApi.Response>
{
    public sealed class Request : ApiRequestBase
    {
        public int m_BackupAppVer = NetworkDefines.BackupVersion;

        public Request(byte[] i_Image) : base(ApiId.PostBackupData, true, true) => SetAdditionalBinary(i_Image);
    }

    public sealed class Response : ApiResponseBase
    {
        public long m_BackupDate; // Unix milliseconds
    }
}
