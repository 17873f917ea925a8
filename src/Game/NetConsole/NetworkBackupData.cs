namespace Kelvo.Network;

public sealed class NetworkBackupData
{
    public string backupId = "";
    public string backupKey = "";
    public long backupDate_UnixTime; // milliseconds; 0 if there is none
}
