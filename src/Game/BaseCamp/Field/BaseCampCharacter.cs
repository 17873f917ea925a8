namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.CampStaff;

/// <summary>A creature at the camp: wanders, acts in a group, waits to be met, and answers when somebody turns to it.</summary>
public sealed class BaseCampCharacter : Component, ITappable
{
    private const float INTERVAL_TIME_MIN = 4;
    private const float INTERVAL_TIME_MAX = 7;
    /// <summary>So far above the head a guest's sign floats.</summary>
    private const float PLUS_POS_Y = 0.5f;
    private const float VISIT_SPEED = 6;
    private const float VISIT_DELAY = 0.5f;
    private const float LONGEST_VISIT_RUN = 8;
    private const float LOOK_TIME = 1;
    private const float PAUSE = 0.3f;

    /// <summary>So many degrees at most a standing creature looks past the player, and how quickly it turns.</summary>
    private const float MOST_ASIDE = 40, TURN_RATE = 3;

    /// <summary>Nobody goes where it would be more in the way, as <see cref="GroupPose.Crowd"/> counts.</summary>
    private const float MOST_CROWD = 0.35f;

    private const int WALKING_PRIORITY = 50;
    private const int STANDING_PRIORITY = 0;

    /// <summary>Where a creature comes from: the player's own ones first.</summary>
    public enum BaseCampCharacterType { TeamStorage, Time, Cooking, Tutorial, DLC }

    private GlimbleAnimationComponent m_animationComponent;
    private GlimbleShadow? m_shadow;
    private SceneObject? m_visitIcon;
    private GroupMotionType m_motionType = GroupMotionType.Taiki;

    /// <summary>The area in which it wanders.</summary>
    private Transform? m_point;

    private Transform? m_guideMarker;

    /// <summary>It does something for the player and nothing else.</summary>
    private bool m_isPlayEffecting;

    private bool m_isFocus;
    private float m_currentTime;
    private float m_intervalTime;
    private float m_intervalMotionTime;

    public SaveCharacterData SaveCharacterData { get; private set; }
    public Parameter Parameter { get; private set; }
    public NavigationAgent? NavMeshAgent { get; private set; }
    public BaseCampCharacterType BaseCampCharaType { get; private set; }

    /// <summary>The pot that a guest came for.</summary>
    public int CookingPotIndex { get; private set; } = -1;

    /// <summary>The guest's key in the save.</summary>
    public int PotCharacterIndex { get; private set; } = -1;

    public bool IsMember { get; private set; }

    /// <summary>Others can stand on it, and it on them.</summary>
    public bool IsLayer { get; private set; }

    public bool IsPlayGroupMotion { get; private set; }

    private GroupType nature => camp.PersonalityDataSet.GetGroupType(Parameter.m_seikaku);

