namespace Kelvo.BaseCamp;

using static Kelvo.BaseCamp.BaseCampCharacter;
using static Kelvo.BaseCamp.CampStaff;
using static Kelvo.Save.VisitCharacter;

/// <summary>
/// The islet of the camp: who is there, and what the player may do with them. <see cref="FieldView"/> moves the camera,
/// <see cref="FieldTaps"/> answers taps, and <see cref="FieldGroups"/> says where everybody stands and what they do together.
/// </summary>
public sealed class BaseCampFieldManager : SingletonMonoBehaviourBase<BaseCampFieldManager>
{
    /// <summary>The pot of those who belong to the player, which is none.</summary>
    public const int TEAM_MEMBER_INDEX = 99999;

    private const int VISIT_MEMBER_INDEX = 0;

    /// <summary>From one guest to the next, on the landing stage and where they stop.</summary>
    private const float VISIT_START_GAP = 2.4f, VISIT_GOAL_GAP = 4.6f;

    /// <summary>Whoever is taller than this stops farther away while guests arrive, so much for each unit.</summary>
    private const float VISIT_TALL = 6, VISIT_FARTHER = 1.6f;

    /// <summary>Where the eye looks at guests who are not tall.</summary>
    private const float VISIT_SIGHT = 3.3f;

    private const float VOICE_DELAY = 1.5f;

    /// <summary>So large is a pot whose dish must not be hidden.</summary>
    private const float POT_RADIUS = 2.5f, POT_HEIGHT = 4;

    /// <summary>What the player can do. Whoever needs the field for itself says so here, and frees it again.</summary>
    public enum FieldStateType { Free, AllLock, Goods, GoodsRotate, Cooking, Visit, Length }

    /// <summary>An area with places for groups.</summary>
    public sealed class Point
    {
        public Transform[] points = [];
    }

    [Authored] private Transform m_characterParent;
    [Authored] private FieldCamera m_fieldCamera;
    [Authored] private Point[] m_groupActionGroups = [];
    [Authored] private Transform[] m_freeMovePoints = [];

    /// <summary>Looks at the guests while they arrive.</summary>
    [Authored] private SceneObject m_visitEffectParent;
    [Authored] private Transform m_startPoint;
    [Authored] private Transform m_goalPoint;
    [Authored] private float m_visitInterval = 0.3f;
    [Authored] private int m_createMax = 20;
    [Authored] private FieldView.Settings m_view;

    private readonly List<BaseCampCharacter> m_createGlimbleList = [];
    private FieldView m_fieldView;
    private ShyHud m_shyHud;
    private FieldGroups m_fieldGroups;

    private FieldStateType m_fieldStateType;

    /// <summary>What a tap on the field means now; nothing while somebody holds it.</summary>
    public FieldStateType fieldStateType
    {
        get => Controls.IsHeld(Held.Field) ? FieldStateType.AllLock : m_fieldStateType;
        set => m_fieldStateType = value;
    }
    public FieldCamera FieldCamera => m_fieldCamera;

    /// <summary>The one that the camera last went to.</summary>
    public BaseCampCharacter? focusGlimble => m_fieldView.focusGlimble;

    /// <summary>Everybody on the field, in the order in which they came.</summary>
    internal IReadOnlyList<BaseCampCharacter> creatures => m_createGlimbleList;

