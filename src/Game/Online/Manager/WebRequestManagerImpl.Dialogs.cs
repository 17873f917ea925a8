namespace Kelvo.Network;

using static Kelvo.Network.API.ApiBase;
using static Kelvo.UI.GeneralDialogWindow;

// What all screens show while they wait for a server, and when it did not work.
public sealed partial class WebRequestManagerImpl
{
    private const int GROUP = 4;

    /// <summary>So often does a new player try before the game goes on without the server.</summary>
    private const int PATIENCE = 3;

    /// <summary>Seconds. Most answers come before one could read that they are awaited.</summary>
    private const float UNNOTICED = 0.5f;

    private static bool isOtherServer => Device.network?.isRightServer() == false;

    private GeneralDialog? m_ConnectiongDialog;
    private Hold? m_waiting;
    private StepSequence? m_opening;
    private double? m_waitingSince;

    /// <summary>Seconds since the player began to wait for the question that is under way.</summary>
    internal double waited => m_waitingSince is { } since ? Time.unscaledNow - since : 0;

    // ---- Waiting

    /// <summary>Screens call this once when they start.</summary>
    public void CreateConnectingDialog()
    {
        m_ConnectiongDialog ??= CreateDialog(WindowType.NowConnecting);
    }

    /// <summary>Keeps the player's hands off; the window only opens when it takes longer.</summary>
    public async Flow StartConnectingDialog()
    {
        m_waitingSince = Time.unscaledNow;
        m_waiting ??= Controls.Hold(this);
        m_opening?.Dispose();
        m_opening = Run(OpenLater());
        return;

        async Flow OpenLater()
        {
            await Step.RealSeconds(UNNOTICED);
            m_ConnectiongDialog?.SetupText(Words.Option_Connecting.text); // the language may have changed since the last time
            m_ConnectiongDialog?.WindowIn();
        }
    }

    public async Flow FinishConnectingDialog()
    {
        StopWaiting();
        if (m_ConnectiongDialog is not { sceneObject.isActive: true } dialog)
            return;
        await Step.Until(dialog.IsFinishAnim);
        dialog.WindowOut(UIAnimator.ButtonType.None);
        await Step.Until(dialog.IsFinishDialog);
    }

    /// <summary>For the sequence in which the player waits: however it ends, nobody's hands stay tied.</summary>
    internal IDisposable EndWaiting() => Disposable.Create(StopWaiting);

    private void StopWaiting()
    {
        m_waiting?.Dispose();
        m_waiting = null;
        m_waitingSince = null;
        m_opening?.Dispose();
    }

    /// <summary>One question while the player waits. Returns the answer if it is a good one, and how it went.</summary>
    internal async Flow<(TResp? answer, ResponseCode code)> Converse<TResp>(Func<Func<TResp, ApiCallbackRet>, Flow> ask) where TResp : ApiResponseBase
    {
        using var end = EndWaiting();
        await StartConnectingDialog();
        var heard = await Hear(ask);
        await FinishConnectingDialog();
        return heard;
    }

    /// <summary>
    /// A question that a new player can't do without. Returns a good answer or none: a server that is away must not keep anybody
    /// from playing, so the game goes on after a few attempts, and asks again at its next start.
    /// </summary>
    /// <param name="isQuiet">Gives up at once, and only tells what the player can do something about.</param>
    internal async Flow<TResp?> Insist<TResp>(Func<Func<TResp, ApiCallbackRet>, Flow> ask, bool isQuiet = false) where TResp : ApiResponseBase
    {
        for (var attempt = 1; ; attempt++)
        {
            var (answer, code) = await Converse(ask);
            if (answer != null)
                return answer;
            // One that stays silent has kept the player waiting long enough.
            var isOver = isQuiet || NeedsPlayer(code) || attempt == PATIENCE || code == ResponseCode.TIME_OUT;
            if (!isQuiet || NeedsPlayer(code))
                await OpenPlayerRegisterErrorDialog(code, retry: !isOver);
            if (isOver)
                return null;
        }
    }

    /// <summary>
    /// A question of a screen that can't go on without the answer. Returns a good one; after any other the player knows why there is
    /// none.
    /// </summary>
    /// <param name="isOptional">The screen goes on all the same, so the player hears of no failure.</param>
    internal async Flow<TResp?> Fetch<TResp>(Func<Func<TResp, ApiCallbackRet>, Flow> ask, bool isOptional = false) where TResp : ApiResponseBase, new()
    {
        CreateConnectingDialog();
        var (answer, code) = await Converse<TResp>(RegisterAndAsk);
        if (answer == null && !isOptional)
            await OpenCommonErrorDialog(code);
        return answer;

        async Flow RegisterAndAsk(Func<TResp, ApiCallbackRet> callback)
        {
            if (await RequestRegisterWithoutTerms() is not ResponseCode.SUCCESS and var failure)
                callback(Failure<TResp>(failure));
            else
                await ask(callback);
        }
    }

    /// <summary>Waiting does not help, but the player can: with a newer game, or with a card of the server that answers now.</summary>
    internal static bool NeedsPlayer(ResponseCode code) => code == ResponseCode.VERSION_ERROR || code != ResponseCode.SUCCESS && isOtherServer;

    // ---- Numbers to tell support

    public static void RegisterMessageBuff_ResponseCode(int i_Index, ResponseCode i_ResponseCode) =>
        messages.RegisterNumber(i_Index, (int)i_ResponseCode, 8, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);

