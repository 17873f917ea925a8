namespace Kelvo.Battle.UI;

/// <summary>
/// All that the course of a battle asks of the HUD, in one place: the flow knows none of its pieces. Sequences end when what they
/// show is over.
/// </summary>
public sealed class BattleHud : Component
{
    private const int SKILL_KEYS = 9;

    [Authored] private SkillTeamPresenter m_skillTeamPresenter;

    /// <summary>By the members' places in the team.</summary>
    [Authored] private SkillIconButtonPresenter[] m_skillIconButtonPresenters = [];

    [Authored] private UIAnimator m_battleButtonRootAnimator;
    [Authored] private BattleBag m_battleBag;
    [Authored] private UIAnimator m_bagAnimator;
    [Authored] private UIAnimator m_pauseAnimator;
    [Authored] private UIAnimator m_timerAnimator;
    [Authored] private BattlePause m_battlePause;
    [Authored] private DropManager m_dropManager;
    [Authored] private UIAnimator m_backBlack;
    [Authored] private EnemyMarker m_enemyMarker;

    private BattleManager m_battle;
    private WaveClear m_waveClear;
    private WaveProgress m_waveProgress;

    /// <summary>The player has looked away, perhaps while the battle loaded or something was shown that can't be paused.</summary>
    private bool m_isPauseDue = GameLoop.isPaused;

    private bool m_areButtonsOut = true;

    /// <summary>The pause menu is open.</summary>
    public bool isPauseRunning => m_battlePause.isRunning;

    /// <summary>The panel of the time limit.</summary>
    public UIAnimator timerAnimator => m_timerAnimator;

    private IEnumerable<SkillIconButtonPresenter> shownPresenters => m_skillIconButtonPresenters.Where(static presenter => presenter.sceneObject.isActive);

    /// <summary>Everybody is on the field.</summary>
    public async Flow Initialize(BattleManager battle)
    {
        m_battle = battle;
        var buttons = battle.uiAnimatorManager;
        await m_dropManager.Initialzie(m_battleBag);

        foreach (var presenter in m_skillIconButtonPresenters)
            presenter.sceneObject.SetActive(false);
        foreach (var member in battle.formationManager.members)
        {
            var presenter = m_skillIconButtonPresenters[member.formationIndex];
            presenter.sceneObject.SetActive(true);
            presenter.Initialize(member, buttons, battle.common.glimbleConditionSprites, battle.common.glimbleConditionLSizeSprites);
        }
        m_skillTeamPresenter.Initialize(m_skillIconButtonPresenters, buttons);
        buttons.BeginAt((int)BattleManager.UILayer.Battle, m_skillIconButtonPresenters);

        m_waveClear = Create<WaveClear>("Canvas_waveclear");
        m_waveClear.Initialize();
        m_waveClear.sceneObject.SetActive(false);
        m_waveProgress = Create<WaveProgress>("Canvas_wave_progress");
        await m_waveProgress.Initialize(battle.enemySpawnObjectManager.waveNum);
        var wave = -1;
        foreach (var group in battle.enemySpawnObjectManager.enemySpawnObjects)
        {
            if (group.isPrimary)
                wave++;
            if (group.isBoss)
                m_waveProgress.GetWindow(wave)?.ShowBoss();
        }

        foreach (var panel in (UIAnimator[])[m_battleButtonRootAnimator, m_bagAnimator])
        {
            panel.Initialize(ButtonStates.hud);
            panel.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
            buttons.Regist((int)BattleManager.UILayer.Battle, panel);
        }
        m_battleBag.Initialize();
        await InitializeBattlePose();
    }

    /// <summary>Shows a battle that goes on as it was: life, who is down and for how long, and the bag.</summary>
    public void Resume(DropStore dropStore)
    {
        foreach (var member in m_battle.formationManager.members)
        {
            var presenter = m_skillIconButtonPresenters[member.formationIndex];
            presenter.OnDamage();
            if (!member.characterComponent.isAlive)
                presenter.OnDeadForReturn(member.revivalProgress.CurrentValue);
            if (m_battle.isFinished)
                presenter.DeadEternal();
        }
        m_battleBag.SetCountByDropStore(dropStore);
    }

    public void In()
    {
        m_bagAnimator.PlayInAnimation();
        m_battle.battleTimer.PlayInAnimationIfNeeded();
        m_waveProgress.rootUIAnimator.PlayInAnimation();
        if (m_battle.isFinished) // by the blow before a pause
            return;
        m_areButtonsOut = false;
        m_battleButtonRootAnimator.PlayInAnimation();
        m_skillTeamPresenter.In();
    }

    public void Out()
    {
        m_bagAnimator.PlayOutAnimation();
        m_battle.battleTimer.PlayOutAnimationIfNeeded();
        m_waveProgress.rootUIAnimator.PlayOutAnimation();
        OutButtons();
    }

    /// <summary>When a battle is over nothing is left to press, though finds still fly into the bag.</summary>
    public void OutButtons()
    {
        if (m_areButtonsOut)
            return;
        m_areButtonsOut = true;
        m_battleButtonRootAnimator.PlayOutAnimation();
        m_skillTeamPresenter.Out();
    }

    public async Flow InAndWait()
    {
        In();
        await Step.UntilNextFrame(() =>
            m_bagAnimator.IsFinish(UIAnimation.In) && m_battleButtonRootAnimator.IsFinish(UIAnimation.In) && m_waveProgress.rootUIAnimator.IsFinish(UIAnimation.In));
    }

