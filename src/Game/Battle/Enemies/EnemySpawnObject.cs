namespace Kelvo.Battle;

using static AI.EnemyAIConstants;

/// <summary>
/// A group of enemies of one kind that appears at one place of the field. All of them are made before the battle begins; the waves
/// say when they enter. The mode decides when the next group of the wave may follow.
/// </summary>
public sealed class EnemySpawnObject : Component
{
    private const int FriendsMax = 8;

    private const float RAY_HEIGHT = 100;
    private const float RAY_LENGTH = 1000;
    private const float HALF = 0.5f;

    private static readonly TimeSpan s_lookInterval = TimeSpan.FromMilliseconds(99.6);

    private readonly List<IEnemy> m_enemys = [];
    private readonly List<EnemySpawnObject> m_friends = new(FriendsMax);
    private readonly List<EnemyBossEncountEye> m_bossEncountEyes = [];
    private readonly Subject<Unit> m_onAllDead = new();
    private readonly Subject<SceneObject> m_onDeadBoss = new();
    private readonly Subject<EnemyBossEncountEye.Notify> m_onEncountBossToPlayer = new();
    private readonly Subject<EnemySpawnObject> m_onNextTransition = new();

    private InitializeDescription m_initDesc;
    private SetupDescription m_setupDesc;
    private CharacterSettingParameter m_characterSettingParameter;
    private State m_state;

    /// <summary>Still to appear: the last ones of the list.</summary>
    private int m_enemyCount;

    private float m_timeCount;
    private float m_intervalCount;

    /// <summary>Squared.</summary>
    private float m_leaveDistance;

    private bool m_isReadyNextTransition;

    /// <summary>How a group enters, and which of a chip's places it enters at.</summary>
    public enum SpawnMode
    {
        Default,

        /// <summary>Stands still until somebody hits it; then the others come.</summary>
        Surround,

        /// <summary>The next group comes when this one is defeated.</summary>
        Rush,

        /// <summary>Calls for the next group when it is hurt.</summary>
        Call,
        Max,
    }

    private enum State { Wait, Spawning }

    /// <summary>It is in play.</summary>
    public bool isActive { get; set; }

    /// <summary>On the field and not defeated yet.</summary>
    public int spawnEnemyCount { get; private set; }

    /// <summary>Defeated so far, without those that have escaped.</summary>
    public int deadCount { get; internal set; }

    /// <summary>A boss belongs to its wave.</summary>
    public bool isMinions { get; private set; }

    public int enemyMax => m_initDesc.maxNum;
    public bool isSpawnFinished => m_enemyCount == 0;

    /// <summary>All its enemies have appeared and fallen, though the last may still be on its way to the ground.</summary>
    public bool isBeaten => isSpawnFinished && m_enemys.TrueForAll(static enemy => !BodyOf(enemy).isAlive);

    public Parameter parameter => m_initDesc.parameter;
    public MonsterNo monsterNo => parameter.monsterNo;

    /// <summary>Without those that are gone.</summary>
    public IReadOnlyList<IEnemy> enemys => m_enemys;

    /// <summary>It opens a wave.</summary>
    public bool isPrimary => m_initDesc.isPrimary;

    /// <summary>Another group of the wave comes after it.</summary>
    public bool isNextTransition => m_initDesc.isNextTransition;

    /// <summary>The other groups of its wave.</summary>
    public IReadOnlyList<EnemySpawnObject> friends => m_friends;

    public float encountRadius => m_initDesc.encountRadius;
    public SpawnMode spawnMode => m_initDesc.spawnMode;
    public float radius => m_initDesc.radius;
    public bool isBoss => m_initDesc.type == EnemyKind.Boss;

    /// <summary>All its enemies have appeared and are gone.</summary>
    public Observable<Unit> onAllDead => m_onAllDead;

    public Observable<SceneObject> onDeadBoss => m_onDeadBoss;
    public Observable<EnemyBossEncountEye.Notify> onEncountBossToPlayer => m_onEncountBossToPlayer;

    /// <summary>The next group may come.</summary>
    public Observable<EnemySpawnObject> onNextTransition => m_onNextTransition;

