namespace Kelvo.StaffRoll;

/// <summary>
/// The team walks home through ten dungeons while the credits pass. Time goes on whatever is being built: a slow place is only
/// seen for a shorter while.
/// </summary>
public sealed class StaffRollManager : SingletonMonoBehaviourBase<StaffRollManager>
{
    private const int STAGE_NUM = 10;
    private const float FINISH_WAIT = 3.5f;
    private const float FADE_SECONDS = 3;

    /// <summary>So near to its goal, squared, a member has arrived.</summary>
    private const float ARRIVAL_DISTANCE = 0.5f;

    private const float FOLLOW_SECONDS = 0.25f;

    /// <summary>Who has fallen behind its place beside the first hurries.</summary>
    private const float HURRY = 1.3f, BEHIND = 2;

    private static readonly Dictionary<UIAnimation, int> s_wipeStates = new()
    {
        [UIAnimation.In] = Wipe_endroll.STATE_HASH_WIPE_ENDROLL_IN,
        [UIAnimation.Out] = Wipe_endroll.STATE_HASH_WIPE_ENDROLL_OUT,
    };

    [Authored] private SceneObject m_cameraRoot;

    /// <summary>For each dungeon.</summary>
    [Authored] private float m_IntervalSecond = 9;

    [Authored] private float m_CharaMoveSpeed = 6;
    [Authored] private UIAnimator m_animatorWipe;
    [Authored] private StaffRollScrollComponent m_scrollComponent;

    private readonly SequenceData[] m_SequenceDataTable =
    [
        new(DungeonID.water2, 7, 1, 0, 1000),
        new(DungeonID.cave2, 7, 1, 0, 1000),
        new(DungeonID.mountain2, 1, 7, 8, 1001),
        new(DungeonID.forest2, 5, 3, 2, 1001),
        new(DungeonID.grass2, 8, 0, 1, 1001),
        new(DungeonID.cave1, 5, 3, 2, 1000),
        new(DungeonID.mountain1, 1, 8, 7, 1003),
        new(DungeonID.water1, 5, 3, 2, 1000),
        new(DungeonID.forest1, 1, 7, 8, 1002),
        new(DungeonID.grass1, 0, 8, 7, 1002),
    ];

    private readonly List<CharaParam> m_charaParams = new(FormationDefine.MAX_MEMBER);
    private StageSettingDataSet m_stageSettingDataSet;
    private TeamFormation m_formationData;
    private SceneObject? m_screenEffect;

    /// <summary>Where the team goes on in this dungeon; none while the next one is built.</summary>
    private Transform? m_secondGoal;

    private bool m_isRolling;
    private bool m_finishAnimePlayed;
    private float m_timer, m_followTimer;

    /// <summary>Who walks in a place of the team.</summary>
    public sealed class CharaParam(int slot, SceneObject model)
    {
        public int slot { get; } = slot;
        public NavigationAgent navMeshAgent { get; } = model.Get<NavigationAgent>();
        public GlimbleAnimationComponent animationComponent { get; } = model.Get<GlimbleAnimationComponent>();
        public Vector3 finishPosition { get; set; }
    }

    /// <summary>A dungeon on the way: on which of its nine chips the walk begins, and over which one it leads to which.</summary>
    public sealed record SequenceData(DungeonID dungeonID, int startMapChipIndex, int endMapChipIndex, int endMapChipIndex2, int randomSeed);

    protected override void OnStart() => Run(Main());

    protected override void OnLateUpdate()
    {
        if (!m_isRolling)
            return;
        UpdateChara();
        UpdateCameraPosition();
        m_timer += Time.delta;
        m_scrollComponent.UpdateScroll(Time.delta);
    }

    private async Flow Main()
    {
        using var hold = Controls.Hold(this, Held.None);
        await Step.nextFrame;
        await Initialize();
        await MainSequence();
    }

    // ---- Who walks

    private async Flow Initialize()
    {
        hub.battleData.Load(hub.miscData);
        var stages = new Asset<StageSettingDataSet>("datas_stage/StageSettingDataSet");
        var credits = new Asset<StaffRollDataSet>("datas_staffroll/StaffRollDataSet");
        await Step.All(stages.Prepare(), credits.Prepare());
        m_stageSettingDataSet = stages.Load();

        m_animatorWipe.Initialize(s_wipeStates);
        await m_scrollComponent.Initialize(credits.Load());
        CreateTeam(new Asset<CharacterSettingParameter>("datas_charactersetting/SelfSettingParameter").Load());
        UpdateCameraPosition();
        SoundManager.instance.PlayBGM(EventID.Play_BGM_Ending, EventID.Stop_BGM);
        m_isRolling = true;
    }

    private void CreateTeam(CharacterSettingParameter setting)
    {
        var game = hub;
        var factory = new GlimbleObjectFactory();
        factory.Initialize(game.glimbleDataManager);
        var members = game.savedata.battleData.selectFormationData.memberDatas;
        m_formationData = game.formationDataSet.GetDataAndInitialize(members, game.savedata.characterStorage);
        var places = m_formationData.CalculateFormationPositions(transform);
        for (var slot = 0; slot < members.Length; slot++)
        {
            if (members[slot].isEmpty)
                continue;
            var creature = StoredCreature.Read(members[slot].storageIndex);
            var model = factory.CreateWithNavMesh(creature.monsterNo, creature.formNo, creature.isRare, places[slot], transform.rotation,
                Side.Self, setting.navMeshAgent, addShadow: true, GlimbleObjectFactory.RingType.None);
            model.transform.localScale = new(creature.GetPotential().passivePotentialParameter.bodyScale);
            var chara = new CharaParam(slot, model);
            chara.navMeshAgent.speed = m_CharaMoveSpeed;
            m_charaParams.Add(chara);
        }
    }

