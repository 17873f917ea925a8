namespace Kelvo.Network;

using Engine;
using Engine.Platform;
using Kelvo.Config;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Sound;
using Kelvo.UI;
using R3;
using static Kelvo.Network.API.ApiBase;
using static Kelvo.UI.GeneralDialogWindow;

// The windows that all screens show while they wait for a server, and when it did not work. Each is made once and used again.
public sealed partial class WebRequestManagerImpl
{
    private const int SUPPORT_ID_GROUPS = 4;

    private enum Choice { None, Left, Right }

    private GeneralDialog? m_ConnectiongDialog;
    private GeneralDialog? m_ErrorDialog;
    private GeneralDialog? m_ErrorDialogL;
    private GeneralDialog? m_TwoButtonErrorDialog;
    private GeneralDialog? m_NoButtonErrorDialog;
    private Choice m_TwoButtonErrorDialogResult;
    private Hold? m_waiting;

    // ---- Waiting

    /// <summary>One more, for those who need their own.</summary>
    public static GeneralDialog CreateConnectingDialogInstance()
    {
        var dialog = CreateDialog(WindowType.NowConnecting);
        dialog.SetupText(Words.Option_089.text);
        return dialog;
    }

    /// <summary>Screens call this once when they start.</summary>
    public GeneralDialog CreateConnectingDialog(Transform? parent)
    {
        m_ConnectiongDialog ??= CreateConnectingDialogInstance();
        Place(m_ConnectiongDialog, parent, GeneralDialog.DEFAULT_SORT_ORDER);
        return m_ConnectiongDialog;
    }

    /// <summary>Does not wait until the window is open. A server inside the game answers before one could read it, so there is none.</summary>
    public IEnumerator<Step?> StartConnectingDialog()
    {
        if (Device.network is { server.folder: not null })
            m_waiting = Controls.Hold(this);
        else
            m_ConnectiongDialog?.WindowIn();
        yield break;
    }

    public IEnumerator<Step?> FinishConnectingDialog()
    {
        m_waiting?.Dispose();
        if (m_ConnectiongDialog is not { } dialog || !dialog.sceneObject.isActive)
            yield break;
        yield return Step.Until(dialog.IsFinishAnim);
        dialog.WindowOut(UIAnimator.ButtonType.None);
        yield return Step.Until(dialog.IsFinishDialog);
    }

    // ---- What went wrong

    public static void RegisterMessageBuff_ResponseCode(int i_Index, ResponseCode i_ResponseCode) =>
        MessageManager.instance.RegisterNumber(i_Index, (int)i_ResponseCode, 8, NumberDispType.NUM_DISP_LEFT, NumberCodeType.NUM_CODE_HANKAKU);

    /// <summary>Players whom no server knows have dashes.</summary>
    public void RegisterMessageBuff_SupportId(int i_Offset)
    {
        var groups = InGroups(m_SupportID.PadRight(SUPPORT_ID_GROUPS * SUPPORT_ID_GROUPS, '-'));
        for (var i = 0; i < SUPPORT_ID_GROUPS; i++)
            MessageManager.instance.RegisterWordDirect(i_Offset + i, groups[i]);
    }

    /// <summary>Four signs each, the way IDs and keys are easiest to read and copy.</summary>
    internal static string[] InGroups(string text) => [.. text.Chunk(SUPPORT_ID_GROUPS).Select(static group => new string(group))];

    /// <param name="retry">The caller tries again afterwards, and the button says so.</param>
    public IEnumerator<Step?> OpenCommonErrorDialog(ResponseCode i_ResponseCode, Transform? parent = null, int order = GeneralDialog.DEFAULT_SORT_ORDER, bool retry = false) =>
        OpenCommonErrorDialogInner(i_ResponseCode, parent, order, retry, Words.Option_044);

    /// <summary>The same during registration.</summary>
    public IEnumerator<Step?> OpenPlayerRegisterErrorDialog(ResponseCode i_ResponseCode, Transform? parent = null, int order = GeneralDialog.DEFAULT_SORT_ORDER, bool retry = false) =>
        OpenCommonErrorDialogInner(i_ResponseCode, parent, order, retry, Words.Option_014);

    public IEnumerator<Step?> OpenCommonErrorDialogInner(ResponseCode i_ResponseCode, Transform? parent, int order, bool retry, Words defaultMessage)
    {
        if (i_ResponseCode == ResponseCode.DEVICE_CHANGED)
            return OpenDeviceChangedErrorSequence(parent, order);
        var message = i_ResponseCode switch
        {
            ResponseCode.MIGRATION_RUNNING => Words.Option_047,
            ResponseCode.MIGRATION_TIMEOUT => Words.Option_048,
            ResponseCode.VERSION_ERROR => Words.Option_045,
            _ => defaultMessage,
        };
        RegisterMessageBuff_ResponseCode(0, i_ResponseCode);
        return retry
            ? OpenErrorDialog(parent, order, message, Words.Option_043)
            : OpenErrorDialog(parent, order, message, Words.CommonDialog_003);
    }

    public IEnumerator<Step?> OpenErrorDialog(Transform? parent, int order, Words i_Message, Words i_ButtonText) =>
        Show(m_ErrorDialog ??= CreateDialog(WindowType.OneButtonText), parent, order, i_Message.text, "", i_ButtonText.text);

