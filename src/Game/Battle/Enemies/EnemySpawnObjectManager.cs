namespace Kelvo.Battle;

/// <summary>
/// Turns the groups of enemies of a stage, its children in their order, into waves and brings them into play. A primary group opens
/// a wave and comes when all before it are defeated; the others of the wave come when the group before them lets them in.
/// </summary>
public sealed class EnemySpawnObjectManager : Component
{
    private readonly EnemyAIFactory m_AIFactory = new();

    /// <summary>In play.</summary>
    private readonly List<EnemySpawnObject> m_checkList = [];

    private readonly List<EnemyBossEncountEye> m_encountEyes = [];

    /// <summary>The first group of each wave.</summary>
    private readonly List<int> m_waveListIndex = [];

    private readonly Subject<SceneObject> m_onActiveSpawnObject = new();
    private readonly Subject<SceneObject> m_onDeactiveSpawnObject = new();
    private readonly Subject<SceneObject> m_onDeadBossAll = new();
    private readonly Subject<EnemyBossEncountEye.Notify> m_onEncountBossToPlayerFirst = new();
    private readonly Subject<EnemyBossEncountEye.Notify> m_onEncount = new();
    private readonly Subject<Unit> m_onDeadWave = new();
    private readonly Subject<NextTransitionNotify> m_onNextTransition = new();

    private List<EnemySpawnObject> m_list = [];
    private SceneObject m_transitionCameraTarget;

    /// <summary>The group that came into play last.</summary>
    private int m_currentIndex;

    private int m_encountIndex;
    private int m_bossCount;

    /// <summary>Groups of the current wave that are defeated.</summary>
    private int m_deadCount;

    private bool m_isInitialized;

    /// <summary>Which enemies are asked for.</summary>
    public enum SearchOption { All, IgnoreBoss, OnlyBoss }

    public bool isActive { get; private set; }
    public IReadOnlyList<EnemySpawnObject> enemySpawnObjects => m_list;
    public int waveNum => m_waveListIndex.Count;

    /// <summary>The number of enemies of each wave.</summary>
    public int[] waveEnemyNums { get; private set; } = [];

    public bool isSpawnFinish => m_currentIndex >= m_list.Count;

    /// <summary>Nobody is left to fight.</summary>
    public bool isFinish => isSpawnFinish && m_checkList.Count == 0;

    /// <summary>The same, though the last may still be on its way to the ground.</summary>
    public bool isBeaten => m_currentIndex >= m_list.Count - 1 && m_checkList.TrueForAll(static group => group.isBeaten);

    // A group has come into play, or is out of it.
    public Observable<SceneObject> OnActiveSpawnObject => m_onActiveSpawnObject;
    public Observable<SceneObject> OnDeactiveSpawnObject => m_onDeactiveSpawnObject;

    /// <summary>The last boss of the stage is defeated.</summary>
    public Observable<SceneObject> OnDeadBossAll => m_onDeadBossAll;

    /// <summary>Once in a battle: the team has met a boss.</summary>
    public Observable<EnemyBossEncountEye.Notify> onEncountBossToPlayerFirst => m_onEncountBossToPlayerFirst;

    /// <summary>The team has reached the place where the next wave begins; again and again until its sensor is off.</summary>
    public Observable<EnemyBossEncountEye.Notify> onEncount => m_onEncount;

    /// <summary>All groups of a wave are defeated.</summary>
    public Observable<Unit> onDeadWave => m_onDeadWave;

    /// <summary>More enemies join in, somewhere else.</summary>
    public Observable<NextTransitionNotify> onNextTransition => m_onNextTransition;

