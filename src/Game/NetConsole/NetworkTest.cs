/*
 * Lets a developer pick a test, run it against the server and follow it on the screen. The mode
 * button chooses the test, and TestRootCoroutine starts it in NetworkTestCalls, which reports back
 * through PushLog and UpdateSaveDataSummary. Both classes share the records in m_SaveData. Two
 * button layers keep a second test from starting while one runs, and stopping works through
 * isStopped and isCalling, which TestRootCoroutine watches.
 */
namespace Kelvo.Test;

using static Kelvo.Test.NetworkTestSaveData;

/// <summary>
/// A scene for developers that speaks with the server by hand, for a player of its own. It writes each step into a log on the screen;
/// keys never get there.
/// </summary>
public sealed class NetworkTest : Component
{
    private const int MOST_LINES = 24;

    [Authored] private UIAnimator m_Button_Mode;
    [Authored] private UIAnimator m_Button_Start;
    [Authored] private UIAnimator m_Button_Stop;
    [Authored] private UIAnimator m_Button_SaveDataDelete;
    [Authored] private UIAnimator m_Button_BackupIdKeyDelete;
    [Authored] private Text m_Text_Mode;
    [Authored] private Text m_Text_SaveDataSummary;
    [Authored] private Text m_Text_ProcessLog;
    [Authored] private SceneObject m_BackupUIRoot;
    [Authored] private InputField m_BackupUI_InputBackupId;
    [Authored] private SceneObject m_MigrationUIRoot;
    [Authored] private InputField m_MigrationUI_InputBackupId;
    [Authored] private InputField m_MigrationUI_InputBackupKey;
    [Authored] private TestMode m_Mode;

    /// <summary>
    /// Made for two layers, which are the values of UILayer; a further layer needs a higher number
    /// here.
    /// </summary>
    private readonly UIAnimatorManager m_buttons = new(2);
    private readonly NetworkTestSaveData m_SaveData = new();
    private readonly Queue<string> m_ProcessLogList = [];
    private NetworkTestCalls m_calls;

    /// <summary>While a test runs, only the second layer answers.</summary>
    private enum UILayer { Idle, Running }

    /// <summary>
    /// The order is the order in which the mode button goes through the tests. OnPushModeButton
    /// takes GLIMBLE_API_TEST for the last one, so a test added behind it would need a change there
    /// too.
    /// </summary>
    public enum TestMode { STARTUP_SEQUENCE_COPPA, STARTUP_SEQUENCE_NO_COPPA, BACKUP_SEQUENCE, MIGRATION_SEQUENCE, GLIMBLE_API_TEST }

    protected override void OnStart()
    {
        m_buttons.Add(m_Button_Mode, OnPushModeButton);
        m_buttons.Add(m_Button_Start, () => Run(TestRootCoroutine()));
        m_buttons.Add(m_Button_Stop, OnPushStopButton, layer: (int)UILayer.Running);
        m_buttons.Add(m_Button_SaveDataDelete, () => Forget("Save Data Delete", SaveDataCetegory.PLAYER_DATA, SaveDataCetegory.BACKUP_DATA));
        m_buttons.Add(m_Button_BackupIdKeyDelete, () => Forget("Backup Local Cache Delete", SaveDataCetegory.BACKUP_DATA));
        // Must come after m_SaveData exists and before any button answers, since the start and
        // stop buttons use m_calls. FadeIn turns on the first layer only once the scene can be
        // seen.
        m_calls = new(m_SaveData, PushLog, UpdateSaveDataSummary);
        m_SaveData.Load(SaveDataCetegory.PLAYER_DATA);
        m_SaveData.Load(SaveDataCetegory.BACKUP_DATA);
        UpdateSaveDataSummary();
        UpdateModeUIEnable();
        PushLog("deviceModel:" + Device.info.model);
        PushLog("deviceName:" + Device.info.name);
        Run(FadeIn());
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        m_buttons.ActivateWithBroadcast((int)UILayer.Idle);
    }

