namespace Kelvo;

/// <summary>The scene in which players set up their game. Each button does one thing on its own; the language changes at once.</summary>
public sealed class OptionManager : SingletonMonoBehaviourBase<OptionManager>
{
    /// <summary>The touch on the switch itself is still heard.</summary>
    private const float MUTE_DELAY = 0.2f;

    [Authored] private UIAnimator m_buttonBGM;
    [Authored] private UIAnimator m_buttonSE;
    [Authored] private UIAnimator m_buttonPushNotice;
    [Authored] private UIAnimator m_buttonGuideOrBackUp;
    [Authored] private UIAnimator m_buttonGuide;
    [Authored] private UIAnimator m_buttonSupprtNotice;
    [Authored] private UIAnimator m_buttonSupport;
    [Authored] private UIAnimator m_buttonLicense;
    [Authored] private UIAnimator m_buttonQuit;
    [Authored] private UIAnimator m_buttonExit;

    // Pages that not every publisher and server has.
    [Authored] private UIAnimator m_buttonOrdinances;
    [Authored] private UIAnimator m_buttonPrivacyPolicy;
    [Authored] private UIAnimator m_buttonDeleteAccount;
    [Authored] private SceneObject m_pages;
    [Authored] private WebviewManager m_WebviewObject;

    [Authored] private Text m_textPlayerName;
    [Authored] private Text m_textSupportID;

