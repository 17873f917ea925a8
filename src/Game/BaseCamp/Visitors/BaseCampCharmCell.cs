namespace Kelvo.BaseCamp;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>A place of a guest's charm patch, to be looked at: a skill tells more while it is held.</summary>
public sealed class BaseCampCharmCell : Component
{
    private static readonly Dictionary<UIAnimation, int> s_states = new() { [Press] = 0, [Return] = 0, [Release] = 0 };

    [Authored] internal UIAnimator m_uiAnimator;
    [Authored] internal Image m_iconImage;
    [Authored] internal Image m_blankImage;
    [Authored] internal Image m_skillBlankImage;

    private readonly Subject<PotentialConnectMap.Slot> m_onShowStatus = new();
    private readonly Subject<Unit> m_onHideStatus = new();
    private PotentialConnectMap.Slot? m_currentSlot;

    public Observable<PotentialConnectMap.Slot> OnShowStatusObservable => m_onShowStatus;
    public Observable<Unit> OnHideStatusObservable => m_onHideStatus;

    public void Initialize()
    {
        m_uiAnimator.Initialize(s_states);
        m_uiAnimator.OnPress.Subscribe(_ =>
        {
            if (m_currentSlot is { } slot && slot.skillID != SkillID.Invalid)
                m_onShowStatus.OnNext(slot);
        }).AddTo(this);
        m_uiAnimator.OnReturn.Merge(m_uiAnimator.OnRelease).Subscribe(_ => m_onHideStatus.OnNext(Unit.Default)).AddTo(this);
    }

    public void Setup(PotentialConnectMap.Slot slot)
    {
        m_currentSlot = slot;
        var (type, isSkillPlace) = (CellSlot.GetIconType(slot), slot.slotType == SlotType.SkillLink);
        if (type == CustomMonsterIcon.IconType.Skill)
            m_iconImage.sprite = SkillUtility.GetSkillIcon(slot.skillID);
        else if (type == CustomMonsterIcon.IconType.Stone)
            m_iconImage.sprite = LoadStone(slot.stoneStrageID);
        SetActive(
            isIconActive: type is CustomMonsterIcon.IconType.Skill or CustomMonsterIcon.IconType.Stone,
            isBlankActive: type == CustomMonsterIcon.IconType.Stone || type == CustomMonsterIcon.IconType.Blank && !isSkillPlace,
            isSkillBlankActive: type == CustomMonsterIcon.IconType.Skill || type == CustomMonsterIcon.IconType.Blank && isSkillPlace);
    }

    public void SetActive(bool isIconActive, bool isBlankActive, bool isSkillBlankActive)
    {
        m_iconImage.sceneObject.SetActive(isIconActive);
        m_blankImage.sceneObject.SetActive(isBlankActive);
        m_skillBlankImage.sceneObject.SetActive(isSkillBlankActive);
    }

    private static Sprite? LoadStone(short key)
    {
        var stone = CreatePotentialExecutor.CreatePotentialCommandsExecutor(save.potentialStorage.GetData(key));
        return StoneDescription.LoadPicture(stone.GetHeader());
    }
}
