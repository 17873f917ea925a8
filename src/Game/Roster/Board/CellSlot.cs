namespace Kelvo.CustomMonster;

using static Kelvo.UI.UIAnimator.AnimationType;
using IconType = CustomMonsterIcon.IconType;

/// <summary>
/// A cell of a creature's board. It shows what lies on its slot, tells what is done to its icon, and plays how icons come and go;
/// what a drop means is up to the screen.
/// </summary>
public sealed class CellSlot : Component
{
    private static readonly Dictionary<UIAnimation, int> s_focusStates = new() { [Idle] = Crc32.Of("focus_idle") };

    private static readonly Dictionary<UIAnimation, int> s_bingoStates = new()
    {
        [In] = Crc32.Of("bingo_mark_in"),
        [Out] = Crc32.Of("bingo_mark_out"),
        [Idle] = Crc32.Of("bingo_mark_idle"),
    };

    [Authored] private Image m_blankImage;
    [Authored] private Image m_skillBlankImage;
    [Authored] private CustomMonsterIcon m_icon;
    [Authored] private IconController m_iconController;
    [Authored] private UIAnimator m_buttonAnimator;
    [Authored] private SceneObject m_newIcon;
    [Authored] private UIAnimator m_focusDiamondAnimator;
    [Authored] private UIAnimator m_focusSquareAnimator;

    // One for each kind of stone that the skill to the left takes.
    [Authored] private Image m_attachColorCharge;
    [Authored] private Image m_attachColorContinue;
    [Authored] private Image m_attachColorExtend;
    [Authored] private Image m_attachColorNway;
    [Authored] private Image m_attachColorAddTeamBuff;
    [Authored] private Image m_attachColorBuffTimeUp;

    [Authored] private SceneObject m_crackObj;
    [Authored] private Slider m_crackGauge;
    [Authored] private SceneObject m_passiveSelectMarker;
    [Authored] private SceneObject m_skillSelectMarker;
    [Authored] private Text m_mainPropValue;
    [Authored] private Image m_atkBlank;
    [Authored] private Image m_hpBlank;
    [Authored] private Image m_hpatkBlank;
    [Authored] private Image m_atkCrack;
    [Authored] private Image m_hpCrack;
    [Authored] private Image m_hpatkCrack;
    [Authored] private UIAnimator m_bingoMark;

    // Which stones a place takes: large while it is empty, else in its corner.
    [Authored] private SceneObject[] m_emptySigns = [];
    [Authored] private SceneObject[] m_stoneSigns = [];

    private readonly Subject<StoneCellParam> m_OnPointDownSubject = new();
    private readonly Subject<StoneCellParam> m_OnPointUpSubject = new();
    private readonly Subject<CellSlot> m_OnStartDragSubject = new();
    private readonly Subject<EndDragParam> m_OnEndDragSubject = new();
    private readonly Subject<Unit> m_OnResetDefault = new();
    private bool m_isSkillIcon;
    private bool m_isSelected;

    /// <param name="other">What the icon was dropped on, if anything.</param>
    public sealed record EndDragParam(CellSlot cellSlot, TriggerArea? other);

    public StoneCellParam CellParam { get; private set; }
    public UIAnimator ButtonAnimator => m_buttonAnimator;
    public PotentialConnectMap.Slot Slot { get; private set; }

    public Observable<StoneCellParam> OnPointDownObservable => m_OnPointDownSubject;
    public Observable<StoneCellParam> OnPointUpObservable => m_OnPointUpSubject;
    public Observable<CellSlot> OnStartDragObservable => m_OnStartDragSubject;
    public Observable<EndDragParam> OnEndDragObservable => m_OnEndDragSubject;

    /// <summary>The icon is back in its cell.</summary>
    public Observable<Unit> OnResetDefault => m_OnResetDefault;

    /// <summary>To be called once, while the icon is in its place.</summary>
    public void Initialize()
    {
        PlaceCell.Initialize(m_buttonAnimator);
        m_focusDiamondAnimator.Initialize(s_focusStates);
        m_focusSquareAnimator.Initialize(s_focusStates);
        m_bingoMark.Initialize(s_bingoStates);
        // Its size may not follow the cell, which it leaves while it is dragged.
        ((RectTransform)m_icon.transform).size = ((RectTransform)transform).size;
        m_iconController.Initialize();
        m_iconController.OnPointerDownObservable.Subscribe(_ => m_OnPointDownSubject.OnNext(CellParam)).AddTo(this);
        m_iconController.OnPointerUpObservable.Subscribe(_ => m_OnPointUpSubject.OnNext(CellParam)).AddTo(this);
        m_iconController.OnStartDragObservable.Subscribe(_ => m_OnStartDragSubject.OnNext(this)).AddTo(this);
        m_iconController.OnEndDragObservable.Subscribe(other => m_OnEndDragSubject.OnNext(new(this, other))).AddTo(this);
    }

