namespace Kelvo.CustomMonster;

/// <summary>The picture in a cell: a stone, a skill, or nothing that something can be dropped on.</summary>
public sealed class CustomMonsterIcon : Component
{
    [Authored] private Image m_iconImage;
    [Authored] private Image m_shadowSquareImage;
    [Authored] private Image m_shadowDiamondImage;
    [Authored] private Image? m_glimbleIcon;
    [Authored] private TriggerArea m_iconCollider;

    // Where the picture stands: a stone of the board leaves room for its value.
    [Authored] private RectTransform m_boardStonePlace;
    [Authored] private RectTransform m_skillStonePlace;
    [Authored] private RectTransform m_skillPlace;

    public enum IconType
    {
        /// <summary>Locked.</summary>
        None,
        Stone,
        Skill,

        /// <summary>Open and empty.</summary>
        Blank,
        Length,
    }

    public IconType CurrentIconType { get; private set; }

    public void SetupCharmIconImage(
        PotentialConnectMap.Slot slot, IconType iconType, StoneGraphicType stoneGraphicType, int rank, int rarity,
        StoneGraphicDataSet stoneGraphicDataSet, PotentialType potentialType)
    {
        CurrentIconType = iconType;
        SetAlpha(1);
        switch (iconType)
        {
            case IconType.Stone:
                ShowStone(stoneGraphicType, rank, rarity, stoneGraphicDataSet, potentialType);
                break;
            case IconType.Skill:
                Show(SkillUtility.GetSkillIcon(slot.skillID), m_skillPlace);
                ShowShadow(null);
                break;
            case IconType.Blank:
                SetAlpha(0);
                ShowShadow(null);
                break;
        }
        transform.localPosition = Vector3.Zero;
        m_iconImage.sceneObject.SetActive(true);
    }

    /// <summary>Shows a stone that lies on no board.</summary>
    public void SetupStoneIconImage(StoneGraphicType stoneGraphicType, int rank, int rarity, StoneGraphicDataSet stoneGraphicDataSet, PotentialType potentialType)
    {
        ShowStone(stoneGraphicType, rank, rarity, stoneGraphicDataSet, potentialType);
        SetAlpha(1);
    }

    public void SetAlpha(float alpha) => m_iconImage.alpha = alpha;

    /// <summary>The creature that the stone belongs to; none for number 0.</summary>
    public void SetupGlimbleIconImage(MonsterNo monsterNo)
    {
        if (m_glimbleIcon == null)
            return;
        m_glimbleIcon.sceneObject.SetActive(monsterNo != 0);
        if (monsterNo != 0)
            m_glimbleIcon.sprite = GlimbleDataManager.LoadIconSprite(monsterNo);
    }

    /// <summary>Whether it would take what is dragged now.</summary>
    public void SetWaiting(bool isWaiting) => m_iconCollider.isWaiting = isWaiting;

    /// <summary>Whether something can be dropped here.</summary>
    public void SetActiveCollider(bool isActive) => m_iconCollider.isEnabled = isActive;

    private void ShowStone(StoneGraphicType stoneGraphicType, int rank, int rarity, StoneGraphicDataSet stoneGraphicDataSet, PotentialType potentialType)
    {
        var isSkillLink = potentialType == PotentialType.SkillLink;
        var sprite = stoneGraphicDataSet.LoadIcon(stoneGraphicType, rank, rarity);
        Show(sprite, isSkillLink ? m_skillStonePlace : m_boardStonePlace);
        ShowShadow(sprite == null ? null : isSkillLink ? m_shadowDiamondImage : m_shadowSquareImage);
    }

    /// <summary>Without a new picture the old one stays.</summary>
    private void Show(Sprite? sprite, RectTransform place)
    {
        if (sprite != null)
            m_iconImage.sprite = sprite;
        Place.Of(place).Give(m_iconImage.rectTransform);
    }

    private void ShowShadow(Image? shadow)
    {
        m_shadowSquareImage.sceneObject.SetActive(shadow == m_shadowSquareImage);
        m_shadowDiamondImage.sceneObject.SetActive(shadow == m_shadowDiamondImage);
    }
}
