namespace Kelvo.Battle;

using SearchOption = Kelvo.Battle.EnemySpawnObjectManager.SearchOption;

/// <summary>The team meets the boss: everything stands still, the boss shows itself, and then the fight begins in earnest.</summary>
internal sealed class BossEncounter(BattleManager battle)
{
    private const float LOOK_SECOND = 0.5f;
    private const float BACK_SECOND = 1;

    /// <summary>How much narrower than usual the view becomes at least, also for the largest boss.</summary>
    private const float CLOSE_UP = 0.85f;

    /// <summary>So many degrees at most it turns away from the player.</summary>
    private const float MOST_ASIDE = 40;

    /// <summary>Until then the battle can't be paused.</summary>
    public bool isRunning { get; private set; }

    public async Flow EncountBossToPlayerCoroutine(EnemyBossEncountEye.Notify notify)
    {
        isRunning = true;
        using var end = Disposable.Create(() => isRunning = false);
        await Step.While(() => battle.waves.isWaveEndEffectRunning);
        var (team, enemys, camera) = (battle.formationManager, battle.enemySpawnObjectManager, battle.battleCamera);
        battle.waves.CancelTransition();
        enemys.DeactivateAll(isLock: true);
        team.Deactivate();
        SkillObjectManager.instance.DeleteAll(); // or they would go on hitting those who can't act
        using var hold = Controls.Hold(battle);
        EventID.Stop_BGM_Fast.Post(); // the air of the place goes on through the fight
        battle.PlayOutUIAnimation();
        List<Gauge> gauges = [.. team.members.Select(static member => member.characterComponent.hpGauge).OfType<Gauge>().Where(static gauge => gauge.state != Gauge.State.Out)];
        gauges.ForEach(static gauge => gauge.ChangeAnimation(Gauge.State.Out));

        var bosses = enemys.GetAliveEnemys(SearchOption.OnlyBoss);
        var others = enemys.GetAliveEnemys(SearchOption.IgnoreBoss);
        var fieldOfView = EngineCamera.GetMain().fieldOfView;
        var aim = new SceneObject("Close-up");
        using var aimed = Disposable.Create(() => EngineObject.Destroy(aim));
        await LookAt(notify, bosses, camera, aim);
        await Challenge(notify, bosses, others);
        await ShowStory();

        foreach (var boss in bosses)
        {
            var gauge = boss.Get<CharacterComponent>().hpGauge;
            gauge?.Change(1);
            gauge?.ChangeAnimation(Gauge.State.In);
        }
        await Step.Seconds(BACK_SECOND);
        camera.ChangeTarget(team.cameraTarget, BACK_SECOND, EasingType.easeOutExpo, isIgnoreOffset: false);
        camera.ChangeFOV(fieldOfView, BACK_SECOND, EasingType.easeOutExpo);
        await Step.While(() => camera.isChangeTargetRunning || camera.isChangeFOVRunning);

        SoundManager.instance.PlayBGM(hub.battleData.stageData.bossBgmEventID, EventID.Stop_BGM_Fast);
        gauges.ForEach(static gauge => gauge.ChangeAnimation(Gauge.State.In));
        await battle.hud.InAndWait();
        battle.commentary?.Play(GetText(notify));
        enemys.ActivateAll(isUnLock: true);
        team.Activate();
        team.ForgetView();
        enemys.SetIgnoreFlagForLastWave(false);
    }

