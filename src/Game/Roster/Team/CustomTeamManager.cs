namespace Kelvo.CustomTeam;

/// <summary>
/// The scene in which the player makes up the team: friends are dragged out of the list onto the three places, from place to
/// place, and back. Each change is stored at once.
/// </summary>
public sealed class CustomTeamManager : SingletonMonoBehaviourBase<CustomTeamManager>
{
    private const int OVERLAY_ORDER = 1000;

    /// <summary>No entry of the list, no place in the team.</summary>
    private const int NONE = -1;

    [Authored] private Text m_teamPowerValueText;
    [Authored] private Text m_formationDescText;
    [Authored] private TeamStage m_stage;
    [Authored] private TeamGuide m_guide;
    [Authored] private UIAnimator m_teamStatusButton;
    [Authored] private UIAnimator m_trainingButton;
    [Authored] private UIAnimator m_exitButton;
    [Authored] private CellTeam[] m_teamMemberCells = [];
    [Authored] private UIPageScroll m_uiPageScroll;
    [Authored] private CellMonster m_baseCell;
    [Authored] private UIGlimbleSortButton m_glimbleSortButton;
    [Authored] private StorageCount m_count;

    /// <summary>Where icons go while they are dragged or fly.</summary>
    [Authored] private Transform m_operationField;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private FriendList m_friends;
    private SaveData m_saveData;
    private CharacterStorage m_characterStorage;
    private TeamMember[] m_memberDatas = [];

    /// <summary>The screen is open, so cells are heard.</summary>
    private bool m_isInitialized;

    private enum UILayer { Default, Length }

    private IButtonGround? ground => m_uiAnimatorManager.GetGround((int)UILayer.Default);

