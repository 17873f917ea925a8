namespace Kelvo.Intro.Sequence;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.UI;
using R3;

/// <summary>Asks for the player's name until the player is content with it.</summary>
public sealed class SequenceData_InputPlayerName : SequenceData
{
    private const float SECONDS_AFTER_ANSWER = 0.5f;

    public override IEnumerator<Step?> Execute()
    {
        var (dialog, keyboard) = (meadow.nameInputDialog, meadow.touchScreenKeyboardController);
        using var input = keyboard.onInput.Subscribe(static name => GameData.instance.savedata.playerData.SetName(name));
        while (true)
        {
            if (keyboard.InputStart())
                meadow.nameQuestion.SetActive(true);
            yield return null;
            yield return Step.Until(keyboard.IsTyped);
            meadow.nameQuestion.SetActive(false);
            yield return Step.Until(keyboard.IsFinished);
            if (keyboard.isError)
                continue;
            MessageManager.instance.RegisterPlayerName(0);
            dialog.SetupText(Words.DemoOpening_024.text);
            yield return Step.Run(Dialog.Open(dialog), out var answer);
            yield return Step.Seconds(SECONDS_AFTER_ANSWER);
            if (answer.result is true)
                yield break;
        }
    }
}
