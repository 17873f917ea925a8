namespace Kelvo.SpecialTraining;

using CellParam = Kelvo.UI.CellParam;
using CellType = Kelvo.SpecialTrainingCellExtension.Type;
using Result = Kelvo.UI.GlimbleStatusController.Result;

/// <summary>
/// The scene in which one creature trains and up to four others help. The helpers leave for good afterwards; for that the creature
/// gains levels, or has a chance to swap a skill.
/// </summary>
public sealed class SpecialTrainingManager : SingletonMonoBehaviourBase<SpecialTrainingManager>
{
    private const float LONG_PRESS_SECONDS = 0.5f;
    private const int OVERLAY_ORDER = 100;

    /// <summary>The middle column of the overlay.</summary>
    private const int COLUMN = 1;

    /// <summary>No creature, no place in the team.</summary>
    private const int NONE = -1;

    /// <summary>It copies whoever it has met, so it has no skills of its own to swap.</summary>
    private const MonsterNo COPYCAT = MonsterNo.Impostamp;

    [Authored] private TabButton[] m_tabButtons = [];
    [Authored] private UIAnimator m_exitButton;
    [Authored] private UIAnimator m_trainingButton;
    [Authored] private UIAnimator m_resetButton;
    [Authored] private UIPageScroll m_uiPageScroll;
    [Authored] private CellMonster m_baseCell;
    [Authored] private UIGlimbleSortButton m_glimbleSortButton;
    [Authored] private StorageCount m_count;
    [Authored] private Text m_percent;
    [Authored] private SkillBoard m_skillBoard;
    [Authored] private LevelParam m_beforeLevelParam;
    [Authored] private LevelParam m_afterLevelParam;
    [Authored] private CellTeam m_trainingGlimble;
    [Authored] private CellTeam[] m_supportGlimbles = [];
    [Authored] private TrainingDemo m_demo;

    /// <summary>Where icons go while they are dragged or fly.</summary>
    [Authored] private Transform m_operationField;

    private readonly UIAnimatorManager m_uiAnimatorManager = new((int)UILayer.Length);
    private FriendList m_friends;
    private SaveData m_saveData;
    private CharacterStorage m_characterStorage;
    private SavedTeam m_formationData;
    private TrainingRules m_rules;
    private SkillStatus m_skillStatus;
    private GeneralDialog m_dialogTrainingDemo;

    private TabID m_currentTabID;

    /// <summary>Who trains, as the previews have it.</summary>
    private Parameter? m_trainingParam;
    private int m_trainingExp;
    private float m_skillLearnRatio;

    /// <summary>The skill that is to be swapped.</summary>
    private CellSlot? m_selectSkillSlot;
    private StepSequence? m_skillPress;

    private bool m_isTraining;
    private bool m_isIdeaMissing;

    /// <summary>The screen is open, so cells are heard.</summary>
    private bool m_isInitialized;

    public enum TabID { LevelUp, SkillFlash, Max }
    private enum UILayer { Main, Length }

    private IButtonGround? ground => m_uiAnimatorManager.GetGround((int)UILayer.Main);

    public sealed class LevelParam
    {
        public required Text count;
        public required Slider expProgress;
    }

    private static GlimbleStatusWithCharmButtonManager statusPanel => GlimbleStatusWithCharmButtonManager.instance;

    private IEnumerable<CellTeam> slots => m_supportGlimbles.Prepend(m_trainingGlimble);
    private SaveCharacterData? trainee => m_trainingGlimble.CellParam.saveCharaData;
    private List<SaveCharacterData> supporters => [.. m_supportGlimbles.Select(static cell => cell.CellParam.saveCharaData).OfType<SaveCharacterData>()];

    protected override void OnStart() => Run(Main());

