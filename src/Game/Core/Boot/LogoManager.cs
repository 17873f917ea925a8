namespace Kelvo.Logo;

using Engine;
using Engine.Platform;
using Kelvo.GameSystem;
using Kelvo.Message;
using Kelvo.Network;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Tutorial;
using Kelvo.UI;
using static Kelvo.UI.GeneralDialogWindow;

/// <summary>The first scene: brings up the services, opens the save or makes a new one, and chooses where the game goes on.</summary>
public sealed class LogoManager : SingletonMonoBehaviourBase<LogoManager>
{
    /// <summary>The first battle is won.</summary>
    private const int GAME_STARTED = 2;

    private string m_nextScenePath = "";

    private static GameData hub => GameData.instance;

    protected override void OnStart() => Run(Main());

    private IEnumerator<Step?> Main()
    {
        yield return Step.Try(Initialize(), out var start);
        if (start.error is { } error)
        {
            GameStart.Fail(error);
            yield break;
        }
        yield return Step.Run(Terminate());
        Log.Info("Finish");
    }

    private IEnumerator<Step?> Initialize()
    {
        LoadingIcon.instance.Play();
        yield return Step.Run(GameAwakeSetting.Initialize());
        GameAwakeSetting.Setup();
        yield return Step.Run(InitializeSaveData());
    }

    private IEnumerator<Step?> InitializeSaveData()
    {
        var save = hub.savedata;
        if (save.IsSaveDataExists())
        {
            yield return Step.Run(save.LoadCoroutine());
            TimeManager.instance.SetupSaveTime(save.time);
            yield return Step.Run(CheckErrorForSaveDataLoadCoroutine());
            RepairTeam();
        }
        else
        {
            yield return Step.Run(save.FormatCoroutine());
            yield return Step.Run(MessageManager.instance.SetLanguageCoroutine(hub.language)); // the first friend has a name, and what fails is told
            save.Create();
            if (save.result.IsFailed())
            {
                yield return Step.Run(CheckErrorForSaveDataCreateCoroutine());
                yield return Step.Run(InitializeSaveData()); // with the disk, a save may have come back
                yield break;
            }
            yield return Step.Run(save.SetupFirstOpen(hub));
            GameStart.prepareSave?.Invoke(save);
            yield return Step.Run(save.SaveCoroutine(isForce: false));
        }
        yield return Step.Run(GameAwakeSetting.SetupResidentAfterSave());

        TimeManager.instance.SetActive(true);
        if (!TutorialProgress.IsFinished())
            save.SaveStop();
        yield return Step.Run(ChooseNextScene(save.flagWork.GetWork(Work.GameStart)));
        if (GameStart.firstScene is not { } first)
            yield break;
        // The title would have brought in what all other scenes need.
        hub.introGameData.Finish();
        yield return Step.Run(ResourceManager.instance.LoadStaticResourceCoroutine(static () => { }));
        m_nextScenePath = first;
    }

    /// <summary>Whoever has not won the first battle yet sees the opening again, but not what comes before it.</summary>
    private IEnumerator<Step?> ChooseNextScene(int progress)
    {
        if (progress == 0)
        {
            yield return Step.Run(MessageManager.instance.LoadFontAll()); // each language is written in its own
            m_nextScenePath = ScenePath.LANGUAGESELECT_LANGUAGESELECT;
            yield break;
        }
        var isNew = progress < GAME_STARTED;
        if (!isNew)
            hub.introGameData.Finish();
        var fade = hub.miscData.fade;
        SinceTOSManager.SetNextScene(isNew ? ScenePath.INTRO_INTRO : ScenePath.TITLE_TITLE, fade.defaultColorStart, fade.defaultColorEnd, fade.defaultSecond, Fade.Type.Alpha);
        m_nextScenePath = ScenePath.SINCETOS_SINCETOS;
    }

    /// <summary>A player past the beginning always has somebody to go with.</summary>
    private static void RepairTeam()
    {
        var save = hub.savedata;
        var team = save.battleData.selectFormationData;
        if (save.flagWork.GetWork(Work.GameStart) < GAME_STARTED || team.GetFirstData() != null || save.characterStorage.GetDataCount() == 0)
            return;
        Log.Error("Save Formation : Not found member");
        team.memberDatas[0].storageIndex = save.characterStorage.characterDataDictionary.Keys.First();
    }

