/*
 * Registers a backup ID, sends the game to the server as a backup and shows when that was last
 * done. Main wires the buttons through Add, then CheckExistBackup queries the server and turns on
 * one of two halves. The first leads through CheckID and Register to PostBackup, the second
 * through Renew to the same PostBackup. What is shown comes from save.playerData and not from the
 * replies, so it has to be read after the requests.
 */
namespace Kelvo;

using static Kelvo.UI.GeneralDialogWindow;

/// <summary>
/// The screen on which players keep a copy of their game. The first time they choose an ID for it; later one tap makes it anew. When
/// that is done, the screen leads back to the options.
/// </summary>
public sealed class SP_DataBackupManager : Component
{
    [Authored] private UIAnimator m_buttonExit;
    [Authored] private Text m_detailText;
    [Authored] private UIAnimator m_aboutTransfers;
    [Authored] private UIAnimator m_aboutBackups;

    // While there is no ID.
    [Authored] private SceneObject m_first;
    [Authored] private InputField m_backupID;
    [Authored] private Text m_firstDetailText;
    [Authored] private UIAnimator m_firstBackupButton;

    // Once there is one.
    [Authored] private SceneObject m_since;
    [Authored] private Text m_backupDate;
    [Authored] private Text m_timeZone;
    [Authored] private UIAnimator m_checkButton;
    [Authored] private UIAnimator m_backupButton;

    private readonly UIAnimatorManager m_buttons = new(1);

    /// <summary>
    /// Looked up at each use, so a record that is replaced in save is not held on to here.
    /// </summary>
    private static PlayerData player => save.playerData;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var start = Controls.Hold(this, Held.None);
        m_buttons.AddExit(m_buttonExit, BackScene);
        Add(m_aboutTransfers, static () => CopyPlace.Show(Words.Option_HowToTransferFile, Words.Option_HowToTransfer, player.GetMigrationBackupId()));
        Add(m_aboutBackups, static () => Dialog.Tell(Words.Option_RenewBackups));
        Add(m_firstBackupButton, () => CheckID(m_backupID.text));
        Add(m_checkButton, ShowIDAndKey);
        Add(m_backupButton, Renew);
        m_buttons.BeginAt(0, m_backupID, m_checkButton); // a new backup takes the place of the last one
        m_detailText.text = CopyPlace.Tell(Words.Option_BackupIsAFile, Words.Option_WhyBackups);
        m_firstDetailText.text = $"{Words.Option_ChooseId.text}\n{Words.Option_KeepIdSecret.text}";
        await Step.nextFrame;

