namespace Kelvo.Intro.Sequence;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using R3;

/// <summary>Asks for the player's name until the player is content with it.</summary>
public sealed class SequenceData_InputPlayerName : SequenceData
{
    private const float SECONDS_AFTER_ANSWER = 0.5f;

    public override IEnumerator<Step?> Execute()
    {
        var isFinish = false;
        var (dialog, keyboard) = (meadow.nameInputDialog, meadow.touchScreenKeyboardController);
        using var answer = dialog.OnLeftButtonUpObservable.Subscribe(_ => isFinish = true);
        using var input = keyboard.onInput.Subscribe(static name => GameData.instance.savedata.playerData.SetName(name));
        while (!isFinish)
        {
            if (keyboard.InputStart())
                meadow.Prompt(Words.DemoOpening_023);
            yield return null;
            yield return Step.Until(keyboard.IsTyped);
            meadow.selectGlimbleMessageWindow.SetActive(false);
            yield return Step.Until(keyboard.IsFinished);
            if (keyboard.isError)
                continue;
            MessageManager.instance.RegisterPlayerName(0);
            dialog.SetupText(Words.DemoOpening_024.text);
            dialog.WindowIn();
            yield return Step.UntilNextFrame(dialog.IsFinishDialog);
            yield return Step.Seconds(SECONDS_AFTER_ANSWER);
        }
    }
}
