namespace Kelvo.Achievement;

using static Kelvo.UI.UIAnimator.AnimationType;

/// <summary>One of the two lists of awards, with the tab that shows it.</summary>
public sealed class AchievementWindow : Component
{
    [Authored] private Type m_type;
    [Authored] private Text m_titleText;
    [Authored] private UIAnimator m_titleButton;
    [Authored] private ScrollRect m_scrollRect;
    [Authored] private UIInfinityScroll m_infinityScroll;
    [Authored] private AchievementButton m_buttonBase;
    [Authored] private SceneObject m_newIcon;

    private readonly Subject<AchievementData> m_onButtonTap = new();
    private readonly List<AchievementButton> m_rows = [];
    private AchievementDataSet m_dataSet;

    public enum Type { Main, Challenge }

    public UIAnimator titleButton => m_titleButton;

    /// <summary>A row that has something to show was tapped.</summary>
    public Observable<AchievementData> onButtonTap => m_onButtonTap;

    /// <summary>A row still loads its pictures.</summary>
    public bool IsSetupRunning => m_rows.Exists(static row => row.IsSetupRunning);

    public bool IsActiveItemList => m_scrollRect.sceneObject.isActive;

    private List<AchievementData> list => m_type == Type.Main ? m_dataSet.keyDatas : m_dataSet.challengeDatas;

    public async Flow Initialize(UIAnimatorManager uiAnimatorManager, AchievementDataSet dataSet, RewardStore store)
    {
        m_dataSet = dataSet;
        await Step.nextFrame;
        m_titleButton.Initialize(ButtonStates.tab);
        m_titleButton.SetupTouchType(UIAnimator.TouchType.Press);
        uiAnimatorManager.Regist((int)AchievementUIPresenter.UILayer.Default, m_titleButton);
        m_titleText.text = (m_type == Type.Main ? Words.CountSystem_Journey : Words.CountSystem_Challenges).text;

        m_infinityScroll.OnSetupItem.Subscribe(item => item.itemObj.Get<AchievementButton>().Setup(list[item.itemIndex])).AddTo(this);
        m_infinityScroll.CreateScrollItemList((RectTransform)m_buttonBase.transform, list.Count, list.Count, item =>
        {
            var row = item.itemObj.Get<AchievementButton>();
            row.Initialize(uiAnimatorManager, store);
            row.onReleaseFinished.Subscribe(m_onButtonTap.OnNext).AddTo(this);
            m_rows.Add(row);
        });
        SetSelected(false);
    }

    /// <summary>Brings the tab forward or puts it back.</summary>
    public void SetSelected(bool isSelected)
    {
        m_titleButton.ResetDown();
        m_titleButton.SetTime(isSelected ? Select : UnSelect, 0);
        m_scrollRect.sceneObject.SetActive(isSelected);
    }

    /// <summary>Puts the rows into their order again and fills them anew.</summary>
    public void UpdateItemList(FlagWork flagWork)
    {
        m_dataSet.Sort(flagWork);
        m_infinityScroll.UpdateItemList();
    }

    /// <summary>Marks the tab while a reward waits behind it.</summary>
    public void UpdateMark(FlagWork flagWork) =>
        m_newIcon.SetActive(m_type == Type.Main ? m_dataSet.CanReceiveAnyMain(flagWork) : m_dataSet.CanReceiveAnyChallenge(flagWork));
}
