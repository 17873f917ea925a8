/*
 * Asks with no fields of its own, and the answer tells apart a registered backup ID from stored
 * data, since RegisterBackupIdApi and PostBackupDataApi are separate calls.
 */
namespace Kelvo.Network.API;

/// <summary>What the server keeps for the player.</summary>
public sealed class GetBackupSummaryApi : ApiBase<GetBackupSummaryApi.Request, GetBackupSummaryApi.Response>
{
    public sealed class Request() : ApiRequestBase(ApiId.GetBackupSummary, true, true);

    public sealed class Response : ApiResponseBase
    {
        public bool m_ExistsBackupId;
        public bool m_ExistsBackupData;
        public string? m_BackupId;
        public string? m_BackupKey;
        public long m_BackupDate; // Unix milliseconds
    }
}