    /// <summary>For long texts.</summary>
    public IEnumerator<Step?> OpenErrorDialogL(Transform? parent, int order, Words i_Message, Words i_ButtonText) =>
        Show(m_ErrorDialogL ??= CreateDialog(WindowType.OneButtonTextL), parent, order, i_Message.text, "", i_ButtonText.text);

    /// <summary>Closed without a button, it calls neither.</summary>
    public IEnumerator<Step?> OpenTwoButtonErrorDialog(Transform? parent, int order, Words i_Message, Words i_LeftButtonText, Words i_RightButtonText, Action i_OnPushLeft, Action i_OnPushRight)
    {
        m_TwoButtonErrorDialogResult = Choice.None;
        if (m_TwoButtonErrorDialog == null)
        {
            m_TwoButtonErrorDialog = CreateDialog(WindowType.TwoButtonText);
            m_TwoButtonErrorDialog.OnLeftButtonUpObservable.Subscribe(_ => m_TwoButtonErrorDialogResult = Choice.Left).AddTo(this);
            m_TwoButtonErrorDialog.OnRightButtonUpObservable.Subscribe(_ => m_TwoButtonErrorDialogResult = Choice.Right).AddTo(this);
        }
        yield return Step.Run(Show(m_TwoButtonErrorDialog, parent, order, i_Message.text, i_LeftButtonText.text, i_RightButtonText.text));
        if (m_TwoButtonErrorDialogResult == Choice.Right)
            i_OnPushRight();
        else if (m_TwoButtonErrorDialogResult == Choice.Left)
            i_OnPushLeft();
    }

    /// <summary>Never ends: the player has to close the game.</summary>
    public IEnumerator<Step?> OpenNoButtonErrorDialog(Transform? parent, int order, Words i_Message, Language i_Language)
    {
        var dialog = m_NoButtonErrorDialog ??= CreateDialog(WindowType.NoButtonText);
        Place(dialog, parent, order);
        dialog.SetupText(MessageManager.instance.GetMessage(i_Message.file, i_Message.label, i_Language));
        dialog.WindowIn();
        yield return Step.UntilNextFrame(static () => false);
    }

    // ---- The game has moved to another device

    /// <summary>The player can ask for help or start over here.</summary>
    public IEnumerator<Step?> OpenDeviceChangedErrorSequence(Transform? parent, int order)
    {
        var startsOver = false;
        yield return Step.Run(OpenTwoButtonErrorDialog(parent, order, Words.Option_104, Words.Option_Backup_013, Words.Option_Backup_014, static () => { }, () => startsOver = true));
        yield return Step.Run(startsOver ? StartOver(parent, order) : OpenSupportPage(parent, order));
    }

    /// <summary>Opens the page for the player's country. Without one it tells where copies of the game lie.</summary>
    public IEnumerator<Step?> OpenSupportPage(Transform? parent, int order)
    {
        yield return Step.Run(StartConnectingDialog());
        var code = ResponseCode.SUCCESS;
        string? country = null;
        yield return Step.Run(RequestLocation(reply =>
        {
            (code, country) = (reply.GetResponseCode(), reply.country);
            return ApiCallbackRet.FINISH;
        }));
        yield return Step.Run(FinishConnectingDialog());
        if (code != ResponseCode.SUCCESS)
            yield return Step.Run(OpenCommonErrorDialog(code));
        else if (!Device.browser.Open(NetworkDefines.SupportPageURL(GameData.instance.language, country)))
            yield return Step.Run(TellWhereCopiesAre(parent, order));
    }

    private IEnumerator<Step?> TellWhereCopiesAre(Transform? parent, int order)
    {
        var server = Device.network?.server;
        MessageManager.instance.RegisterWordDirect(0, server?.folder ?? server?.address ?? "");
        RegisterMessageBuff_SupportId(1);
        return OpenErrorDialogL(parent, order, server?.folder == null ? Words.Option_Help_002 : Words.Option_Help_001, Words.CommonDialog_003);
    }

    private IEnumerator<Step?> StartOver(Transform? parent, int order)
    {
        var isSure = false;
        yield return Step.Run(OpenTwoButtonErrorDialog(parent, order, Words.Option_108, Words.Option_109, Words.Option_110, static () => { }, () => isSure = true));
        if (!isSure)
            yield break;
        var language = save.configData.language;
        yield return Step.Run(save.FormatCoroutine());
        yield return Step.Run(save.SetupFirstOpen(GameData.instance.miscData));
        save.configData.language = language;
        yield return Step.Run(save.SaveCoroutine(isForce: true));
        yield return Step.Run(OpenNoButtonErrorDialog(parent, order, Words.Option_Error_034, language));
    }

    // ---- Windows

    private static void Place(GeneralDialog dialog, Transform? parent, int order)
    {
        dialog.transform.SetParent(parent);
        dialog.SetSortingOrder(order);
    }

    private static IEnumerator<Step?> Show(GeneralDialog dialog, Transform? parent, int order, string text, string left, string right)
    {
        Place(dialog, parent, order);
        dialog.SetupText(text);
        dialog.SetupButtonText(left, right);
        dialog.SetupButtonSound();
        yield return Step.Run(dialog.InAndFinishCoroutine());
    }
}
