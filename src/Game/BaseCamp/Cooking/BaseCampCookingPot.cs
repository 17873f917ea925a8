namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.ResourceManager;

/// <summary>
/// A pot on its stove: shows what is going on in it, and how far its dish is. What lasts is written to its record in the save; the
/// states in between are only to be seen.
/// </summary>
public sealed class BaseCampCookingPot : Component, ITappable
{
    private const string MODELS = "fbx_basecamp";
    private const string EFFECTS = "prefabs_basecamp";
    private static readonly int OPEN_POT = Crc32.Of("open");
    private static readonly int SOUP = Crc32.Of("soup");
    private static readonly int SHINE = Crc32.Of("shine");
    private const float GAUGE_SECONDS = 1;

    private static readonly Dictionary<UIAnimation, int> s_panelStates = new()
    {
        [UIAnimation.In] = Crc32.Of("In"),
        [UIAnimation.Out] = Crc32.Of("Out"),
    };

    public enum StateType { Blank, Press, SetPot, Cooking, FinishCooking, OpenPot, Idle, ClosePot, BreakPot, Change, Length }

    /// <param name="model">The ending of the model's name.</param>
    /// <param name="isAwaited">The movement is over before anything else happens.</param>
    /// <param name="passesOn">The next state follows by itself.</param>
    private sealed record View(string model, int animation, bool isAwaited = false, bool passesOn = false, EventID sound = EventID.None);

    private static readonly View[] s_views =
    [
        new("idle", Crc32.Of("idle")),
        new("press", Crc32.Of("press"), isAwaited: true),
        new("set", Crc32.Of("set"), isAwaited: true, passesOn: true, EventID.Play_SE_BASE_POT_ON),
        new("cook", Crc32.Of("cook")),
        new("fix", Crc32.Of("done"), isAwaited: true, sound: EventID.Play_SE_BASE_COOK_ICON_POPUP),
        new("select", OPEN_POT, isAwaited: true),
        new("idle", Crc32.Of("idle")),
        new("close", Crc32.Of("close"), isAwaited: true, passesOn: true, EventID.Play_SE_BASE_POT_CLOSE),
        new("break", Crc32.Of("break"), isAwaited: true, passesOn: true, EventID.Play_SE_BASE_POT_RESET),
        new("change", Crc32.Of("change"), isAwaited: true, passesOn: true),
    ];

    /// <summary>There is a model of each pot for each of them.</summary>
    internal static IEnumerable<string> modelEndings => s_views.Select(static view => view.model).Distinct();

    public sealed class GaugeUIParam
    {
        public required UIAnimator gaugeUI;
        public required Slider gaugeSlider; // 0 to 100
        public required Text gaugeCurrentText;
        public required Text gaugeMaxText;
    }

    public sealed class ExclamationUIParam
    {
        public required UIAnimator exclamationUI;
    }

    [Authored] private GaugeUIParam m_gaugeUIParam;
    [Authored] private ExclamationUIParam m_exclamationUIParam;
    [Authored] private float m_plusPosY = 10;
    [Authored] private Transform m_potParent;

    /// <summary>Where the lessons point at the pot; it stays above it on the screen.</summary>
    [Authored] private Transform? m_guideMarker;
    [Authored] private float m_posY = -5;

    private Animator? m_currentPotStove;
    private Animator? m_currentCookingPot;
    private Animator? m_currentRarityEffect;
    private Animator? m_currentSoup;

    public StateType CurrentStateType { get; set; }

    /// <summary>Also the group of its guests.</summary>
    public int CookingPotGroupIndex { get; private set; } = -1;

    /// <summary>None while the player doesn't have the pot yet.</summary>
    public SaveCookingPot? SaveCookingPot { get; private set; }

    /// <summary>The same for a pot that the player has.</summary>
    public SaveCookingPot dish => SaveCookingPot ?? throw new InvalidOperationException($"The player doesn't have '{sceneObject.path}' yet: ask for SaveCookingPot first.");

    private UIAnimator gauge => m_gaugeUIParam.gaugeUI;
    private UIAnimator exclamation => m_exclamationUIParam.exclamationUI;
    private View view => s_views[(int)CurrentStateType];
    private bool showsDish => CurrentStateType is StateType.OpenPot or StateType.Idle or StateType.ClosePot;