    public void Initialize(InitializeDescription desc)
    {
        m_initDesc = desc;
        m_characterSettingParameter = CreateCharacterSettingParameter(desc.characterSettingParameterPercent);
        m_leaveDistance = MathF.Pow(desc.leaveDistanceRatio * desc.radius, 2);
        m_isReadyNextTransition = desc.spawnMode == SpawnMode.Default;
        Clear();
    }

    public void AddFriend(EnemySpawnObject group)
    {
        if (m_friends.Count == FriendsMax)
            return;
        m_friends.Add(group);
        isMinions |= group.isBoss;
    }

    /// <summary>Makes the enemies, hidden. Draws from the engine's generator.</summary>
    public void Setup(SetupDescription desc)
    {
        m_setupDesc = desc;
        for (var i = 0; i < m_initDesc.maxNum; i++)
            CreateEnemy();
        Observable.Interval(s_lookInterval).Subscribe(_ =>
        {
            if (isActive)
                UpdateEnemyStatus();
        }).AddTo(this);
    }

    /// <summary>Has all its enemies appear again from the first.</summary>
    public void Clear()
    {
        m_timeCount = m_initDesc.spawnTime;
        m_enemyCount = m_initDesc.maxNum;
        spawnEnemyCount = 0;
    }

    /// <summary>Its enemies were gone before the battle was broken off.</summary>
    public void ClearEnemy()
    {
        deadCount = enemyMax;
        m_enemys.Clear();
        m_enemyCount = 0;
    }

    public void ActivateEnemys(bool isUnLock) => SwitchEnemys(isOn: true, isLock: !isUnLock);
    public void DeactivateEnemys(bool isLock) => SwitchEnemys(isOn: false, isLock);

    public void SetIgnoreDamage(bool isIgnore)
    {
        foreach (var enemy in m_enemys)
            BodyOf(enemy).isIgnoreDamage = isIgnore;
    }

    internal void SetUnmet(bool isUnmet)
    {
        foreach (var enemy in m_enemys)
            BodyOf(enemy).isUnmet = isUnmet;
    }

    public void SetIgnoreTargetting(bool isIgnore)
    {
        foreach (var enemy in m_enemys)
            BodyOf(enemy).isIgnoreTargetting = isIgnore;
    }

    public void SetMultiBoss(bool isMulti) => m_bossEncountEyes.ForEach(eye => eye.SetMultiBoss(isMulti));
    public void SetWaveFirst(bool isFirst) => m_bossEncountEyes.ForEach(eye => eye.SetWaveFirst(isFirst));

    /// <summary>The next group of the wave may enter.</summary>
    public bool IsReadyNextTransition() => isNextTransition && m_isReadyNextTransition;

    /// <summary>What kind of creature it is made of, and how many of them were defeated.</summary>
    public void GetDeadGlimTypeCount(out Element type1, out Element type2, out int count) =>
        (type1, type2, count) = (parameter.type1, parameter.type2, deadCount);

    protected override void OnUpdate()
    {
        if (!isActive || m_enemyCount == 0)
            return;
        if (m_state == State.Wait)
        {
            if ((m_timeCount += Time.delta) < m_initDesc.spawnTime)
                return;
            (m_state, m_timeCount) = (State.Spawning, 0);
        }
        else if ((m_intervalCount += Time.delta) >= m_initDesc.spawnInterval)
        {
            m_intervalCount = 0;
            SpawnNext();
        }
    }

    /// <summary>Has one enemy appear. Where there is no ground, it tries again after the next interval.</summary>
    private void SpawnNext()
    {
        var point = transform.position;
        if (!m_initDesc.isFixPosition)
        {
            var offset = m_initDesc.radius * Rng.insideUnitCircle;
            point += new Vector3(offset.X, 0, offset.Y);
        }
        if (Navigation.TrySample(point, float.MaxValue, out var free))
            point = free;
        if (!Physics.Raycast(point + RAY_HEIGHT * Vector3.UnitY, -Vector3.UnitY, RAY_LENGTH, 1 << LayerIndex.Terrain, out var ground))
            return;
        var enemy = m_enemys[^m_enemyCount];
        EventID.Play_SE_BATTLE_SPAWN.Post(enemy.gameObject);
        enemy.gameObject.SetActive(true);
        enemy.gameObject.transform.position = ground.point;
        enemy.Spawn();
        spawnEnemyCount++;
        if (--m_enemyCount == 0)
            m_state = State.Wait;
    }