    internal Transform characterParent => m_characterParent;
    internal IReadOnlyList<Point> groupActionGroups => m_groupActionGroups;
    internal IReadOnlyList<Transform> freeMovePoints => m_freeMovePoints;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (!isInstance)
            return;
        m_shyHud = new(m_view.hideCommonUiTime);
        m_fieldView = new(this, m_view, m_shyHud);
        Get<TapGesture>().tapped.Subscribe(new FieldTaps(m_fieldView, m_shyHud).OnTap).AddTo(this);
        m_fieldGroups = new(this);
    }

    public async Flow Initialize()
    {
        await InitializeCharacter();
        await InitializeGroupAction();
        Observable.EveryUpdate().Subscribe(_ =>
        {
            m_fieldView.Update();
            m_fieldGroups.UpdateGroupAction();
        }).AddTo(this);
        Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ => m_shyHud.UpdateCommonUI()).AddTo(this);
        TimeManager.instance.onDiffSecond.Subscribe(_ => ShowPasserBy()).AddTo(this);
    }

    public void ChangeFieldStateType(FieldStateType state) => fieldStateType = state;

    // ---- Who is there

    public async Flow InitializeCharacter()
    {
        DestroyAllGlimble();
        await Step.nextFrame;
        CreateVisitCharacter();
        CreateTeamMember();
        CreateStorageMember();
    }

    public void DestroyAllGlimble()
    {
        foreach (var child in m_characterParent.children)
            Destroy(child.sceneObject);
        m_createGlimbleList.Clear();
        m_fieldGroups.Clear();
    }

    /// <summary>A dish is to be seen: whoever stands before its pot leaves, and nobody else walks there. Its guests find all of them in new places.</summary>
    public void ClearViewOf(BaseCampCookingPot pot)
    {
        var dish = new GroupPose.Member(pot.transform.position, -Vector3.UnitZ, POT_RADIUS, POT_HEIGHT);
        m_fieldGroups.Clear();
        foreach (var creature in m_createGlimbleList)
        {
            creature.ChangeFocus(true);
            if (creature.pose.place.Z < dish.place.Z && GroupPose.Crowd(creature.pose, dish) > 0)
                (creature.IsPlayGroupMotion ? creature.transform.parent! : creature.transform).sceneObject.SetActive(false);
        }
    }

    /// <summary>All guests that the save knows.</summary>
    public void CreateVisitCharacter()
    {
        AddGuests(BaseCampCharacterType.Tutorial, VisitType.Tutorial, VISIT_MEMBER_INDEX);
        AddGuests(BaseCampCharacterType.Time, VisitType.Time, VISIT_MEMBER_INDEX);
        for (var pot = 0; pot < CookingGroupMax; pot++)
            AddGuests(BaseCampCharacterType.Cooking, VisitType.Cooking, pot);
        AddGuests(BaseCampCharacterType.DLC, VisitType.DLC, VISIT_MEMBER_INDEX);
    }

    private void AddGuests(BaseCampCharacterType type, VisitType visitType, int group)
    {
        foreach (var (key, data) in camp.VisitCharacter.GetDictionary(visitType, group) ?? [])
            SetupVisitCharacter(data, type, group, key);
    }

    /// <summary>Whoever drops by while the player is at the camp is there at once, and still there if the game ends now.</summary>
    private void ShowPasserBy()
    {
        var isBeingFilled = m_createGlimbleList.Count == 0;
        if (fieldStateType != FieldStateType.Free || isBeingFilled || m_createGlimbleList.Exists(static one => one.BaseCampCharaType == BaseCampCharacterType.Time))
            return;
        if (camp.VisitCharacter.GetDataCount(VisitType.Time, VISIT_MEMBER_INDEX) == 0)
            return;
        AddGuests(BaseCampCharacterType.Time, VisitType.Time, VISIT_MEMBER_INDEX);
        m_fieldGroups.PlacePasserBy();
        save.StartSave(isForce: false);
    }

    public void SetupVisitCharacter(SaveCharacterData data, BaseCampCharacterType type, int potIndex, int key)
    {
        var guest = Create(data, Vector3.Zero, Quaternion.Identity, hasStones: false);
        guest.Setup(data, type, potIndex, key, isMember: false, isIconActive: true);
        m_createGlimbleList.Add(guest);
    }

    /// <summary>The player's team, in its formation. It always comes as a whole, however many guests there are.</summary>
    public void CreateTeamMember()
    {
        var team = camp.MemberDatas;
        var places = camp.FormationDataSet.GetDataAndInitialize(team, camp.CharacterStorage).CalculateFormationPositions(m_characterParent);
        for (var slot = 0; slot < team.Length; slot++)
            if (!team[slot].isEmpty && camp.CharacterStorage.GetData(team[slot].storageIndex) is { } member)
                AddMember(member, places[slot]);
    }

    /// <summary>Some of the others, until it is lively enough.</summary>
    public void CreateStorageMember()
    {
        var most = Math.Min(m_createMax, camp.CharacterStorage.GetDataCount());
        foreach (var data in GetSaveCharaDataList(camp.CharacterStorage, most - m_createGlimbleList.Count))
            AddMember(data, Vector3.Zero);
    }

    private void AddMember(SaveCharacterData data, Vector3 place)
    {
        var member = Create(data, place, Rotations.Euler(0, 180, 0), hasStones: true);
        member.Setup(data, BaseCampCharacterType.TeamStorage, TEAM_MEMBER_INDEX, -1, isMember: true, isIconActive: false);
        m_createGlimbleList.Add(member);
    }

    /// <summary>Picks among those who are not on the field yet.</summary>
    public List<SaveCharacterData> GetSaveCharaDataList(CharacterStorage storage, int count)
    {
        var shuffled = Lots.Shuffle(storage.characterDataDictionary.Keys).Select(storage.GetData).OfType<SaveCharacterData>();
        return [.. shuffled.Where(data => !m_createGlimbleList.Exists(creature => creature.SaveCharacterData == data)).Take(Math.Max(count, 0))];
    }

    private BaseCampCharacter Create(SaveCharacterData data, Vector3 place, Quaternion turn, bool hasStones)
    {
        var number = (MonsterNo)data.monsterNo;
        var stones = hasStones ? camp.GlimbleDataManager.CreatePotentialResult(data.storageIndex) : null;
        var model = camp.GlimbleObjectFactory.CreateBasecamp(number, data.formNo, data.isRare, place, turn, Side.Default, null, stones, addShadow: true);
        model.transform.SetParent(m_characterParent);
        return model.Add<BaseCampCharacter>();
    }

    // ---- New guests arrive

    /// <summary>The guests of a pot come running, one after the other.</summary>
    public async Flow StartVisitEffect(int potIndex)
    {
        var guests = TutorialProgress.IsFinished() ? CreateVisitCoolkingCharacter(potIndex) : CreateVisitTutorialCharacter();
        // They come up the path close to each other and stop side by side, so that all are seen, the tallest with its head.
        var tallest = guests.Select(static guest => guest.pose.height).DefaultIfEmpty().Max();
        var way = Vector3.Normalize(m_goalPoint.position - m_startPoint.position);
        var goal = m_goalPoint.position - way * MathF.Max(0, tallest - VISIT_TALL) * VISIT_FARTHER;
        var eye = m_visitEffectParent.GetInChildren<EngineCamera>().transform;
        eye.rotation = Rotations.Look(goal + new Vector3(0, MathF.Max(VISIT_SIGHT, tallest / 2), 0) - eye.position);
        foreach (var (i, guest) in guests.Index())
            guest.transform.position = m_startPoint.position + Aside(i) * VISIT_START_GAP;
        List<Flow> runs = [];
        foreach (var (i, guest) in guests.Index())
        {
            runs.Add(guest.PlayVisitEffect(guest.transform.position, goal + Aside(i) * VISIT_GOAL_GAP));
            await Step.Seconds(m_visitInterval);
            SoundManager.instance.PlayGlimbleVoice2D(guest.SaveCharacterData.monsterNo, guest.SaveCharacterData.formNo, VOICE_DELAY);
        }
        await Step.All(runs);

        Vector3 Aside(int place) => Vector3.Cross(way, Vector3.UnitY) * (place - (guests.Count - 1) / 2f);
    }

    public List<BaseCampCharacter> CreateVisitCoolkingCharacter(int potIndex) => CreateArrivals(BaseCampCharacterType.Cooking, VisitType.Cooking, potIndex);
    public List<BaseCampCharacter> CreateVisitTutorialCharacter() => CreateArrivals(BaseCampCharacterType.Tutorial, VisitType.Tutorial, VISIT_MEMBER_INDEX);

    private List<BaseCampCharacter> CreateArrivals(BaseCampCharacterType type, VisitType visitType, int group)
    {
        List<BaseCampCharacter> guests = [];
        foreach (var (key, data) in camp.VisitCharacter.GetDictionary(visitType, group) ?? [])
        {
            var guest = Create(data, Vector3.Zero, Quaternion.Identity, hasStones: false);
            guest.Setup(data, type, group, key, isMember: false, isIconActive: false);
            guests.Add(guest);
        }
        return guests;
    }

    /// <summary>Has the screen look at the arrival instead of the camp.</summary>
    public void SetActiveEffect(bool isActive)
    {
        m_visitEffectParent.SetActive(isActive);
        m_fieldCamera.sceneObject.GetInChildren<EngineCamera>().isEnabled = !isActive;
    }

    // ---- Guests

    public void SetActiveGlimbleVisitIcon(bool isActive)
    {
        foreach (var creature in m_createGlimbleList)
            creature.SetActiveVisitIcon(isActive);
    }

    /// <summary>For all but the guests of one pot.</summary>
    public void SetActiveCookingVisitIcon(bool isActive, int potIndex)
    {
        foreach (var creature in m_createGlimbleList)
            if (creature.CookingPotIndex != potIndex)
                creature.SetActiveVisitIcon(isActive);
    }

    public List<BaseCampCharacter> GetVisitCharacter(int potIndex) =>
        m_createGlimbleList.FindAll(creature => creature is { IsMember: false, BaseCampCharaType: BaseCampCharacterType.Cooking } && creature.CookingPotIndex == potIndex);

    public List<BaseCampCharacter> GetVisitTutorialCharacter() =>
        m_createGlimbleList.FindAll(static creature => creature is { IsMember: false, BaseCampCharaType: BaseCampCharacterType.Tutorial });

    /// <summary>Forgets a creature. True if it was the last guest of its pot.</summary>
    public bool CheckVisitChara(BaseCampCharacter creature)
    {
        m_createGlimbleList.Remove(creature);
        return creature.BaseCampCharaType == BaseCampCharacterType.Cooking && camp.VisitCharacter.GetDataCount(VisitType.Cooking, creature.CookingPotIndex) < 1;
    }

    public bool CheckTutorialVisitChara(BaseCampCharacter creature)
    {
        m_createGlimbleList.Remove(creature);
        return creature.BaseCampCharaType == BaseCampCharacterType.Tutorial && camp.VisitCharacter.GetDataCount(VisitType.Tutorial, VISIT_MEMBER_INDEX) < 1;
    }

    /// <summary>Makes room for the next guest: the friend leaves the place where it has waited.</summary>
    public void TakeIn(BaseCampCharacter friend)
    {
        m_fieldGroups.SendAway(friend);
        m_createGlimbleList.Add(friend);
    }

    /// <summary>After a guest has been met: the camera goes back, and a pot without guests is emptied.</summary>
    public async Flow CheckBreakPot()
    {
        await m_fieldView.GoBack();
        var (pots, guest) = (BaseCampPotManager.instance, focusGlimble);
        if (TutorialProgress.Equal(TutorialSeq.Seq_3300_Dialog_BaseCamp))
        {
            if (guest != null && CheckTutorialVisitChara(guest))
                await pots.ChangeStateCookingPot(VISIT_MEMBER_INDEX, BaseCampCookingPot.StateType.ClosePot, isSetup: true);
            return;
        }
        if (guest == null || !CheckVisitChara(guest))
        {
            pots.SetActiveCookingPotUI(true);
            return;
        }
        await m_fieldView.MoveTo(pots.GetBaseCampCookingPot(guest.CookingPotIndex).transform.position);
        await pots.ChangeStateCookingPot(guest.CookingPotIndex, BaseCampCookingPot.StateType.ClosePot, isSetup: true);
    }

    /// <summary>Has a marker of the lessons follow the first guests.</summary>
    public void SetTarget(TutorialGuideMarker marker, Transform anchor)
    {
        foreach (var creature in m_createGlimbleList)
            if (creature.BaseCampCharaType == BaseCampCharacterType.Tutorial)
                creature.SetTarget(marker, anchor);
    }

    // ---- Camera

    public void LookAt(Vector3 place) => m_fieldView.LookAt(place);
    public void ZoomCamera(Vector3 position, Action? callback, float distance) => m_fieldView.ZoomCamera(position, callback, distance);
    public void ZoomCameraCharacter(BaseCampCharacter creature, Action? callback) => m_fieldView.ZoomCameraCharacter(creature, callback);
    public void ResetCamera(Action? callback) => m_fieldView.ResetCamera(callback);

    // ---- Groups

    public async Flow InitializeGroupAction()
    {
        await Step.nextFrame;
        m_fieldGroups.StartGroupAction();
    }

    public Flow StartMemberAnimation() => m_fieldGroups.StartMemberAnimation();
    public void StartWelcomeAnimation() => m_fieldGroups.StartWelcomeAnimation();
}