    /// <summary>Makes all enemies, one group a frame. The same seeds make the same enemies.</summary>
    public async Flow Initialize(Description desc)
    {
        var common = desc.common;
        var stored = common.save.battleData.battleBreakData;
        stored.SetInitSeed((int)BattleManager.SeedIndex.Enemy_000);
        m_AIFactory.Initialize(desc.skillDependDataSet, common.glimbleConditionDataSet, common.glimbleConditionTypeDataSet, common.input.damageFluctuationData);
        stored.ResetInitSeed();
        m_transitionCameraTarget = new("NextTransitionCameraTarget");
        m_list = [.. transform.children.Select(static child => child.sceneObject.Get<EnemySpawnObject>())];
        await Step.nextFrame;

        // Others draw in these frames, too, so the enemies have a generator of their own.
        stored.SetInitSeed((int)BattleManager.SeedIndex.Enemy_001);
        var own = Rng.state;
        stored.ResetInitSeed();
        var setup = new EnemySpawnObject.SetupDescription
        {
            common = common,
            AIFactory = m_AIFactory,
            battleProgressTarget = desc.battleProgressTarget,
        };
        for (var index = 0; index < m_list.Count; index++)
        {
            var others = Rng.state;
            Rng.state = own;
            m_list[index].Setup(setup);
            own = Rng.state;
            Rng.state = others;
            if (m_list[index].isPrimary)
                m_waveListIndex.Add(index);
            Connect(m_list[index]);
            await Step.nextFrame;
        }

        ConnectBosses();
        CreateEncounterEyes();
        CountWaveEnemys();
        AddCheckList(m_list[0]);
        SetIgnoreFlagForLastWave(true);
        SetupDropSeed(stored);
        m_isInitialized = true;
    }

    public void Activate(bool isUnLock)
    {
        isActive = true;
        if (!isSpawnFinish)
            Activate(m_list[m_currentIndex], isUnLock);
    }

    /// <summary>All groups that have come into play so far.</summary>
    public void ActivateAll(bool isUnLock)
    {
        foreach (var group in GetPlayed())
            Activate(group, isUnLock);
    }

    /// <param name="isLock">Who lands meanwhile stays idle, too.</param>
    public void Deactivate(bool isLock)
    {
        isActive = false;
        if (!isSpawnFinish)
            Deactivate(m_list[m_currentIndex], isLock);
    }

    /// <summary>All groups that have come into play so far.</summary>
    public void DeactivateAll(bool isLock)
    {
        foreach (var group in GetPlayed())
            Deactivate(group, isLock);
    }

    /// <summary>Nobody acts any more, and nobody who was to come still comes.</summary>
    public void DeactivateAllForGameFinish()
    {
        isActive = false;
        foreach (var group in m_list)
            Deactivate(group, isLock: true);
    }

    /// <summary>Leaves out the waves that were won before the battle was broken off.</summary>
    public void SetupByWaveIndex(int waveIndex)
    {
        var count = waveIndex < waveNum ? m_waveListIndex[waveIndex] : m_list.Count;
        foreach (var group in m_list.Take(count))
        {
            group.Clear();
            group.ClearEnemy();
            group.isActive = false;
            RemoveCheckList(group);
        }
        m_currentIndex = count;
        if (isSpawnFinish)
            isActive = false;
        else
            AddCheckList(m_list[count]);
        m_encountIndex = m_list.Take(count).Count(HasEncounterEye);
        for (var i = 0; i < m_encountEyes.Count; i++)
            m_encountEyes[i].sceneObject.SetActive(i == m_encountIndex);
    }

    /// <summary>Where the wave before the given one begins; the first and the last one stand for all beyond them.</summary>
    public Vector3 GetPositionByWaveIndex(int waveIndex) =>
        m_list[m_waveListIndex[Math.Clamp(waveIndex - 1, 0, waveNum - 1)]].transform.position;

