namespace Kelvo.Save;

/// <summary>The player and the account with the game server.</summary>
public sealed class PlayerData : ISaveDataCore
{
    /// <summary>Until the player has said one.</summary>
    public const string NO_NAME = "NoName";

    public const int NameCharNum = 32;
    public const int PlayerKeyCharNum = 64;
    public const int DeviceUUIDCharNum = 64;
    public const int SupportIdCharNum = 32;
    public const int MigrationBackupIdCharNum = 32;
    public const int MigrationBackupKeyCharNum = 32;

    [Key(0, length = NameCharNum)] public char[] name { get; set; } = [];
    [Key(1)] public int termsVersion { get; set; } // of the server that was spoken with last; 0: it has none, -1: there was no server yet
    [Key(2, length = PlayerKeyCharNum)] public char[] playerKey { get; set; } = [];
    [Key(3, length = DeviceUUIDCharNum)] public char[] deviceUUID { get; set; } = [];
    [Key(4, length = SupportIdCharNum)] public char[] supportID { get; set; } = [];
    [Key(5)] public bool coppaLimit { get; set; }
    [Key(6)] public bool reserved6 { get; set; }
    [Key(7)] public UnknownPart? reserved7 { get; set; }
    [Key(8, length = MigrationBackupIdCharNum)] public char[] migrationBackupId { get; set; } = [];
    [Key(9, length = MigrationBackupKeyCharNum)] public char[] migrationBackupKey { get; set; } = [];
    [Key(10)] public long backupDatetime { get; set; } // Unix milliseconds; 0 or less: no backup
    [Key(11)] public CompensationWork compensationWork { get; set; } = new();
    [Key(12)] public List<int>? reserved12 { get; set; }
    [Key(13)] public List<CompensationWork> otherCompensations { get; set; } = []; // of servers that the player has left in the middle of a gift
    [Key(14)] public List<long> knownServers { get; set; } = []; // to which the player has agreed, and told the age if they ask for it

    public void Format()
    {
        name = NewIListChar(NameCharNum);
        SetName(NO_NAME);
        termsVersion = -1;
        playerKey = NewIListChar(PlayerKeyCharNum);
        deviceUUID = NewIListChar(DeviceUUIDCharNum);
        supportID = NewIListChar(SupportIdCharNum);
        coppaLimit = false;
        migrationBackupId = NewIListChar(MigrationBackupIdCharNum);
        migrationBackupKey = NewIListChar(MigrationBackupKeyCharNum);
        backupDatetime = 0;
        compensationWork = new();
        reserved12 = [];
        otherCompensations = [];
        knownServers = [];
    }

    public void ChangeVersion(int version) { }

    public static char[] NewIListChar(int size) => new char[size];

    /// <summary>Texts that are too long are cut.</summary>
    public static void SetStringToIListChar(char[] list, string text)
    {
        Array.Clear(list);
        text.AsSpan(0, Math.Min(list.Length, text.Length)).CopyTo(list);
    }

    public static string GetStringFromIListChar(char[] list) => new string(list).Trim('\0');

    public string GetName() => GetStringFromIListChar(name);
    public void SetName(string text) => SetStringToIListChar(name, text);
    public string GetPlayerKey() => GetStringFromIListChar(playerKey);
    public void SetPlayerKey(string text) => SetStringToIListChar(playerKey, text);
    public string GetDeviceUUID() => GetStringFromIListChar(deviceUUID);
    public void SetDeviceUUID(string text) => SetStringToIListChar(deviceUUID, text);
    public string GetSupportID() => GetStringFromIListChar(supportID);
    public void SetSupportID(string text) => SetStringToIListChar(supportID, text);
    public string GetMigrationBackupId() => GetStringFromIListChar(migrationBackupId);
    public void SetMigrationBackupId(string text) => SetStringToIListChar(migrationBackupId, text);
    public string GetMigrationBackupKey() => GetStringFromIListChar(migrationBackupKey);
    public void SetMigrationBackupKey(string text) => SetStringToIListChar(migrationBackupKey, text);

    /// <summary>Each server hears only of its own gifts: one that another still has to hear of waits until the player is back there.</summary>
    public void TurnCompensationTo(long server)
    {
        if (compensationWork.server == server)
            return;
        if (compensationWork.state != CompensationWork.State.None)
            otherCompensations.Add(compensationWork);
        compensationWork = otherCompensations.Find(work => work.server == server) ?? new() { server = server };
        otherCompensations.Remove(compensationWork);
    }

    public CompensationWork.State GetCompensationState() => compensationWork.state;
    public void GetCurrentCompensation(out long applyId, out long dataId) => (applyId, dataId) = (compensationWork.applyId, compensationWork.dataId);

    public void BeginCompensation(long applyId, long dataId)
    {
        compensationWork.state = CompensationWork.State.Begin;
        compensationWork.applyId = applyId;
        compensationWork.dataId = dataId;
    }

    public void AppliedCompensation() => compensationWork.state = CompensationWork.State.Applied;
    public void ApplyFailedCompensation() => compensationWork.state = CompensationWork.State.ApplyFailed;
    public void CompleteCompensation() => compensationWork.Format();
}