    /// <summary>Says where the icon goes while it is dragged.</summary>
    public void Setup(Transform operationField) => m_iconController.Setup(operationField);

    internal void StandOn(IButtonGround? ground) => m_iconController.ground = ground;

    // ---- What lies on the slot

    public void Setup(PotentialConnectMap.Slot slot, PotentialConnectMap potentialConnectMap, bool isDisableDrag)
    {
        var (potentialStorage, stones) = (save.potentialStorage, hub.potentialDataManager);
        transform.localScale = System.Numerics.Vector3.One;
        Slot = slot;
        m_iconController.SetAsDefaultSibling(isSetPosition: true);

        var iconType = GetIconType(slot);
        var stone = iconType == IconType.Stone
            ? CreatePotentialExecutor.CreatePotentialCommandsExecutor(potentialStorage.GetData(slot.stoneStrageID)) : null;
        var header = stone?.header;
        var potentialType = header?.potentialType ?? (slot.slotType == SlotType.SkillLink ? PotentialType.SkillLink : PotentialType.Passive);
        if (header != null)
            m_isSkillIcon = potentialType == PotentialType.SkillLink;
        CellParam = new()
        {
            cellObj = sceneObject,
            slotIndex = slot.index,
            skillID = slot.skillID,
            stoneStorageID = slot.stoneStrageID,
            isActive = slot.isActive,
            iconController = m_iconController,
            monsterStorageIndex = slot.stoneStrageID == -1 ? -1 : potentialStorage.GetCharacterStorageIndex(slot.stoneStrageID),
            executor = stone,
            potentialType = potentialType,
            graphicType = header?.graphicType ?? StoneGraphicType.Attack,
            propertyType = slot.slotPropertyType,
        };

        if (potentialType == PotentialType.Passive)
            ShowPlace(slot, iconType, potentialConnectMap);
        else if (iconType != IconType.Skill)
            SetupAttachSkillStone(potentialConnectMap.GetSlotSkillID(slot.index));
        SetActive(slot, iconType);
        m_newIcon.SetActive(slot.stoneStrageID != -1 && potentialStorage.IsNew(slot.stoneStrageID));
        m_icon.SetupCharmIconImage(slot, iconType, CellParam.graphicType, header?.rank ?? 1, header?.rarity ?? 1, stones.stoneGraphicDataSet, potentialType);
        AllowTouches(iconType, isDisableDrag);

        if (stone is { commands: [var mainProperty, ..] })
            m_mainPropValue.text = stones.GetPropertyValueString(mainProperty, isPlusMinus: false);
    }

    public static IconType GetIconType(PotentialConnectMap.Slot slot) =>
        slot.skillID != SkillID.Invalid ? IconType.Skill
        : slot.stoneStrageID != -1 ? IconType.Stone
        : slot.isActive ? IconType.Blank : IconType.None;

    /// <param name="progress">Toward the opening of the place, from 0 to 1. The gauge is seen only where it has begun.</param>
    public void SetupCrackProgress(float progress)
    {
        m_crackGauge.value = progress;
        m_crackGauge.sceneObject.SetActive(progress > 0);
    }

    private void ShowPlace(PotentialConnectMap.Slot slot, IconType iconType, PotentialConnectMap potentialConnectMap)
    {
        var isLocked = iconType == IconType.None;
        var isOpen = iconType is IconType.Stone or IconType.Blank;
        Image[] cracks = [m_atkCrack, m_hpCrack, m_hpatkCrack], blanks = [m_atkBlank, m_hpBlank, m_hpatkBlank];
        for (var kind = SlotPropertyType.Attack; kind <= SlotPropertyType.Multi; kind++)
        {
            cracks[(int)kind].sceneObject.SetActive(isLocked && slot.slotPropertyType == kind);
            blanks[(int)kind].sceneObject.SetActive(isOpen && slot.slotPropertyType == kind);
        }
        foreach (var sign in m_emptySigns)
            sign.SetActive(iconType == IconType.Blank);
        foreach (var sign in m_stoneSigns)
            sign.SetActive(iconType == IconType.Stone);
        m_crackObj.SetActive(isLocked);
        SetupCrackProgress(potentialConnectMap.GetNextActivateSlotIndex() == slot.index ? potentialConnectMap.GetNextActivateSlotProgress() : 0);
    }

    /// <summary>Marks the kinds of stones that would change the skill to which the slot belongs.</summary>
    private void SetupAttachSkillStone(SkillID skill)
    {
        var resource = skill == SkillID.Invalid ? null : hub.skillDataResourceSet.datas[(int)skill];
        foreach (var (kind, mark) in new[]
        {
            (StoneGraphicType.SkillCharge, m_attachColorCharge), (StoneGraphicType.SkillContinue, m_attachColorContinue),
            (StoneGraphicType.SkillExtend, m_attachColorExtend), (StoneGraphicType.SkillNway, m_attachColorNway),
            (StoneGraphicType.SkillAddTeamBuff, m_attachColorAddTeamBuff), (StoneGraphicType.SkillBuffTimeUp, m_attachColorBuffTimeUp),
        })
        {
            mark.sceneObject.SetActive(resource?.IsEnablePotentialGraphicType(kind) ?? false);
            mark.color = hub.potentialDataManager.stoneColorDataSet.skillStatusFrame[(int)kind];
        }
    }