    /// <summary>Whether the buttons of the whole team and the skills of its members answer.</summary>
    public void SetTeamActive(bool isActive)
    {
        m_skillTeamPresenter.SetActive(isActive);
        if (m_battle.isFinished)
            foreach (var presenter in shownPresenters)
                presenter.ChangeActiveAll(false, false);
    }

    /// <summary>Darkens the field, so that what follows can be read.</summary>
    public void ShowBackBlack()
    {
        m_backBlack.sceneObject.SetActive(true);
        m_backBlack.Initialize(ButtonStates.hud);
        m_backBlack.PlayInAnimation();
    }

    public void HideBackBlack() => m_backBlack.PlayOutAnimation();

    /// <param name="progress">The share of the wave that is defeated.</param>
    public void ProgressWave(int wave, float progress) => m_waveProgress.Progress(wave, progress);

    public void FinishWave(int wave)
    {
        m_waveProgress.Progress(wave, 1);
        m_waveProgress.Finish(wave);
    }

    public Flow ShowWaveClear() => ShowBanner(WaveClear.Type.Wave);

    public void FinishLastWave() => FinishWave(m_battle.enemySpawnObjectManager.waveNum - 1);

    /// <summary>The picture belongs to the team that has won.</summary>
    public Flow ShowStageClear()
    {
        Out();
        return ShowBanner(WaveClear.Type.Stage);
    }

    /// <summary>Points at the skills of a member, the only ones that answer until the guide is disposed. None without skills to point at.</summary>
    public IDisposable? GuideToSkills(FormationMember member, Hold? time = null)
    {
        var presenter = m_skillIconButtonPresenters[member.formationIndex];
        return !presenter.hasSkills ? null : new SkillGuide(presenter, time, isActive =>
        {
            foreach (var other in shownPresenters.Where(other => other != presenter).SelectMany(static other => other.shownSkills).Concat(m_skillTeamPresenter.buttons).Append(m_pauseAnimator))
            {
                other.IsActiveButton = isActive;
                other.ShowHeldBack(!isActive);
            }
        });
    }

    /// <summary>After a defeat the player chooses what becomes of the drops.</summary>
    public async Flow<BattlePause.EndMode> ChooseEndMode()
    {
        await Step.While(() => isPauseRunning); // opened in the very moment of the defeat
        return await m_battlePause.StartPause(BattlePause.Mode.GameOver);
    }

    /// <summary>1 to 9 are the skills that are shown, from left to right, 0 has everybody jump back.</summary>
    private void ReadDigits()
    {
        for (var digit = 0; digit < SKILL_KEYS; digit++)
            if (EngineInput.GetKeyDown(Key.Digit1 + digit))
                shownPresenters.SelectMany(static presenter => presenter.shownSkills).ElementAtOrDefault(digit)?.PressByPad();
        if (EngineInput.GetKeyDown(Key.Digit0))
            m_skillTeamPresenter.PressBackStep();
    }

    /// <summary>Reads the keys, and shows the way to the nearest enemy while none is near.</summary>
    protected override void OnUpdate()
    {
        if (m_battle is not { isMainRunning: true })
            return;
        ReadDigits();
        if (m_isPauseDue)
        {
            Pause();
            m_isPauseDue = !isPauseRunning;
        }
        var team = m_battle.formationManager;
        if (team.GetMostNearMoveTarget(m_battle.progressTarget.targets) is { } nearest)
            m_enemyMarker.UpdateMarker(team.sceneObject, nearest);
        else
            m_enemyMarker.Hide();
    }

    private async Flow ShowBanner(WaveClear.Type type)
    {
        m_waveClear.SetActive(type, true);
        using var end = Disposable.Create(() => m_waveClear.SetActive(type, false)); // also when the battle ends meanwhile
        m_waveClear.Play(type);
        await Step.UntilNextFrame(() => m_waveClear.IsFinished(type));
    }

    private async Flow InitializeBattlePose()
    {
        m_pauseAnimator.Initialize(ButtonStates.general, buttonType: UIAnimator.ButtonType.Cancel);
        m_pauseAnimator.RegistButtonAnimation();
        m_pauseAnimator.OnSubmit.Where(_ => !isPauseRunning).Subscribe(_ => Run(OpenPause())).AddTo(this);
        if (InputManager.instance is { } pad)
            pad.GetButtonUpObservable(Button.Start).Merge(pad.GetButtonUpObservable(Button.Select)).Subscribe(_ => Pause()).AddTo(this);
        await m_battlePause.Initialize(m_battle.uiAnimatorManager);
        m_battle.uiAnimatorManager.Regist((int)BattleManager.UILayer.Battle, m_pauseAnimator);
    }

    private async Flow OpenPause()
    {
        Out();
        var mode = await m_battlePause.StartPause(BattlePause.Mode.Pause);
        if (mode == BattlePause.EndMode.Continue)
            In();
        else
            m_battle.Leave(mode);
    }

    /// <summary>As the button on the screen does, if it would.</summary>
    private void Pause()
    {
        if (m_battle is { isMainRunning: true, isShowRunning: false } && !isPauseRunning && m_pauseAnimator.IsActiveButtonBC)
            m_pauseAnimator.PlayOnReleaseAnimation();
    }

    /// <summary>Nobody shall lose a fight behind another window. It goes on when the player says so.</summary>
    protected override void OnApplicationPaused(bool isPaused) => m_isPauseDue = isPaused;

    private static T Create<T>(string template) where T : Component =>
        SceneObject.Copy(resources.GetAsset<Template>("prefabs_battle", template)).Get<T>();
}
