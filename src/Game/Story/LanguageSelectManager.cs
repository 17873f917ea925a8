namespace Kelvo;

using Engine;
using Kelvo.Config;
using Kelvo.GameSystem;
using Kelvo.Input;
using Kelvo.Message;
using Kelvo.Scene;
using Kelvo.Sound;
using Kelvo.UI;

/// <summary>The first screen that a new player sees. It asks in the language that was tapped whether it is the right one.</summary>
public sealed class LanguageSelectManager : Component
{
    private readonly UIAnimatorManager m_uiAnimatorManager = new(1);

    private static GameData hub => GameData.instance;

    protected override void OnStart() => Run(Main());

    private IEnumerator<Step?> Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        foreach (var choice in sceneObject.FindAll<LanguageSelectButton>())
        {
            m_uiAnimatorManager.Add(choice.Get<UIAnimator>(), () => Run(Choose(choice.language)));
            if (choice.Get<ButtonLook>().isChosen = choice.language == hub.language) // that of the machine
                InputManager.instance.PointAt(choice.Get<UIAnimator>());
        }
        yield return Step.Run(SceneChanger.instance.FadeIn());
        m_uiAnimatorManager.ActivateWithBroadcast(0);
    }

    private IEnumerator<Step?> Choose(Language language)
    {
        using var hold = Controls.Hold(this);
        var before = hub.language;
        yield return Step.Run(Speak(language));
        yield return Step.Run(Dialog.Ask(Words.LanguageSelect_001), out var isRight);
        if (isRight.result is not true)
        {
            yield return Step.Run(Speak(before));
            yield break;
        }
        var fade = hub.miscData.fade;
        SceneChanger.instance.Next(ScenePath.PREVIOUSGAME_PREVIOUSGAME, Fade.Type.Alpha, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond, soundEventID: EventID.Play_SE_SYS_SCENE_CHANGE_SHORT);
        hub.savedata.StartSave(isForce: true);
    }

    private static IEnumerator<Step?> Speak(Language language)
    {
        hub.language = language;
        return MessageManager.instance.SetLanguageCoroutine(language);
    }
}