    /// <summary>
    /// Nobody can hurt the boss of the last wave, and what comes with it, before the team has met it. A last wave without a boss is
    /// like any other: nobody would ever set it free.
    /// </summary>
    public void SetIgnoreFlagForLastWave(bool isIgnore)
    {
        var start = m_waveListIndex[^1];
        var boss = m_list.FindIndex(start, static group => group.isBoss);
        if (boss < 0)
            return;
        if (m_list[start].spawnMode != EnemySpawnObject.SpawnMode.Default)
            start = boss;
        foreach (var group in m_list.Skip(start))
        {
            group.SetIgnoreDamage(isIgnore);
            group.SetIgnoreTargetting(isIgnore);
            group.SetUnmet(isIgnore);
        }
    }

    /// <summary>The enemies of the groups in play, also those that have not appeared yet.</summary>
    public List<SceneObject> GetAliveEnemys(SearchOption option) =>
    [
        .. m_checkList.SelectMany(static group => group.enemys)
            .Where(enemy => option == SearchOption.All || enemy.isBoss == (option == SearchOption.OnlyBoss))
            .Select(static enemy => enemy.gameObject),
    ];

    /// <summary>How many enemies of each element were defeated.</summary>
    public Dictionary<Element, int> CalculateDeadEnemyGlimTypeCount()
    {
        var counts = new Dictionary<Element, int>();
        foreach (var group in m_list)
        {
            group.GetDeadGlimTypeCount(out var type1, out var type2, out var count);
            counts[type1] = counts.GetValueOrDefault(type1) + count;
            if (type2 != type1)
                counts[type2] = counts.GetValueOrDefault(type2) + count;
        }
        return counts;
    }

    public void FinishCurrentEncountEye() => SetActiveForEncountEye(false);

    /// <summary>The one before may still be on: enemies can fall before the team has come to their place.</summary>
    public void ActivateNextEncountEye()
    {
        FinishCurrentEncountEye();
        m_encountIndex++;
        SetActiveForEncountEye(true);
    }

    protected override void OnUpdate()
    {
        if (!m_isInitialized || !isActive)
            return;
        for (var i = m_checkList.Count - 1; i >= 0; i--)
            if (m_checkList[i] is { spawnEnemyCount: <= 0, isSpawnFinished: true } group)
                RemoveCheckList(group);
        if (isSpawnFinish || m_checkList.Count > 0 && !m_list[m_currentIndex].IsReadyNextTransition())
            return;
        m_currentIndex++;
        if (isSpawnFinish)
        {
            isActive = false;
            return;
        }
        var next = m_list[m_currentIndex];
        next.isActive = true;
        next.Clear();
        AddCheckList(next);
    }

    private void Connect(EnemySpawnObject group)
    {
        group.onAllDead.Subscribe(_ =>
        {
            if (++m_deadCount < group.friends.Count + 1)
                return;
            m_deadCount = 0;
            m_onDeadWave.OnNext(Unit.Default);
        }).AddTo(this);
        group.onDeadBoss.Subscribe(OnDeadBoss).AddTo(group);
        group.onNextTransition.Subscribe(NotifyNextTransition).AddTo(group);
    }

    private void ConnectBosses()
    {
        var bosses = m_list.FindAll(static group => group.isBoss);
        m_bossCount = bosses.Sum(static group => group.enemyMax);
        foreach (var group in bosses)
        {
            group.SetMultiBoss(m_bossCount > 1);
            group.SetWaveFirst(group.isPrimary);
        }
        Observable.Merge(bosses.Select(static group => group.onEncountBossToPlayer.Where(_ => group.isActive && group.isSpawnFinished)))
            .Take(1).Subscribe(m_onEncountBossToPlayerFirst.OnNext).AddTo(this);
    }

    private void CreateEncounterEyes()
    {
        foreach (var group in m_list.Where(HasEncounterEye))
        {
            var eyeObject = new SceneObject("EncountEye");
            eyeObject.transform.position = group.transform.position;
            var eye = eyeObject.Add<EnemyBossEncountEye>();
            eye.Initialize(group.sceneObject, group.encountRadius, group.spawnMode, group.isNextTransition, m_onEncount.AsObserver());
            eyeObject.SetActive(m_encountEyes.Count == 0);
            m_encountEyes.Add(eye);
        }
    }

