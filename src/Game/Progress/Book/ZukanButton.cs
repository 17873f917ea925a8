namespace Kelvo.Zukan;

/// <summary>An entry of the book: a creature, or the place that is kept for it.</summary>
public sealed class ZukanButton : Component
{
    [Authored] private UIAnimator m_animator;
    [Authored] private Image m_monsterImage;
    [Authored] private Text m_monsterName;
    [Authored] private Text m_monsterNoText;
    [Authored] private SceneObject m_unknown;
    [Authored] private SceneObject m_ring;

    private int m_monsterNo;

    public void Initialize(IReadOnlyDictionary<UIAnimation, int> dictGeneral, Action<int> onClick)
    {
        m_animator.Initialize(dictGeneral);
        m_animator.SetUpdateMode(AnimatorUpdateMode.UnscaledTime);
        m_animator.RegistButtonAnimation();
        m_animator.OnSubmit.Subscribe(_ => onClick(m_monsterNo)).AddTo(this);
    }

    public void Setup(int monsterNo, GlimbleDataManager glimbleDataManager, int chosen)
    {
        m_monsterNo = monsterNo;
        ShowChoice(chosen);
        var exists = monsterNo <= ZukanMenuComponent.total;
        sceneObject.SetActive(exists);
        if (!exists)
            return;
        var isKnown = save.glimbleMemory.GetScoutCount(monsterNo) > 0;
        m_unknown.SetActive(!isKnown);
        m_monsterImage.sprite = isKnown ? GlimbleDataManager.LoadIconSprite((MonsterNo)monsterNo) : null;
        m_monsterName.text = isKnown ? glimbleDataManager.GetMonsterName((MonsterNo)monsterNo) : "";
        m_monsterNoText.text = ZukanMenuComponent.Number(monsterNo);
    }

    /// <summary>Marks the entry if the page beside the list tells of it.</summary>
    public void ShowChoice(int chosen) => m_ring.SetActive(m_monsterNo == chosen);
}