    private async Flow Main()
    {
        using var hold = Controls.Hold(this);
        m_saveData = save;
        m_characterStorage = m_saveData.characterStorage;
        m_formationData = m_saveData.battleData.selectFormationData;
        m_rules = new(hub.glimbleDataManager, hub.miscData.specialTraining);
        m_demo.Initialize();
        m_dialogTrainingDemo = GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.Training);
        m_dialogTrainingDemo.sceneObject.GetInChildren<RawImage>(includeInactive: true).texture = TrainingDemo.picture;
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
            places = [.. slots],
            getTeamIndex = m_formationData.GetMemberIndex,
            isPlaced = IsSlotInMonster,
            isOpen = () => m_isInitialized,
            dropped = ReplaceTeam,
            fits = (friend, place) => FindRefusal(friend, place) == null,
        };
        SetupSkillBoard();
        SetupButtons();
        SetupSlots();
        m_skillStatus = await SkillStatusCreator.Create();
        await statusPanel.Initialize();
        SetupDescriptionText();
        await m_friends.Create();
        UpdateUI(isForce: true);
        await FadeIn();
    }

    private async Flow FadeIn()
    {
        await scenes.FadeIn();
        scenes.ActivateEventSystem();
        await hub.howToManager.StartHowTo(HowToType.SpecialTraining, this);
        m_uiAnimatorManager.Activate((int)UILayer.Main);
        m_uiPageScroll.ActivateButtonWithBroadcast();
        m_isInitialized = true;
    }

    private void SetupButtons()
    {
        m_currentTabID = hub.specialTrainingGameData.m_currentTabID;
        for (var tab = TabID.LevelUp; tab < TabID.Max; tab++)
        {
            var chosen = tab;
            var button = m_tabButtons[(int)tab];
            button.Initialize(() => ChangeTab(chosen));
            button.SetSelected(tab == m_currentTabID, 1);
            m_uiAnimatorManager.Regist((int)UILayer.Main, button.m_animator);
        }

        m_uiAnimatorManager.AddExit(m_exitButton, Exit);
        m_uiAnimatorManager.BeginAt((int)UILayer.Main, () => m_friends.FindFirst());
        m_uiAnimatorManager.Add(m_trainingButton, () => Run(Ask()));
        m_uiAnimatorManager.Add(m_resetButton, () => Run(ResetSlots()));
        m_glimbleSortButton.Initialize(m_characterStorage, m_friends.ShowSorted);
        m_uiAnimatorManager.Regist((int)UILayer.Main, m_glimbleSortButton.button);
    }

    private void SetupDescriptionText()
    {
        var title = m_currentTabID == TabID.LevelUp ? Words.Training_ForLevels : Words.Training_ForIdeas;
        statusPanel.SetupDescriptionText(title.text, (title + 1).text);
    }

    private void ChangeTab(TabID tab)
    {
        if (tab == m_currentTabID)
            return;
        m_tabButtons[(int)tab].SetSelected(true, 0);
        m_tabButtons[(int)m_currentTabID].SetSelected(false, 0);
        m_currentTabID = tab;
        SetupDescriptionText();
        RemoveTrainingGlimbleIfNeeded();
        UpdateUI(isForce: true);
    }

    private void Exit() => scenes.Next(ScenePath.CUSTOMTEAM_CUSTOMTEAM, FadeType.Wipe_Tokkun_End);

    // ---- The places of who trains and who helps

    private int GetTeamIndex(int storageIndex) => storageIndex == NONE ? NONE : m_formationData.GetMemberIndex(storageIndex);
    private bool IsSlotInMonster(int storageIndex) => storageIndex != NONE && slots.Any(cell => cell.CellParam.storageIndex == storageIndex);

    private void SetupSlots()
    {
        var before = hub.specialTrainingGameData;
        foreach (var cell in slots)
        {
            cell.Initialize(new()
            {
                operationField = m_operationField,
                ground = ground,
                onReplace = ReplaceTeamCell,
                onRemoveStart = static _ => EventID.Play_SE_SYS_GLIM_REMOVE.Post(),
                onRemoveEnd = RemoveMemberEnd,
                canTeamRemove = static () => true,
                canReplace = CanReplaceTeamCell,
                getStoragePosition = m_friends.GetPosition,
            });
            cell.OnPointDownObservable.Where(_ => m_isInitialized).Subscribe(m_friends.Show).AddTo(this);
        }
        Fill(m_trainingGlimble, before.m_trainingStorageID);
        for (var i = 0; i < m_supportGlimbles.Length; i++)
            Fill(m_supportGlimbles[i], before.m_supportStorageIDs[i]);
    }

    /// <summary>Puts a stored creature into a place, or nobody.</summary>
    private void Fill(CellTeam cell, int storageIndex)
    {
        var creature = m_characterStorage.GetData(storageIndex);
        cell.Setup(new(NONE, cell.sceneObject, creature == null ? NONE : storageIndex, creature, GetTeamIndex(storageIndex)));
    }

    /// <summary>Out of the list into a place.</summary>
    private void ReplaceTeam(CellMonster source, CellTeam dest)
    {
        if (IsSlotInMonster(source.CellParam.storageIndex))
        {
            source.ResetDefaultPosition(withSE: true);
            return;
        }
        if (!CanPlace(source.CellParam, dest))
            return;
        Run(dest.ReplaceTweenAnimation(source.IconController, dest.IconController, source.CellParam, dest.CellParam, isTeam: false, arrived: () =>
        {
            source.ResetDefaultPositionAnimation();
            EventID.Play_SE_SYS_GLIM_SET.Post();
            Fill(dest, source.CellParam.storageIndex);
            UpdateUI(isForce: false);
        }));
    }

    /// <summary>From one place to another.</summary>
    private void ReplaceTeamCell(CellParam thisCellParam, CellParam otherCellParam)
    {
        EventID.Play_SE_SYS_GLIM_SET.Post();
        Fill(thisCellParam.cellObj.Get<CellTeam>(), otherCellParam.storageIndex);
        Fill(otherCellParam.cellObj.Get<CellTeam>(), thisCellParam.storageIndex);
        UpdateUI(isForce: true);
    }

    private bool CanReplaceTeamCell(CellParam thisCellParam, CellParam otherCellParam) =>
        CanPlace(thisCellParam, otherCellParam.cellObj.Get<CellTeam>()) && CanPlace(otherCellParam, thisCellParam.cellObj.Get<CellTeam>(), thisCellParam);

    /// <summary>Whether a creature may take a place; if not, the player is told why.</summary>
    /// <param name="source">The creature.</param>
    /// <param name="target">The place.</param>
    /// <param name="cancelTarget">Whose icon flies back afterwards; the creature's own if left out.</param>
    private bool CanPlace(CellParam source, CellTeam target, CellParam? cancelTarget = null)
    {
        var why = FindRefusal(source, target);
        if (why is { } reason)
            Run(Refuse(reason, cancelTarget ?? source));
        return why == null;
    }

    private Words? FindRefusal(CellParam source, CellTeam target) => target.Get<SpecialTrainingCellExtension>().type switch
    {
        CellType.Support when source.formationIndex != NONE => Words.Training_TeamMemberCannotHelp,
        CellType.Training when m_currentTabID == TabID.LevelUp && source.saveCharaData is { } creature && Calculator.IsMaxLevel(creature.level) => Words.Training_IsAtHighestLevel,
        _ => null,
    };

    private void RemoveMemberEnd(CellParam removed)
    {
        Fill(removed.cellObj.Get<CellTeam>(), NONE);
        UpdateUI(isForce: false);
    }

    private async Flow ResetSlots()
    {
        using var hold = Controls.Hold(this);
        await Step.All([.. slots.Where(static cell => cell.CellParam.saveCharaData != null).Select(static cell => cell.RemoveTeamCoroutine())]);
    }

    /// <summary>Who can't grow any more has no business among those who train for levels.</summary>
    private void RemoveTrainingGlimbleIfNeeded()
    {
        if (m_currentTabID == TabID.LevelUp && trainee is { } creature && Calculator.IsMaxLevel(creature.level))
            Run(m_trainingGlimble.RemoveTeamCoroutine());
    }

    /// <summary>The icon flies back when the player has read why it can't stay.</summary>
    private static async Flow Refuse(Words reason, CellParam icon)
    {
        await Dialog.Tell(reason);
        icon.cellObj.Get<CreatureCell>().ResetDefaultPosition(withSE: true);
    }

    // ---- What the training would bring

    /// <param name="isForce">Shows the skills anew, also of the same creature.</param>
    private void UpdateUI(bool isForce)
    {
        m_friends.Refresh();
        if (m_currentTabID == TabID.SkillFlash)
            UpdateSkill(isForce);
        else
            UpdateExp();

        ShowObstacle();
        var later = hub.specialTrainingGameData;
        later.m_trainingStorageID = m_trainingGlimble.CellParam.storageIndex;
        for (var i = 0; i < m_supportGlimbles.Length; i++)
            later.m_supportStorageIDs[i] = m_supportGlimbles[i].CellParam.storageIndex;
        later.m_currentTabID = m_currentTabID;
    }

    /// <summary>The button is grey until the training can begin. It still tells what is missing. So is the other while nobody has a place.</summary>
    private void ShowObstacle()
    {
        m_trainingButton.Get<ButtonLook>().isOff = FindObstacle() != null;
        m_resetButton.Get<ButtonLook>().isOff = trainee == null && supporters.Count == 0;
    }

    private void UpdateExp()
    {
        m_trainingParam = trainee == null ? null : StoredCreature.Read(trainee.storageIndex);
        var grown = m_trainingParam;
        if (m_trainingParam != null)
        {
            m_trainingExp = m_rules.CalculateExp(m_trainingParam, supporters, hub.goodsEffectParameter.lvTrainingPercent);
            grown = new(m_trainingParam);
            grown.ApplyExp(m_trainingExp, hub.glimbleDataManager);
        }
        Show(m_beforeLevelParam, m_trainingParam);
        Show(m_afterLevelParam, grown);

        static void Show(LevelParam place, Parameter? creature)
        {
            place.count.text = creature == null ? "–" : Words.GlimStatus_LvValue.With(creature.level, 3);
            place.expProgress.value = creature?.expProgress ?? 0;
        }
    }

    private void UpdateSkill(bool isForce)
    {
        m_skillLearnRatio = trainee == null ? 0 : m_rules.CalculateSkillRatio(trainee, supporters, hub.goodsEffectParameter.hiramekiTrainingPercent);
        m_percent.text = Words.Training_Chance.With((int)(m_skillLearnRatio * 100), 3);
        if (!isForce && trainee != null && m_trainingParam?.storageID == trainee.storageIndex)
            return;
        m_selectSkillSlot?.HideFocus();
        m_selectSkillSlot = null;
        m_trainingParam = trainee == null ? null : StoredCreature.Read(trainee.storageIndex);
        m_skillBoard.sceneObject.SetActive(m_trainingParam != null);
        if (m_trainingParam != null)
            m_skillBoard.Setup(m_trainingParam);
    }

    private void SetupSkillBoard()
    {
        m_skillBoard.Initialize(m_uiAnimatorManager, (int)UILayer.Main);
        m_skillBoard.OnPointDownObservable.Where(_ => !m_isTraining).Subscribe(cell => m_skillPress = Run(DescribeSkill(cell))).AddTo(this);
        m_skillBoard.OnPointUpObservable.Where(_ => !m_isTraining).Subscribe(cell =>
        {
            m_skillPress?.Dispose();
            SelectSkillSlot(cell.cellObj.Get<CellSlot>());
        }).AddTo(this);
    }

    /// <summary>Whoever holds a skill wants to read about it.</summary>
    private async Flow DescribeSkill(StoneCellParam cell)
    {
        await Step.Seconds(LONG_PRESS_SECONDS);
        if (cell.skillID == SkillID.Invalid || m_isTraining)
            return;
        m_skillStatus.Setup(m_trainingParam!.potentialConnectMap, cell.slotIndex, cell.skillID);
        var position = cell.cellObj.transform.position;
        m_skillStatus.Show(position.X, position.Y, position.Z);
    }

    private void SelectSkillSlot(CellSlot slot)
    {
        if (slot.CellParam.skillID == SkillID.Invalid)
            return;
        m_selectSkillSlot?.HideFocus();
        m_selectSkillSlot = slot;
        slot.ShowFocus(PotentialType.SkillLink);
        ShowObstacle();
    }

    // ---- The training

    private async Flow Ask()
    {
        if (m_isTraining)
            return;
        if (FindObstacle() is { } why)
        {
            await Dialog.Tell(why);
            return;
        }
        // What and who goes for good is named: a click is enough to choose them.
        var question = m_currentTabID == TabID.LevelUp ? Words.Training_BeginTrainingAsk.text : Words.Training_TryForIdeaAsk.With(SkillUtility.GetSkillName(m_selectSkillSlot!.CellParam.skillID));
        if (await Dialog.Ask($"{question}\n{string.Join("\u00A0· ", supporters.Select(static supporter => supporter.GetName()))}", leadsToNo: true))
            await Train();
    }

    /// <summary>Why the training can't begin; none if it can.</summary>
    private Words? FindObstacle()
    {
        if (trainee == null || supporters.Count == 0)
            return Words.Training_ChooseWhoTrains;
        if (m_currentTabID == TabID.LevelUp)
            return null;
        messages.RegisterMonsterName(0, (MonsterNo)trainee.monsterNo);
        return (MonsterNo)trainee.monsterNo == COPYCAT ? Words.Training_SkillsAreFixed
            : m_selectSkillSlot == null ? Words.Training_ChooseSkillToSwap
            // Nobody shall leave for nothing.
            : !Lottery.HasSkillLeft(m_trainingParam!.potentialConnectMap, hub.glimbleDataManager.GetSpecies(m_trainingParam.monsterNo)) ? Words.Training_NothingLeftToLearn
            : null;
    }

    private async Flow Train()
    {
        var creature = m_trainingParam!;
        m_isTraining = true;
        using var hold = Controls.Hold(this);
        m_demo.SetTrainee(trainee!);
        var status = await GlimbleTeamStatusCreator.Create(new() { parameters = [null, creature, null], sortingOrder = OVERLAY_ORDER }, isActive: false);
        status.NamePowerOfOne();
        Flow? effect = null;
        await hub.ChangeSave(Exchange());

        m_dialogTrainingDemo.WindowIn(soundEventID: EventID.Play_SE_SPARRING_START);
        await Step.UntilNextFrame(m_dialogTrainingDemo.IsFinishAnim);
        await m_demo.Play();
        m_dialogTrainingDemo.WindowOut(UIAnimator.ButtonType.None);
        m_demo.Clear();

        await status.In(isActivate: true);
        await effect!;
        await Step.Until(() => status.isTapBackground);
        ShowOutcome(creature);
        await status.Out(isDeactivate: true);
        status.Destroy();
        m_isTraining = false;
        if (m_isIdeaMissing)
            await Dialog.Tell(Words.Training_NoIdea);
        return;

        async Flow Exchange()
        {
            SendSupportersOff();
            effect = await Grow(status, creature);
            m_characterStorage.Update(creature.SerializeSaveCharacterData(), creature.storageID);
            if (m_currentTabID == TabID.LevelUp)
                KPIManager.SendTrainingLevelup();
            else
                KPIManager.SendTrainingHirameki();
        }
    }

    /// <summary>They leave, and their stones stay.</summary>
    private void SendSupportersOff()
    {
        foreach (var cell in m_supportGlimbles)
        {
            if (cell.CellParam.saveCharaData is not { } supporter)
                continue;
            m_demo.AddSupporter(supporter);
            m_characterStorage.RemoveStone(supporter.storageIndex, new(supporter.potential), PotentialConnectMap.RemoveStoneMode.All);
            m_characterStorage.Remove(supporter.storageIndex);
            Fill(cell, NONE);
        }
    }

    /// <summary>Has the creature grow; returns the flow that shows it.</summary>
    private async Flow<Flow> Grow(GlimbleTeamStatus status, Parameter creature)
    {
        var achievements = hub.achievementSaveAccessor;
        m_isIdeaMissing = false;
        if (m_currentTabID == TabID.LevelUp)
        {
            var results = await status.ApplyExp(m_trainingExp);
            achievements.Increment(AwardID.Key_TrainingLv);
            achievements.Increment(AwardID.TrainingLv);
            return status.ApplyExpEffect(results);
        }

        var slot = m_selectSkillSlot!.CellParam.slotIndex;
        var isSuccess = Rng.Range(0, 100) < (int)(m_skillLearnRatio * 100);
        m_isIdeaMissing = !isSuccess;
        creature.potentialConnectMap.TryGetSkillIndex(out var skill, slot);
        var result = await status.ApplyHirameki(COLUMN, slot, skill, isSuccess);
        achievements.Increment(AwardID.Key_TrainingSkill);
        achievements.Increment(AwardID.TrainingSkill);
        return status.ApplyHiramekiEffect(result!, COLUMN);
    }

    /// <summary>Brings the screen below the overlay up to date.</summary>
    private void ShowOutcome(Parameter creature)
    {
        Fill(m_trainingGlimble, creature.storageID);
        m_friends.ShowCount();
        m_friends.Show(m_trainingGlimble.CellParam);
        RemoveTrainingGlimbleIfNeeded();
        m_glimbleSortButton.UpdateList(m_characterStorage);
        UpdateUI(isForce: true);
    }
}
