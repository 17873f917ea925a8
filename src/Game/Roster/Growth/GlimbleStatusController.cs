namespace Kelvo.UI;

/// <summary>
/// One creature of the growth overlay: its status above its board. Growth changes the creature that was handed in; the effects
/// show afterwards how it came about.
/// </summary>
public sealed class GlimbleStatusController : Component
{
    [Authored] private Transform m_statusRoot;
    [Authored] private Transform m_charmRoot;
    [Authored] private Animator m_levelUpEffect;

    // Copied for each place of the board that they are about.
    [Authored] private Animator m_skillEffect;
    [Authored] private Animator m_charmEffect;

    [Authored] private UIAnimator m_evolveWindow;

    private Description m_desc;
    private GlimbleStatus m_status;
    private CharmBoard m_charm;
    private EvolveEffect m_evolveEffect;
    private bool m_isEffectSkip;

    public sealed class Description
    {
        public required Parameter parameter;

        /// <summary>The column, and the field in which the creature evolves.</summary>
        public int index;

        /// <summary>The creature's body on the battle field, if it stands there.</summary>
        public SceneObject? evolveOtherModel;
    }

    /// <summary>What growth has made of a creature.</summary>
    public sealed class Result
    {
        private bool m_hasBegun;

        /// <summary>The creature as it was.</summary>
        public Parameter oldParameter { get => field ?? throw Missing(); private set; }

        /// <summary>With its new level or skill, before it evolved.</summary>
        public Parameter applyExpParameter { get => field ?? throw Missing(); internal set; }

        /// <summary>The living creature itself.</summary>
        public Parameter newParameter { get => field ?? throw Missing(); private set; }

        public bool isLevelUpEvenOnce;
        public bool isEvolve;

        /// <summary>A new skill was tried for.</summary>
        public bool isHiramekiEffect;
        public bool isHiramekiSuccess;

        /// <summary>The skill that was to change; Invalid for any.</summary>
        public SkillIndex skillIndex = SkillIndex.Invalid;

        /// <summary>The new skill has no use for some stones, so they were taken off.</summary>
        public bool isRemoveSkillStone;

        /// <summary>To be called before the creature changes. What grows twice is still compared with how it was at first.</summary>
        internal Parameter Begin(Parameter creature)
        {
            if (!m_hasBegun)
                (oldParameter, applyExpParameter, newParameter, m_hasBegun) = (new(creature), creature, creature, true);
            return newParameter;
        }

        private static InvalidOperationException Missing() => new("No creature has grown here: an empty column has nothing to show.");
    }

    /// <summary>Steps of an evolution, for what lies behind the columns.</summary>
    public enum EvolveNotify { None, BackBeforeActive, EffectInStart, EffectInEnd, BackSwap, EffectOutStart, EffectOutEnd, BackAfterDeactive }

    public int index => m_desc.index;

    /// <summary>It has its widgets.</summary>
    public bool isInitialized { get; private set; }

    /// <summary>Borrows the widgets and shows the creature.</summary>
    public async Flow Initialize(Description desc)
    {
        m_desc = desc;
        m_status = GlimbleStatusManager.instance.GetGlimbleStatus();
        m_status.SetupStatus(new() { parameter = desc.parameter, parent = m_statusRoot });
        m_charm = CharmBoardManager.instance.GetCharmBoard();
        isInitialized = true;
        await Step.All(m_status.UpdateStatus(desc.parameter), m_charm.SetupCharmBoard(new()
        {
            charmBoardType = CharmBoard.CharmBoardType.Result,
            parameter = desc.parameter,
            parent = m_charmRoot,
        }, withSE: false));
    }

    /// <summary>Shows another creature, or what has become of it.</summary>
    public async Flow Setup(Parameter parameter)
    {
        m_desc.parameter = parameter;
        await m_status.UpdateStatus(parameter);
        await m_charm.UpdateCharmBoard(parameter, withSE: false);
    }

    /// <summary>Has the gauge effects end at once, or play.</summary>
    public void NotifyTap(bool isTap) => m_isEffectSkip = isTap;

