namespace Kelvo.Test;

using System.Text.Json;

/// <summary>
/// What the test scene remembers, apart from the player's save: a player of its own, that player's backup, and a transfer that was
/// interrupted.
/// </summary>
public sealed class NetworkTestSaveData
{
    public enum SaveDataCetegory { PLAYER_DATA, BACKUP_DATA, MIGRATION_WORK }

    public NetworkPlayerData networkPlayerData { get; private set; } = new();
    public NetworkBackupData networkBackupData { get; private set; } = new();
    public NetworkMigrationData networkMigrationData { get; private set; } = new();

    /// <summary>What is sent as a backup: both records as texts inside a third.</summary>
    private sealed class BackupPackage
    {
        public string m_networkPlayerDataStr = "";
        public string m_networkBackupDataStr = "";
    }

    public static bool CheckExists(SaveDataCetegory category) => Device.preferences.Has(KeyOf(category));

    /// <summary>Forgets the record until it is loaded again.</summary>
    public void ResetCache(SaveDataCetegory category) => Take(category, "{}");

    /// <summary>False: there is none that can be read, and the record is empty.</summary>
    public bool Load(SaveDataCetegory category)
    {
        ResetCache(category);
        return Device.preferences.Find(KeyOf(category)) is { } text && Try(() => Take(category, text));
    }

    public void Save(SaveDataCetegory category)
    {
        Device.preferences.Set(KeyOf(category), PlainJson.Write(category switch
        {
            SaveDataCetegory.PLAYER_DATA => networkPlayerData,
            SaveDataCetegory.BACKUP_DATA => networkBackupData,
            _ => networkMigrationData,
        }));
        Device.preferences.Store();
    }

    public static void Delete(SaveDataCetegory category)
    {
        Device.preferences.Delete(KeyOf(category));
        Device.preferences.Store();
    }

    // ---- Backups

    public string CreateBackupData() => PlainJson.Write(new BackupPackage
    {
        m_networkPlayerDataStr = PlainJson.Write(networkPlayerData),
        m_networkBackupDataStr = PlainJson.Write(networkBackupData),
    });

    public static bool ValidateBackupData(string i_BackupData) => new NetworkTestSaveData().StoreBackupData(i_BackupData, "");

    /// <summary>Takes over both records of a backup; one that can't be read leaves them empty.</summary>
    /// <param name="i_NewDeviceUUID">Of this device: the backup knows only the one that it comes from.</param>
    public bool StoreBackupData(string i_BackupData, string i_NewDeviceUUID)
    {
        ResetCache(SaveDataCetegory.PLAYER_DATA);
        ResetCache(SaveDataCetegory.BACKUP_DATA);
        return Try(() =>
        {
            var package = PlainJson.Read<BackupPackage>(i_BackupData);
            var (player, backup) = (PlainJson.Read<NetworkPlayerData>(package.m_networkPlayerDataStr), PlainJson.Read<NetworkBackupData>(package.m_networkBackupDataStr));
            player.deviceUUID = i_NewDeviceUUID;
            (networkPlayerData, networkBackupData) = (player, backup);
        });
    }

    private static string KeyOf(SaveDataCetegory category) => category switch
    {
        SaveDataCetegory.PLAYER_DATA => "player[0]",
        SaveDataCetegory.BACKUP_DATA => "backup[0]",
        _ => "migration[0]",
    };

    private void Take(SaveDataCetegory category, string text)
    {
        switch (category)
        {
            case SaveDataCetegory.PLAYER_DATA:
                networkPlayerData = PlainJson.Read<NetworkPlayerData>(text);
                break;
            case SaveDataCetegory.BACKUP_DATA:
                networkBackupData = PlainJson.Read<NetworkBackupData>(text);
                break;
            case SaveDataCetegory.MIGRATION_WORK:
                networkMigrationData = PlainJson.Read<NetworkMigrationData>(text);
                break;
        }
    }

    private static bool Try(Action read)
    {
        try
        {
            read();
            return true;
        }
        catch (JsonException error)
        {
            Log.Warning($"A record of the test scene can't be read: {error.Message}");
            return false;
        }
    }
}
