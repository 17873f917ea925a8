namespace Kelvo.Battle.Formation;

/// <summary>
/// The player's team on the field. Its object walks to the nearest enemy, and the members keep their places around it. As soon as
/// one of them fights it stays among those who fight.
/// </summary>
public sealed class FormationManager : Component
{
    private const float MoveRepathSecond = 5;
    private const int MoveRepathLimit = 10;

    /// <summary>Who comes so much nearer until then is on the way, however long that is. Even a slowed team does.</summary>
    private const float MOVE_REPATH_PROGRESS = 5;

    private const EasingType VIEW_EASING = EasingType.easeInOutQuint;

    private readonly List<FormationMember> m_members = new(FormationDefine.MAX_MEMBER);
    private (float speed, float angularSpeed, float acceleration) m_defaultNavMeshSetting;
    private BattleCamera m_camera;
    private FormationMember? m_lastDeadMember;
    private State m_state;
    private CameraState m_cameraState;
    private BattleProgressTarget m_progressTarget;

    /// <summary>Whom the team heads for. Before the first enemies have appeared it is only a place.</summary>
    private SceneObject? m_moveTarget;

    /// <summary>Since the team last asked for its way.</summary>
    private float m_moveRepathSecondCount;

    /// <summary>How long the way was then.</summary>
    private float m_moveRepathDistance;

    /// <summary>How often it had come no nearer by then in this wave.</summary>
    private int m_repathCount;

    private bool m_isDeactiveEternal;

    private enum State { Move, Attack }
    private enum CameraState { Move, Far, Near }

    public bool isActive { get; private set; }
    public bool isInitialized { get; private set; }
    public NavigationAgent navMeshAgent { get; private set; }

    /// <summary>In the order of the saved team, without its empty places.</summary>
    public IReadOnlyList<FormationMember> members => m_members;

    /// <summary>Each revival in a battle gives less life back.</summary>
    public int revivalCount { get; internal set; }

    public RevivalData revivalData { get; private set; }
    public TeamFormation formationData { get; private set; }
    public FormationCameraData cameraData { get; private set; }

    /// <summary>Stands in the middle of the team.</summary>
    public SceneObject cameraTarget { get; private set; }

    /// <summary>Makes the members. The same seeds make the same ones.</summary>
    public async Flow Initialize(Description desc)
    {
        isInitialized = false;
        revivalCount = 0;
        revivalData = desc.revivalData;
        cameraData = desc.cameraData;
        m_progressTarget = desc.battleProgressTarget;
        m_camera = EngineCamera.GetMain().Get<BattleCamera>();
        navMeshAgent = Get<NavigationAgent>();
        m_defaultNavMeshSetting = (navMeshAgent.speed, navMeshAgent.angularSpeed, navMeshAgent.acceleration);
        SetStartPosition(desc.startPosition);

        formationData = desc.formationDataSet.GetDataAndInitialize(desc.formationData.memberDatas, desc.characterStorage);
        var stored = desc.common.save.battleData.battleBreakData;
        stored.SetInitSeed((int)BattleManager.SeedIndex.Member_000);
        for (var slot = 0; slot < desc.formationData.memberDatas.Length; slot++)
            if (!desc.formationData.memberDatas[slot].isEmpty)
                m_members.Add(CreateMember(desc, slot, isDown: desc.isReturnInitialize && stored.members[m_members.Count].hp < 1));
        stored.ResetInitSeed();
        await Step.nextFrame;

        isActive = isInitialized = true;
        cameraTarget = new("FormationCameraTarget");
        PlaceCameraTarget(transform.position);
    }

    public bool SetStartPosition(Vector3 position) => navMeshAgent.SampleAndWarp(position);

    /// <summary>The battle begins: the members take their places, and the team sets out.</summary>
    public void Ready(Vector3 target)
    {
        var path = new NavigationPath();
        if (navMeshAgent.CalculatePath(target, path) && path.corners.Count > 0)
            LookAt(path.corners[0]);
        var positions = formationData.CalculateFormationPositions(transform);
        foreach (var member in m_members)
        {
            member.characterComponent.navMeshAgent.Warp(positions[member.formationIndex]);
            member.transform.rotation = transform.rotation;
            member.Ready();
        }
        SetOut(target);
    }

    public void Activate()
    {
        if (m_isDeactiveEternal)
            return;
        isActive = true;
        navMeshAgent.isStopped = false;
        SwitchMembers(isOn: true);
    }

