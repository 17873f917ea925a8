namespace Kelvo.CustomStone;

/// <summary>A small window in which the player says what stones to list. With nothing chosen that is all of them.</summary>
public sealed class StoneFilter : Component
{
    [Authored] private UIAnimator m_openButton;
    [Authored] private ButtonLook m_openButtonLook;
    [Authored] private UIAnimator m_filterWindow;

    /// <summary>In the order of <see cref="FilterType"/>.</summary>
    [Authored] private ButtonLook[] m_filterButtons = [];
    [Authored] private UIAnimator m_resetButton;

    private readonly HashSet<FilterType> m_filterTypeList = [];
    private Action m_onChange;

    public enum FilterType
    {
        /// <summary>Stones beside skills.</summary>
        Skill,

        /// <summary>Stones of the board.</summary>
        Passive,

        /// <summary>Those with a rim of silver or gold.</summary>
        Special,

        /// <summary>Those that the chosen work can change.</summary>
        SetPossible,
    }

    public bool isShowFilter { get; private set; }

    public void Initialize(UIAnimatorManager buttons, Action onChange)
    {
        m_onChange = onChange;
        m_filterWindow.Initialize(ButtonStates.window);
        buttons.Add(m_openButton, () => Show(!isShowFilter));
        for (var i = 0; i < m_filterButtons.Length; i++)
        {
            var type = (FilterType)i;
            buttons.Add(m_filterButtons[i].Get<UIAnimator>(), () => UpdateFilterList(type));
        }
        buttons.Add(m_resetButton, () =>
        {
            m_filterTypeList.Clear();
            ShowChoice();
        });
    }

    /// <param name="isOf">Whether the stone is of a kind.</param>
    public bool IsFilter(Func<FilterType, bool> isOf) => m_filterTypeList.Count == 0 || m_filterTypeList.Any(isOf);

    public void Show(bool isShown)
    {
        isShowFilter = isShown;
        m_filterWindow.sceneObject.SetActive(isShown);
        m_filterWindow.PlayInAnimation();
    }

    private void UpdateFilterList(FilterType type)
    {
        if (!m_filterTypeList.Remove(type))
            m_filterTypeList.Add(type);
        ShowChoice();
    }

    private void ShowChoice()
    {
        for (var i = 0; i < m_filterButtons.Length; i++)
            m_filterButtons[i].isChosen = m_filterTypeList.Contains((FilterType)i);
        m_openButtonLook.isChosen = m_filterTypeList.Count > 0;
        m_onChange();
    }
}
