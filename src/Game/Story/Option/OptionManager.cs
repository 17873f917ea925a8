namespace Kelvo;

using Engine;
using Kelvo.Config;
using Kelvo.Fade;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Sound;
using Kelvo.UI;
using R3;

/// <summary>The scene in which players set up their game. Each button does one thing on its own; the language changes at once.</summary>
public sealed class OptionManager : SingletonMonoBehaviourBase<OptionManager>
{
    private const float FADE_SECONDS = 1;

    /// <summary>The touch on the switch itself is still heard.</summary>
    private const float MUTE_DELAY = 0.2f;

    [Authored] private UIAnimator m_buttonBGM = null!;
    [Authored] private UIAnimator m_buttonSE = null!;
    [Authored] private UIAnimator m_buttonLicense = null!;
    [Authored] private UIAnimator m_buttonQuit = null!;
    [Authored] private UIAnimator m_buttonExit = null!;
    [Authored] private LanguageButton[] m_languageButtons = [];
    [Authored] private Text m_textPlayerName = null!;
    [Authored] private Text m_textSupportID = null!;

    /// <summary>Players who have never been online have no such number.</summary>
    [Authored] private SceneObject m_supportIDLine = null!;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);

    private enum UILayer { Main, Dialog, Length }

    /// <summary>Bears the name of its language in that language.</summary>
    public sealed class LanguageButton
    {
        public Language language;
        public UIAnimator button = null!;
    }

    private static SaveData save => GameData.instance.savedata;
    private static ConfigData config => save.configData;

    protected override void OnStart() => Run(Main());

    private IEnumerator<Step?> Main()
    {
        using var hold = Controls.Hold(this);
        yield return null;
        yield return Step.Run(Initialize());
        yield return Step.Run(FadeIn());
    }

    private IEnumerator<Step?> Initialize()
    {
        UIAnimatorManagerAccessor.instance.Regist(m_uiAnimatorManager, UIAnimatorManagerAccessor.RegistType.Dynamic);
        yield return null;

        m_uiAnimatorManager.AddExit(m_buttonExit, Exit);
        m_uiAnimatorManager.Add(m_buttonLicense, ShowCredits);
        m_uiAnimatorManager.Add(m_buttonBGM, SwitchMusic);
        m_uiAnimatorManager.Add(m_buttonSE, SwitchSounds);
        m_uiAnimatorManager.Add(m_buttonQuit, GameQuitManager.instance.Ask);
        foreach (var choice in m_languageButtons)
            m_uiAnimatorManager.Add(choice.button, () => Run(Speak(choice.language)));

        UpdateTriggerButton(m_buttonBGM.transform, config.bgmMute);
        UpdateTriggerButton(m_buttonSE.transform, config.seMute);
        MarkLanguage();
        m_textPlayerName.text = save.playerData.GetName();
        m_textSupportID.text = save.playerData.GetSupportID();
        m_supportIDLine.SetActive(m_textSupportID.text != "");
    }

    private IEnumerator<Step?> FadeIn()
    {
        SceneChanger.instance.RequestFadeIn();
        yield return Step.Run(SceneChanger.instance.WaitFadeCoroutine());
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Main);
    }

    // ---- Sound

    /// <summary>The second child of a switch is seen while it is on, the third while it is off.</summary>
    private static void UpdateTriggerButton(Transform button, bool muteFlag)
    {
        button.Child(1).sceneObject.SetActive(!muteFlag);
        button.Child(2).sceneObject.SetActive(muteFlag);
    }

    private void SwitchMusic()
    {
        config.bgmMute = !config.bgmMute;
        save.StartSave(isForce: false);
        UpdateTriggerButton(m_buttonBGM.transform, config.bgmMute);
        SoundManager.instance.PostEvent(config.bgmMute ? EventID.BGM_Mute : EventID.BGM_UnMute);
    }

    private void SwitchSounds()
    {
        config.seMute = !config.seMute;
        save.StartSave(isForce: false);
        UpdateTriggerButton(m_buttonSE.transform, config.seMute);
        if (config.seMute)
        {
            SoundManager.instance.PostEvent(EventID.SE_Mute, MUTE_DELAY);
            return;
        }
        SoundManager.instance.PostEvent(EventID.SE_UnMute);
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_TOUCH_1);
    }

    // ---- Language

    private IEnumerator<Step?> Speak(Language language)
    {
        if (language == GameData.instance.language)
            yield break;
        using var hold = Controls.Hold(this);
        GameData.instance.language = language;
        save.StartSave(isForce: false);
        MarkLanguage();
        yield return Step.Run(MessageManager.instance.SetLanguageCoroutine(language));
    }

    private void MarkLanguage()
    {
        foreach (var choice in m_languageButtons)
            choice.button.Get<ButtonLook>().isChosen = choice.language == GameData.instance.language;
    }

    // ---- Windows and ways out

    private void ShowCredits()
    {
        var credits = new Asset<TextAsset>("scenes_option/Credits").Load();
        Run(Dialog.Tell(credits.text, type: GeneralDialogWindow.WindowType.OneButtonTextL));
    }

    private static void Exit() => SceneChanger.instance.Next(
        GameData.instance.exitSceneGameData.Pop(), Fade.Type.Wipe_Option_End, WipeFade.OUT_START_DUMMY, WipeFade.OUT_END_DUMMY, FADE_SECONDS);
}