    public void Setup(SaveCharacterData data, BaseCampCharacterType type, int potIndex, int potCharacterIndex, bool isMember, bool isIconActive)
    {
        var creatures = camp.GlimbleDataManager;
        Parameter = new(new Parameter.Description { characterData = data, glimbleDataManager = creatures });
        SaveCharacterData = data;
        BaseCampCharaType = type;
        CookingPotIndex = potIndex;
        PotCharacterIndex = potCharacterIndex;
        IsMember = isMember;
        NavMeshAgent = Find<NavigationAgent>();
        IsLayer = creatures.GetSpecies((MonsterNo)data.monsterNo).isLayer;
        if (isIconActive && !isMember)
            m_visitIcon = SceneObject.Copy(new Asset<Template>("prefabs_basecamp/Feelicon").Load(), transform);

        m_animationComponent = Get<GlimbleAnimationComponent>();
        m_shadow = sceneObject.FindInChildren<GlimbleShadow>(includeInactive: true);
        m_intervalTime = m_currentTime = Rng.Range(INTERVAL_TIME_MIN, INTERVAL_TIME_MAX);
        Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => FollowBody()).AddTo(this);
    }

    // ---- Where it is

    /// <summary>Waits at a place, from which nobody pushes it away: not all around are in view.</summary>
    public void Stand(Transform place)
    {
        SetupNavMeshAgent(STANDING_PRIORITY);
        NavMeshAgent?.updatePosition = false;
        transform.SetParent(place);
        transform.localPosition = Vector3.Zero;
        transform.localRotation = Quaternion.Identity;
    }

    public void SetupNavMeshAgent(int priority)
    {
        NavMeshAgent ??= Find<NavigationAgent>();
        NavMeshAgent?.avoidancePriority = priority;
    }

    /// <summary>Wanders in an area, whose size is the scale of the object.</summary>
    public void SetupFreeMove(Transform area)
    {
        m_point = area;
        IsPlayGroupMotion = false;
        SetupNavMeshAgent(WALKING_PRIORITY);
        NavMeshAgent?.updatePosition = true;
    }

    /// <summary>Takes its place in a group.</summary>
    /// <param name="height">How high those it stands on are.</param>
    /// <param name="onStacked">Told how much higher the next one stands.</param>
    public void SetupGroupAction(int slot, float height, GroupData row, Transform place, Action<float> onStacked)
    {
        if (row.GroupTypes[slot] == GroupType.Invalid)
        {
            Destroy(sceneObject);
            return;
        }
        var isStacked = row.IsLayers[slot];
        var y = isStacked ? height : 0;
        if (y != 0)
            m_shadow?.SetActive(false);
        m_point = place;
        m_motionType = row.GroupMotionTypes[slot];
        transform.localPosition = new(row.PosX[slot], y, row.PosZ[slot]);
        transform.rotation *= Rotations.Euler(0, -row.RotY[slot], 0);
        SetupNavMeshAgent(STANDING_PRIORITY);
        m_intervalMotionTime = row.Delay[slot];
        IsPlayGroupMotion = true;
        if (!isStacked || NavMeshAgent == null)
            return;
        onStacked(NavMeshAgent.height);
        if (y != 0)
            NavMeshAgent.isEnabled = false;
    }

    /// <summary>A guest that has joined is one of the others from now on, and goes for a walk.</summary>
    public void Join(Transform area)
    {
        (BaseCampCharaType, CookingPotIndex, PotCharacterIndex) = (BaseCampCharacterType.TeamStorage, BaseCampFieldManager.TEAM_MEMBER_INDEX, -1);
        IsMember = true;
        RemoveVisitIcon();
        m_isFocus = false;
        SetupFreeMove(area);
    }

    /// <summary>In the middle of the player's attention it doesn't walk off.</summary>
    public void ChangeFocus(bool isFocus)
    {
        m_isFocus = isFocus;
        Stop();
    }

    public void Stop()
    {
        if (NavMeshAgent is { isEnabled: true })
            NavMeshAgent.ResetPath();
    }

    protected override void OnUpdate()
    {
        if (!m_isPlayEffecting && !m_isFocus && !IsPlayGroupMotion)
            UpdateFreeMove();
    }

    private void UpdateFreeMove()
    {
        if (NavMeshAgent is not { isEnabled: true } || m_point == null)
            return;
        if (m_currentTime > m_intervalTime)
        {
            var (middle, size) = (m_point.position, m_point.localScale);
            var goal = new Vector3(Rng.Range(middle.X - size.X / 2, middle.X + size.X / 2), 0, Rng.Range(middle.Z - size.Z / 2, middle.Z + size.Z / 2));
            if (HasRoom(goal) && CrowdAt(goal, field.creatures) <= MOST_CROWD)
                NavMeshAgent.SetDestination(goal);
            m_currentTime = 0;
        }
        if (!NavMeshAgent.hasPath)
            transform.rotation = Quaternion.Slerp(transform.rotation, towardsPlayer, 1 - MathF.Exp(-TURN_RATE * Engine.Time.delta));
        m_currentTime += Engine.Time.delta;
    }

    /// <summary>Whoever stands about shows its face, not all of them at the same angle.</summary>
    public Quaternion towardsPlayer => Rotations.Euler(0, 180 + MathF.Sin(transform.position.X) * MOST_ASIDE, 0);

    public bool isWandering => m_point != null && !IsPlayGroupMotion;

    internal GroupPose.Member pose => new(transform.position, transform.forward, NavMeshAgent is { isEnabled: true } agent ? agent.radius : 0, height);

    /// <summary>With those that stand on it.</summary>
    private float height => IsPlayGroupMotion ? transform.parent!.children.Max(static one => one.localPosition.Y + (one.sceneObject.Find<NavigationAgent>()?.height ?? 0)) : NavMeshAgent?.height ?? 0;

    /// <summary>How much it would be in the way of any other there, or the other in its way. Who walks counts where it goes.</summary>
    public float CrowdAt(Vector3 place, IReadOnlyList<BaseCampCharacter> others)
    {
        var (there, most) = (pose with { place = place }, 0f);
        foreach (var other in others)
            if (other != this)
                most = MathF.Max(most, GroupPose.Crowd(there, other.NavMeshAgent is { isEnabled: true, hasPath: true } walking ? other.pose with { place = walking.destination } : other.pose));
        return most;
    }

    /// <summary>Whether it can stand there without being in a log, a tree or goods. A path only keeps its middle out of them.</summary>
    public bool HasRoom(Vector3 place) => Navigation.HasRoom(place, NavMeshAgent?.radius ?? 0);

    /// <summary>What belongs to the body goes where it has gone in this frame.</summary>
    private void FollowBody()
    {
        if (!sceneObject.isActiveInHierarchy)
            return;
        if (NavMeshAgent != null)
            m_animationComponent.ChangeMove(NavMeshAgent.velocity.LengthSquared());
        if (m_isPlayEffecting || EngineCamera.main is not { } camera)
            return;
        if (m_visitIcon.IsAlive())
            m_visitIcon.transform.Child(0).position = camera.WorldToScreen(transform.position + new Vector3(0, height + PLUS_POS_Y, 0)) with { Z = 0 };
        if (m_guideMarker != null && !TutorialProgress.IsFinished())
            m_guideMarker.position = camera.WorldToScreen(Get<Collider>().worldCenter) with { Z = 0 };
    }

    // ---- Marks

    public void SetActiveVisitIcon(bool isActive)
    {
        if (m_visitIcon.IsAlive())
            m_visitIcon.SetActive(isActive);
    }

    private void RemoveVisitIcon()
    {
        if (m_visitIcon.IsAlive())
            Destroy(m_visitIcon);
        m_visitIcon = null;
    }

    public bool isAnswering => CampStaff.field.fieldStateType == BaseCampFieldManager.FieldStateType.Free;

    /// <summary>It lives here: only guests wait for the player.</summary>
    public bool isPassing => m_visitIcon is not { isActiveInHierarchy: true };

    public Action? show => isPassing ? null : () => CampStaff.field.LookAt(transform.position);

    /// <summary>The heart above a guest who waits.</summary>
    public RectTransform? sign => m_visitIcon?.transform.Child(0) as RectTransform;

    public void SetTarget(TutorialGuideMarker marker, Transform anchor)
    {
        m_guideMarker = anchor;
        marker.SetTarget(anchor);
    }

    // ---- What it does when it is spoken to

    /// <summary>A guest joins the player.</summary>
    public async Flow StartGetEffect()
    {
        m_isPlayEffecting = true;
        using var end = Disposable.Create(() => m_isPlayEffecting = false);
        RemoveVisitIcon();
        EventID.Play_ME_GLIM_GET.Post();
        SoundManager.instance.PlayGlimbleVoice(sceneObject, SaveCharacterData.monsterNo, SaveCharacterData.formNo, SoundManager.VoiceType.Normal);
        await Play(groupTypeMotion);
    }

    public Flow StartWelcomeEffect(Vector3 target) => Answer(target, nature switch
    {
        GroupType.Genki => Motion.Happy,
        GroupType.Sizuka => Motion.Trembling,
        _ => Motion.Talk,
    });

    public Flow StartTapEffect() => Answer(field.FieldCamera.transform.position, groupTypeMotion);

    /// <summary>Those who can't leap only call out.</summary>
    private Motion groupTypeMotion => !IsLayer ? Motion.Roar : nature switch
    {
        GroupType.Genki => Motion.Happy,
        GroupType.Sizuka => Motion.Rotate,
        _ => Motion.Roar,
    };

    private async Flow Answer(Vector3 target, Motion motion)
    {
        if (m_isPlayEffecting)
            return; // it is still at it
        m_isPlayEffecting = true;
        Stop();
        await CoroutineUtility.RotationSmooth(transform, target, LOOK_TIME);
        await Step.nextFrame;
        await Play(motion);
        await Step.Seconds(PAUSE);
        m_isPlayEffecting = false;
    }

    private async Flow Play(Motion motion)
    {
        m_animationComponent.Change(motion);
        await Step.UntilNextFrame(() => m_animationComponent.IsStateFinisehdWithCheckState(motion));
    }

    /// <summary>Its share of what the group does.</summary>
    public async Flow PlayGroupActionAnimation()
    {
        if (!IsPlayGroupMotion)
            return;
        await Step.Seconds(m_intervalMotionTime);
        Motion? motion = m_motionType switch
        {
            GroupMotionType.Taiki => Motion.Idle,
            GroupMotionType.Butukari => Motion.Bodyblow,
            GroupMotionType.Tutuki => Motion.Poking,
            GroupMotionType.Yorokobi => Motion.Happy,
            GroupMotionType.Yokokaiten or GroupMotionType.Tatekaiten => Motion.Rotate,
            GroupMotionType.Hurue => Motion.Trembling,
            GroupMotionType.Kaiwa => Motion.Talk,
            GroupMotionType.Houkou => Motion.Roar,
            _ => null,
        };
        if (motion is { } played)
            m_animationComponent.Change(played);
    }

    // ---- The way to the camp

    /// <summary>
    /// Runs up from the landing stage once the steam is thin enough to see it, and greets. It stays there until the steam has closed
    /// again and the camp is set anew. Who finds no way through the others is soon let off.
    /// </summary>
    public async Flow PlayVisitEffect(Vector3 start, Vector3 goal)
    {
        m_isPlayEffecting = true;
        transform.position = start;
        await Step.Seconds(VISIT_DELAY);
        if (NavMeshAgent is { } agent)
        {
            agent.isEnabled = true;
            agent.speed *= VISIT_SPEED;
            agent.acceleration *= 2;
            agent.SetDestination(goal);
            var latest = Engine.Time.now + LONGEST_VISIT_RUN;
            await Step.UntilNextFrame(() => !agent.hasPath || Engine.Time.now > latest);
            agent.ResetPath();
        }
        await Play(groupTypeMotion);
    }
}
