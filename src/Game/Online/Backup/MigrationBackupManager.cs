/*
 * Takes an ID and a key and, once the player agrees, has the server put the game stored under them
 * in place of the one here. Main prepares texts and buttons and fades in; the transfer button runs
 * AskAndStart, which hands both inputs to StartMigrationBackup. There a local check, a
 * registration and two replies come down to one pair of EResultType and ResponseCode, from which
 * OpenResultDialog chooses the closing window.
 */
namespace Kelvo;

using static Kelvo.Network.API.ApiBase;

/// <summary>The screen on which players bring their game from another device. It takes the place of the one on this device.</summary>
public sealed class MigrationBackupManager : Component
{
    [Authored] private UIAnimator m_buttonExit;
    [Authored] private Text m_description00Text;
    [Authored] private Text m_description01Text;
    [Authored] private InputField m_backupID;
    [Authored] private InputField m_backupKey;
    [Authored] private UIAnimator m_migrationButton;

    private readonly UIAnimatorManager m_buttons = new(1);

    private enum EResultType { FAILED_NOTFOUND, FAILED_VERERROR, FAILED_LIMIT, FAILED_OTHERPROC, FAILED_DATAERR, FAILED_UNKNOWN, FAILED_LOCALCHECK, SUCCEED }

    private static string replacement => CopyPlace.Tell(Words.Option_FileReplacesGame, Words.Option_TransferReplacesAsk);

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var start = Controls.Hold(this, Held.None);
        m_buttons.AddExit(m_buttonExit, BackScene);
        m_buttons.Add(m_migrationButton, () => Run(AskAndStart()));
        m_buttons.BeginAt(0, m_backupID);
        m_description00Text.text = CopyPlace.Tell(Words.Option_PutFileIntoFolder, Words.Option_EnterBackup);
        m_description01Text.text = replacement;
        server.CreateConnectingDialog();
        await Step.nextFrame;

        await scenes.FadeIn();
        m_buttons.ActivateWithBroadcast(0);
    }

    private static void BackScene()
    {
        var fade = hub.miscData.fade;
        scenes.Next(ScenePath.TITLE_TITLE, FadeType.Alpha, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond, soundEventID: EventID.Play_SE_SYS_SCENE_CHANGE_SHORT);
    }

    private async Flow AskAndStart()
    {
        // Lasts until the question is answered and, after a yes, until the transfer and its result
        // window are over.
        using var hold = Controls.Hold(this);
        if (await Dialog.Ask(replacement, Words.Option_Transfer.text, Words.Option_Cancel.text, leadsToNo: true))
            await StartMigrationBackup(m_backupID.text, m_backupKey.text);
    }

    private static async Flow StartMigrationBackup(string id, string key)
    {
        // Starts as a failure, so that a registration that fails, or a transfer whose callbacks
        // don't run, can't pass for a success.
        var (result, code) = (EResultType.FAILED_UNKNOWN, ResponseCode.SUCCESS);
        // Lengths are judged before anything is sent. A wrong one leaves code at SUCCESS, so
        // OpenResultDialog goes by the result alone.
        if (!NetworkDefines.BackupIdCharNumCheck(id.Length) || !NetworkDefines.BackupKeyCharNumCheck(key.Length))
            result = EResultType.FAILED_LOCALCHECK;
        else
        {
            using var end = server.EndWaiting();
            await server.StartConnectingDialog();
            code = await server.RequestRegisterWithoutTerms(isForce: true);
            // The first callback judges the fetched backup, the second the takeover, and only the
            // second can set SUCCEED. After a good fetch the pair is FAILED_DATAERR and SUCCESS;
            // if it stays so, the player is told that the transfer failed.
            if (code == ResponseCode.SUCCESS)
                await server.RequestMigration(id, key, reply =>
                {
                    (result, code) = (Judge(reply), reply.GetResponseCode());
                    return ApiCallbackRet.FINISH;
                }, reply =>
                {
                    code = reply.GetResponseCode();
                    result = code == ResponseCode.SUCCESS ? EResultType.SUCCEED : EResultType.FAILED_UNKNOWN;
                    return ApiCallbackRet.FINISH;
                });
            await server.FinishConnectingDialog();
        }
        if (result == EResultType.SUCCEED)
            await messages.SetLanguageCoroutine(hub.language); // the game that has come may speak another one
        await OpenResultDialog(result, code);
    }

    /// <summary>A backup that could be fetched counts as damaged until the game has been taken over.</summary>
    private static EResultType Judge(StartMigrationApi.Response reply) => reply switch
    {
        _ when reply.GetResponseCode() != ResponseCode.SUCCESS => EResultType.FAILED_UNKNOWN,
        { m_NotFoundError: true } => EResultType.FAILED_NOTFOUND,
        { m_BackupVerError: true } => EResultType.FAILED_VERERROR,
        { m_MigrationLimitError: true } => EResultType.FAILED_LIMIT,
        { m_OtherProcessError: true } => EResultType.FAILED_OTHERPROC,
        _ => EResultType.FAILED_DATAERR,
    };

    /// <summary>
    /// The order of the tests matters: success comes first, then any code but SUCCESS, whatever the
    /// type says. The types are told apart only once the code is known to be good.
    /// </summary>
    private static Flow OpenResultDialog(EResultType type, ResponseCode code)
    {
        if (type == EResultType.SUCCEED)
            return WebRequestManagerImpl.AskToCloseGame(Words.Option_TransferComplete.text);
        if (code != ResponseCode.SUCCESS)
            return server.OpenCommonErrorDialog(code);
        if (type is EResultType.FAILED_DATAERR or EResultType.FAILED_UNKNOWN)
            return WebRequestManagerImpl.OpenSupportErrorDialog(Words.Option_TransferFailed, code);
        WebRequestManagerImpl.RegisterMessageBuff_ResponseCode(0, code);
        // FAILED_NOTFOUND and FAILED_LOCALCHECK share the last arm: an ID of the wrong length is
        // answered like one that the server doesn't know.
        return Dialog.Tell(type switch
        {
            EResultType.FAILED_VERERROR => Words.Option_BackupIsNewer.text,
            EResultType.FAILED_LIMIT => Words.Option_TransferredTooRecently.With(NetworkDefines.MigrationForbiddenDay, digits: 1),
            EResultType.FAILED_OTHERPROC => Words.Option_DataInUseElsewhere.text,
            _ => Words.Option_NoBackupFound.text,
        });
    }
}