        var check = Run(CheckExistBackup());
        // A window also ends this wait: the check may itself be waiting for the player to answer
        // it, which should not happen before the screen has faded in.
        await Step.Until(() => check.isDone || GeneralDialog.windowInCount > 0); // most answers come before anybody sees the screen
        await scenes.FadeIn();
        // The buttons come alive only after the check, when it is settled which half is shown.
        await Step.Until(() => check.isDone);
        m_buttons.ActivateWithBroadcast(0);
    }

    /// <summary>Until an answer has come to its end, no other button gives one.</summary>
    private void Add(UIAnimator button, Func<Flow> answer)
    {
        m_buttons.Add(button, () => Run(Answer()));

        async Flow Answer()
        {
            using var hold = Controls.Hold(this);
            await answer();
        }
    }

    /// <summary>The options know where the player came from.</summary>
    private static void BackScene() =>
        scenes.Next(ScenePath.OPTION_OPTION, FadeType.Wipe_S);

    /// <summary>Shows the half of the screen that fits what the server keeps.</summary>
    private async Flow CheckExistBackup()
    {
        // Without a reply neither half can be chosen, so the screen is left at once.
        if (await server.Fetch<GetBackupSummaryApi.Response>(server.RequestBackupSummary) == null)
        {
            BackScene();
            return;
        }
        // An empty ID means that none is registered. The date is judged apart from it: with an ID
        // but no backup, the second half shows the text for no backup yet.
        var hasID = player.GetMigrationBackupId() != "";
        m_first.SetActive(!hasID);
        m_since.SetActive(hasID);
        ShowDate();
    }

    private void ShowDate()
    {
        m_backupDate.text = Words.Option_NoBackupYet.text;
        m_timeZone.text = "";
        if (player.backupDatetime <= 0)
            return;
        var date = NetworkUtil.UnixTimeToDateTime(player.backupDatetime);
        // Has to come before the texts are built: the date text itself is handed only the year.
        messages.RegisterTime(0, date.Month, date.Day);
        var day = Words.Option_BackupDate.With(date.Year, digits: 4);
        m_backupDate.text = $"{day}  {Words.Option_BackupTime.WithTime(date.Hour, date.Minute)}";
        // The offset is the one for the backup's date, not today's, so summer time counts as it
        // did then. The format leaves out the sign of a TimeSpan, so it is put in front: two hours
        // ahead gives (UTC+02:00), three and a half behind (UTC-03:30).
        var offset = TimeZoneInfo.Local.GetUtcOffset(date);
        m_timeZone.text = offset == TimeSpan.Zero ? "(UTC)" : $"(UTC{(offset < TimeSpan.Zero ? '-' : '+')}{offset:hh\\:mm})";
    }

    // ---- The first backup

    private static async Flow CheckID(string id)
    {
        // Checked before the player is asked to settle on the ID. Letters beyond ASCII, such as é,
        // are refused even if the length fits.
        if (!NetworkDefines.BackupIdCharNumCheck(id.Length) || !id.All(char.IsAsciiLetterOrDigit))
        {
            await Dialog.Tell(Words.Option_IdRules);
            return;
        }
        if (await Dialog.Ask(Words.Option_IdIsFinalAsk.With(id), Words.Option_UseId.text, Words.Option_ChangeId.text, leadsToNo: true))
            await Register(id);
    }

    private static async Flow Register(string id)
    {
        var reply = await server.Fetch<RegisterBackupIdApi.Response>(callback => server.RequestRegisterBackupID(id, callback));
        if (reply == null)
            return;
        // A taken ID leaves the player on this screen, free to try another.
        if (!reply.m_Registered)
        {
            await Dialog.Tell(Words.Option_IdTaken);
            return;
        }
        // The ID is registered by now, so it is shown together with the key even if this post gets
        // no reply.
        await PostBackup();
        await Dialog.Tell(Words.Option_BackupIdReady.text, Words.Option_Continue.text);
        await ShowIDAndKey();
        BackScene();
    }

    // ---- Later ones

    private static async Flow Renew()
    {
        await PostBackup();
        BackScene();
    }

    private static async Flow PostBackup()
    {
        // Read before the request, which may change the date; afterwards a first backup could look
        // like a later one.
        var isFirst = player.backupDatetime <= 0;
        if (await server.Fetch<PostBackupDataApi.Response>(server.RequestPostBackupData) == null)
            return;
        // Counted before the save, so that the save can include it.
        hub.achievementSaveAccessor.Increment(AwardID.Key_Backup);
        await save.SaveCoroutine(isForce: false);
        if (isFirst)
            await CopyPlace.Show(Words.Option_FirstFileReady, Words.Option_FirstBackupStored, player.GetMigrationBackupId());
        else
            await Dialog.Tell(Words.Option_BackupIsCurrent);
    }

    /// <summary>
    /// The key is split into groups with spaces between them for display only; the ID is shown in
    /// one piece.
    /// </summary>
    private static Flow ShowIDAndKey() => Dialog.Show(WindowType.VerifyBackup,
        static dialog => dialog.SetupForVerifyBackup(player.GetMigrationBackupId(), string.Join(' ', WebRequestManagerImpl.InGroups(player.GetMigrationBackupKey()))), mustAnswer: true);
}
