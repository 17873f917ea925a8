namespace Kelvo.Scene;

/// <summary>
/// Takes the game from one scene to the next: covers the screen, saves, lets the old scene go, brings the new one in and gives
/// the input back, whatever happens on the way. The new scene uncovers the screen itself when it is ready, unless asked otherwise.
/// </summary>
public sealed class SceneChanger : SingletonMonoBehaviourBase<SceneChanger>
{
    private const float WIPE_SECONDS = 1;

    private static readonly string[] s_scenesThatActivateTheEventSystem =
        [ScenePath.CUSTOMTEAM_CUSTOMTEAM, ScenePath.SPECIALTRAINING_SPECIALTRAINING, ScenePath.CUSTOMMONSTER_CUSTOMMONSTER];

    // Those who listen are there before the first changer.
    private sealed class State
    {
        public readonly Subject<Unit> leaving = new();
    }

    private readonly Subject<Unit> m_OnSceneChangeSubject = new();
    private readonly SceneRepair m_repair;
    private bool m_isInitialized;
    private string? m_current;
    private string? m_next;
    private FadeType m_fadeType;
    private float m_fadeTime;
    private bool m_isAutoFadeIn;
    private bool m_isDontSave;
    private EventSystem? m_eventSystem;

    public SceneChanger() => m_repair = new(this);

    public string? beforeScene { get; private set; }
    public string? currentScene => m_current;

    /// <summary>While a change is under way.</summary>
    public string? nextScene => m_next;
    public bool isSceneChangeRunning { get; private set; }

    /// <summary>The old scene is on its way out, and all that has been loaded for it.</summary>
    public bool isClearing { get; private set; }
    public Observable<Unit> OnSceneChange => m_OnSceneChangeSubject;
    public float GetFadeTime() => m_fadeTime;

    public void Initialize(MessageManager messageManager)
    {
        if (m_isInitialized)
            return;
        m_isInitialized = true;
        Scenes.Keep(sceneObject);
        Scenes.wasUnloaded.Subscribe(_ =>
        {
            effects.Destroy();
            resources.Destroy();
            messageManager.ClearCache();
        }).AddTo(this);
    }

    /// <summary>New objects belong to the scene that came last.</summary>
    public static void LevelWasLoaded(Engine.Scene scene) => Scenes.SetActive(scene);

    public void RequestFadeOut(FadeType fadeType, Color start, Color end, float fadeTime, EventID soundEventID = EventID.None, bool withTips = false)
    {
        (m_fadeType, m_fadeTime) = (fadeType, fadeTime);
        FadeManager.instance.RequestOut(fadeType, start, end, fadeTime, soundEventID, withTips);
    }

    /// <summary>As <see cref="RequestFadeOut"/>, for a screen on which there is nothing to fade out. Uncovering it takes its time.</summary>
    public void Cover(FadeType fadeType, Color color, float fadeInTime)
    {
        RequestFadeOut(fadeType, color, color, 0);
        m_fadeTime = fadeInTime;
    }

    /// <summary>Uncovers the screen. Scenes call this when they are ready.</summary>
    public void RequestFadeIn()
    {
        FadeManager.instance.RequestIn(m_fadeType, m_fadeTime);
        Run(StopLoadingIcon());
    }

    /// <summary>It keeps whoever still reads a tip company.</summary>
    private static async Flow StopLoadingIcon()
    {
        await Step.Until(static () => !FadeManager.instance.isTipsRunning);
        LoadingIcon.instance?.Stop();
    }

    public async Flow WaitFadeCoroutine()
    {
        await Step.While(static () => FadeManager.instance.isTipsRunning); // only then does the screen begin to open
        await Step.UntilNextFrame(() => FadeManager.instance.IsFinished(m_fadeType, withTips: true));
    }

    /// <summary>Uncovers the screen and waits until it is seen.</summary>
    public async Flow FadeIn()
    {
        RequestFadeIn();
        await WaitFadeCoroutine();
    }

    /// <summary>Changes behind a fade that has been asked for already. Ignored while another change is under way.</summary>
    public void Next(string scene, bool isAutoFadeIn = false, bool isDontSave = false) => Begin(scene, null, isAutoFadeIn, isDontSave);

    public void Next(string scene, FadeType fadeType, Color start, Color end, float fadeTime, bool isAutoFadeIn = false,
        EventID soundEventID = EventID.None, bool isDontSave = false, bool isTips = false) =>
        Begin(scene, () => RequestFadeOut(fadeType, start, end, fadeTime, soundEventID, isTips), isAutoFadeIn, isDontSave);

    private void Begin(string scene, Action? cover, bool isAutoFadeIn, bool isDontSave)
    {
        if (isSceneChangeRunning)
            return;
        m_next = scene; // the fade may depend on it
        m_isDontSave = isDontSave;
        m_isAutoFadeIn = isAutoFadeIn;
        isSceneChangeRunning = true;
        Run(SceneChangeCoroutine(cover));
    }

    /// <summary>Changes behind a wipe, which has colours and a time of its own.</summary>
    public void Next(string scene, FadeType wipe) => Next(scene, wipe, WipeFade.OUT_START_DUMMY, WipeFade.OUT_END_DUMMY, WIPE_SECONDS);

    /// <summary>Changes to the scene from which the player has come.</summary>
    public void Back(FadeType wipe) => Next(hub.exitSceneGameData.Pop(), wipe);

