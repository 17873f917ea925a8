namespace Kelvo.Achievement;

/// <summary>A row of the awards: how far the player has come and what there is to gain.</summary>
public sealed class AchievementButton : Component
{
    private const string POT_PICTURE = "Item_Pot_upgrade";

    [Authored] private UIAnimatorInScrollRect m_uiAnimator;
    [Authored] private Image m_lip;
    [Authored] private Image m_face;
    [Authored] private Text m_titleText;
    [Authored] private Text m_descriptionText;
    [Authored] private Slider m_slider;

    /// <summary>Lies in place of the cushion on rows that can't be opened: what is flat is only read.</summary>
    [Authored] private SceneObject m_off;
    [Authored] private Text m_totalText;
    [Authored] private Text m_goalText;
    [Authored] private SceneObject m_newIcon;
    [Authored] private Image m_icon;
    [Authored] private Image m_rewardIcon;

    private readonly Subject<AchievementData> m_onReleaseFinished = new();
    private RewardStore m_store;
    private AchievementData m_data;
    private StepSequence? m_setupIcon;

    public Observable<AchievementData> onReleaseFinished => m_onReleaseFinished;

    /// <summary>Its pictures are still on their way.</summary>
    public bool IsSetupRunning => m_setupIcon is { isDone: false };

    public void Initialize(UIAnimatorManager uiAnimatorManager, RewardStore store)
    {
        m_store = store;
        uiAnimatorManager.Add(m_uiAnimator, () => m_onReleaseFinished.OnNext(m_data));
    }

    public void Setup(AchievementData data)
    {
        m_data = data;
        var flagWork = m_store.save.flagWork;
        var isOpened = data.IsOpened(flagWork);
        var canOpen = isOpened && !data.IsReceiveAll(flagWork);
        m_newIcon.SetActive(data.CanReceive(flagWork));
        m_off.SetActive(!canOpen);
        m_lip.color = m_face.color = canOpen ? Color.white : Color.clear;
        m_uiAnimator.IsActiveButton = canOpen;

        var label = data.GetMessageLabel(flagWork);
        m_titleText.text = data.titleMsgDataPath.At(label).text;
        m_descriptionText.text = data.descMsgDataPath.At(label).With(data.GetGoal(flagWork), 5);
        var unknown = isOpened ? "" : Words.CountSystem_Secret.text;
        m_totalText.text = isOpened ? Words.MiscSystem_AwardCount.With(data.GetTotal(flagWork), 5) : unknown;
        m_goalText.text = isOpened ? Words.MiscSystem_AwardGoal.With(data.GetGoal(flagWork), 5) : unknown;
        m_slider.value = isOpened ? data.GetProgress(flagWork) : 0;

        m_setupIcon?.Dispose();
        m_setupIcon = Run(SetupIcon());
    }

    private async Flow SetupIcon()
    {
        if (m_data.type == AchievementData.Type.Main)
            await Load("textures_achievement", $"Achievement_main_{m_data.index + 1}", m_icon);
        if (m_data.rewardType == AwardGift.CookRate)
        {
            await LoadPot(m_rewardIcon);
            return;
        }
        m_rewardIcon.sprite = (await m_data.LoadRewardData(m_store)).sprite;
    }

    internal static Flow LoadPot(Image image) => Load("textures_common", POT_PICTURE, image);

    private static async Flow Load(string bundle, string picture, Image image) =>
        image.sprite = await resources.LoadAssetBundleAsyncCoroutine<Sprite>(bundle, picture);
}
