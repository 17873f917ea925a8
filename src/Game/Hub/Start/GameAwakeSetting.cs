namespace Kelvo;

/// <summary>The steps from the first frame to a game that can show a scene. Each runs once, in the order of the logo scene.</summary>
public static class GameAwakeSetting
{
    private const string RESIDENTS = "prefabs_resident";

    /// <summary>Its files may lie where nothing answers, such as on a network that is gone.</summary>
    private const float SECONDS_FOR_SERVER = 5;

    /// <summary>The objects that live as long as the program, in the order in which they are made.</summary>
    private static readonly string[] s_residentTemplates =
    [
        "EventSystem", "LayoutCanvasManager", "GameData", "FadeManager", "MessageManager", "SoundManager", "EffectManager",
        "SceneChanger", "Canvas_Input", "Canvas_CancelBackground", "GlimbleRenderTexture",
    ];

    public static async Flow Initialize()
    {
        var registering = Background.Run(static () =>
        {
            FormatterInitializer.Register();
            return true;
        });
        var meetingServer = Background.Run(static () => Device.network?.server);
        await CreateResident();
        await InitializeResident();
        var start = Engine.Time.unscaledNow;
        await Step.Until(() => registering.isDone && (meetingServer.isDone || Engine.Time.unscaledNow - start > SECONDS_FOR_SERVER));
        if (registering.error is { } error)
            Log.Error(error, "Preparing the serializer");
        if (!meetingServer.isDone || meetingServer.error != null)
        {
            Log.Error(meetingServer.error ?? new TimeoutException($"It has not come within {SECONDS_FOR_SERVER} s."), "Starting the server; the game goes on without it");
            Device.network = null;
        }
    }

    private static async Flow CreateResident()
    {
        Scenes.wasLoaded.Subscribe(SceneChanger.LevelWasLoaded);
        new SceneObject("UIAnimatorManagerAccessor").Add<UIAnimatorManagerAccessor>().Initialize();
        resources.makeResidents = static async () => (await UIUtility.CreateTapBackgroundTransparent()).sceneObject.SetActive(false);
        resources.makeResidentsOfPlay = CreateResidentsOfPlay;
        await resources.Initialize();
        await resources.LoadSameAssetBundleAsyncCoroutine<Template>(static requests =>
        {
            for (var i = 0; i < requests.Length; i++)
                SceneObject.Copy((Template?)requests[i].asset ??
                    throw new InvalidOperationException($"Template '{s_residentTemplates[i]}' is missing from '{RESIDENTS}'. Build the content again."));
        }, RESIDENTS, s_residentTemplates, AssetBundleLoadType.Static);
    }

    private static async Flow CreateResidentsOfPlay()
    {
        var template = resources.LoadAssetBundleAsync<Template>(RESIDENTS, "Canvas_Common_UI", loadType: AssetBundleLoadType.Static);
        await Step.Until(() => template.isDone);
        if (template.asset is Template found)
            SceneObject.Copy(found).Get<CommonUIManager>().Initialize();
        await new SceneObject("CharmBoardManager").Add<CharmBoardManager>().Initialize();
        await new SceneObject("GlimbleStatusManager").Add<GlimbleStatusManager>().Initialize();
    }

    private static async Flow InitializeResident()
    {
        LayoutCanvasManager.instance.Initialize();
        TapBackgroundManager.instance.Initialize();
        InputCursor.instance.Initialize();
        scenes.Initialize(messages);
        effects.Initialize();
        messages.Initialize();
        await Step.All(hub.Initialize(), SoundManager.instance.Initialize());
        FadeManager.instance.Initialize(hub.stageLayerData);
        new SceneObject("GameQuitManager").Add<GameQuitManager>().Initialize();
        new SceneObject("LocalNotificationManager").Add<LocalNotificationManager>().Initialize();
    }

    public static void Setup()
    {
        EncryptionUtil.Initialize();
        if (Device.network?.server is { } server)
            EncryptionUtil.SetServerKeys(server.modulus, server.exponent, server.hashKey);
        WebRequestManagerImpl.ForgetKeys();
        EngineInput.isMultiTouchEnabled = false;
    }

    /// <summary>Applies what the player has set.</summary>
    public static async Flow SetupResidentAfterSave()
    {
        await messages.SetLanguageCoroutine(hub.language);
        SoundManager.instance.Setup(save.configData.bgmMute, save.configData.seMute);
    }
}
