namespace Kelvo.UI;

using static GeneralDialogWindow;

/// <summary>
/// Windows that are made, answered and gone. While one is open, nothing else answers, and it moves while game time stands still.
/// <code>
/// if (await Dialog.Ask(Words.Option_QuitAsk))
/// </code>
/// Whoever needs the same window for long, as lessons do that point to it, makes a <see cref="GeneralDialog"/> and asks with
/// <see cref="Open"/>.
/// </summary>
public static class Dialog
{
    /// <summary>A question. True if the answer was yes, the left button.</summary>
    /// <param name="mustAnswer">Otherwise a tap beside the window means no.</param>
    /// <param name="leadsToNo">Yes costs something or can't be taken back: whoever presses a key or clicks once too often shall not have said it.</param>
    public static Flow<bool> Ask(string question, string? yes = null, string? no = null, bool mustAnswer = false, bool leadsToNo = false) => Show(WindowType.TwoButtonText, dialog =>
    {
        dialog.leadsToNo = leadsToNo;
        dialog.SetupText(question);
        dialog.SetupButtonText(yes ?? Words.CommonDialog_Yes.text, no ?? Words.CommonDialog_No.text);
        dialog.SetupButtonSound();
    }, mustAnswer);

    public static Flow<bool> Ask(Words question, bool mustAnswer = false, bool leadsToNo = false) => Ask(question.text, mustAnswer: mustAnswer, leadsToNo: leadsToNo);

    /// <summary>Something to read, with one button that closes it.</summary>
    public static Flow Tell(string text, string? close = null, bool mustAnswer = false, WindowType type = WindowType.OneButtonText) => Show(type, dialog =>
    {
        dialog.SetupText(text);
        dialog.SetupButtonText("", close ?? Words.CommonDialog_Ok.text);
        dialog.SetupButtonSound();
    }, mustAnswer);

    public static Flow Tell(Words text) => Tell(text.text);

    /// <summary>Any window, filled by its screen. True if it was closed by its left button.</summary>
    public static async Flow<bool> Show(WindowType type, Action<GeneralDialog> fill, bool mustAnswer = false, EventID sound = EventID.Play_SE_SYS_DIALOG_OPEN)
    {
        GeneralDialog dialog;
        using (Controls.Cover(UIAnimatorManagerAccessor.instance)) // a second click could open another one while this is loaded
            dialog = await CreateDialogAsync(null, type, updateMode: AnimatorUpdateMode.UnscaledTime);
        return await Show(dialog, fill, mustAnswer, sound);
    }

    /// <summary>The same in the cloth of the ticket shop.</summary>
    public static async Flow<bool> Show(FSWindowType type, Action<GeneralDialog> fill, bool mustAnswer = false) =>
        await Show(CreateDialogFriendlyShop(type, isEnableButtonDecide: true), fill, mustAnswer, EventID.Play_SE_SYS_DIALOG_OPEN);

    /// <summary>A window that its screen has made and keeps. True if it was closed by its left button.</summary>
    /// <param name="keepsVeil">Closed by one of these, it leaves the veil for the next one.</param>
    public static async Flow<bool> Open(
        GeneralDialog dialog, bool mustAnswer = false, EventID sound = EventID.Play_SE_SYS_DIALOG_OPEN, AnimatorUpdateMode updateMode = AnimatorUpdateMode.Normal,
        UIAnimator.ButtonType keepsVeil = UIAnimator.ButtonType.None)
    {
        // Until the veil is gone, too: whoever has asked acts on the answer before the player can tap again.
        using var hold = Controls.Cover(dialog);
        var isLeft = false;
        using var left = dialog.OnLeftButtonUpObservable.Subscribe(_ => isLeft = true);
        dialog.WindowIn(updateMode, keepsVeil, sound, isCancelTapBackground: !mustAnswer);
        // A scene that leaves takes the window along.
        await Step.UntilNextFrame(() => !dialog.IsAlive() || dialog.IsFinishDialog());
        return isLeft;
    }

    private static async Flow<bool> Show(GeneralDialog dialog, Action<GeneralDialog> fill, bool mustAnswer, EventID sound)
    {
        try
        {
            fill(dialog);
            return await Open(dialog, mustAnswer, sound, AnimatorUpdateMode.UnscaledTime);
        }
        finally
        {
            if (dialog.IsAlive())
                EngineObject.Destroy(dialog.sceneObject);
        }
    }
}