    private async Flow TestRootCoroutine()
    {
        m_buttons.ActivateWithBroadcast((int)UILayer.Running);
        await Step.Until(WebRequestManager.instance.IsInitialized);
        // A stop from an earlier run would otherwise still hold, and the new test would come to
        // rest after its first call.
        m_calls.isStopped = false;
        // The two startup tests differ only in the country they send; whether a birth month is
        // asked for depends on the server's answer. The input fields are read here once, so later
        // typing doesn't reach a running test.
        var test = Run(m_Mode switch
        {
            TestMode.STARTUP_SEQUENCE_COPPA => m_calls.StartupSequenceCoroutine("FR"),
            TestMode.STARTUP_SEQUENCE_NO_COPPA => m_calls.StartupSequenceCoroutine("JP"),
            TestMode.BACKUP_SEQUENCE => m_calls.BackupSequenceCoroutine(m_BackupUI_InputBackupId.text),
            TestMode.MIGRATION_SEQUENCE => m_calls.MigrationSequenceCoroutine(m_MigrationUI_InputBackupId.text, m_MigrationUI_InputBackupKey.text),
            _ => m_calls.GlimbleAPITestCoroutine(),
        });
        // After a stop the test never finishes by itself: NetworkTestCalls lets it rest once its
        // call has ended. Hence the second condition, which waits for that call before the test is
        // disposed of.
        await Step.Until(() => test.isDone || m_calls.isStopped && !m_calls.isCalling);
        // Has to happen before the next run resets isStopped, or a resting test would wake up and
        // go on beside the new one.
        test.Dispose();
        m_buttons.ActivateWithBroadcast((int)UILayer.Idle);
    }

    // ---- Buttons

    private void OnPushModeButton()
    {
        m_Mode = m_Mode == TestMode.GLIMBLE_API_TEST ? 0 : m_Mode + 1;
        UpdateModeUIEnable();
    }

    /// <summary>The call that is under way still comes to its end.</summary>
    private void OnPushStopButton()
    {
        m_calls.isStopped = true;
        PushLog("Abort SET!");
    }

    private void Forget(string done, params ReadOnlySpan<SaveDataCetegory> categories)
    {
        // Each category is removed from the store and from memory. The summary is drawn from the
        // records in memory, so it is rebuilt only after both.
        foreach (var category in categories)
        {
            Delete(category);
            m_SaveData.ResetCache(category);
        }
        UpdateSaveDataSummary();
        PushLog(done);
    }

    // ---- What is seen

    private void UpdateModeUIEnable()
    {
        m_Text_Mode.text = $"{m_Mode}";
        m_BackupUIRoot.SetActive(m_Mode == TestMode.BACKUP_SEQUENCE);
        m_MigrationUIRoot.SetActive(m_Mode == TestMode.MIGRATION_SEQUENCE);
    }

    private void PushLog(string i_Log)
    {
        // Messages may hold several lines, and each counts by itself, so the limit is one of lines
        // on the screen and not of messages.
        foreach (var line in i_Log.Split('\n'))
            m_ProcessLogList.Enqueue(line);
        // The oldest lines go first: with 22 lines there and 5 new ones, 3 are dropped.
        while (m_ProcessLogList.Count > MOST_LINES)
            m_ProcessLogList.Dequeue();
        m_Text_ProcessLog.text = string.Join('\n', m_ProcessLogList);
    }

    private void UpdateSaveDataSummary()
    {
        var (player, backup) = (m_SaveData.networkPlayerData, m_SaveData.networkBackupData);
        m_Text_SaveDataSummary.text = $"""
            サポートID:{player.supportId}
            UUID:{player.deviceUUID}
            COPPA制限:{(player.coppaLimit ? "制限" : "無制限")}
            バックアップID:{backup.backupId}
            バックアップKey:{backup.backupKey}
            最終バックアップ:{NetworkUtil.UnixTimeToDateTime(backup.backupDate_UnixTime)}
            """;
    }
}