    private void SetActive(PotentialConnectMap.Slot slot, IconType iconType)
    {
        // Places for stones have grounds of their own.
        m_blankImage.sceneObject.SetActive(slot.isActive && iconType == IconType.Skill);
        m_skillBlankImage.sceneObject.SetActive(slot.isActive && slot.slotType == SlotType.SkillLink && iconType != IconType.Skill);
        m_icon.sceneObject.SetActive(slot.isActive && iconType != IconType.None);
        m_icon.SetActiveCollider(iconType != IconType.Skill);
        m_mainPropValue.sceneObject.SetActive(iconType == IconType.Stone && slot.slotType == SlotType.Other);
        DeActiveBingo();
    }

    /// <summary>During the lessons nothing can be dragged.</summary>
    private void AllowTouches(IconType iconType, bool isDisableDrag)
    {
        if (isDisableDrag || !TutorialProgress.IsFinished())
        {
            m_iconController.SetPossibleDrag(false);
            return;
        }
        m_iconController.SetPossibleDrag(iconType == IconType.Stone);
        m_iconController.SetPossibleTap(iconType is IconType.Stone or IconType.Skill);
    }

    // ---- Marks

    public void OnSelect()
    {
        m_isSelected = true;
        m_passiveSelectMarker.SetActive(!m_isSkillIcon);
        m_skillSelectMarker.SetActive(m_isSkillIcon);
        m_buttonAnimator.PlaySelectAnimation();
    }

    public async Flow OnUnSelect()
    {
        m_isSelected = false;
        m_buttonAnimator.PlayUnSelectAnimation();
        await Step.UntilNextFrame(() => m_buttonAnimator.IsFinish(UnSelect));
        if (!m_isSelected) // quick fingers have chosen it again
            DeActiveSelect();
    }

    public void DeActiveSelect()
    {
        m_passiveSelectMarker.SetActive(false);
        m_skillSelectMarker.SetActive(false);
    }

    /// <summary>Frames the cell as one on which a stone of that kind may be dropped, or that something happens to.</summary>
    /// <param name="speed">How fast the frame beats, against its own speed.</param>
    public void ShowFocus(PotentialType potentialType, float speed = 1)
    {
        HideFocus();
        var focus = potentialType == PotentialType.SkillLink ? m_focusDiamondAnimator : m_focusSquareAnimator;
        focus.sceneObject.SetActive(true);
        m_icon.SetWaiting(true);
        focus.Animator?.speed = speed;
        focus.PlayIdleAnimation();
    }

    public void HideFocus()
    {
        m_focusDiamondAnimator.sceneObject.SetActive(false);
        m_focusSquareAnimator.sceneObject.SetActive(false);
        m_icon.SetWaiting(false);
    }

    /// <summary>The cell is part of a full line.</summary>
    public async Flow ShowBingoEffect()
    {
        m_bingoMark.sceneObject.SetActive(true);
        m_bingoMark.SetTime(In, 0);
        m_bingoMark.PlayInAnimation();
        await Step.UntilNextFrame(() => m_bingoMark.IsFinish(In));
        m_bingoMark.PlayIdleAnimation();
    }

    public async Flow HideBingoEffect()
    {
        m_bingoMark.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_bingoMark.IsFinish(Out));
        DeActiveBingo();
    }

    public void DeActiveBingo() => m_bingoMark.sceneObject.SetActive(false);

    // ---- How icons come and go

    public Flow PlayOnStartDragAnimation() => PlaceCell.TakeIcon(m_buttonAnimator);

    public Flow PlayOnReleaseAnimation() => PlaceCell.PutIconDown(m_buttonAnimator);

    /// <summary>Has the icon fly back into its cell.</summary>
    public async Flow ResetDefaultPosition()
    {
        await m_iconController.Fly(transform.position);
        EventID.Play_SE_SYS_STONE_SET.Post();
        m_OnResetDefault.OnNext(Unit.Default);
    }

    public async Flow ResetDefaultPositionAnimation(bool isResetDefault)
    {
        m_buttonAnimator.PlayOnReturnAnimation();
        await Step.UntilNextFrame(() => m_buttonAnimator.IsFinish(Return));
        await Step.nextFrame;
        m_buttonAnimator.PlaySelectAnimation();
        if (isResetDefault)
            m_OnResetDefault.OnNext(Unit.Default);
    }
}
