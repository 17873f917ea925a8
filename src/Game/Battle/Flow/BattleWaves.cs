namespace Kelvo.Battle;

/// <summary>What the player sees of the waves: how far each has got, a breather after it, and who joins in.</summary>
internal sealed class BattleWaves(BattleManager battle)
{
    private const float REST_SECOND = 0.5f;

    private int m_waveDeadEnemyCount;

    /// <summary>A strong team may end a wave while the end of the last one is still to be seen.</summary>
    private int m_waveEndEffectCount;

    private StepSequence? m_nextTransition;

    public int waveIndex { get; private set; }
    public bool isWaveEndEffectRunning => m_waveEndEffectCount > 0;

    /// <summary>Where the team heads first: the beginning of the current wave.</summary>
    public Vector3 firstTargetPosition => enemys.GetPositionByWaveIndex(waveIndex + 1);

    private EnemySpawnObjectManager enemys => battle.enemySpawnObjectManager;

    public void Connect()
    {
        enemys.onEncount.Subscribe(_ =>
        {
            enemys.FinishCurrentEncountEye();
            battle.Run(WaveStartCoroutine()).AddTo(battle.fight);
        }).AddTo(battle.fight);
        enemys.onDeadWave.Subscribe(_ =>
        {
            // The end of the last wave is the end of the battle.
            if (waveIndex >= enemys.waveNum - 1)
                return;
            enemys.ActivateNextEncountEye();
            battle.Run(WaveEndCoroutine()).AddTo(battle.fight);
        }).AddTo(battle.fight);
        enemys.onNextTransition.Subscribe(notify =>
        {
            CancelTransition();
            m_nextTransition = battle.Run(NextTransitionCoroutine(notify)).AddTo(battle.fight);
        }).AddTo(battle.fight);
        foreach (var enemy in enemys.enemySpawnObjects.SelectMany(static group => group.enemys))
            enemy.OnDead.Take(1).Subscribe(_ => ProgressWaveUI()).AddTo(battle.fight);
    }

    public void Resume(int waveIndex)
    {
        this.waveIndex = waveIndex;
        for (var wave = 0; wave < waveIndex; wave++)
            battle.hud.FinishWave(wave);
    }

    /// <summary>One enemy less in the current wave.</summary>
    public void ProgressWaveUI()
    {
        if (IsFinishedWave())
            return;
        m_waveDeadEnemyCount++;
        battle.hud.ProgressWave(waveIndex, Math.Clamp(m_waveDeadEnemyCount / (float)enemys.waveEnemyNums[waveIndex], 0, 1));
    }

    public bool IsFinishedWave() => waveIndex >= enemys.waveNum;

    public void FinishWaveUI()
    {
        if (IsFinishedWave())
            return;
        battle.hud.FinishWave(waveIndex);
        waveIndex++;
        m_waveDeadEnemyCount = 0;
    }

    public void CancelTransition()
    {
        m_nextTransition?.Dispose();
        m_nextTransition = null;
    }

    private async Flow WaveStartCoroutine()
    {
        Log.Info("Start Wave");
        await Step.nextFrame;
        battle.formationManager.ResetRepathCount();
        battle.commentary?.Play(Words.Battle_SomebodyComes);
    }

    private async Flow WaveEndCoroutine()
    {
        Log.Info("End Wave");
        var team = battle.formationManager;
        team.RequestMoveTarget();
        m_waveEndEffectCount++;
        using var end = Disposable.Create(() => m_waveEndEffectCount--);
        await Step.Until(() => m_waveDeadEnemyCount >= enemys.waveEnemyNums[waveIndex]);
        FinishWaveUI();
        await Step.Seconds(REST_SECOND);

        EventID.Play_SE_BATTLE_WAVE_CLEAR.Post();
        team.ChangeMoveState();
        team.WaveRecover();
        await battle.SerializeAndSaveBreakData();
        await battle.hud.ShowWaveClear();
    }

    /// <summary>Shows where more enemies come from, and goes back to the team.</summary>
    private async Flow NextTransitionCoroutine(EnemySpawnObjectManager.NextTransitionNotify notify)
    {
        var show = hub.miscData.battle.production.spawn;
        var (camera, team) = (battle.battleCamera, battle.formationManager);
        var isZoom = IsCameraZoomOutSpawnMode(notify.current.spawnMode);
        var distance = camera.distance;
        using var view = Disposable.Create(team.ForgetView); // the distance may be that of a look that was cut off
        team.Deactivate();
        using var hold = Controls.Hold(battle, isLong: true);
        foreach (var member in team.members)
            member.characterComponent.glimbleAnimation.ChangeMove(0);
        camera.CancelAnimationAll();

        camera.ChangeTarget(notify.cameraTarget, show.cameraMoveStart.second, show.cameraMoveStart.easing, isIgnoreOffset: true);
        camera.ChangePositionOffset(0, show.cameraMoveStart.second, show.cameraMoveStart.easing);
        if (isZoom)
            camera.ChangeDistance(distance * show.camearaZoomDistanceRatio, show.cameraZoomStart.second, show.cameraZoomStart.easing);
        await Step.While(() => camera.isChangeTargetRunning || camera.isChangePositionOffsetRunning || camera.isChangeDistanceRunning);
        battle.commentary?.Play(GetTransitionText(notify));
        await Step.Seconds(show.waitSecond);

        team.Activate();
        camera.ChangeTarget(team.cameraTarget, show.cameraMoveEnd.second, show.cameraMoveEnd.easing, isIgnoreOffset: false);
        if (isZoom)
            camera.ChangeDistance(distance, show.cameraZoomEnd.second, show.cameraZoomEnd.easing);
        await Step.While(() => camera.isChangeTargetRunning || camera.isChangeDistanceRunning);
    }

    /// <summary>The others come from all sides, so the camera shows more of the field.</summary>
    public static bool IsCameraZoomOutSpawnMode(SpawnMode spawnMode) => spawnMode is SpawnMode.Surround or SpawnMode.Call;

    private static Words GetTransitionText(EnemySpawnObjectManager.NextTransitionNotify notify) => notify.current.spawnMode switch
    {
        SpawnMode.Call when notify.current.isBoss => Words.Battle_BossCalledFriends,
        SpawnMode.Call when notify.current.isMinions => Words.Battle_BossCallsSomeone,
        SpawnMode.Call => Words.Battle_TheyCalledFriends,
        SpawnMode.Rush when notify.next.isBoss => Words.Battle_GroundShakes,
        SpawnMode.Rush => Words.Battle_NextOnesCome,
        SpawnMode.Surround when notify.current.isBoss => Words.Battle_BossWithCompany,
        SpawnMode.Surround => Words.Battle_AllAround,
        _ => Words.Battle_SomebodyComes,
    };
}
