namespace Kelvo.Intro.Sequence;

/// <summary>Asks for the player's name until the player is content with it.</summary>
public sealed class SequenceData_InputPlayerName : SequenceData
{
    private const float SECONDS_AFTER_ANSWER = 0.5f;

    public override async Flow Execute()
    {
        var (dialog, keyboard) = (meadow.nameInputDialog, meadow.touchScreenKeyboardController);
        var name = "";
        using var input = keyboard.onInput.Subscribe(typed => save.playerData.SetName(name = typed));
        while (true)
        {
            if (keyboard.InputStart(name)) // whoever is not content with it may only want to mend a letter
                meadow.nameQuestion.SetActive(true);
            await Step.nextFrame;
            await Step.Until(keyboard.IsTyped);
            meadow.nameQuestion.SetActive(false);
            await Step.Until(keyboard.IsFinished);
            if (keyboard.isError)
                continue;
            messages.RegisterPlayerName(0);
            dialog.SetupText(Words.DemoOpening_IsNameRight.text);
            var answer = await Dialog.Open(dialog);
            await Step.Seconds(SECONDS_AFTER_ANSWER);
            if (answer)
                return;
        }
    }
}