    /// <summary>Players who have never been online have no such number.</summary>
    [Authored] private SceneObject m_supportIDLine;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);

    private enum UILayer { Main, Dialog, Length }

    private static ConfigData config => save.configData;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this);
        await Step.nextFrame;
        await Initialize();
        await FadeIn();
    }

    private async Flow Initialize()
    {
        await Step.nextFrame;

        m_uiAnimatorManager.AddExit(m_buttonExit, Exit);
        m_uiAnimatorManager.Add(m_buttonGuideOrBackUp, static () => Enter(ScenePath.OPTION_SP_DATABACKUP));
        m_uiAnimatorManager.Add(m_buttonGuide, static () => Enter(ScenePath.OPTION_TANDORGUIDE));
        m_uiAnimatorManager.Add(m_buttonSupprtNotice, () => Run(SupportNotice.Show()));
        m_uiAnimatorManager.Add(m_buttonSupport, () => Run(Support()));
        AddPages();
        m_uiAnimatorManager.Add(m_buttonBGM, SwitchMusic);
        // Not on a switch: whoever goes on pressing the key that has led here would change it.
        m_uiAnimatorManager.BeginAt((int)UILayer.Main, scenes.beforeScene == ScenePath.OPTION_SP_DATABACKUP ? m_buttonGuideOrBackUp : m_buttonGuide);
        m_uiAnimatorManager.Add(m_buttonSE, SwitchSounds);
        m_uiAnimatorManager.Add(m_buttonPushNotice, SwitchNotices);
        m_uiAnimatorManager.Add(m_buttonQuit, GameQuitManager.instance.Ask);
        foreach (var choice in sceneObject.FindAll<LanguageSelectButton>())
            m_uiAnimatorManager.Add(choice.Get<UIAnimator>(), () => Run(Speak(choice.language)));
        server.CreateConnectingDialog();

        UpdateTriggerButton(m_buttonBGM.transform, config.bgmMute);
        UpdateTriggerButton(m_buttonSE.transform, config.seMute);
        UpdateTriggerButton(m_buttonPushNotice.transform, config.PushNotice);
        MarkLanguage();
        m_textPlayerName.text = save.playerData.GetName();
        m_textSupportID.text = save.playerData.GetSupportID();
        m_supportIDLine.SetActive(m_textSupportID.text != "");
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Main);
    }

    // ---- Switches

    /// <summary>The second child of a switch is seen while it is on, the third while it is off.</summary>
    private static void UpdateTriggerButton(Transform button, bool muteFlag)
    {
        button.Child(1).sceneObject.SetActive(!muteFlag);
        button.Child(2).sceneObject.SetActive(muteFlag);
        Sight.Renew(); // a double click doesn't switch it back
    }

    private void SwitchMusic()
    {
        config.bgmMute = !config.bgmMute;
        save.StartSave(isForce: false);
        UpdateTriggerButton(m_buttonBGM.transform, config.bgmMute);
        (config.bgmMute ? EventID.BGM_Mute : EventID.BGM_UnMute).Post();
    }

    private void SwitchSounds()
    {
        config.seMute = !config.seMute;
        save.StartSave(isForce: false);
        UpdateTriggerButton(m_buttonSE.transform, config.seMute);
        if (config.seMute)
        {
            hub.Run(MuteSounds());
            return;
        }
        EventID.SE_UnMute.Post();
        EventID.Play_SE_SYS_TOUCH_1.Post();
    }

    /// <summary>Unless the player has switched them on again meanwhile.</summary>
    private static async Flow MuteSounds()
    {
        await Step.Seconds(MUTE_DELAY);
        if (config.seMute)
            EventID.SE_Mute.Post();
    }

    private void SwitchNotices()
    {
        if (config.PushNotice && !LocalNotificationManager.GetOSSetting())
        {
            Run(Dialog.Tell(Words.Option_NotificationsForbidden));
            return;
        }
        config.PushNotice = !config.PushNotice;
        save.StartSave(isForce: false);
        UpdateTriggerButton(m_buttonPushNotice.transform, config.PushNotice);
    }

    // ---- Language

    private async Flow Speak(Language language)
    {
        if (language == hub.language)
            return;
        using var hold = Controls.Hold(this);
        // A save that somebody else asks for meanwhile would have the new language with the names of the old one.
        using (save.Hold())
        {
            var unnamed = SpeciesNames.FindUnnamed(save, hub.glimbleDataManager);
            hub.language = language;
            MarkLanguage();
            await messages.SetLanguageCoroutine(language);
            SpeciesNames.Name(unnamed, hub.glimbleDataManager);
        }
        save.StartSave(isForce: false);
    }

    private void MarkLanguage()
    {
        foreach (var choice in sceneObject.FindAll<LanguageSelectButton>())
            choice.Get<ButtonLook>().isChosen = choice.language == hub.language;
    }

    // ---- Pages and help

    private void AddPages()
    {
        var pages = NetworkDefines.pages;
        AddPage(m_buttonOrdinances, pages.legalNotice != "", () => Run(OpenWebview(pages.legalNotice)));
        // The server inside the game has none, whatever the player has agreed to elsewhere.
        AddPage(m_buttonPrivacyPolicy, save.playerData.termsVersion > 0 && Device.network is { server.folder: null }, () => Run(OpenTermsWebview()));
        AddPage(m_buttonDeleteAccount, pages.deleteAccount != "", () => Run(OpenWebview(pages.deleteAccount)));
        m_pages.SetActive(m_pages.transform.children.Any(static page => page.sceneObject.isActive));
        m_uiAnimatorManager.Add(m_buttonLicense, pages.licence != "" ? () => Run(OpenWebview(pages.licence)) : ShowCredits);
    }

    private void AddPage(UIAnimator button, bool isThere, Action open)
    {
        button.sceneObject.SetActive(isThere);
        m_uiAnimatorManager.Add(button, open);
    }

    private async Flow OpenWebview(string address)
    {
        using var hold = Controls.Hold(this);
        m_WebviewObject.Setup(address);
        await Step.While(() => m_WebviewObject.IsRunning);
    }

    private async Flow OpenTermsWebview()
    {
        using var hold = Controls.Hold(this);
        if (await server.Fetch<GetLatestTerms2Api.Response>(server.RequestLatestTermsWithApiKey) is { m_TermsURL: { } address })
            await OpenWebview(NetworkDefines.TOSPageURL(address, hub.language));
    }

    /// <summary>Support asks for the player's number, so it can be copied before the page opens.</summary>
    private async Flow Support()
    {
        using var hold = Controls.Hold(this);
        if (await server.FindSupportPage() is not { Length: > 0 } page)
        {
            await WebRequestManagerImpl.TellWhoHelps();
            return;
        }
        for (var isCopied = true; isCopied;)
        {
            isCopied = false;
            var isWanted = await Dialog.Show(GeneralDialogWindow.WindowType.PreviousSupport, dialog =>
            {
                dialog.SetupForPreviousSupport();
                dialog.OnFinishOut.Subscribe(button => isCopied = button == UIAnimator.ButtonType.Decide).AddTo(dialog);
            });
            if (isWanted)
                await OpenWebview(page);
            else if (isCopied)
                await Dialog.Tell(Words.Option_SupportIdCopied);
        }
    }

    private void ShowCredits()
    {
        var credits = new Asset<TextAsset>("scenes_option/Credits").Load();
        Run(Dialog.Tell(credits.text, type: GeneralDialogWindow.WindowType.OneButtonTextL));
    }

    // ---- Ways out

    /// <summary>These scenes lead back here.</summary>
    private static void Enter(string scene) => scenes.Next(scene, FadeType.Wipe_S);

    private static void Exit() => scenes.Back(FadeType.Wipe_Option_End);
}