    // ---- The way

    private async Flow MainSequence()
    {
        for (var i = 0; i < STAGE_NUM; i++)
        {
            var sequence = m_SequenceDataTable[i];
            var stage = await StageSettingData.CreateStageDataCoroutine(m_stageSettingDataSet.GetData(sequence.dungeonID, 0), 0);
            await CreateDungeonCoroutine(sequence.dungeonID, stage, sequence.randomSeed);
            SetupCharacter(stage, sequence);

            if (i == 0)
                await scenes.FadeIn();
            else
                m_animatorWipe.PlayOutAnimation();
            await Step.UntilNextFrame(() => m_timer >= m_IntervalSecond * (i + 1));
            if (i < STAGE_NUM - 1)
                await Leave(stage);
        }
        await Step.Seconds(FINISH_WAIT);
        await Terminate();
    }

    private async Flow CreateDungeonCoroutine(DungeonID dungeonID, StageData stageData, int randomSeed)
    {
        var look = hub.battleData.renderSettingSet.GetSettingData(dungeonID, -1, -1);
        m_screenEffect = look.CreateScreenEffect();
        await Step.nextFrame;

        GameRandom.InitSeed(randomSeed);
        stageData.mapData.CreateMapChips();
        GameRandom.ReturnState();
        await Step.nextFrame;
        stageData.mapData.CreateMapOuts();
        look.Shade(Scenery.current);
        await Step.nextFrame;
        foreach (var chip in stageData.mapData.createdMapChips)
            if (chip.breakableObjectList is { } breakables)
            {
                breakables.Create();
                await Step.nextFrame;
            }
    }

    private async Flow Leave(StageData stage)
    {
        // Credits that end early take the wipe with them.
        if (!m_finishAnimePlayed)
        {
            m_animatorWipe.PlayInAnimation();
            await Step.UntilNextFrame(() => m_finishAnimePlayed || m_animatorWipe.IsFinish(UIAnimation.In));
        }
        m_secondGoal = null;
        DeleteDungeon(stage);
        stage.Delete();
        await Step.nextFrame;
    }

    private void DeleteDungeon(StageData stage)
    {
        // They stand beside their chips, not below them.
        foreach (var breakable in stage.mapData.createdMapChips.SelectMany(static chip => chip.breakableObjectList?.createdObjects ?? []))
            if (breakable.IsAlive())
                Destroy(breakable);
        foreach (var piece in Scenes.FindAllWithTag("MapChip"))
            Destroy(piece);
        if (m_screenEffect.IsAlive())
            Destroy(m_screenEffect);
        m_screenEffect = null;
    }

    private static async Flow Terminate()
    {
        scenes.RequestFadeOut(FadeType.Alpha, AlphaFade.OUT_START_BLACK, AlphaFade.OUT_END_BLACK, FADE_SECONDS);
        await Step.nextFrame;
        await Step.UntilNextFrame(static () => FadeManager.instance.IsFinished(FadeType.Alpha, withTips: false));
        scenes.Next(ScenePath.DEMO_DEMOENDING);
    }

    /// <summary>The credits are over.</summary>
    public void PlayFinishAnime()
    {
        if (m_finishAnimePlayed)
            return;
        m_finishAnimePlayed = true;
        m_animatorWipe.sceneObject.SetActive(false);
    }

    // ---- Walking

    private void SetupCharacter(StageData stageData, SequenceData sequence)
    {
        var origin = GetMoveTarget(stageData, sequence.startMapChipIndex);
        foreach (var chara in m_charaParams)
            chara.navMeshAgent.Warp(m_formationData.CalculateFormationPosition(origin, chara.slot));
        WalkTo(GetMoveTarget(stageData, sequence.endMapChipIndex));
        m_secondGoal = GetMoveTarget(stageData, sequence.endMapChipIndex2);
    }

    private void WalkTo(Transform goal)
    {
        foreach (var chara in m_charaParams)
        {
            chara.finishPosition = m_formationData.CalculateFormationPosition(goal, chara.slot);
            chara.navMeshAgent.SetDestination(chara.finishPosition);
        }
    }

    private static Transform GetMoveTarget(StageData stageData, int mapChipIndex) => stageData.mapData.createdMapChips[mapChipIndex]
        .GetSpawnPoint(Battle.EnemySpawnObject.SpawnMode.Default, EnemySpawnPoint.Type.Primary).transform;

    private void UpdateChara()
    {
        if (m_secondGoal == null || m_charaParams is not [var first, ..])
            return;
        foreach (var chara in m_charaParams)
            chara.animationComponent.ChangeMove(chara.navMeshAgent.velocity.LengthSquared());
        if (Vector3.DistanceSquared(first.navMeshAgent.transform.position, first.finishPosition) < ARRIVAL_DISTANCE)
            WalkTo(m_secondGoal);
        m_followTimer += Time.delta;
        if (m_followTimer < FOLLOW_SECONDS)
            return;
        m_followTimer = 0;
        // The others keep their places beside the first: on ways of their own they would pass a hill on the other side.
        foreach (var chara in m_charaParams.Skip(1))
        {
            var place = first.navMeshAgent.transform.position + chara.finishPosition - first.finishPosition;
            chara.navMeshAgent.speed = m_CharaMoveSpeed * (Vector3.Distance(chara.navMeshAgent.transform.position, place) > BEHIND ? HURRY : 1);
            chara.navMeshAgent.SetDestination(place);
        }
    }

    private void UpdateCameraPosition()
    {
        if (m_charaParams.Count > 0)
            m_cameraRoot.transform.position = m_charaParams.Aggregate(Vector3.Zero, static (sum, chara) => sum + chara.navMeshAgent.transform.position) / m_charaParams.Count;
    }
}
