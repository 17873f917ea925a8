namespace Kelvo.UI;

using Result = GlimbleStatusController.Result;

/// <summary>
/// Up to three creatures side by side with the power of their team. It only shows them, or has them grow and shows how. Growth
/// changes the creatures that were handed in; storing them is up to the caller.
/// </summary>
public sealed class GlimbleTeamStatus : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("monster_status_charm_in"),
        [UIAnimation.Out] = Crc32.Of("monster_status_charm_out"),
    };

    private static readonly Dictionary<UIAnimation, int> s_backStates = new()
    {
        [UIAnimation.In] = Crc32.Of("back_black_in"),
        [UIAnimation.Out] = Crc32.Of("back_black_out"),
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

    private Words m_powerTitle = Words.GlimStatus_TeamPowerTitle;

    private IEnumerable<GlimbleStatusController> shownColumns => m_controllers.Where((_, i) => Creature(i) != null);

    private Parameter? Creature(int column) => column < m_desc.parameters.Length ? m_desc.parameters[column] : null;

    // ---- Showing creatures

    public async Flow Initialize(Description desc)
    {
        m_desc = desc;
        Get<Canvas>().sortingOrder = desc.sortingOrder;
        var shown = desc.parameters;
        desc.parameters = new Parameter?[m_controllers.Length];
        await ShowCreatures(shown);

        m_uiAnimator.Initialize(s_states);
        m_backBlack.sceneObject.SetActive(desc.isEnableBackBlack);
        m_backBlack.Initialize(s_backStates);
        ShowTeamPower(isShown: true);

        m_tapBackground = await UIUtility.CreateTapBackgroundTransparent();
        m_tapBackground.OnPointerDownObservable.Subscribe(_ => OnTap()).AddTo(this);
        Listen(false);
        if (desc.isAutoIn)
            await In(isActivate: true);
    }

    /// <summary>Shows other creatures.</summary>
    public async Flow Setup(Parameter?[] parameters, bool isShowTeamPower)
    {
        await ShowCreatures(parameters);
        ShowTeamPower(isShowTeamPower);
        isTapBackground = false;
        Listen(false);
    }

    /// <summary>In all columns at once: the player waits for them.</summary>
    private async Flow ShowCreatures(Parameter?[] parameters)
    {
        var changes = new List<Flow>();
        for (var i = 0; i < m_controllers.Length; i++)
        {
            var (column, creature) = (m_controllers[i], i < parameters.Length ? parameters[i] : null);
            column.sceneObject.SetActive(creature != null);
            if (creature == null || creature == Creature(i))
                continue;
            changes.Add(column.isInitialized ? column.Setup(creature) : column.Initialize(new() { parameter = creature, index = i, evolveOtherModel = m_desc.evolveOtherModels?[i] }));
        }
        await Step.All(changes);
        m_desc.parameters = parameters;
    }

    /// <summary>Whoever is shown alone is no team.</summary>
    public void NamePowerOfOne()
    {
        m_powerTitle = Words.MonsterCustom_SortByPower;
        ShowTeamPower(isShown: true);
    }

    private void ShowTeamPower(bool isShown)
    {
        m_teamPowerObj.SetActive(isShown);
        if (!isShown)
            return;
        m_teamPowerTitleText.text = m_powerTitle.text;
        m_teamPowerValueText.text = Words.GlimStatus_TeamPower.With(Calculator.CalculateGlimblePower(m_desc.parameters, hub.achievementSaveAccessor), 5);
    }

    public async Flow In(bool isActivate)
    {
        if (isActivate)
            sceneObject.SetActive(true);
        m_uiAnimator.PlayInAnimation();
        if (m_desc.isEnableBackBlack)
            m_backBlack.PlayInAnimation();
        EventID.Play_SE_SYS_WINDOW.Post();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(UIAnimation.In) && m_backBlack.IsFinish(UIAnimation.In));
        Listen(true);
    }

    public async Flow Out(bool isDeactivate)
    {
        Listen(false);
        m_uiAnimator.PlayOutAnimation();
        if (m_desc.isEnableBackBlack)
            m_backBlack.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(UIAnimation.Out) && m_backBlack.IsFinish(UIAnimation.Out));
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
            SkipGauges(true);
            return;
        }
        isTapBackground = true;
        if (!m_desc.isAutoOutByTap)
            return;
        EventID.Play_SE_SYS_TOUCH_1.Post();
        Run(Out(isDeactivate: true));
    }

    private void SkipGauges(bool areSkipped)
    {
        foreach (var column in shownColumns)
            column.NotifyTap(areSkipped);
    }

    // ---- Growth

    /// <summary>Gives each creature its experience.</summary>
    /// <param name="exps">One for each column.</param>
    /// <returns>What has become of them, one for each column; to be handed to <see cref="ApplyExpEffect"/>.</returns>
    public async Flow<List<Result>> ApplyExp(int[] exps)
    {
        var results = m_controllers.Select(static _ => new Result()).ToList();
        await Step.All([.. shownColumns.Select(column => column.ApplyExp(results[column.index], exps[column.index]))]);
        if (results.Count(static result => result.isEvolve) > 2)
            hub.achievementSaveAccessor.Increment(AwardID.Evolve_Everyone);
        return results;
    }

    public Flow<List<Result>> ApplyExp(int exp) => ApplyExp([exp, exp, exp]);

    /// <summary>Shows how the creatures have grown. A tap skips the gauges.</summary>
    public async Flow ApplyExpEffect(List<Result> results)
    {
        // What an evolution needs is made while the gauges run.
        var preparation = results.Exists(static result => result.isEvolve) ? Run(PrepareEvolution()) : null;
        BeginEffect();
        Listen(true);
        await All((column, result) => column.ApplyExpEffect(result));
        Listen(false);
        await All((column, result) => column.ApplyCharmGrowEffect(result));
        if (preparation != null)
        {
            await Step.For(preparation);
            await All((column, result) => column.ApplyEvolveEffect(result, m_scenery.shader));
            await GrowthMessages.ShowEvolutions(results);
        }
        await All((column, result) => column.ApplyHiramekiEffect(result));
        foreach (var result in results)
            await GrowthMessages.ShowNewSkills(result);
        await All((column, result) => column.Setup(result.newParameter));
        ShowTeamPower(isShown: true);
        EndEffect();

        Step All(Func<GlimbleStatusController, Result, Flow> effect) =>
            Step.All([.. shownColumns.Select(column => effect(column, results[column.index]))]);
    }

    /// <summary>Tries for a new skill in place of an old one.</summary>
    /// <param name="index">The column.</param>
    /// <param name="slotIndex">Where the skill sits.</param>
    /// <param name="skillIndex">Which of the creature's skills that is.</param>
    /// <param name="isSuccess">Luck would have it.</param>
    /// <returns>What has become of the creature; nothing for an empty column.</returns>
    public async Flow<Result?> ApplyHirameki(int index, int slotIndex, SkillIndex skillIndex, bool isSuccess)
    {
        if (Creature(index) is not { } creature)
            return null;
        var result = new Result();
        await m_controllers[index].ApplyHirameki(result, slotIndex, skillIndex, isSuccess);
        if (result.isHiramekiSuccess && creature.skillLearnCount < int.MaxValue)
            creature.skillLearnCount++;
        return result;
    }

    public async Flow ApplyHiramekiEffect(Result result, int index)
    {
        if (Creature(index) == null)
            return;
        BeginEffect();
        await m_controllers[index].ApplyHiramekiEffect(result);
        (result.isHiramekiSuccess ? EventID.Play_SE_SPARRING_SUCCESS : EventID.Play_SE_SPARRING_FAIL).Post();
        await GrowthMessages.ShowTrainedSkill(result);
        await m_controllers[index].Setup(result.newParameter);
        EndEffect();
    }

    private void BeginEffect()
    {
        Listen(false);
        m_isEffectRunning = true;
        isTapBackground = false; // who has tapped before has not seen yet what comes of it
        SkipGauges(false);
    }

    private void EndEffect()
    {
        Listen(true);
        m_isEffectRunning = false;
        SkipGauges(false);
    }

    private async Flow PrepareEvolution()
    {
        await m_scenery.Prepare();
        foreach (var column in shownColumns)
            column.InitializeEvolve(m_scenery.OnEvolve);
    }
}