    public void Deactivate()
    {
        isActive = false;
        navMeshAgent.isStopped = true;
        SwitchMembers(isOn: false);
    }

    /// <summary>For the rest of the battle.</summary>
    public void DeactivateEternal()
    {
        Deactivate();
        m_isDeactiveEternal = true;
    }

    public bool IsAliveMemberAll() => m_members.TrueForAll(static member => member.characterComponent.isAlive);

    /// <summary>Nobody stands, and nobody is just getting up.</summary>
    public bool IsDeadMemberAll()
    {
        foreach (var member in m_members)
            if (member.characterComponent.isAlive || member.characterComponent.entry.IsRevival())
                return false;
        return true;
    }

    /// <summary>Heads for the nearest enemy, if there is one.</summary>
    public void RequestMoveTarget()
    {
        if (GetMostNearMoveTarget(m_progressTarget.targets) is not { } target)
            return;
        m_moveTarget = target;
        SetOut(target.transform.position);
        LookAt(target.transform.position);
    }

    private void SetOut(Vector3 goal)
    {
        navMeshAgent.SetDestination(goal);
        (m_moveRepathSecondCount, m_moveRepathDistance) = (0, navMeshAgent.remainingDistance);
    }

    public SceneObject? GetMostNearMoveTarget(IReadOnlyList<SceneObject> targets)
    {
        SceneObject? nearest = null;
        var distance = float.MaxValue;
        for (var i = 0; i < targets.Count; i++)
            if (targets[i].isActiveInHierarchy && !WaitsForItsBoss(targets[i]) && Vector3.DistanceSquared(transform.position, targets[i].transform.position) is var found && found < distance)
                (nearest, distance) = (targets[i], found);
        return nearest;
    }

    /// <summary>It can't be fought before the team has met the boss, so the way leads to the boss.</summary>
    private static bool WaitsForItsBoss(SceneObject target) => target.Find<CharacterComponent>() is { isUnmet: true } && target.Find<IEnemy>() is { isBoss: false };

    public void ResetRepathCount() => m_repathCount = 0;

    /// <summary>What stones give back after a wave. Who is down stays down: stored with a little life, it would stand when the battle goes on.</summary>
    public void WaveRecover()
    {
        foreach (var member in m_members.Where(static member => member.characterComponent.isAlive))
            member.characterComponent.ApplyRecover(member.parameter.GetPotential().passivePotentialParameter.waveRecoverPercent, skillIndex: -1);
    }

    public void Terminate()
    {
        foreach (var member in m_members)
        {
            member.Terminate();
            member.sceneObject.SetActive(false);
        }
    }

    // ---- The camera

    public void ChangeCameraDefault()
    {
        if (!isActive)
            return;
        m_camera.ChangeDistance(cameraData.moveDistance, cameraData.moveChangeTime, VIEW_EASING);
        m_camera.ChangePositionOffset(cameraData.moveOffsetDistanceZ, cameraData.moveChangeTime, VIEW_EASING);
    }

    public void ChangeCameraBattle(float distance)
    {
        if (!isActive)
            return;
        m_camera.ChangeDistance(distance, cameraData.battleChangeTime, VIEW_EASING);
        m_camera.ChangePositionOffset(0, cameraData.battleChangeTime, VIEW_EASING);
    }

    /// <summary>Somebody else has moved the camera: a fight sets its distance anew.</summary>
    public void ForgetView() => m_cameraState = CameraState.Move;

    /// <summary>Back from a fight to the way.</summary>
    public void ChangeMoveState()
    {
        ChangeCameraDefault();
        (m_state, m_cameraState) = (State.Move, CameraState.Move);
    }

    public void ChangeCameraGameClear()
    {
        CheckMemberStatus(isActionOnly: false, out var center, out _);
        PlaceCameraTarget(center ?? transform.position);
        m_camera.ChangePositionOffset(0, cameraData.battleChangeTime, VIEW_EASING);
        m_camera.ChangeTarget(cameraTarget, cameraData.battleChangeTime, VIEW_EASING, isIgnoreOffset: true);
    }

