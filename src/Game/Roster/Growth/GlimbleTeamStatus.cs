namespace Kelvo.UI;

using Engine;
using Kelvo.Achievement;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Message;
using Kelvo.Sound;
using R3;
using AnimationType = UIAnimator.AnimationType;
using Result = GlimbleStatusController.Result;
using Time = Engine.Time;

/// <summary>
/// Up to three creatures side by side with the power of their team. It only shows them, or has them grow and shows how. Growth
/// changes the creatures that were handed in; storing them is up to the caller.
/// </summary>
public sealed class GlimbleTeamStatus : Component
{
    private static readonly Dictionary<AnimationType, int> s_states = new()
    {
        [AnimationType.In] = Crc32.Of("monster_status_charm_in"),
        [AnimationType.Out] = Crc32.Of("monster_status_charm_out"),
    };

    private static readonly Dictionary<AnimationType, int> s_backStates = new()
    {
        [AnimationType.In] = Crc32.Of("back_black_in"),
        [AnimationType.Out] = Crc32.Of("back_black_out"),
    };

    [Authored] private UIAnimator m_uiAnimator;
    [Authored] private SceneObject m_teamPowerObj;
    [Authored] private Text m_teamPowerTitleText;
    [Authored] private Text m_teamPowerValueText;
    [Authored] private GlimbleStatusController[] m_controllers = [];
    [Authored] private UIAnimator m_backBlack;

    private readonly Subject<Unit> m_tapped = new();
    private readonly EvolveScenery m_scenery = new();
    private Description m_desc;
    private TapBackgroundTransparent m_tapBackground;
    private DoubleTap m_doubleTap;

    /// <summary>The shared catcher of taps is there for this overlay now.</summary>
    private bool m_isListening;

    private bool m_isEffectRunning;

    public sealed class Description
    {
        /// <summary>One for each column; none hides the column.</summary>
        public required Parameter?[] parameters;

        /// <summary>The creatures' bodies on the battle field.</summary>
        public SceneObject?[]? evolveOtherModels;

        /// <summary>Comes in by itself.</summary>
        public bool isAutoIn;

        /// <summary>Goes when it is tapped.</summary>
        public bool isAutoOutByTap;

        public int sortingOrder = 10;

        /// <summary>The keys that go back count as a tap.</summary>
        public bool isLeftByKey;

        /// <summary>Has a dark ground.</summary>
        public bool isEnableBackBlack = true;
    }

    /// <summary>It has been tapped since it was set up, and no effect was running.</summary>
    public bool isTapBackground { get; private set; }

    public Observable<Unit> onTapBackground => m_tapped;

    private Words m_powerTitle = Words.GlimStatus_TeamPower_Title;

    private IEnumerable<GlimbleStatusController> shownColumns => m_controllers.Where((_, i) => Creature(i) != null);

    private Parameter? Creature(int column) => column < m_desc.parameters.Length ? m_desc.parameters[column] : null;

    // ---- Showing creatures

    public IEnumerator<Step?> Initialize(Description desc)
    {
        m_desc = desc;
        Get<Canvas>().sortingOrder = desc.sortingOrder;
        var shown = desc.parameters;
        desc.parameters = new Parameter?[m_controllers.Length];
        yield return Step.Run(ShowCreatures(shown));

        m_uiAnimator.Initialize(s_states);
        m_backBlack.sceneObject.SetActive(desc.isEnableBackBlack);
        m_backBlack.Initialize(s_backStates);
        ShowTeamPower(isShown: true);

        yield return Step.Run(UIUtility.CreateTapBackgroundTransparent(background => m_tapBackground = background));
        m_doubleTap = new(Time.unscaledNow);
        m_tapBackground.OnPointerDownObservable.Subscribe(_ => OnTap()).AddTo(this);
        Listen(false);
        if (desc.isAutoIn)
            yield return Step.Run(In(isActivate: true));
    }

