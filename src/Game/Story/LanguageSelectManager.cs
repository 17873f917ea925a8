namespace Kelvo;

/// <summary>The first screen that a new player sees. It asks in the language that was tapped whether it is the right one.</summary>
public sealed class LanguageSelectManager : Component
{
    private readonly UIAnimatorManager m_uiAnimatorManager = new(1);

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        foreach (var choice in sceneObject.FindAll<LanguageSelectButton>())
        {
            m_uiAnimatorManager.Add(choice.Get<UIAnimator>(), () => Run(Choose(choice.language)));
            if (choice.Get<ButtonLook>().isChosen = choice.language == hub.language) // that of the machine
                m_uiAnimatorManager.BeginAt(0, choice);
        }
        await scenes.FadeIn();
        m_uiAnimatorManager.ActivateWithBroadcast(0);
    }

    private async Flow Choose(Language language)
    {
        using var hold = Controls.Hold(this);
        var before = hub.language;
        await Speak(language);
        if (!await Dialog.Ask(Words.LanguageSelect_IsThisYourLanguage))
        {
            await Speak(before);
            return;
        }
        var fade = hub.miscData.fade;
        scenes.Next(ScenePath.PREVIOUSGAME_PREVIOUSGAME, FadeType.Alpha, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond, soundEventID: EventID.Play_SE_SYS_SCENE_CHANGE_SHORT);
        save.StartSave(isForce: true);
    }

    private static Flow Speak(Language language)
    {
        hub.language = language;
        return messages.SetLanguageCoroutine(language);
    }
}