    /// <summary>Looks at who fell last, unless that one is on its feet again: when time is up, the team stays in view.</summary>
    public void ChangeCameraGameOver()
    {
        m_camera.ChangeDistance(cameraData.moveDistance, cameraData.moveChangeTime, VIEW_EASING);
        m_camera.ChangePositionOffset(0, cameraData.battleChangeTime, VIEW_EASING);
        m_camera.ChangeTarget(m_lastDeadMember is { characterComponent.isAlive: false } fallen ? fallen.capsphere : null, cameraData.battleChangeTime, VIEW_EASING, isIgnoreOffset: true);
    }

    // ---- One frame

    protected override void OnUpdate()
    {
        if (!isInitialized || !isActive)
            return;
        UpdateSpeed();
        if (m_state == State.Move)
            UpdateMove();
        else
            UpdateAttack();
    }

    /// <summary>As fast as its members are on average.</summary>
    private void UpdateSpeed()
    {
        var (sum, count) = (0f, 0);
        foreach (var member in m_members)
            if (member.characterComponent.isAlive && member.parameter.calc.moveSpeed > 0)
                (sum, count) = (sum + member.parameter.calc.moveSpeed, count + 1);
        var average = count > 0 ? sum / count : 0;
        if (count == 0)
            navMeshAgent.velocity = Vector3.Zero;
        navMeshAgent.speed = average * m_defaultNavMeshSetting.speed;
        navMeshAgent.angularSpeed = average * m_defaultNavMeshSetting.angularSpeed;
        navMeshAgent.acceleration = average * m_defaultNavMeshSetting.acceleration;
    }

    private void UpdateMove()
    {
        CheckMemberStatus(isActionOnly: false, out var center, out _);
        if (IsAnyInAction())
            m_state = State.Attack;
        else if (m_repathCount >= MoveRepathLimit && navMeshAgent.IsFinishedRouteSearch())
            ForceWarp();
        else if (navMeshAgent.IsInvalidPath())
        {
            Log.Error($"Repath : pathStatus {navMeshAgent.pathStatus}");
            RequestMoveTarget();
            m_repathCount++;
        }
        else if (!navMeshAgent.IsFinishedRouteSearch() || m_moveTarget != null && !m_progressTarget.targets.Contains(m_moveTarget))
            RequestMoveTarget();
        else if (m_moveRepathSecondCount >= MoveRepathSecond)
        {
            var before = m_moveRepathDistance;
            m_moveRepathSecondCount = 0; // also while the next enemies are only just appearing
            RequestMoveTarget();
            if (m_moveRepathDistance > before - MOVE_REPATH_PROGRESS)
            {
                Log.Info("Repath : Time out");
                m_repathCount++;
            }
        }
        else
            m_moveRepathSecondCount += Time.delta;
        if (center is { } place)
            PlaceCameraTarget(place);
    }

    private void UpdateAttack()
    {
        if (m_members.Exists(static member => member.characterComponent.navMeshAgent.IsInvalidPath()))
        {
            foreach (var member in m_members)
                member.characterComponent.ClearTarget();
            (m_state, m_cameraState) = (State.Move, CameraState.Move);
            return;
        }
        if (!IsAnyInAction())
        {
            (m_state, m_cameraState) = (State.Move, CameraState.Move);
            return;
        }
        CheckMemberStatus(isActionOnly: true, out var center, out var isAnyoneAway);
        if (center is { } place)
        {
            navMeshAgent.Warp(place);
            PlaceCameraTarget(place);
        }
        UpdateBattleCamera(isAnyoneAway);
    }

    /// <summary>The way leads nowhere: the whole team goes to the nearest enemy at once.</summary>
    private void ForceWarp()
    {
        Log.Error("Repath Limit ! Force Warp !");
        var place = GetMostNearMoveTarget(m_progressTarget.targets)?.transform.position ?? navMeshAgent.destination;
        navMeshAgent.Warp(place);
        foreach (var member in m_members)
            member.characterComponent.navMeshAgent.Warp(place);
        m_repathCount = 0;
    }

    private void UpdateBattleCamera(bool isAnyoneAway)
    {
        var wanted = isAnyoneAway ? CameraState.Far : CameraState.Near;
        if (m_cameraState == wanted)
            return;
        m_cameraState = wanted;
        ChangeCameraBattle(isAnyoneAway ? cameraData.battleFarDistance : cameraData.battleNearDistance);
    }

    /// <summary>Somebody stands against an enemy.</summary>
    private bool IsAnyInAction()
    {
        foreach (var member in m_members)
            if (member.characterComponent.entry is var data && data.IsAlive() && data.IsInAction() &&
                Blackboard.instance.GetObjectData(data.targetGameObjectID)?.gameObject.layer == LayerIndex.Enemy)
                return true;
        return false;
    }