    /// <summary>Shows other creatures.</summary>
    public IEnumerator<Step?> Setup(Parameter?[] parameters, bool isShowTeamPower)
    {
        yield return Step.Run(ShowCreatures(parameters));
        ShowTeamPower(isShowTeamPower);
        isTapBackground = false;
        Listen(false);
    }

    private IEnumerator<Step?> ShowCreatures(Parameter?[] parameters)
    {
        for (var i = 0; i < m_controllers.Length; i++)
        {
            var creature = i < parameters.Length ? parameters[i] : null;
            m_controllers[i].sceneObject.SetActive(creature != null);
            if (creature == null)
                continue;
            yield return Step.Run(m_controllers[i].isInitialized ? m_controllers[i].Setup(creature) : m_controllers[i].Initialize(new()
            {
                parameter = creature,
                index = i,
                evolveOtherModel = m_desc.evolveOtherModels?[i],
            }));
        }
        m_desc.parameters = parameters;
    }

    /// <summary>Whoever is shown alone is no team.</summary>
    public void NamePowerOfOne()
    {
        m_powerTitle = Words.MonsterCustom_031;
        ShowTeamPower(isShown: true);
    }

    private void ShowTeamPower(bool isShown)
    {
        m_teamPowerObj.SetActive(isShown);
        if (!isShown)
            return;
        m_teamPowerTitleText.text = m_powerTitle.text;
        m_teamPowerValueText.text = Words.GlimStatus_TeamPower.With(Calculator.CalculateGlimblePower(m_desc.parameters, GameData.instance.achievementSaveAccessor), 5);
    }