    /// <summary>The camera flies to the boss.</summary>
    /// <param name="aim">Goes to where the camera looks.</param>
    private async Flow LookAt(EnemyBossEncountEye.Notify notify, List<SceneObject> bosses, BattleCamera camera, SceneObject aim)
    {
        camera.CancelAnimationAll();
        var (eye, body) = (EngineCamera.GetMain(), notify.boss.Get<CharacterComponent>());
        var closeUp = new CloseUp(eye.transform.right, eye.transform.up, eye.transform.forward, camera.distance, eye.aspect);
        var others = bosses.Select(static boss => boss.Get<CharacterComponent>()).Where(other => other != body)
            .Concat(battle.formationManager.members.Select(static member => member.characterComponent)).Where(static other => other.isAlive);
        // Around its middle, since a large one stands far above its feet.
        var (middle, half) = closeUp.Frame(body.GetCenterNode().position, new(body.ground.half.X * 2, body.height, body.ground.half.Y * 2),
            [.. others.Select(static other => (other.GetCenterNode().position, MathF.Max(other.height / 2, MathF.Max(other.ground.half.X, other.ground.half.Y))))]); // they turn
        aim.transform.position = middle;
        camera.ChangeTarget(aim, LOOK_SECOND, EasingType.easeInOutExpo, isIgnoreOffset: true);
        var fits = 2 * MathF.Atan(half / camera.distance) * 180 / MathF.PI;
        camera.ChangeFOV(MathF.Min(fits, CLOSE_UP * eye.fieldOfView), LOOK_SECOND, EasingType.easeInOutExpo);
        camera.ChangePositionOffset(0, LOOK_SECOND, EasingType.easeInOutExpo);
        // Meanwhile, so that nobody is shown from behind.
        await Step.All([.. bosses.Select(boss => CoroutineUtility.RotationSmooth(boss.transform, LookFrom(boss.transform.position, notify.member.transform.position), LOOK_SECOND))]);
        await Step.While(() => camera.isChangeTargetRunning || camera.isChangeFOVRunning || camera.isChangePositionOffsetRunning);
        await Step.Seconds(LOOK_SECOND);
    }

    /// <summary>Bosses look at whom they challenge, but only as far as the player still sees their faces.</summary>
    private static Vector3 LookFrom(Vector3 boss, Vector3 member)
    {
        var toPlayer = -EngineCamera.GetMain().transform.forward with { Y = 0 };
        var toMember = (member - boss) with { Y = 0 };
        var aside = MathF.Atan2(toMember.X, toMember.Z) - MathF.Atan2(toPlayer.X, toPlayer.Z);
        var most = MOST_ASIDE * MathF.PI / 180;
        return boss + Vector3.Transform(toPlayer, Quaternion.CreateFromAxisAngle(Vector3.UnitY, Math.Clamp(MathF.IEEERemainder(aside, MathF.Tau), -most, most)));
    }

    /// <summary>The bosses roar, and all go for the member that has come near.</summary>
    private static async Flow Challenge(EnemyBossEncountEye.Notify notify, List<SceneObject> bosses, List<SceneObject> others)
    {
        var place = notify.member.transform.position;
        foreach (var boss in bosses)
        {
            boss.Get<CharacterComponent>().PlayVoice(SoundManager.VoiceType.Normal);
            boss.Get<CharacterComponent>().RequestMotion(Motion.Roar);
        }
        foreach (var enemy in bosses.Concat(others))
            enemy.Get<CharacterComponent>().ApplyTarget(new() { target = notify.member, priority = (int)TargetingPriority.Force, life = -1 });
        await CoroutineUtility.CreateRotationSmoothObservable(others, place, LOOK_SECOND);
        await Step.Seconds(LOOK_SECOND);
    }

    /// <summary>Only the last boss of the story has something to say: more when it meets the team for the first time.</summary>
    private static async Flow ShowStory()
    {
        if (!hub.battleData.isLastBossDungeon)
            return;
        var flags = save.flagWork;
        var isFirst = !flags.CheckFlag(Flag.LastBossFirst);
        await TextWindow.Tell([isFirst ? DataPath.STORY_5_SCENE_0100 : DataPath.STORY_5_SCENE_0110]);
        flags.SetFlag(Flag.LastBossFirst);
    }

    private static Words GetText(EnemyBossEncountEye.Notify notify)
    {
        var input = hub.battleData;
        var isJoined = notify.isNextTransition && !notify.isWaveFirst;
        if (input.isLastBossDungeon)
            return Words.Battle_SomebodySitsAlone;
        if (isJoined && notify.spawnMode == SpawnMode.Rush)
            return input.isLastStageOfDungeon ? Words.Battle_HostComesRunning : Words.Battle_GroundShakes;
        if (isJoined && notify.spawnMode == SpawnMode.Call)
            return input.isLastStageOfDungeon ? Words.Battle_HostCallsEveryone : Words.Battle_BossCallsSomeone;
        if (notify.isMultiBoss)
            return input.isLastStageOfDungeon ? Words.Battle_FamilyAtHome : Words.Battle_SeveralBosses;
        return input.isLastStageOfDungeon ? Words.Battle_WhoLivesHere : Words.Battle_BossComes;
    }
}