    /// <summary>Tells the members whether they have lost the team.</summary>
    /// <param name="isActionOnly">Whether only those count for the rest who fight.</param>
    /// <param name="center">The middle of those who have not; of all if everybody has: one that gets up far behind while the others lie.</param>
    private void CheckMemberStatus(bool isActionOnly, out Vector3? center, out bool isAnyoneAway)
    {
        var (near, away, isAnyoneNear) = ((sum: Vector3.Zero, count: 0), (sum: Vector3.Zero, count: 0), false);
        foreach (var member in m_members)
        {
            var data = member.characterComponent.entry;
            if (!data.IsAlive())
                continue;
            var distance = Vector3.DistanceSquared(transform.position, member.transform.position);
            data.userData[FormationMember.UserDataKey_FormationManagerDistance] = distance;
            var isAway = distance >= cameraData.leaveDistance * cameraData.leaveDistance;
            member.NotifyLeave(isAway);
            isAnyoneNear |= !isAway;
            if (isActionOnly && !data.IsInAction())
                continue;
            ref var part = ref isAway ? ref away : ref near;
            part = (part.sum + member.transform.position with { Y = 0 }, part.count + 1);
        }
        isAnyoneAway = away.count > 0;
        var (sum, count) = isAnyoneNear ? near : away;
        center = count > 0 ? sum / count : null;
    }

    private void PlaceCameraTarget(Vector3 position) => cameraTarget.transform.SetPose(position, transform.rotation);

    /// <summary>Upright, so that the places of the members stay on the ground.</summary>
    private void LookAt(Vector3 point)
    {
        if ((point - transform.position) with { Y = 0 } is var direction && direction.LengthSquared() > 1e-6f)
            transform.rotation = Rotations.Look(direction);
    }

    private void SwitchMembers(bool isOn)
    {
        foreach (var member in m_members)
        {
            member.characterComponent.isActive = isOn;
            member.characterComponent.isIgnoreDamage = !isOn; // nobody is hurt who can't do anything about it
            // Those who are down lie still until they come back.
            if (!isOn || member.characterComponent.isAlive)
                member.characterComponent.navMeshAgent.isStopped = !isOn;
        }
    }

    private FormationMember CreateMember(Description desc, int slot, bool isDown)
    {
        var saved = desc.formationData.memberDatas[slot];
        var parameters = MemberParameters.Create(desc.common, desc.characterStorage, desc.potentialStorage, saved.storageIndex, desc.common.input.dungeonData);
        var setting = new Asset<CharacterSettingParameter>("datas_charactersetting/SelfSettingParameter").Load();
        var model = desc.common.glimbleObjectFactory.CreateWithNavMesh(
            parameters.parameter.monsterNo, formNo: 0, parameters.parameter.isRare, formationData.CalculateFormationPosition(transform, slot), transform.rotation,
            Side.Self, setting.navMeshAgent, addShadow: true, GlimbleObjectFactory.GetRingType(slot));

        var member = model.Add<FormationMember>();
        member.Initialize(new()
        {
            common = desc.common,
            parameter = parameters.parameter,
            originalParameter = parameters.originalParameter,
            owner = this,
            potentialResult = parameters.potentialResult,
            characterSettingParameter = setting,
            leaveDistanceLimit = cameraData.battleFarDistanceLimit,
            storageIndex = saved.storageIndex,
            isIgnoreDead = desc.common.input.IsEnableOption(BattleInput.Option.NotDead),
            formationIndex = slot,
            formationData = formationData,
            isIgnoreMimic = isDown,
        });
        member.onRevival.Subscribe(_ => revivalCount++).AddTo(this);
        member.characterComponent.onDeadReserve.Subscribe(_ => m_lastDeadMember = member).AddTo(this);
        return member;
    }

    public sealed class Description
    {
        public required CharacterComponent.CommonDescription common;
        public required CharacterStorage characterStorage;
        public required PotentialStorage potentialStorage;
        public required FormationDataSet formationDataSet;
        public required SavedTeam formationData;
        public Vector3 startPosition;
        public required RevivalData revivalData;
        public required FormationCameraData cameraData;
        public required BattleProgressTarget battleProgressTarget;

        /// <summary>A battle goes on that was broken off.</summary>
        public bool isReturnInitialize;
    }
}