    private void CreateEnemy()
    {
        var desc = new EnemyDescription
        {
            common = m_setupDesc.common,
            parameter = new(parameter),
            characterSettingParameter = m_characterSettingParameter,
            AIFactory = m_setupDesc.AIFactory,
            AIType = m_initDesc.AIType,
            dropType = m_initDesc.dropType,
            isFixDrop = m_initDesc.isFixDrop,
            fixDropGroup = m_initDesc.fixDropGroup,
            fixDropItem = m_initDesc.fixDropItem,
        };
        if (desc.parameter.seikaku == Seikaku.Random)
            desc.parameter.seikaku = (Seikaku)Rng.Range(0, (int)Seikaku.Max);

        var enemy = EnemyFactory.Create(m_initDesc.type, desc, Vector3.Zero, Rotations.About(Vector3.UnitY, Rng.Range(0f, 360f)));
        var enemyObject = enemy.gameObject;
        enemyObject.transform.localScale = new(m_initDesc.monsterSize + parameter.GetPotential().passivePotentialParameter.modelScalePercent);
        enemyObject.SetActive(false);
        enemy.Initialize(desc);
        enemy.OnDead.Subscribe(_ => OnDeadEnemy(enemy)).AddTo((Component)enemy);
        enemy.OnDamage.Subscribe(_ => OnDamageEnemy(enemy)).AddTo((Component)enemy);
        m_enemys.Add(enemy);
        m_setupDesc.battleProgressTarget.Add(enemyObject, isSendEvent: false);

        if (isBoss)
        {
            var eye = new SceneObject("BossEncountEye").Add<EnemyBossEncountEye>();
            eye.Initialize(enemyObject, encountRadius, spawnMode, isNextTransition, m_onEncountBossToPlayer.AsObserver());
            m_bossEncountEyes.Add(eye);
        }
        if (spawnMode == SpawnMode.Surround)
            BodyOf(enemy).entry.userData[UserDataKey_IsMove] = False;
    }

    private void OnDeadEnemy(IEnemy enemy)
    {
        if (!m_enemys.Remove(enemy))
            return;
        if (enemy is not EnemyRunaway { isRunawaySuccess: true })
            deadCount++;
        spawnEnemyCount--;
        m_setupDesc.battleProgressTarget.Remove(enemy.gameObject, isSendEvent: false);
        if (spawnEnemyCount < 1 && isSpawnFinished)
        {
            NotifyAllDead();
            m_onAllDead.OnNext(Unit.Default);
            if (spawnMode == SpawnMode.Rush && isNextTransition)
            {
                SetEnableNextTransition(true);
                m_onNextTransition.OnNext(this);
            }
        }
        if (enemy.isBoss)
            m_onDeadBoss.OnNext(enemy.gameObject);
        else
            Destroy(enemy.gameObject);
    }

    private void OnDamageEnemy(IEnemy enemy)
    {
        NotifyTarget();
        if (spawnMode == SpawnMode.Surround || spawnMode == SpawnMode.Call && !BodyOf(enemy).parameter.IsOrMoreHP(HALF))
            NotifyEnableNextTransition(true);
    }

    /// <summary>The whole wave goes for the team: each of its enemies for the member that is nearest to it.</summary>
    private void NotifyTarget()
    {
        AlarmEnemys();
        foreach (var friend in m_friends)
            friend.AlarmEnemys();
    }

    private void AlarmEnemys()
    {
        foreach (var enemy in m_enemys)
            if (!enemy.isTargetting && FindNearestMember(enemy.gameObject.transform.position) is { } member)
                BodyOf(enemy).ReserveTarget(new() { target = member, priority = (int)TargetingPriority.Force, life = -1 });
    }

    private static SceneObject? FindNearestMember(Vector3 position)
    {
        SceneObject? nearest = null;
        var distance = float.MaxValue;
        foreach (var data in Blackboard.instance.objectDataCollection)
            if (data.IsAlive() && data.gameObject is { tag: "Self", isActiveInHierarchy: true } member &&
                Vector3.DistanceSquared(position, member.transform.position) is var found && found < distance)
                (nearest, distance) = (member, found);
        return nearest;
    }