    private IEnumerator<Step?> Terminate()
    {
        hub.CalculateGoodsEffect();
        var fade = hub.miscData.fade;
        SceneChanger.instance.Cover(Fade.Type.Alpha, fade.defaultColorEnd, fade.defaultSecond);
        yield return Step.Run(SceneChanger.instance.WaitFadeCoroutine());
        SceneChanger.instance.Next(m_nextScenePath);
    }

    /// <summary>Goes with the first change of scene.</summary>
    public void Destroy() => Destroy(sceneObject);

    // ---- What can go wrong

    /// <summary>Only ends if the player wants to try again.</summary>
    private static IEnumerator<Step?> CheckErrorForSaveDataCreateCoroutine()
    {
        var result = hub.savedata.result;
        yield return Step.Run(SaveTrouble.Ask(result), out var triesAgain);
        if (triesAgain.result is true)
            yield break;
        result.AbortUnlessSuccess();
        yield return Step.UntilNextFrame(static () => false);
    }

    private IEnumerator<Step?> CheckErrorForSaveDataLoadCoroutine()
    {
        var save = hub.savedata;
        if (!save.result.IsFailed())
            yield break;
        if (save.Recovery())
        {
            Log.Info("Success SaveData Recovery");
            yield break;
        }
        yield return Step.Run(MessageManager.instance.SetLanguageCoroutine(hub.language));
        LoadingIcon.instance.Stop(); // it says not to close the game, which is what is left to do here
        if (save.result.IsErrorIncludes(Result.Detail.Failed_NewerVersion))
            yield return Step.Run(WebRequestManagerImpl.AskToCloseGame(Words.Option_Error_Newer.text));
        yield return Step.Run(ShowErrorCode());

        var trouble = save.CanRead() ? Words.Option_Error_047.text : Words.Option_Error_Unreadable.text;
        yield return Step.Run(AskToStartOver(trouble), out var startsOver);
        var notice = Words.Option_Error_034.text;
        if (startsOver.result is not true)
        {
            SceneObject.Copy(new Asset<Template>("prefabs_sp_addition/WebRequestManager").Load());
            yield return Step.Run(WebRequestManagerImpl.instance.FindSupportPage(), out var page);
            notice = Device.browser.Open(page.Get<string>()) ? trouble : WebRequestManagerImpl.DescribeHelp();
        }
        else
        {
            for (save.SetAside(); save.result.IsFailed(); save.SetAside())
                yield return Step.Run(CheckErrorForSaveDataCreateCoroutine());
            yield return Step.Run(save.FormatCoroutine());
            yield return Step.Run(save.SetupFirstOpen(hub));
            yield return Step.Run(save.SaveCoroutine(isForce: false));
            yield return Step.Seconds(1);
        }
        yield return Step.Run(WebRequestManagerImpl.AskToCloseGame(notice, WindowType.OneButtonTextL));
    }

    /// <summary>Starting over is the left button both times: the way back never does it. The other one leads to support.</summary>
    private static IEnumerator<Step?> AskToStartOver(string trouble)
    {
        for (var isSure = false; !isSure;)
        {
            yield return Step.Run(Dialog.Ask(trouble, Words.Option_Backup_014.text, Words.Option_Backup_013.text, mustAnswer: true), out var startsOver);
            if (startsOver.result is not true)
                yield break;
            var keeps = Words.Option_Error_Aside.With(CopyPlace.Shorten(Device.files.folder));
            yield return Step.Run(Dialog.Ask(keeps, Words.Option_Backup_014.text, Words.Option_109.text), out var answer);
            isSure = answer.result is true;
        }
        yield return Step.Result(true);
    }

    private static IEnumerator<Step?> ShowErrorCode()
    {
        yield return Step.Run(Dialog.Tell(Words.Option_Error_000.With(hub.savedata.result.GetErrorCode())));
    }
}