    /// <summary>What is on the screen can't be trusted any more.</summary>
    internal void OpenAnew() => m_repair.Request();

    /// <summary>However the change goes, the input comes back; after an error the title does.</summary>
    private async Flow SceneChangeCoroutine(Action? cover)
    {
        var error = await Step.Try(Change(cover));
        if (error != null)
            Log.Error(error, $"The way to scene '{m_next}'");
        if (error != null || IsAutoActivateEventSystemByScene(m_next))
            ActivateEventSystem();
        if (InputManager.instance.IsAlive())
            InputManager.instance.isActive = true;
        beforeScene = m_current;
        m_current = m_next;
        m_next = "";
        isSceneChangeRunning = isClearing = false;
        if (error != null && m_current != ScenePath.TITLE_TITLE)
            Next(ScenePath.TITLE_TITLE, isDontSave: true);
        else if (error != null && Scenes.Find(ScenePath.TITLE_TITLE) == null)
            GameStart.Fail(error); // the screen would stay covered
        m_repair.Begin();
    }

    private async Flow Change(Action? cover)
    {
        // Nobody could answer behind a covered screen, or without input.
        await Step.Until(static () => GameQuitManager.instance is not { isChecking: true } && !SaveTrouble.isAsked);
        cover?.Invoke();
        await BeginToLeave();
        await Step.Until(() => FadeManager.instance.IsFinished(m_fadeType, withTips: false) && !SaveTrouble.isAsked);
        await Clear();
        await OpenNext();
        if (m_isAutoFadeIn)
            RequestFadeIn();
    }

    /// <summary>While the screen is being covered the player's hands are off, and the save is on its way.</summary>
    private async Flow BeginToLeave()
    {
        TakeInput();
        if (GameQuitManager.instance.IsAlive())
            GameQuitManager.instance.isActive = false;
        m_OnSceneChangeSubject.OnNext(Unit.Default);
        await Step.nextFrame;

        if (LogoManager.instance.IsAlive())
            LogoManager.instance.Destroy();
        if (!m_isDontSave)
            StepRunner.Start(save.SaveCoroutine(isForce: !TutorialProgress.IsFinished() && TutorialProgress.ShouldSaveForSceneChange()));
    }

    private async Flow Clear()
    {
        isClearing = true;
        LoadingIcon.instance?.Play();
        OnSceneChangeStaticObject();
        if (m_current != null && Scenes.Find(m_current) is { } old)
        {
            var unload = Scenes.UnloadAsync(old);
            await Step.Until(() => unload.isDone);
        }
        Tweens.CancelAll();
        isClearing = false;
    }

    private async Flow OpenNext()
    {
        var wanted = m_next!;
        if (!await Load(wanted, save.IsSaveFinished))
        {
            Log.Error($"Scene '{wanted}' can't be opened: its bundle '{ScenePath.BundleOf(wanted)}' is missing. Build the content again.");
            m_next = ScenePath.TITLE_TITLE;
            if (!await Load(m_next, save.IsSaveFinished))
                throw new InvalidDataException("Not even the title can be opened.");
            wasSceneMissing = true;
        }
        messages.UnLoadFontOtherThanCurrent(hub.language);
        // The logo leaves nothing behind, and the title shall come soon.
        if (m_current != null)
            Bundle.UnloadUnusedAssets();
    }

    /// <summary>The last change led back to the title because its scene could not be opened. The title tells the player and clears it.</summary>
    public bool wasSceneMissing { get; set; }

    /// <summary>Returns whether the scene is there. Its objects come to life when the save is written.</summary>
    private static async Flow<bool> Load(string path, Func<bool> isSaved)
    {
        var bundle = ScenePath.BundleOf(path);
        Log.Info("Load Scene Bundle : " + bundle);
        await resources.LoadBundleAsyncWithCache(bundle, AssetBundleLoadType.Retention);
        if (Scenes.LoadAsync(path, isAllowed: false) is not { } load)
            return false;
        await Step.Until(isSaved);
        load.isAllowed = true;
        await Step.Until(() => load.isDone);
        resources.UnloadAssetBundle(bundle, unloadAllLoadedObject: false);
        return true;
    }

    /// <summary>
    /// The screen is covered and the old scene about to go. Whoever outlives it gives back what is part of it, and lets nothing of it
    /// stay on the screen or in a list.
    /// </summary>
    public static Observable<Unit> leaving => Session.Get<State>().leaving;

    public static void OnSceneChangeStaticObject()
    {
        Controls.EndAll();
        instance?.m_repair.Forget();
        Session.Get<State>().leaving.OnNext(Unit.Default);
    }

    public static bool IsAutoActivateEventSystemByScene(string? scenePath) => !s_scenesThatActivateTheEventSystem.Contains(scenePath);

    public void ActivateEventSystem()
    {
        if (m_eventSystem.IsAlive())
            m_eventSystem.isEnabled = true;
        m_eventSystem = null;
    }

    /// <summary>From pointer, pad and keys, until the scene is there or somebody has to ask the player.</summary>
    internal void TakeInput()
    {
        DeactivateEventSystem();
        if (InputManager.instance.IsAlive())
            InputManager.instance.isActive = false;
    }

    internal void GiveInput()
    {
        ActivateEventSystem();
        if (InputManager.instance.IsAlive())
            InputManager.instance.isActive = true;
    }

    public void DeactivateEventSystem()
    {
        if (EventSystem.current is not { } current)
            return;
        m_eventSystem = current;
        current.isEnabled = false;
    }
}