    /// <summary>Fills four places. Players whom no server knows have dashes.</summary>
    public static void RegisterMessageBuff_SupportId(int i_Offset)
    {
        foreach (var (i, group) in InGroups(player.GetSupportID().PadRight(GROUP * GROUP, '-')).Take(GROUP).Index())
            messages.RegisterWordDirect(i_Offset + i, group);
    }

    /// <summary>Long IDs and keys are easier to read and to copy in groups.</summary>
    internal static IEnumerable<string> InGroups(string text) => text.Chunk(GROUP).Select(static group => new string(group));

    // ---- What went wrong

    /// <param name="retry">The caller tries again afterwards, and the button says so.</param>
    public Flow OpenCommonErrorDialog(ResponseCode i_ResponseCode, bool retry = false) => OpenErrorDialog(i_ResponseCode, retry, Words.Option_ConnectionFailed);

    /// <summary>The same during registration.</summary>
    public Flow OpenPlayerRegisterErrorDialog(ResponseCode i_ResponseCode, bool retry = false) => OpenErrorDialog(i_ResponseCode, retry, Words.Option_RegistrationFailed);

    private Flow OpenErrorDialog(ResponseCode code, bool retry, Words usual)
    {
        if (code == ResponseCode.DEVICE_CHANGED)
            return OpenDeviceChangedErrorSequence();
        RegisterMessageBuff_ResponseCode(0, code);
        var message = code switch
        {
            ResponseCode.MIGRATION_RUNNING => Words.Option_TransferRunning,
            ResponseCode.MIGRATION_TIMEOUT => Words.Option_TransferTimedOut,
            ResponseCode.VERSION_ERROR => Words.Option_UpdateNeeded,
            ResponseCode.TERMS_UNREAD => Words.Option_TermsUnread,
            _ when isOtherServer => Words.Option_OtherServer,
            // The server inside the game needs no connection: it can't reach its folder.
            _ => Device.network is { server.folder: not null } ? Words.Option_SaveFailed : usual,
        };
        return Dialog.Tell(message.text, retry ? Words.Option_TryAgain.text : null);
    }

    /// <summary>For what only support can put right: the text has places for the code and the player's number.</summary>
    public static Flow OpenSupportErrorDialog(Words message, ResponseCode code)
    {
        RegisterMessageBuff_ResponseCode(0, code);
        RegisterMessageBuff_SupportId(1);
        return Dialog.Tell(message.text, type: WindowType.OneButtonTextL);
    }

    // ---- The game has moved to another device

    /// <summary>
    /// The player can ask for help or start over here. Starting over is the left button both times: the way back and a tap beside
    /// the window never delete a game.
    /// </summary>
    public async Flow OpenDeviceChangedErrorSequence()
    {
        if (!await Dialog.Ask(Words.Option_MovedToAnotherDevice.text, Words.Option_StartOver.text, Words.Option_Support.text))
        {
            await OpenSupportPage();
            return;
        }
        if (await Dialog.Ask(Words.Option_DeleteGameAsk.text, Words.Option_DeleteIt.text, Words.Option_CancelDelete.text, leadsToNo: true))
            await StartOver();
    }

    /// <summary>Opens the page for the player's country. Where there is none, it tells who can help.</summary>
    public async Flow OpenSupportPage()
    {
        var page = await FindSupportPage();
        if (!Device.browser.Open(page))
            await TellWhoHelps();
    }

    /// <summary>Returns the address of the page for the player's country; empty if there is none.</summary>
    public async Flow<string> FindSupportPage()
    {
        var (place, _) = await Converse<GlimbleLocationApi.Response>(RequestLocation);
        return NetworkDefines.SupportPageURL(hub.language, place?.country);
    }

    public static Flow TellWhoHelps() => Dialog.Tell(DescribeHelp(), type: WindowType.OneButtonTextL);

    /// <summary>Where copies of the game lie on this machine, or who keeps them; and what whoever helps will ask for.</summary>
    public static string DescribeHelp()
    {
        var (folder, address) = Device.network?.server is { } server ? (server.folder, server.address) : (Device.files.folder, "");
        messages.RegisterWordDirect(0, folder == null ? address : CopyPlace.Shorten(folder));
        RegisterMessageBuff_SupportId(1);
        var help = (folder == null ? Words.Option_WhoRunsTheServer : Words.Option_BackupsAreInFolder).text;
        return $"{help}\n\nPipkin Isle {Device.info.build}\n{CopyPlace.Shorten(Device.info.logFile)}".TrimEnd();
    }

    /// <summary>Never ends: the player has to start the game anew.</summary>
    private static async Flow StartOver()
    {
        var language = save.configData.language;
        await save.FormatCoroutine();
        await save.SetupFirstOpen(hub);
        save.configData.language = language;
        await save.SaveCoroutine(isForce: true);
        await AskToCloseGame(Words.Option_SaveWasReset.text);
    }

    /// <summary>Never ends. A game on the whole screen has no other button to close it.</summary>
    internal static async Flow AskToCloseGame(string message, WindowType type = WindowType.OneButtonText)
    {
        await Dialog.Tell(message, Words.Menu_QuitGame.text, mustAnswer: true, type);
        GameLoop.Quit();
        await Step.UntilNextFrame(static () => false);
    }
}
