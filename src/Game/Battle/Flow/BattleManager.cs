namespace Kelvo.Battle;

/// <summary>
/// Runs a battle from the moment its scene is there to the change to the next one: set-up, opening, fight, end, way out. All parts
/// of the battle find each other here.
/// </summary>
public sealed class BattleManager : SingletonMonoBehaviourBase<BattleManager>
{
    [Authored] private FormationManager m_formationManager;
    [Authored] private BattleHud m_hud;

    /// <summary>Around the field.</summary>
    [Authored] private SceneObject[] m_stageWallObjects = [];

    private BattleWaves m_waves;
    private BattleLesson m_lesson;

    /// <summary>How a battle ends. Stored by value: never renumber.</summary>
    public enum FinishState { None, Clear, Gameover, Break, Max }

    /// <summary>The layers of the battle's buttons.</summary>
    public enum UILayer { Battle, Pause, Max }

    /// <summary>What each stored seed is for.</summary>
    public enum SeedIndex { Stage_000, Stage_100, Member_000, Enemy_000, Enemy_001 }

    /// <summary>What the team walks toward.</summary>
    public BattleProgressTarget progressTarget { get; } = new();

    public bool isPauseRunning => m_hud.isPauseRunning;

    public FormationManager formationManager => m_formationManager;
    public EnemySpawnObjectManager enemySpawnObjectManager { get; internal set; }
    public CharacterComponent.CommonDescription common { get; internal set; }
    public BattleCamera battleCamera { get; private set; }
    public BattleTimer battleTimer { get; } = new();
    public UIAnimatorManager uiAnimatorManager { get; } = new((int)UILayer.Max);
    public BattleHud hud => m_hud;

    /// <summary>The fight is on: it may be paused, unless something is being shown.</summary>
    public bool isMainRunning { get; private set; }

    /// <summary>Something is being shown that must not be paused.</summary>
    public bool isShowRunning => bossEncounter.isRunning || m_lesson.isRunning;

    public bool isFinished { get; private set; }
    public FinishState finishState { get; private set; }
    public BattlePause.EndMode endMode { get; internal set; }

    /// <summary>Waves that are won; the current one has this index.</summary>
    public int waveIndex => m_waves.waveIndex;

    internal BattleWaves waves => m_waves;
    internal BossEncounter bossEncounter { get; private set; }
    internal BattleCommentary? commentary { get; set; }
    internal bool isTimeUp { get; private set; }

    /// <summary>The battle was over when it was broken off: only its end is left to be shown.</summary>
    internal bool isImmediateFinish { get; private set; }

    /// <summary>The team has won and stands in a row before the player.</summary>
    internal bool isCheering { get; set; }

    /// <summary>The last boss of the stage, once it is defeated.</summary>
    internal SceneObject? lastDeadBoss { get; private set; }

    /// <summary>The player has chosen to leave.</summary>
    private bool m_isRetire;

    private static BattleInput input => hub.battleData;

    /// <summary>Ends the battle with the next frame, with or without what was gathered. One that is over stays as it has ended.</summary>
    public void Leave(BattlePause.EndMode mode)
    {
        if (mode == BattlePause.EndMode.Continue || isFinished)
            return;
        m_isRetire = true;
        endMode = mode;
    }

    public void PlayInUIAnimation() => m_hud.In();
    public void PlayOutUIAnimation() => m_hud.Out();

    /// <summary>Stores how far the battle has got, unless it was over before.</summary>
    public async Flow SerializeAndSaveBreakData()
    {
        if (isImmediateFinish)
            return;
        var stored = save.battleData.battleBreakData;
        stored.Serialize(waveIndex, battleTimer.timer, finishState, endMode, input.dropStore);
        stored.revivalCount = m_formationManager.revivalCount;
        stored.defeated = [.. enemySpawnObjectManager.enemySpawnObjects.Select(static group => group.deadCount)];
        foreach (var (member, state) in m_formationManager.members.Zip(stored.members))
        {
            state.Serialize(member.parameter.calc.hp, member.revivalSecondCount);
            foreach (var (skill, uses) in member.useSkillCountDictionary)
                state.skillUses[skill - (int)SkillIndex.UniqStart] = uses;
        }
        await save.SaveCoroutine(isForce: false);
    }

