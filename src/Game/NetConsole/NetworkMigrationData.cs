namespace Kelvo.Network;

/// <summary>A transfer under way, so that one that was interrupted goes on where it stopped.</summary>
public sealed class NetworkMigrationData
{
    public enum MigrationStatus
    {
        NONE,

        /// <summary>The backup has not arrived yet.</summary>
        BEGAN,

        /// <summary>It is in this record, and only the server has to be told.</summary>
        SAVED,
    }

    public string backupId = "";
    public string backupKey = "";
    public MigrationStatus status;
    public int backupDataVer;
    public string backupData = "";
}
