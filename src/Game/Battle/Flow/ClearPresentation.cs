namespace Kelvo.Battle;

using SearchOption = Kelvo.Battle.EnemySpawnObjectManager.SearchOption;

/// <summary>The team has won: the boss falls while time stands still, the others run, and the members cheer at the player.</summary>
internal sealed class ClearPresentation(BattleManager battle)
{
    private const float CLOSE_UP = 0.8f;
    private const float TURN_SECOND = 1;
    private const float CHEER_SECOND = 2;

    /// <summary>Between two who cheer side by side.</summary>
    private const float ELBOW_ROOM = 0.6f;

    private const float FLEE_DISTANCE = 50;
    private const float FLEE_SPEED = 1.5f;

    private IEnumerable<CharacterComponent> members => battle.formationManager.members.Select(static member => member.characterComponent);

    public async Flow ClearEffectCoroutine()
    {
        if (!battle.isImmediateFinish && battle.lastDeadBoss is { } boss)
            await ShowBossDefeat(boss);
        else
            await FinishWithoutBoss();
        foreach (var member in members)
            member.glimbleAnimation.ChangeMove(0);

        // Its last chord is the first one of the result's music.
        EventID.Play_ME_STAGE_CLEAR.Post();
        battle.hud.FinishLastWave();
        await Step.All(UpdateClearCamera(), UpdateMemberRotationToCamera(), LineUp());
        battle.isCheering = true;
        foreach (var member in members)
            member.hpGauge?.ChangeAnimation(UI.Gauge.State.Out);
        var banner = StepRunner.Start(battle.hud.ShowStageClear());
        foreach (var member in members)
            member.RequestMotion(Motion.Happy);
        await Step.nextFrame;
        for (var elapsed = 0f; elapsed < CHEER_SECOND; elapsed += Time.delta)
        {
            foreach (var member in members)
                if (member.IsFinishedMotion(Motion.Happy))
                    member.RequestMotion(Motion.Happy);
            await Step.nextFrame;
        }
        await Step.For(banner);
        SoundManager.instance.PlayBGM(EventID.Play_BGM_Stage_Clear);
    }

    private async Flow ShowBossDefeat(SceneObject boss)
    {
        await Step.Seconds(0.5f);
        EventID.Stop_BGM.Post();
        await BossDeadEffect(boss.Get<CharacterComponent>());

        boss.Get<EnemyBoss>().StartDropCoroutine(isForceDropStone: true, isLastDrop: true);
        await StoreVictory();
        Flee();
        await Step.Until(static () => DropManager.instance?.IsFinishedDropCoroutine() != false);
    }

    /// <summary>The find that the bonus gauge has promised lies at the team's feet, where no boss could leave it.</summary>
    private async Flow FinishWithoutBoss()
    {
        EventID.Stop_BGM.Post();
        if (battle.isImmediateFinish)
            return;
        var memory = save.battleData;
        if (memory.isRareDropDue)
            DropManager.instance?.StartDropCoroutine([Group.Stone], battle.formationManager.transform.position, memory.battleBreakData.dropSeed, Ingredient.Invalid, isLastDrop: true);
        await StoreVictory();
    }

    /// <summary>From now on it is won, whatever happens to the game: with all that was found, and one step on the way to a rare stone.</summary>
    private async Flow StoreVictory()
    {
        await Step.nextFrame;
        await Step.Until(static () => DropManager.instance?.IsFinishedDropLottery() != false);
        battle.waves.FinishWaveUI();
        if (!hub.battleData.dropStore.isRareDrop)
            save.battleData.IncrementAroundCount();
        await battle.SerializeAndSaveBreakData();
    }

