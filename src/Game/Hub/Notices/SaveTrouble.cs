namespace Kelvo.GameSystem;

using static Kelvo.UI.GeneralDialogWindow;

/// <summary>Tells the player that nothing could be stored, and where. The question also comes, and can be answered, while the screen is covered.</summary>
public static class SaveTrouble
{
    private const int ABOVE_FADES = 2100;

    private sealed class State
    {
        public bool isAsked;
    }

    private static State state => Session.Get<State>();

    /// <summary>The question is open. A scene that left now would take its pictures along.</summary>
    public static bool isAsked { get => state.isAsked; private set => state.isAsked = value; }

    /// <summary>Whether to try again; otherwise the player wants to leave the game.</summary>
    public static async Flow<bool> Ask(SaveResult result)
    {
        var trouble = result.isForbidden ? Words.Option_SaveForbidden : Words.Option_SaveFailed;
        await Step.While(() => scenes.isClearing);
        isAsked = true;
        scenes.GiveInput();
        using var pause = Controls.Hold(scenes, Held.Time); // no battle goes on meanwhile
        try
        {
            while (true)
            {
                var text = $"{trouble.With(result.GetErrorCode())}\n{CopyPlace.Shorten(Device.files.folder)}";
                if (await Show(text, Words.Option_TryAgain, Words.Menu_QuitGame, leadsToNo: false))
                    return true;
                // What could not be stored goes with the game, and who presses Escape once too often only wanted to leave a screen.
                if (await Show(Words.Option_QuitAsk.text, Words.CommonDialog_Yes, Words.CommonDialog_No, leadsToNo: true))
                    return false;
            }
        }
        finally
        {
            isAsked = false;
            if (scenes.isSceneChangeRunning)
                scenes.TakeInput();
        }
    }

    private static Flow<bool> Show(string text, Words yes, Words no, bool leadsToNo) => Dialog.Show(WindowType.TwoButtonText, dialog =>
    {
        Scenes.Keep(dialog.sceneObject);
        dialog.SetSortingOrder(ABOVE_FADES);
        dialog.leadsToNo = leadsToNo;
        dialog.SetupText(text);
        dialog.SetupButtonText(yes.text, no.text);
        dialog.SetupButtonSound();
    }, mustAnswer: true);
}
