namespace Kelvo.Fade;

/// <summary>Covers the screen while scenes change. There is one fade at a time, from its way out to the end of its way in.</summary>
public sealed class FadeManager : SingletonMonoBehaviourBase<FadeManager>
{
    private const string BUNDLE = "prefabs_fade";
    private const string TEAM_FADE = "Wipe_Team";

    /// <summary>A template for each kind.</summary>
    [Authored] private string[] m_fadePrefabNames = [];

    [Authored] private Postcard m_postcard;

    private readonly TipsManager m_tipsManager = new();
    private IFade? m_runningFade;
    private bool m_initialized;
    private bool m_isOut;

    /// <summary>Requests whose fade has not begun to move: until then the screen is not covered.</summary>
    private int m_loadingCount;

    public void Initialize(StageLayerData stageLayerData)
    {
        if (m_initialized)
            return;
        m_initialized = true;
        Scenes.Keep(sceneObject);
        m_tipsManager.Initialize(transform.Child(0), stageLayerData);
    }

    /// <summary>The screen shows nothing of the game, which is busy getting the next scene ready.</summary>
    public bool isCovered => m_isOut && m_loadingCount == 0 && m_runningFade?.IsFinished() == true;

    /// <summary>The screen is being covered: whatever is on it leaves.</summary>
    public bool isClosing => m_isOut && !isCovered;

    /// <summary>Most of the screen is to be seen.</summary>
    public bool isOpen => !m_isOut && m_loadingCount == 0 && m_runningFade?.IsFinished() != false;

    public void RequestOut(FadeType type, Color start, Color end, float time, EventID soundEventID = EventID.None, bool withTips = false)
    {
        m_isOut = true;
        StepRunner.Start(OutCoroutine(type, start, end, time, soundEventID, withTips));
    }

    public void RequestIn(FadeType type, float time)
    {
        m_isOut = false;
        StepRunner.Start(InCoroutine(type, time));
    }

    /// <summary>Nothing moves or loads, whichever fade it is, and, if asked, no tip is shown.</summary>
    public bool IsFinished(FadeType type, bool withTips) =>
        !(withTips && m_tipsManager.IsRunning()) && m_loadingCount == 0 && (m_runningFade?.IsFinished() ?? true);

    /// <summary>What is seen behind the tips: where the way leads, or where it comes from.</summary>
    public DungeonID tipsPlace { get; set; }

    public void RequestTipsType(TipsType type) => m_tipsManager.RequestType(type);
    public bool isTipsRunning => m_tipsManager.IsRunning();
    public bool IsTipsFinished() => m_tipsManager.IsTerminate();

    public static EventID GetOutSoundEventID(FadeType type, EventID soundEventID) => soundEventID != EventID.None ? soundEventID : type switch
    {
        FadeType.Alpha => EventID.None,
        FadeType.Wipe => EventID.Play_SE_SYS_SCENE_CHANGE,
        FadeType.Wipe_M or FadeType.Wipe_Tokkun or FadeType.Wipe_Glimble or FadeType.Wipe_Tokkun_End or FadeType.Wipe_Glimble_End => EventID.Play_SE_SYS_SCENE_CHANGE_SHORT_MB,
        _ => EventID.Play_SE_SYS_SCENE_CHANGE_SHORT,
    };

    private async Flow OutCoroutine(FadeType type, Color start, Color end, float time, EventID soundEventID, bool withTips)
    {
        await LoadCoroutine(type);
        m_runningFade?.RequestOut(start, end, time);
        if (withTips)
        {
            StepRunner.Start(m_tipsManager.StartCoroutine(type));
            StepRunner.Start(ShowPostcard(type));
        }
        else if (SoundManager.instance.IsAlive())
            GetOutSoundEventID(type, soundEventID).Post();
    }

    private async Flow ShowPostcard(FadeType type)
    {
        await Step.Until(() => IsFinished(type, withTips: false));
        await m_postcard.Show(BUNDLE, tipsPlace);
    }

    private async Flow InCoroutine(FadeType type, float time)
    {
        await LoadCoroutine(type);
        if (m_tipsManager.IsRunning())
        {
            m_tipsManager.RequestTerminate();
            await Step.Until(m_tipsManager.IsTerminate);
        }
        if (m_runningFade is not { } fade)
            return;
        fade.RequestIn(time);
        m_postcard.Leave(time);
        await Step.UntilNextFrame(() => fade.isGone);
        if (m_isOut || m_runningFade != fade) // the next scene change has taken the fade over
            return;
        m_postcard.Clear();
        Destroy(fade.sceneObject);
        m_runningFade = null;
        resources.UnloadAssetBundle(BUNDLE, unloadAllLoadedObject: true);
    }

    /// <summary>The team's scene and the charm patch share a kind of fade, but each has a colour and a sign of its own.</summary>
    private string FindTemplate(FadeType type)
    {
        var isTeam = type is FadeType.Wipe_Glimble or FadeType.Wipe_Glimble_End && scenes is { } changer &&
            (changer.currentScene == ScenePath.CUSTOMTEAM_CUSTOMTEAM || changer.nextScene == ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        return isTeam ? TEAM_FADE : m_fadePrefabNames[(int)type];
    }

    /// <summary>Makes the fade unless one is there. Without its template the screen simply stays open.</summary>
    private async Flow LoadCoroutine(FadeType type)
    {
        if (m_runningFade != null)
            return;
        m_loadingCount++;
        try
        {
            var request = resources.LoadAssetBundleAsync<Template>(BUNDLE, FindTemplate(type), loadType: AssetBundleLoadType.Retention);
            await Step.Until(() => request.isDone);
            if (m_runningFade != null)
                return;
            if (request.asset is not Template template || SceneObject.Copy(template, transform).Find<IFade>() is not { } fade)
            {
                Log.Warning($"Fade {type} is missing from '{BUNDLE}': the scene changes in plain sight.");
                return;
            }
            fade.Initialize();
            m_runningFade = fade;
        }
        finally
        {
            m_loadingCount--;
        }
    }
}
