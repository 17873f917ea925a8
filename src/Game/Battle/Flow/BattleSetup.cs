namespace Kelvo.Battle;

/// <summary>
/// Turns the input of a battle into a field with everybody on it, or brings back one that was broken off: the same seeds make the
/// same field, and what has happened since is put on top of it.
/// </summary>
internal sealed class BattleSetup(BattleManager battle, SceneObject[] stageWallObjects)
{
    private const string BUNDLE = "prefabs_battle";

    private static readonly string[] s_templates = ["Gauge", "Gauge_self", "Gauge_boss", "Canvas_battle_commentary"];

    private readonly GameData m_game = hub;

    private BattleInput input => m_game.battleData;
    private SaveData save => m_game.savedata;
    private BattleBreakData stored => save.battleData.battleBreakData;

    public async Flow Initialize()
    {
        input.Load(m_game.miscData);
        await input.CreateStageDataCoroutine();
        var stage = input.stageData;
        if (!input.stageSettingData!.edgeWallFlag)
            foreach (var wall in stageWallObjects)
                wall.layer = LayerIndex.Hole;

        var isResumed = stored.isExist;
        if (!isResumed)
            await Begin();
        EventID.Stop_BGM.Post();
        m_game.potentialDataManager.Initialize(stage.StageLevel, input.IsEnableOption(BattleInput.Option.Tutotial));
        SetupCamera();
        await LoadTemplates();
        battle.battleTimer.Initialize(stage.timeLimitSecond, battle.hud.timerAnimator);

        var creatingField = stage.Create(battle.common);
        await Step.All(creatingField, new SceneObject("DamageObjectManager").Add<DamageObjectManager>().Initialize());
        var field = creatingField.result;
        SetupLook();
        battle.enemySpawnObjectManager = field.enemySpawnObjectManager;
        await Step.All(CreateTeam(field, isResumed), CreateEnemys());
        Parameter[] fighters = [.. battle.formationManager.members.Select(static member => member.parameter), .. field.enemySpawnObjectManager.enemySpawnObjects.Select(static group => group.parameter)];
        var effects = StepRunner.Start(m_game.skillDependDataSet.PreCreateSkillEffects(fighters));
        var ordinaryEffects = StepRunner.Start(EffectManager.instance.PreCreateAsyncWhenAll([.. CollectOrdinaryEffects(fighters)]));

        new SceneObject("ElbowRoom").Add<ElbowRoom>().battle = battle;
        EngineCamera.GetMain().sceneObject.Add<FightFrame>().battle = battle;
        await battle.hud.Initialize(battle);
        battle.ConnectEnemys();
        battle.battleCamera.ChangeTarget(battle.formationManager.cameraTarget, 0, EasingType.linear, isIgnoreOffset: false);
        if (isResumed)
            Resume();
        // For the fall of a boss, which is some time off.
        battle.Run(EffectManager.instance.PreCreateAsyncConcat([Types.E_EF_damage_boss, Types.E_EF_damage_boss_end]));
        await Step.For(effects);
        await Step.For(ordinaryEffects);
        await battle.SerializeAndSaveBreakData();
    }

    /// <summary>What any fight shows, the unique skills aside: ordinary attacks, blows and states. Loaded with the first blow, they would hold it up.</summary>
    private HashSet<Types> CollectOrdinaryEffects(Parameter[] fighters)
    {
        var (skills, states, kinds) = (m_game.skillDependDataSet, m_game.glimbleDataManager.GetConditionDataSet(), m_game.glimbleDataManager.GetConditionTypeDataSet());
        var effects = new HashSet<Types> { Types.E_EF_damage00, Types.E_EF_damage01, Types.E_BD_Critical };
        foreach (var fighter in fighters)
            for (var slot = SkillIndex.Normal; slot <= SkillIndex.UniqMax; slot++)
            {
                var id = fighter.potentialConnectMap.GetSkillID(slot);
                if (id == SkillID.Invalid)
                    continue;
                var skill = skills.GetData(id);
                effects.UnionWith(skill.conditions.Select(state => kinds.GetData(states.GetData(state)!.m_type).m_effectType));
                if (slot == SkillIndex.Normal)
                    effects.UnionWith(skill.effects);
            }
        effects.Remove(Types.Unknown);
        return effects;
    }

    /// <summary>A new battle: it costs a charge of the battery, and from now on it can be resumed.</summary>
    private async Flow Begin()
    {
        var work = input.stageProgressWork;
        save.battleData.UpdateChallengeDungeon(input, work == Work.Invalid ? -1 : save.flagWork.GetWork(work));
        stored.SerializeFirst();
        save.misc.UpdateBattery(-1);
        await save.SaveCoroutine(isForce: false);
    }

    private void SetupLook()
    {
        var look = input.renderSettingSet.GetSettingData(input.challengeDungeon, input.challengeStage, input.prevLocalID);
        look.Shade(Scenery.current);
        look.CreateScreenEffect();
    }