    /// <summary>Those who are not busy hear that this group is gone.</summary>
    private void NotifyAllDead()
    {
        foreach (var friend in m_friends)
            foreach (var enemy in friend.m_enemys)
                if (!enemy.isTargetting)
                    BodyOf(enemy).entry.userData[UserDataKey_IsFriendAlive] = False;
    }

    /// <summary>Whether that has changed anything.</summary>
    private bool SetEnableNextTransition(bool isEnable)
    {
        if (m_isReadyNextTransition == isEnable)
            return false;
        m_isReadyNextTransition = isEnable;
        if (isEnable && spawnMode == SpawnMode.Surround)
            foreach (var enemy in m_enemys)
                BodyOf(enemy).entry.userData[UserDataKey_IsMove] = True;
        return true;
    }

    /// <summary>For the whole wave. It is told once, whichever of its groups had to wait for that.</summary>
    private void NotifyEnableNextTransition(bool isEnable)
    {
        var hasChanged = SetEnableNextTransition(isEnable);
        foreach (var friend in m_friends)
            hasChanged |= friend.SetEnableNextTransition(isEnable);
        if (hasChanged)
            m_onNextTransition.OnNext(this);
    }

    /// <summary>Sends those back who have strayed.</summary>
    private void UpdateEnemyStatus()
    {
        foreach (var enemy in m_enemys)
        {
            if (!enemy.gameObject.isActiveInHierarchy || Vector3.DistanceSquared(transform.position, enemy.gameObject.transform.position) <= m_leaveDistance)
                continue;
            var userData = BodyOf(enemy).entry.userData;
            if (userData[UserDataKey_IsLeave] >= True)
                continue;
            userData[UserDataKey_IsLeave] = True;
            userData[UserDataKey_LeaveDistance] = m_leaveDistance;
            userData[UserDataKey_SpawnPointX] = transform.position.X;
            userData[UserDataKey_SpawnPointZ] = transform.position.Z;
        }
    }

    private void SwitchEnemys(bool isOn, bool isLock)
    {
        foreach (var enemy in m_enemys)
        {
            var body = BodyOf(enemy);
            body.isActive = isOn;
            if (body.navMeshAgent.hasPath)
                body.navMeshAgent.isStopped = !isOn;
            enemy.isLockSpawnActive = isLock;
        }
    }

    private static CharacterComponent BodyOf(IEnemy enemy) => enemy.gameObject.Get<CharacterComponent>();

    /// <summary>The settings of all enemies, changed for this kind.</summary>
    private static CharacterSettingParameter CreateCharacterSettingParameter(EnemyData.CharacterSettingParameterPercent percent)
    {
        var own = new Asset<CharacterSettingParameter>("datas_charactersetting/EnemySettingParameter").Load().Copy();
        own.regeneration.ApplyPercent(percent.regeneration.intervalSecond, percent.regeneration.hpPercent);
        own.eye.ApplyPercent(percent.eye.radius);
        own.navMeshAgent.ApplyPercent(percent.navMeshAgent.speed, percent.navMeshAgent.acceleration, percent.navMeshAgent.angularSpeed);
        return own;
    }

    /// <summary>What the stage says about the group.</summary>
    public sealed class InitializeDescription
    {
        public int maxNum = 1;

        /// <summary>Seconds.</summary>
        public float spawnTime;
        public float spawnInterval;

        public EnemyKind type;
        public bool isFixPosition;
        public bool isNextTransition;
        public float monsterSize = 1;
        public float radius = 1;
        public required Parameter parameter;
        public required EnemyData.CharacterSettingParameterPercent characterSettingParameterPercent;
        public Temper AIType;
        public Loot dropType;
        public bool isFixDrop;
        public Group fixDropGroup;
        public Ingredient fixDropItem;
        public float encountRadius;
        public float leaveDistanceRatio;
        public SpawnMode spawnMode;
        public bool isPrimary;
    }

    /// <summary>What the battle adds.</summary>
    public sealed class SetupDescription
    {
        public required CharacterComponent.CommonDescription common;
        public required EnemyAIFactory AIFactory;
        public required BattleProgressTarget battleProgressTarget;
    }
}