    private async Flow BossDeadEffect(CharacterComponent boss)
    {
        var (camera, fieldOfView) = (battle.battleCamera, EngineCamera.GetMain().fieldOfView);
        SkillObjectManager.instance.DeleteAll();
        using var time = Controls.Hold(battle, Held.Time);
        camera.CancelAnimationAll();
        camera.updateMode = BattleCamera.UpdateMode.UnScaledTime;
        using var end = Disposable.Create(() => camera.updateMode = BattleCamera.UpdateMode.Normal);
        camera.ChangeTarget(boss.GetCenterNode().sceneObject, 0.1f, EasingType.linear, isIgnoreOffset: true);
        camera.ChangePositionOffset(0, 0.1f, EasingType.linear);
        await Step.RealSeconds(0.1f);
        boss.PlayVoice(SoundManager.VoiceType.BossDead);
        await Step.RealSeconds(0.3f);

        boss.SetAnimationMode(AnimatorUpdateMode.UnscaledTime);
        boss.RequestMotion(Motion.DeadBoss);
        boss.RequestShadowDeath(isIgnoreTimeScale: true);
        boss.hpGauge?.SetAnimationUpdateMode(AnimatorUpdateMode.UnscaledTime);
        boss.hpGauge?.ChangeAnimation(UI.Gauge.State.Out);
        EventID.Play_SE_BATTLE_BOSS_DEAD.Post();
        camera.ChangeFOV(CLOSE_UP * fieldOfView, 1, EasingType.easeOutQuad);
        await PlayEffect(Types.E_EF_damage_boss, boss);
        camera.ChangeFOV(fieldOfView, 0.2f, EasingType.easeOutExpo);
        await PlayEffect(Types.E_EF_damage_boss_end, boss);
        await Step.Until(() => boss.IsFinishedMotion(Motion.DeadBoss));
        await Step.RealSeconds(0.5f);
    }

    private static async Flow PlayEffect(Types type, CharacterComponent boss)
    {
        if (effects.Create(type, boss.GetCenterNode().position, boss.transform.rotation, isAutoDelete: false) is not { } effect)
            return;
        effect.SetAnimatorUpdateMode(AnimatorUpdateMode.UnscaledTime);
        await Step.UntilNextFrame(effect.IsFinished);
        effect.SetAnimatorUpdateMode(AnimatorUpdateMode.Normal);
        effects.Delete(effect);
    }

    /// <summary>Without their boss the others run for it.</summary>
    private void Flee()
    {
        var team = battle.formationManager.transform.position;
        foreach (var enemy in battle.enemySpawnObjectManager.GetAliveEnemys(SearchOption.All).Where(static enemy => enemy.isActiveInHierarchy))
        {
            if (!enemy.Get<CharacterComponent>().isAlive)
                continue; // it still falls
            var agent = enemy.Get<NavigationAgent>();
            var place = enemy.transform.position;
            agent.ResetPath();
            agent.isStopped = false;
            agent.acceleration *= FLEE_SPEED;
            agent.speed *= FLEE_SPEED;
            agent.SetDestination(place + FLEE_DISTANCE * (place == team ? Vector3.UnitZ : Vector3.Normalize(place - team)));
        }
    }

    private async Flow UpdateClearCamera()
    {
        var camera = battle.battleCamera;
        battle.formationManager.ChangeCameraGameClear();
        await Step.While(() => camera.isChangeDistanceRunning || camera.isChangePositionOffsetRunning || camera.isChangeTargetRunning);
    }

    /// <summary>Side by side, as for a photo: nobody cheers behind somebody else.</summary>
    private async Flow LineUp()
    {
        var row = members.Where(static member => member.isAlive || member.entry.IsRevival()).OrderBy(static member => member.transform.position.X).ToArray();
        if (row.Length < 2)
            return;
        // One that has just got up may be far away: the others stay where they are, before the camera.
        var middle = battle.formationManager.cameraTarget.transform.position;
        var width = (row.Length - 1) * ELBOW_ROOM + row.Sum(static member => 2 * member.ground.half.X);
        var goals = new Vector3[row.Length];
        var left = middle.X - width / 2;
        for (var i = 0; i < row.Length; i++)
        {
            var half = row[i].ground.half.X;
            var place = middle with { X = left + half };
            Navigation.TrySample(place, float.MaxValue, out goals[i]);
            left += 2 * half + ELBOW_ROOM;
        }

        var starts = Array.ConvertAll(row, static member => member.transform.position);
        for (var part = 0f; part < 1;)
        {
            part = MathF.Min(1, part + Time.delta / TURN_SECOND);
            for (var i = 0; i < row.Length; i++)
            {
                row[i].transform.position = Vector3.Lerp(starts[i], goals[i], part * part * (3 - 2 * part));
                row[i].glimbleAnimation.ChangeMove(part < 1 ? Vector3.DistanceSquared(starts[i], goals[i]) : 0);
            }
            await Step.nextFrame;
        }
    }

    private async Flow UpdateMemberRotationToCamera()
    {
        await CoroutineUtility.CreateRotationSmoothObservable(
            members.Select(static member => member.sceneObject), battle.battleCamera.transform.position, TURN_SECOND);
    }
}
