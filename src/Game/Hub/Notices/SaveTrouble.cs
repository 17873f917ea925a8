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
            return await Dialog.Show(WindowType.TwoButtonText, dialog =>
            {
                Scenes.Keep(dialog.sceneObject);
                dialog.SetSortingOrder(ABOVE_FADES);
                dialog.SetupText($"{trouble.With(result.GetErrorCode())}\n{CopyPlace.Shorten(Device.files.folder)}");
                dialog.SetupButtonText(Words.Option_TryAgain.text, Words.Menu_QuitGame.text);
                dialog.SetupButtonSound();
            }, mustAnswer: true);
        }
        finally
        {
            isAsked = false;
            if (scenes.isSceneChangeRunning)
                scenes.TakeInput();
        }
    }
}