    public IEnumerator<Step?> In(bool isActivate)
    {
        if (isActivate)
            sceneObject.SetActive(true);
        m_uiAnimator.PlayInAnimation();
        if (m_desc.isEnableBackBlack)
            m_backBlack.PlayInAnimation();
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_WINDOW);
        yield return Step.UntilNextFrame(() => m_uiAnimator.IsFinish(AnimationType.In) && m_backBlack.IsFinish(AnimationType.In));
        Listen(true);
    }

    public IEnumerator<Step?> Out(bool isDeactivate)
    {
        Listen(false);
        m_uiAnimator.PlayOutAnimation();
        if (m_desc.isEnableBackBlack)
            m_backBlack.PlayOutAnimation();
        yield return Step.UntilNextFrame(() => m_uiAnimator.IsFinish(AnimationType.Out) && m_backBlack.IsFinish(AnimationType.Out));
        if (isDeactivate)
            sceneObject.SetActive(false);
    }

    public void Destroy()
    {
        foreach (var column in m_controllers)
            column.Destroy();
        Destroy(sceneObject);
    }

    protected override void OnDestroyed()
    {
        if (m_isListening && m_tapBackground.IsAlive())
            m_tapBackground.Deactivate();
    }

    // ---- Taps

    private void Listen(bool isListening)
    {
        m_isListening = isListening;
        if (isListening)
            m_tapBackground.Activate(TapType.Press, m_desc.sortingOrder + 1, m_desc.isLeftByKey);
        else
            m_tapBackground.Deactivate();
    }

    private void OnTap()
    {
        if (!m_isListening)
            return;
        m_tapped.OnNext(Unit.Default);
        if (m_isEffectRunning)
        {
            if (m_doubleTap.Add(Time.unscaledNow))
                SkipGauges(true);
            return;
        }
        isTapBackground = true;
        if (!m_desc.isAutoOutByTap)
            return;
        SoundManager.instance.PostEvent(EventID.Play_SE_SYS_TOUCH_1);
        Run(Out(isDeactivate: true));
    }

    private void SkipGauges(bool areSkipped)
    {
        foreach (var column in shownColumns)
            column.NotifyTap(areSkipped);
    }

    // ---- Growth

    /// <summary>Gives each creature its experience.</summary>
    /// <param name="callback">Takes what has become of them, one for each column; to be handed to <see cref="ApplyExpEffect"/>.</param>
    /// <param name="exps">One for each column.</param>
    public IEnumerator<Step?> ApplyExp(Action<List<Result>> callback, int[] exps)
    {
        var results = m_controllers.Select(static _ => new Result()).ToList();
        yield return Step.All([.. shownColumns.Select(column => column.ApplyExp(results[column.index], exps[column.index]))]);
        if (results.Count(static result => result.isEvolve) > 2)
            GameData.instance.achievementSaveAccessor.Increment(ID.Evolve_Everyone);
        callback(results);
    }

    public IEnumerator<Step?> ApplyExp(Action<List<Result>> callback, int exp) => ApplyExp(callback, [exp, exp, exp]);

    /// <summary>Shows how the creatures have grown. Two quick taps skip the gauges.</summary>
    public IEnumerator<Step?> ApplyExpEffect(List<Result> results)
    {
        // What an evolution needs is made while the gauges run.
        var preparation = results.Exists(static result => result.isEvolve) ? Run(PrepareEvolution()) : null;
        BeginEffect();
        Listen(true);
        yield return All((column, result) => column.ApplyExpEffect(result));
        Listen(false);
        yield return All((column, result) => column.ApplyCharmGrowEffect(result));
        if (preparation != null)
        {
            yield return Step.For(preparation);
            yield return All((column, result) => column.ApplyEvolveEffect(result, m_scenery.shader));
            yield return Step.Run(GrowthMessages.ShowEvolutions(results));
        }
        yield return All((column, result) => column.ApplyHiramekiEffect(result));
        foreach (var result in results)
            yield return Step.Run(GrowthMessages.ShowNewSkills(result));
        yield return All((column, result) => column.Setup(result.newParameter));
        ShowTeamPower(isShown: true);
        EndEffect();

        Step All(Func<GlimbleStatusController, Result, IEnumerator<Step?>> effect) =>
            Step.All([.. shownColumns.Select(column => effect(column, results[column.index]))]);
    }

    /// <summary>Tries for a new skill in place of an old one.</summary>
    /// <param name="callback">Takes what has become of the creature; not called for an empty column.</param>
    /// <param name="index">The column.</param>
    /// <param name="slotIndex">Where the skill sits.</param>
    /// <param name="skillIndex">Which of the creature's skills that is.</param>
    /// <param name="isSuccess">Luck would have it.</param>
    public IEnumerator<Step?> ApplyHirameki(Action<Result> callback, int index, int slotIndex, SkillIndex skillIndex, bool isSuccess)
    {
        if (Creature(index) is not { } creature)
            yield break;
        var result = new Result();
        yield return Step.Run(m_controllers[index].ApplyHirameki(result, slotIndex, skillIndex, isSuccess));
        if (result.isHiramekiSuccess && creature.skillLearnCount < int.MaxValue)
            creature.skillLearnCount++;
        callback(result);
    }

    public IEnumerator<Step?> ApplyHiramekiEffect(Result result, int index)
    {
        if (Creature(index) == null)
            yield break;
        BeginEffect();
        yield return Step.Run(m_controllers[index].ApplyHiramekiEffect(result));
        SoundManager.instance.PostEvent(result.isHiramekiSuccess ? EventID.Play_SE_SPARRING_SUCCESS : EventID.Play_SE_SPARRING_FAIL);
        yield return Step.Run(GrowthMessages.ShowTrainedSkill(result));
        yield return Step.Run(m_controllers[index].Setup(result.newParameter));
        EndEffect();
    }

    private void BeginEffect()
    {
        Listen(false);
        m_isEffectRunning = true;
        SkipGauges(false);
    }

    private void EndEffect()
    {
        Listen(true);
        m_isEffectRunning = false;
        SkipGauges(false);
    }

    private IEnumerator<Step?> PrepareEvolution()
    {
        yield return Step.Run(m_scenery.Prepare());
        foreach (var column in shownColumns)
            column.InitializeEvolve(m_scenery.OnEvolve);
    }
}