    private static bool HasEncounterEye(EnemySpawnObject group) => group is { isPrimary: true, isBoss: false };

    private void CountWaveEnemys()
    {
        waveEnemyNums = new int[waveNum];
        for (var wave = 0; wave < waveNum; wave++)
        {
            var end = wave + 1 < waveNum ? m_waveListIndex[wave + 1] : m_list.Count;
            for (var i = m_waveListIndex[wave]; i < end; i++)
                waveEnemyNums[wave] += m_list[i].enemys.Count;
        }
    }

    private void SetupDropSeed(BattleBreakData stored)
    {
        foreach (var group in m_list)
            foreach (var enemy in group.enemys)
            {
                enemy.dropSeedForEnemy = stored.dropSeed;
                enemy.dropSeedForDropManager = stored.dropSeed;
            }
    }

    /// <summary>The last boss stands until the battle shows its defeat; the others fall at once.</summary>
    private void OnDeadBoss(SceneObject boss)
    {
        if (--m_bossCount < 1)
        {
            m_onDeadBossAll.OnNext(boss);
            return;
        }
        var body = boss.Get<CharacterComponent>();
        body.SetIgnoreDeadMotion(false);
        body.ApplyDeathForParameter(isCallDeadReserveOnNext: false, isCallConditionChangeOnNext: false, isOutHpGauge: true);
        boss.Get<EnemyBoss>().StartDropCoroutine(isForceDropStone: false, isLastDrop: false);
    }

    /// <summary>Where the camera should look for those who join in. A boss has a show of its own.</summary>
    private void NotifyNextTransition(EnemySpawnObject group)
    {
        IReadOnlyList<EnemySpawnObject> joining = group.spawnMode == EnemySpawnObject.SpawnMode.Rush
            ? m_currentIndex + 1 < m_list.Count ? [m_list[m_currentIndex + 1]] : [] : group.friends;
        if (joining.Count == 0 || joining.Any(static friend => friend.isBoss))
            return;
        m_transitionCameraTarget.transform.position =
            joining.Aggregate(Vector3.Zero, static (sum, friend) => sum + friend.transform.position) / joining.Count;
        m_onNextTransition.OnNext(new(m_transitionCameraTarget, group, joining[0]));
    }

    private void AddCheckList(EnemySpawnObject group)
    {
        if (m_checkList.Contains(group))
            return;
        m_checkList.Add(group);
        m_onActiveSpawnObject.OnNext(group.sceneObject);
    }

    private void RemoveCheckList(EnemySpawnObject group)
    {
        if (m_checkList.Remove(group))
            m_onDeactiveSpawnObject.OnNext(group.sceneObject);
    }

    private IEnumerable<EnemySpawnObject> GetPlayed() => m_list.Take(m_currentIndex + 1);

    private static void Activate(EnemySpawnObject group, bool isUnLock)
    {
        group.ActivateEnemys(isUnLock);
        if (!group.isSpawnFinished)
            group.isActive = true;
    }

    private static void Deactivate(EnemySpawnObject group, bool isLock)
    {
        group.isActive = false;
        group.DeactivateEnemys(isLock);
    }

    private void SetActiveForEncountEye(bool isEnable)
    {
        if (m_encountIndex < m_encountEyes.Count)
            m_encountEyes[m_encountIndex].sceneObject.SetActive(isEnable);
    }

    public sealed class Description
    {
        public required CharacterComponent.CommonDescription common;
        public required SkillDependDataSet skillDependDataSet;
        public required BattleProgressTarget battleProgressTarget;
    }

    /// <param name="cameraTarget">Stands where the camera should look.</param>
    /// <param name="current">The group that has let the others in.</param>
    /// <param name="next">The first of them.</param>
    public sealed record NextTransitionNotify(SceneObject cameraTarget, EnemySpawnObject current, EnemySpawnObject next);
}
