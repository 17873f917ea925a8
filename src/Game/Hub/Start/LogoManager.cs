namespace Kelvo.Logo;

using static Kelvo.UI.GeneralDialogWindow;

/// <summary>The first scene: brings up the services, opens the save or makes a new one, and chooses where the game goes on.</summary>
public sealed class LogoManager : SingletonMonoBehaviourBase<LogoManager>
{
    /// <summary>The first battle is won.</summary>
    private const int GAME_STARTED = 2;

    private string m_nextScenePath = "";

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        if (await Step.Try(Initialize()) is { } error)
        {
            GameStart.Fail(error);
            return;
        }
        await Terminate();
        Log.Info("Finish");
    }

    private async Flow Initialize()
    {
        LoadingIcon.instance.Play();
        await GameAwakeSetting.Initialize();
        GameAwakeSetting.Setup();
        await InitializeSaveData();
    }

    private async Flow InitializeSaveData()
    {
        if (save.IsSaveDataExists())
        {
            await save.LoadCoroutine();
            TimeManager.instance.SetupSaveTime(save.time);
            await CheckErrorForSaveDataLoadCoroutine();
            RepairTeam();
        }
        else
        {
            await save.FormatCoroutine();
            await messages.SetLanguageCoroutine(hub.language); // the first friend has a name, and what fails is told
            save.Create();
            if (save.result.IsFailed())
                await CheckErrorForSaveDataCreateCoroutine();
            if (save.result.IsFailed() || save.IsSaveDataExists())
            {
                await InitializeSaveData(); // with the disk, a save may have come back
                return;
            }
            await save.SetupFirstOpen(hub);
            GameStart.prepareSave?.Invoke(save);
            await save.SaveCoroutine(isForce: false);
        }
        await GameAwakeSetting.SetupResidentAfterSave();

        TimeManager.instance.SetActive(true);
        if (!TutorialProgress.IsFinished())
            save.SaveStop();
        await ChooseNextScene(save.flagWork.GetWork(Work.GameStart));
        if (GameStart.firstScene is not { } first)
            return;
        // The title would have brought in what all other scenes need.
        hub.introGameData.Finish();
        await resources.LoadStaticResourceCoroutine();
        m_nextScenePath = first;
    }

    /// <summary>Whoever has not won the first battle yet sees the opening again, but not what comes before it.</summary>
    private async Flow ChooseNextScene(int progress)
    {
        if (progress == 0)
        {
            await messages.LoadFontAll(); // each language is written in its own
            m_nextScenePath = ScenePath.LANGUAGESELECT_LANGUAGESELECT;
            return;
        }
        var isNew = progress < GAME_STARTED;
        if (!isNew)
            hub.introGameData.Finish();
        var fade = hub.miscData.fade;
        SinceTOSManager.SetNextScene(isNew ? ScenePath.INTRO_INTRO : ScenePath.TITLE_TITLE, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond, FadeType.Alpha);
        m_nextScenePath = ScenePath.SINCETOS_SINCETOS;
    }

    /// <summary>A player past the beginning always has somebody to go with.</summary>
    private static void RepairTeam()
    {
        var team = save.battleData.selectFormationData;
        if (save.flagWork.GetWork(Work.GameStart) < GAME_STARTED || team.GetFirstData() != null || save.characterStorage.GetDataCount() == 0)
            return;
        Log.Error("Save Formation : Not found member");
        team.memberDatas[0].storageIndex = save.characterStorage.characterDataDictionary.Keys.First();
    }

    private async Flow Terminate()
    {
        hub.CalculateGoodsEffect();
        var fade = hub.miscData.fade;
        scenes.Cover(FadeType.Alpha, fade.defaultColorEnd, fade.defaultSecond);
        await scenes.WaitFadeCoroutine();
        scenes.Next(m_nextScenePath);
    }

    /// <summary>Goes with the first change of scene.</summary>
    public void Destroy() => Destroy(sceneObject);

    // ---- What can go wrong

    /// <summary>Only ends if the player wants to try again.</summary>
    private static async Flow CheckErrorForSaveDataCreateCoroutine()
    {
        var result = save.result;
        if (await SaveTrouble.Ask(result))
            return;
        result.AbortUnlessSuccess();
        await Step.UntilNextFrame(static () => false);
    }

    private async Flow CheckErrorForSaveDataLoadCoroutine()
    {
        if (!save.result.IsFailed())
            return;
        if (save.Recovery())
        {
            Log.Info("Success SaveData Recovery");
            return;
        }
        await messages.SetLanguageCoroutine(hub.language);
        LoadingIcon.instance.Stop(); // it says not to close the game, which is what is left to do here
        if (save.result.IsErrorIncludes(SaveResult.Detail.Failed_NewerVersion))
            await WebRequestManagerImpl.AskToCloseGame(Words.Option_SaveIsNewer.text);
        await Dialog.Tell(Words.Option_SaveNotOpened.With(save.result.GetErrorCode())); // more room on the disk would not help
        var canRead = save.CanRead();
        if (canRead && save.Recovery()) // whatever held the files has let go of them meanwhile
            return;

        var trouble = canRead ? Words.Option_SaveDamaged.text : Words.Option_SaveUnreadable.text;
        var notice = await AskToStartOver(trouble) ? await StartOver() : await OpenSupport() ? trouble : WebRequestManagerImpl.DescribeHelp();
        await WebRequestManagerImpl.AskToCloseGame(notice, WindowType.OneButtonTextL);
    }

    /// <summary>Returns what the player is told of it.</summary>
    private static async Flow<string> StartOver()
    {
        for (save.SetAside(); save.result.IsFailed(); save.SetAside())
            await CheckErrorForSaveDataCreateCoroutine();
        await save.FormatCoroutine();
        await save.SetupFirstOpen(hub);
        await save.SaveCoroutine(isForce: false);
        await Step.Seconds(1);
        return Words.Option_SaveWasReset.text;
    }

    /// <summary>Whether there is a page that opens.</summary>
    private static async Flow<bool> OpenSupport()
    {
        SceneObject.Copy(new Asset<Template>("prefabs_sp_addition/WebRequestManager").Load());
        return Device.browser.Open(await server.FindSupportPage());
    }

    /// <summary>Starting over is the left button both times: neither the way back nor Enter alone does it. The other one leads to support.</summary>
    private static async Flow<bool> AskToStartOver(string trouble)
    {
        while (await Dialog.Ask(trouble, Words.Option_StartOver.text, Words.Option_Support.text, mustAnswer: true, leadsToNo: true))
        {
            var keeps = Words.Option_StartNewGameAsk.With(CopyPlace.Shorten(Device.files.folder));
            if (await Dialog.Ask(keeps, Words.Option_StartOver.text, Words.Option_CancelDelete.text, leadsToNo: true))
                return true;
        }
        return false;
    }
}