    public void Destroy()
    {
        if (isInitialized)
        {
            CharmBoardManager.instance.ReturnCharmBoard(m_charm);
            GlimbleStatusManager.instance.ReturnGlimbleStatus(m_status);
        }
        Destroy(sceneObject);
    }

    // ---- Growth

    /// <summary>Gives the creature experience, and all that follows from it: levels, places of the board, another species.</summary>
    public async Flow ApplyExp(Result result, int exp)
    {
        var creature = result.Begin(m_desc.parameter);
        var manager = hub.glimbleDataManager;
        result.isLevelUpEvenOnce = creature.ApplyExp(exp, manager);
        result.applyExpParameter = new(creature);
        await Step.nextFrame;

        // Whoever was kept from growing until the highest level has no new one to wait for.
        var mayEvolve = result.isLevelUpEvenOnce || exp > 0 && Calculator.IsMaxLevel(creature.level);
        if (mayEvolve && EvolutionExecutor.IsEvolve(creature, manager) && EvolutionExecutor.LotteryEvolve(creature, manager))
        {
            var next = await EvolutionExecutor.PreEvolve(creature, manager, save.potentialStorage);
            EvolutionExecutor.Evolve(next, creature, manager, save.glimbleMemory);
            // Full rows give another species other bonuses.
            creature.ApplyPotential(hub.potentialCalculator, save.potentialStorage, manager.GetBingoData(next));
            result.isEvolve = true;
        }

        var achievements = hub.achievementSaveAccessor;
        if (result.isLevelUpEvenOnce)
        {
            achievements.IncrementLevelUp(result.oldParameter.level, creature.level);
            achievements.IncrementLevelUp(creature);
        }
        if (result.isEvolve)
            achievements.IncrementGlimEvolve(result.oldParameter, creature);
        achievements.IncrementParameter(creature, isCheckBingo: false); // also whoever evolves without a new level, or has a reworked stone
    }

    /// <summary>Gives the creature another skill, if luck would have it.</summary>
    /// <param name="result">Takes what has changed.</param>
    /// <param name="slotIndex">Where the skill sits.</param>
    /// <param name="skillIndex">Which of its skills that is.</param>
    /// <param name="isSuccess">Luck would have it.</param>
    public async Flow ApplyHirameki(Result result, int slotIndex, SkillIndex skillIndex, bool isSuccess)
    {
        var creature = result.Begin(m_desc.parameter);
        var board = creature.potentialConnectMap;
        // A species that has nothing left to teach leaves the skill as it is.
        if (isSuccess && Lottery.LotterySkillID(slotIndex, (int)skillIndex, board, hub.glimbleDataManager.GetSpecies(creature.monsterNo)))
        {
            result.isHiramekiSuccess = true;
            result.isRemoveSkillStone = board.RemoveStone(save.potentialStorage, PotentialConnectMap.RemoveStoneMode.SkillStone);
        }
        result.isHiramekiEffect = true;
        result.skillIndex = skillIndex;
        result.applyExpParameter = new(creature);
        await Step.nextFrame;
    }

    // ---- How it is shown. Each of these ends at once if there is nothing to show.

    public Flow ApplyExpEffect(Result result) =>
        new ExpEffect(sceneObject, m_status, m_levelUpEffect, () => m_isEffectSkip).Play(result);

    public Flow ApplyCharmGrowEffect(Result result) => new CharmGrowEffect(m_charm, m_charmEffect).Play(result);

    public Flow ApplyHiramekiEffect(Result result) => new HiramekiEffect(m_charm, m_skillEffect).Play(result);

    /// <summary>To be called before creatures may evolve.</summary>
    /// <param name="onEvolve">Told of each step.</param>
    public void InitializeEvolve(Action<EvolveNotify> onEvolve) => m_evolveEffect ??= new(m_evolveWindow, m_levelUpEffect, onEvolve);

    public Flow ApplyEvolveEffect(Result result, Shader evolveShader) => m_evolveEffect.Play(m_desc, m_status, result, evolveShader);
}