    protected override void OnStart()
    {
        battleCamera = EngineCamera.GetMain().Get<BattleCamera>();
        m_waves = new(this);
        bossEncounter = new(this);
        m_lesson = new(this);
        Run(Main());
    }

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        var ending = new BattleEnding(this);
        if (await Step.Try(new BattleSetup(this, m_stageWallObjects).Initialize()) is { } error)
        {
            // The screen is still covered, and nobody would ever uncover it.
            Log.Error(error, "The battle can't be set up");
            await Step.While(static () => scenes.isSceneChangeRunning); // the one that has led here
            scenes.Next(ScenePath.TITLE_TITLE);
            return;
        }
        Log.Info("Initialzie Finish !");
        await MainBefore();
        Log.Info("MainBefore Finish !");
        await MainLoop();
        Log.Info("Main Finish !");
        using var end = Controls.Hold(this);
        await ending.MainAfter();
        Log.Info("MainAfter Finish !");
        await ending.Terminate();
        Log.Info("Terminate Finish !");
        Log.Info("Battle Loop End.");
    }

    /// <summary>The camera flies in while the screen opens, and the team sets out.</summary>
    private async Flow MainBefore()
    {
        SoundManager.SetState("Place", input.challengeDungeon.ToString()); // each boss has music of its own
        SoundManager.instance.PlayBGM(input.stageData.stageBgmEventID);
        uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Battle);
        using var hold = Controls.Hold(this);
        scenes.RequestFadeIn();
        if (input.isTips)
            await Step.Until(static () => FadeManager.instance.IsTipsFinished());

        m_formationManager.Ready(m_waves.firstTargetPosition);
        await FlyIn();
        await scenes.WaitFadeCoroutine();
        if (!isFinished)
            commentary?.Play(Words.Battle_OffWeGo);
        if (TutorialProgress.Equal(TutorialSeq.Seq_0000_Howto_Battle))
            Run(m_lesson.HowToPlayCoroutine());
        else
        {
            await m_hud.InAndWait();
            SetControls(true);
        }
        m_formationManager.Activate();
        enemySpawnObjectManager.Activate(isUnLock: true);
        isMainRunning = true;
    }

    private async Flow FlyIn()
    {
        var distance = input.formationCameraData.moveDistance;
        battleCamera.transform.position = battleCamera.CalculatePositionByTarget(battleCamera.target, battleCamera.positionOffsetZ, 2 * distance);
        await Step.nextFrame;
        battleCamera.Zoom(2 * distance, distance, scenes.GetFadeTime(), EasingType.easeOutQuad);
        // Nothing else may move it meanwhile.
        battleCamera.isActive = false;
        await Step.Until(() => battleCamera.isInitialized);
        battleCamera.isActive = true;
    }

    private async Flow MainLoop()
    {
        while (!isFinished)
        {
            // The limit rests while the boss enters, and while the last enemy is still on its way to the ground.
            if (!bossEncounter.isRunning && !enemySpawnObjectManager.isBeaten && battleTimer.UpdateTime(Time.delta))
            {
                isTimeUp = true;
                Finish(FinishState.Gameover);
                break;
            }
            // What comes later counts if several things happen in one frame.
            if (enemySpawnObjectManager.isFinish || lastDeadBoss != null)
            {
                Finish(FinishState.Clear);
                endMode = BattlePause.EndMode.Collect;
            }
            // Whom poison fells after the last enemy has won all the same.
            if (m_formationManager.IsDeadMemberAll() && !enemySpawnObjectManager.isBeaten)
                Finish(FinishState.Gameover);
            if (m_isRetire)
                Finish(FinishState.Break);
            await Step.nextFrame;
        }
        isMainRunning = false;
        fight.Dispose();
    }

    /// <summary>Subscriptions and sequences that end with the fight. Lessons don't: their last steps count progress.</summary>
    internal CompositeDisposable fight { get; } = new();

    private void Finish(FinishState state)
    {
        isFinished = true;
        finishState = state;
    }

    /// <summary>Whether the buttons of the battle answer.</summary>
    internal void SetControls(bool isOn)
    {
        if (isOn)
            uiAnimatorManager.ActivateButton((int)UILayer.Battle);
        else
            uiAnimatorManager.DeactivateButton((int)UILayer.Battle);
        m_hud.SetTeamActive(isOn);
    }

    /// <summary>Takes over what was stored of a battle that was broken off.</summary>
    internal void Resume(FinishState state, BattlePause.EndMode mode, int wave)
    {
        m_waves.Resume(wave);
        endMode = mode;
        if (state == FinishState.None)
            return;
        Finish(state);
        isImmediateFinish = true;
        if (state == FinishState.Clear)
            endMode = BattlePause.EndMode.Collect;
        // A battle that ran out of time is told so again.
        isTimeUp = !battleTimer.IsRemain();
    }

    /// <summary>From now on the events of the fight count.</summary>
    internal void ConnectEnemys()
    {
        m_waves.Connect();
        var enemys = enemySpawnObjectManager;
        enemys.OnDeadBossAll.Subscribe(boss => lastDeadBoss = boss).AddTo(fight);
        enemys.onEncountBossToPlayerFirst.Subscribe(notify => Run(bossEncounter.EncountBossToPlayerCoroutine(notify)).AddTo(fight)).AddTo(fight);
    }
}