    private void SetupCamera()
    {
        var data = input.formationCameraData;
        battle.battleCamera.Initialize(new()
        {
            distanceLimit = data.distanceLimit,
            limitInMoveUpdateTime = data.limitInMoveTime,
            limitOutMoveUpdateTime = data.limitOutMoveTime,
            positionOffsetZ = data.moveOffsetDistanceZ,
        });
    }

    private async Flow LoadTemplates()
    {
        var requests = s_templates.Select(static name => resources.LoadAssetBundleAsync<Template>(BUNDLE, name)).ToArray();
        await Step.Until(() => Array.TrueForAll(requests, static request => request.isDone));

        var creatures = m_game.glimbleDataManager;
        var factory = new GlimbleObjectFactory();
        factory.Initialize(creatures);
        battle.common = new()
        {
            input = input,
            settings = m_game.miscData.battle,
            effects = m_game.effectDataSet,
            save = save,
            skillDataManager = new(m_game.skillDataResourceSet),
            glimbleDataManager = creatures,
            glimbleObjectFactory = factory,
            glimbleConditionDataSet = creatures.GetConditionDataSet(),
            glimbleConditionTypeDataSet = creatures.GetConditionTypeDataSet(),
            glimbleConditionParameter = creatures.GetConditionParameter(),
            potentialCalculator = m_game.potentialCalculator,
            glimbleConditionSprites = creatures.GetConditionTypeDataSet().LoadIconSprites(),
            glimbleConditionLSizeSprites = creatures.GetConditionTypeDataSet().LoadIconLSizeSprites(),
            potentialDataManager = m_game.potentialDataManager,
            prefabGauge = requests[0].asset as Template,
            prefabGaugeSelf = requests[1].asset as Template,
            prefabGaugeBoss = requests[2].asset as Template,
            glimbleMemory = save.glimbleMemory,
        };
        if (requests[3].asset is Template belt)
            battle.commentary = SceneObject.Copy(belt).Get<BattleCommentary>();
    }

    private Flow CreateTeam(StageData.Result field, bool isResumed) => battle.formationManager.Initialize(new()
    {
        common = battle.common,
        characterStorage = save.characterStorage,
        potentialStorage = save.potentialStorage,
        formationDataSet = m_game.formationDataSet,
        formationData = save.battleData.selectFormationData,
        startPosition = field.playerStartPosition,
        revivalData = input.revivalData,
        cameraData = input.formationCameraData,
        battleProgressTarget = battle.progressTarget,
        isReturnInitialize = isResumed,
    });

    private Flow CreateEnemys() => battle.enemySpawnObjectManager.Initialize(new()
    {
        common = battle.common,
        skillDependDataSet = m_game.skillDependDataSet,
        battleProgressTarget = battle.progressTarget,
    });

    private void Resume()
    {
        stored.Deserialize(out var waveIndex, out var timer, out var finishState, out var endMode, input.dropStore);
        if (finishState == BattleManager.FinishState.None) // a newer version of the game may have taken waves away
            waveIndex = Math.Min(waveIndex, battle.enemySpawnObjectManager.waveNum - 1);
        input.stoneDropNum = input.dropStore.passiveStoneNum + input.dropStore.skillStoneNum;
        battle.battleTimer.SetTimer(timer);
        battle.Resume(finishState, endMode, waveIndex);

        var team = battle.formationManager;
        if (waveIndex > 0)
        {
            battle.enemySpawnObjectManager.SetupByWaveIndex(waveIndex);
            team.SetStartPosition(battle.enemySpawnObjectManager.GetPositionByWaveIndex(waveIndex));
            team.cameraTarget.transform.position = team.transform.position;
        }
        // Those who are still there are fought again.
        foreach (var (group, defeated) in battle.enemySpawnObjectManager.enemySpawnObjects.Zip(stored.defeated))
            if (battle.isImmediateFinish || group.enemys.Count == 0)
                group.deadCount = defeated;
        team.revivalCount = stored.revivalCount;
        for (var i = 0; i < team.members.Count; i++)
            Resume(team.members[i], stored.members[i]);
        if (battle.isImmediateFinish)
            team.DeactivateEternal();
        battle.hud.Resume(input.dropStore);
    }

    private void Resume(FormationMember member, BattleBreakData.Member state)
    {
        for (var skill = 0; skill < state.skillUses.Length; skill++)
            member.CountSkill((int)SkillIndex.UniqStart + skill, state.skillUses[skill]);
        var body = member.characterComponent;
        if (!body.ApplyDamageForResume(state.CalculateDamage(body.parameter.max.hp)))
            return;
        body.ApplyDeathForParameter(isCallDeadReserveOnNext: false, isCallConditionChangeOnNext: false, isOutHpGauge: false);
        member.OnDeadReserve(state.revivalSecondCount, battle.formationManager.transform.position, isPlaySE: false);
        member.OnDead();
    }
}