    public async Flow Initialize(int index, SaveCookingPot saveCookingPot, bool isOpenPot)
    {
        sceneObject.SetActive(isOpenPot);
        foreach (var panel in new[] { gauge, exclamation })
        {
            panel.Initialize(s_panelStates);
            panel.sceneObject.SetActive(false);
        }
        if (!isOpenPot)
            return;
        CookingPotGroupIndex = index;
        SaveCookingPot = saveCookingPot;
        Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => PlacePanels()).AddTo(this); // after the camera has moved
        if (dish.state == SaveCookingPot.CookingPotState.None)
            dish.Format(); // the game may have ended before the pot had closed behind its last guest
        if (camp.CookRecipeDataSet.GetData(dish.recipeID) == null)
            dish.recipeID = 0; // a newer version of the game may lack the dish: it becomes what anything becomes
        await SetupSaveCookingPotState(withSE: false);
    }

    public async Flow SetupSaveCookingPotState(bool withSE)
    {
        CurrentStateType = dish.state switch
        {
            SaveCookingPot.CookingPotState.None => StateType.Blank,
            SaveCookingPot.CookingPotState.Cooking => StateType.Cooking,
            SaveCookingPot.CookingPotState.Finish => StateType.FinishCooking,
            SaveCookingPot.CookingPotState.Idle => StateType.Idle,
            _ => CurrentStateType,
        };
        await SetupPot(withSE);
    }

    // ---- States

    /// <summary>Goes over to a state; a value beyond the last one empties the pot.</summary>
    /// <param name="isSetup">Shows it, too, and waits until it has been shown.</param>
    public async Flow ChangeState(StateType stateType, bool isSetup)
    {
        CurrentStateType = stateType < StateType.Length ? stateType : StateType.Blank;
        await UpdateSaveData();
        if (isSetup)
            await SetupPot(withSE: true);
    }

    private async Flow UpdateSaveData()
    {
        SaveCookingPot.CookingPotState? lasting = CurrentStateType switch
        {
            StateType.Blank => SaveCookingPot.CookingPotState.None,
            StateType.Cooking => SaveCookingPot.CookingPotState.Cooking,
            StateType.FinishCooking => SaveCookingPot.CookingPotState.Finish,
            StateType.Idle => SaveCookingPot.CookingPotState.Idle,
            _ => null,
        };
        if (lasting is not { } state)
            return;
        dish.ChangeState(state);
        await Save();
    }

    public async Flow SetVisitData(int recipeID, int rarityID, int rankID, int cookTime)
    {
        dish.SetVisitData(recipeID, rarityID, rankID, cookTime);
        await Save();
    }

    private static Flow Save() => save.SaveCoroutine(isForce: false);

    public async Flow SetupPot(bool withSE)
    {
        await LoadCooking();
        var shown = view;
        if (withSE)
            shown.sound.Post();
        switch (CurrentStateType)
        {
            case StateType.Cooking:
                EventID.Play_SE_BASE_COOK_FIRE.Post(m_currentCookingPot?.sceneObject); // burns as long as this model stands
                SetupGauge();
                Show(gauge);
                break;
            case StateType.FinishCooking:
                gauge.PlayOutAnimation();
                Show(exclamation);
                await Step.Until(() => exclamation.IsFinish());
                break;
            case StateType.OpenPot:
                m_currentCookingPot.SetTime(0, OPEN_POT, 0);
                exclamation.PlayOutAnimation();
                break;
            case StateType.BreakPot:
                dish.Format();
                break;
        }
        if (m_currentCookingPot is not { } pot)
            return;
        pot.Play(shown.animation);
        if (showsDish)
        {
            m_currentSoup?.Play(SOUP);
            m_currentRarityEffect?.Play(SHINE);
        }
        await Step.nextFrame;
        if (shown.isAwaited)
            await Step.Until(() => pot.IsFinished(0));
        if (shown.passesOn)
            await AutoNextState();
    }

    private async Flow AutoNextState()
    {
        field.ResetCamera(null);
        await ChangeState(CurrentStateType + 1, isSetup: true);
    }

    private static void Show(UIAnimator panel)
    {
        panel.sceneObject.SetActive(true);
        panel.PlayInAnimation();
    }

    // ---- Models

    private async Flow LoadCooking()
    {
        if (m_currentPotStove == null && resources.LoadAssetBundle<Template>(MODELS, LoadCookingStove().asset_path) is { } stove)
            m_currentPotStove = Place(stove);

        List<AssetBundleLoadDesc> wanted = [LoadCookingPot(CurrentStateType)];
        if (showsDish)
        {
            wanted.Add(LoadSoup());
            if (LoadRareEffect() is { } effect)
                wanted.Add(effect);
        }
        var requests = new LoadAsyncRequest[wanted.Count];
        await resources.LoadAssetBundleAsyncCoroutine<Template>(requests, wanted);
        Animator?[] old = [m_currentCookingPot, m_currentRarityEffect, m_currentSoup];
        m_currentCookingPot = Place(requests[0].asset);
        m_currentSoup = Place(requests.ElementAtOrDefault(1)?.asset);
        m_currentRarityEffect = Place(requests.ElementAtOrDefault(2)?.asset);
        foreach (var model in old)
            if (model != null)
                Destroy(model.sceneObject);
    }

    private Animator? Place(Asset? asset) => asset is Template template ? SceneObject.Copy(template, m_potParent).Get<Animator>() : null;

    private static AssetBundleLoadDesc LoadCookingStove() => new(MODELS, "BC_stove");

    private AssetBundleLoadDesc LoadCookingPot(StateType state) =>
        new(MODELS, $"{camp.CookVolumeDataSet.GetVolume(dish.rankID).modelPath}_{s_views[(int)state].model}");

    private AssetBundleLoadDesc? LoadRareEffect() => dish.rarityID == 0 ? null
        : new(EFFECTS, camp.CookRarityDataSet.GetRarity(dish.rarityID).modelPath);

    private AssetBundleLoadDesc LoadSoup() => new(MODELS, camp.CookRecipeDataSet.GetRecipe(dish.recipeID).modelPath);

    // ---- Gauge and mark

    private void SetupGauge()
    {
        var pot = dish;
        m_gaugeUIParam.gaugeCurrentText.text = Words.Basecamp_FilledPlaces.With(pot.GetProgress(isSaveProgress: false), 3);
        m_gaugeUIParam.gaugeMaxText.text = Words.Basecamp_PlacesInPot.With(pot.GetProgressMax(), 1);
        Progress(ShareOf(pot.cookingOldProgress));
    }

    private void Progress(float progress) => m_gaugeUIParam.gaugeSlider.value = progress;

    private float ShareOf(int progress) => dish.GetProgressMax() is > 0 and var max ? progress * 100f / max : 0;

    /// <summary>Has the gauge catch up with what was cooked on the last expeditions.</summary>
    public async Flow SetupGaugeUI()
    {
        var pot = dish;
        var (old, max) = (pot.cookingOldProgress, pot.GetProgressMax());
        var current = pot.GetProgress(isSaveProgress: true);
        if (current == old)
            return;
        var isDone = current == max;
        // The progress starts over at once: a save that happens now must not bring the dish back to its beginning.
        if (isDone)
            pot.ChangeState(SaveCookingPot.CookingPotState.Finish);
        (isDone ? EventID.Play_SE_BASE_COOK_METER_END : EventID.Play_SE_BASE_COOK_METER).Post();
        await Gauges.Grow(this, ShareOf(old), ShareOf(current), GAUGE_SECONDS, Progress);
        if (!isDone)
        {
            await Save();
            return;
        }
        gauge.PlayOutAnimation();
        await ChangeState(StateType.FinishCooking, isSetup: true);
    }

    /// <summary>For controls and animations that finish a dish.</summary>
    public void CompleteFinishCooking()
    {
        hud.SetupAllCommonUI(CommonUIManager.AnimationType.Out);
        gauge.PlayOutAnimation();
        Run(ChangeState(StateType.FinishCooking, isSetup: true));
    }

    public void PlayInAnimation()
    {
        if (CurrentStateType == StateType.FinishCooking)
            exclamation.PlayInAnimation();
        else if (CurrentStateType == StateType.Cooking)
            gauge.PlayInAnimation();
    }

    public void PlayOutAnimation()
    {
        exclamation.PlayOutAnimation();
        gauge.PlayOutAnimation();
    }

    public bool IsFinishUI() => exclamation.IsFinish() && gauge.IsFinish();

    public void SetActiveUI(bool isActive)
    {
        exclamation.sceneObject.SetActive(isActive && CurrentStateType == StateType.FinishCooking);
        gauge.sceneObject.SetActive(isActive && CurrentStateType == StateType.Cooking);
    }

    public void ChangeColliderEnabled(bool isActive)
    {
        if (Find<BoxCollider>() is { } collider)
            collider.isEnabled = isActive;
    }

    /// <summary>What floats above the pot now.</summary>
    public RectTransform? sign => (CurrentStateType switch
    {
        StateType.FinishCooking => exclamation,
        StateType.Cooking => gauge,
        _ => null,
    })?.transform as RectTransform;

    public bool isAnswering => CampStaff.field.fieldStateType == BaseCampFieldManager.FieldStateType.Free && FieldTaps.IsAnswering(this);

    public Action? show => () => CampStaff.field.LookAt(transform.position);

    private void PlacePanels()
    {
        var camera = field.FieldCamera.MainCamera;
        sign?.position = Project(m_plusPosY);
        if (m_guideMarker is { } marker)
            marker.position = Project(m_posY);

        Vector3 Project(float height) => camera.WorldToScreen(transform.position + new Vector3(0, height, 0)) with { Z = 0 };
    }
}
