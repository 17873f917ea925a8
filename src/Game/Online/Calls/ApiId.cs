/*
 * Gives each kind of server request a number and the URL path it is sent to. A request hands its
 * number to its base constructor; when it is called, ApiBase reads that number back, looks up the
 * path and puts it behind the server's base URL. The numbers and the table have to grow together,
 * because nothing but the lookup ties them.
 */
using System.Collections.Frozen;

/// <summary>What the game server can be asked for.</summary>
public enum ApiId
{
    GenerateTempKey = 1,
    GenerateApiKey = 2,
    GetLatestTerms = 1001,
    CheckCoppaLocation = 1002,
    RegisterPlayer = 1003,
    RegisterCoppaSetting = 1004,
    UpdateAgreeTerms = 1101,
    CheckStatusUpdated = 1102,
    RegisterBackupId = 2001,
    GetBackupSummary = 2002,
    PostBackupData = 2003,
    StartMigration = 3001,
    PostMigrationComplete = 3002,
    GetCompensation = 5001,
    StartCompensationApply = 5002,
    RegisterCompensationApply = 5003,
    PostCompensationApplyComplete = 5004,
    GetCurrentServerTime = 6002,
    GetLatestTerms2 = 7001,
    GetAnnouncements = 8001,
    PostCheckedAnnouncements = 8002,
}

internal static class ApiPath
{
    /// <summary>
    /// Written out because paths can't be derived from the names: CheckStatusUpdated goes to
    /// "/check-status-update" and RegisterBackupId to "/register-backup". An ID without an entry,
    /// such as the default 0, makes the lookup throw KeyNotFoundException before anything is sent.
    /// A second entry for the same ID would silently replace the first.
    /// </summary>
    private static readonly FrozenDictionary<ApiId, string> s_paths = new Dictionary<ApiId, string>
    {
        [ApiId.GenerateTempKey] = "/request-temp-key",
        [ApiId.GenerateApiKey] = "/request-api-key",
        [ApiId.GetLatestTerms] = "/get-latest-terms",
        [ApiId.CheckCoppaLocation] = "/check-coppa-location",
        [ApiId.RegisterPlayer] = "/register-player",
        [ApiId.RegisterCoppaSetting] = "/register-coppa-setting",
        [ApiId.UpdateAgreeTerms] = "/update-agree-terms",
        [ApiId.CheckStatusUpdated] = "/check-status-update",
        [ApiId.RegisterBackupId] = "/register-backup",
        [ApiId.GetBackupSummary] = "/get-backup-summary",
        [ApiId.PostBackupData] = "/post-backup-data",
        [ApiId.StartMigration] = "/start-migration",
        [ApiId.PostMigrationComplete] = "/post-migration-complete",
        [ApiId.GetCompensation] = "/get-compensation",
        [ApiId.StartCompensationApply] = "/start-compensation-apply",
        [ApiId.RegisterCompensationApply] = "/register-compensation-apply",
        [ApiId.PostCompensationApplyComplete] = "/post-compensation-apply-complete",
        [ApiId.GetCurrentServerTime] = "/get-current-server-time",
        [ApiId.GetLatestTerms2] = "/get-latest-terms-2",
        [ApiId.GetAnnouncements] = "/get-announcements",
        [ApiId.PostCheckedAnnouncements] = "/post-checked-announcements",
    }.ToFrozenDictionary();

    /// <summary>Behind <see cref="ApiBase.ServerBaseURL"/>.</summary>
    public static string Of(ApiId id) => s_paths[id];
}