    private static GlimbleStatusWithCharmButtonManager statusPanel => GlimbleStatusWithCharmButtonManager.instance;

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this);
        m_saveData = save;
        m_characterStorage = m_saveData.characterStorage;
        m_memberDatas = m_saveData.battleData.selectFormationData.memberDatas;
        m_friends = new()
        {
            screen = this,
            storage = m_characterStorage,
            pages = m_uiPageScroll,
            baseCell = m_baseCell,
            order = m_glimbleSortButton,
            count = m_count,
            operationField = m_operationField,
            ground = ground,
            places = m_teamMemberCells,
            marksPlaces = true,
            getTeamIndex = GetTeamIndex,
            isPlaced = storageIndex => GetTeamIndex(storageIndex) != NONE,
            isOpen = () => m_isInitialized,
            dropped = ReplaceTeam,
        };
        await SetupButtons();
        m_stage.Initialize();
        SetupTeamMember();
        await m_friends.Create(WireStorageCell);
        ShowTeam();
        await FadeIn();
        StartTutorial();
    }

    private async Flow SetupButtons()
    {
        await statusPanel.Initialize();
        var texts = CustomTeamMessageManager.instance;
        texts.Initialize();
        statusPanel.SetupDescriptionText(texts.CustomMonsterTitleText, texts.CustomMonsterDescText);

        m_uiAnimatorManager.AddExit(m_exitButton, Exit);
        m_uiAnimatorManager.BeginAt((int)UILayer.Default, m_friends.FindFirst);
        m_uiAnimatorManager.Add(m_teamStatusButton, () => Run(ShowTeamMemberStatus()));
        m_uiAnimatorManager.Add(m_trainingButton, OpenTraining);
        m_glimbleSortButton.Initialize(m_characterStorage, m_friends.ShowSorted);
        m_uiAnimatorManager.Regist((int)UILayer.Default, m_glimbleSortButton.button);
        if (TutorialProgress.IsFinished())
            return;
        m_uiPageScroll.KeepPage();
        await m_guide.Initialize(m_exitButton, m_glimbleSortButton.button, m_trainingButton, m_teamStatusButton);
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        scenes.ActivateEventSystem();
        m_uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
        m_uiAnimatorManager.ActivateWithBroadcast((int)UILayer.Default);
        if (TutorialProgress.IsFinished()) // else whom the lesson points at could be turned away
            m_uiPageScroll.ActivateButtonWithBroadcast();
        m_isInitialized = true;
    }

    // ---- The team

    private int memberCount => m_memberDatas.Count(static member => !member.isEmpty);
    private int GetTeamIndex(int storageIndex) => storageIndex == NONE ? NONE : Array.FindIndex(m_memberDatas, member => member.storageIndex == storageIndex);

    private void SetupTeamMember()
    {
        foreach (var cell in m_teamMemberCells)
        {
            cell.Initialize(new()
            {
                operationField = m_operationField,
                ground = ground,
                onReplace = ReplaceTeamCell,
                onRemoveStart = RemoveMemberStart,
                onRemoveEnd = ShowChange,
                canTeamRemove = () => memberCount > 1,
                canReplace = static (_, _) => true,
                getStoragePosition = m_friends.GetPosition,
            });
            cell.OnPointDownObservable.Where(_ => m_isInitialized).Subscribe(m_friends.Show).AddTo(this);
        }
        SetupTeamCellData();
    }

    private void SetupTeamCellData()
    {
        for (var place = 0; place < m_teamMemberCells.Length; place++)
        {
            var cell = m_teamMemberCells[place];
            var storageIndex = m_memberDatas[place].storageIndex;
            cell.Setup(new(NONE, cell.sceneObject, storageIndex, m_characterStorage.GetData(storageIndex), place));
        }
    }

    /// <summary>Two places exchange what they hold.</summary>
    private void ReplaceTeamCell(CellParam thisCellParam, CellParam otherCellParam)
    {
        EventID.Play_SE_SYS_GLIM_SET.Post();
        m_memberDatas[otherCellParam.formationIndex].storageIndex = thisCellParam.storageIndex;
        m_memberDatas[thisCellParam.formationIndex].storageIndex = otherCellParam.storageIndex;
        m_saveData.StartSave(isForce: false);
        ShowChange(thisCellParam);
    }

    private void RemoveMemberStart(CellParam removeCellParam)
    {
        m_memberDatas[removeCellParam.formationIndex].Clear();
        m_saveData.StartSave(isForce: false);
        EventID.Play_SE_SYS_GLIM_REMOVE.Post();
    }

    private void ShowChange(CellParam chosen)
    {
        SetupTeamCellData();
        m_friends.chosen = chosen;
        m_friends.Refresh();
        ShowTeam();
    }

    private void ShowTeam()
    {
        var formation = hub.formationDataSet.GetDataAndInitialize(m_memberDatas, m_characterStorage);
        m_stage.Show(m_memberDatas, formation);
        m_formationDescText.text = DataPath.FORMATION_DESC.At(formation.id).text;
        var power = Calculator.CalculateGlimblePower(m_memberDatas.Where(static member => !member.isEmpty).Select(static member => StoredCreature.Read(member.storageIndex)), hub.achievementSaveAccessor);
        m_teamPowerValueText.text = Words.GlimStatus_TeamPower.With(power, 5);
    }

    // ---- The list

    private void WireStorageCell(CellMonster cell)
    {
        cell.OnStartDragObservable.Where(_ => m_isInitialized).Subscribe(_ => OnStartDragCell()).AddTo(this);
        cell.OnResetDefault.Where(_ => m_isInitialized).Subscribe(_ => OnResetDefaultCell()).AddTo(this);
        cell.OnStartLongPressObservable.Where(_ => m_isInitialized).Subscribe(param => Run(ShowLongPressGlimbleStatus(param))).AddTo(this);
    }

    // ---- Out of the list into the team

    private void OnStartDragCell()
    {
        if (TeamGuide.isFilling)
            m_guide.ShowTap(nextPlace);
    }

    private void OnResetDefaultCell()
    {
        if (TeamGuide.isFilling)
            GuideToTeam();
    }

    private void ReplaceTeam(CellMonster source, CellTeam dest)
    {
        if (GetTeamIndex(source.CellParam.storageIndex) != NONE || TeamGuide.isFilling && dest.CellParam.formationIndex != TeamGuide.NextPlace(memberCount))
        {
            source.ResetDefaultPosition(withSE: true);
            return;
        }
        Run(dest.ReplaceTweenAnimation(source.IconController, dest.IconController, source.CellParam, dest.CellParam, isTeam: false, arrived: () =>
        {
            source.ResetDefaultPositionAnimation();
            ReplaceTeamStorageCell(dest.CellParam, source.CellParam);
        }));
    }

    private void ReplaceTeamStorageCell(CellParam teamCellParam, CellParam storageCellParam)
    {
        EventID.Play_SE_SYS_GLIM_SET.Post();
        m_memberDatas[teamCellParam.formationIndex].storageIndex = storageCellParam.storageIndex;
        m_saveData.StartSave(isForce: false);
        ShowChange(storageCellParam);
        if (!TeamGuide.isFilling)
            return;
        if (memberCount == m_memberDatas.Length)
            TutorialProgress.Progress();
        StartTutorial();
    }

    // ---- A closer look

    private async Flow ShowTeamMemberStatus()
    {
        if (!GlimbleTeamStatusCreator.CanCreate(m_memberDatas.Length))
            return;
        using var hold = Controls.Hold(this);
        var members = m_memberDatas.Select(static member => member.isEmpty ? null : Background.Run(() => StoredCreature.Read(member.storageIndex))).ToArray();
        await Step.Until(() => Array.TrueForAll(members, static member => member is null or { isDone: true }));
        await ShowStatus([.. members.Select(static member => member?.result)], isShowTeamPower: true);
    }

    private async Flow ShowLongPressGlimbleStatus(CellParam cellParam)
    {
        if (!TutorialProgress.IsFinished() || !GlimbleTeamStatusCreator.CanCreate(1))
            return;
        using var hold = Controls.Hold(this);
        await ShowStatus([StoredCreature.Read(cellParam.storageIndex), null, null], isShowTeamPower: false);
    }

    private static async Flow ShowStatus(Parameter?[] creatures, bool isShowTeamPower)
    {
        var overlay = await GlimbleTeamStatusCreator.Create(new() { parameters = creatures, sortingOrder = OVERLAY_ORDER, isLeftByKey = true });
        await overlay.Setup(creatures, isShowTeamPower);
        await overlay.In(isActivate: true);
        await Step.Until(() => overlay.isTapBackground);
        EventID.Play_SE_SYS_WINDOW.Post();
        await overlay.Out(isDeactivate: true);
        overlay.Destroy();
    }

    // ---- Ways out

    private static void Exit() => scenes.Back(FadeType.Wipe_Glimble_End);

    private static void OpenTraining()
    {
        hub.specialTrainingGameData.Clear();
        scenes.Next(ScenePath.SPECIALTRAINING_SPECIALTRAINING, FadeType.Wipe_Tokkun);
    }

    // ---- Lessons

    private Transform nextPlace => m_teamMemberCells[TeamGuide.NextPlace(memberCount)].transform;

    private void StartTutorial()
    {
        if (TeamGuide.isFilling)
            GuideToTeam();
        else if (TeamGuide.isLeaving)
        {
            m_uiAnimatorManager.ChangeButtonInterruptBroadcast(TutorialProgress.GetNow());
            m_guide.ShowTap(m_exitButton.transform);
            KeepAllBut(NONE);
        }
    }

    /// <summary>Whoever is touched tells about itself, but only one entry of the list can be taken.</summary>
    private void KeepAllBut(int index)
    {
        foreach (var cell in m_friends.cells)
            cell.IconController.SetPossibleDrag(cell.CellParam.pageItemIndex == index);
        foreach (var cell in m_teamMemberCells)
            cell.IconController.SetPossibleDrag(false);
    }

    /// <summary>Only the first friend in the list who isn't in the team can be taken.</summary>
    private void GuideToTeam()
    {
        var next = m_friends.cells.Where(static cell => cell.CellParam is { storageIndex: not NONE, formationIndex: NONE }).MinBy(static cell => cell.CellParam.pageItemIndex);
        KeepAllBut(next?.CellParam.pageItemIndex ?? NONE);
        if (next != null)
            m_guide.ShowDrag(next.transform, nextPlace);
    }
}
