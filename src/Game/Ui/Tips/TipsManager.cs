namespace Kelvo.Tips;

using static Kelvo.UI.UIAnimator;

/// <summary>Shows a tip in front of the fade while the next scene loads, long enough to be read. Who has read it sooner taps.</summary>
public sealed class TipsManager
{
    /// <summary>This tip keeps its title and takes its text from further down.</summary>
    private const int SPECIAL_TIP = 42;
    private const int SPECIAL_TEXT = 142;

    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("window_tips_in"),
        [UIAnimation.Out] = Crc32.Of("window_tips_out"),
        [UIAnimation.Idle] = Crc32.Of("window_tips_idle"),
    };

    private enum State { None, Running, RequestTerminate, Terminate }

    private UIAnimator m_tipsAnimator = null!;
    private Text m_tipsContentText = null!;
    private Text m_tipsExplainText = null!;
    private StageLayerData m_stageLayerData = null!;
    private TipsType m_requetType;
    private State m_state;

    public void Initialize(Transform tipsWindow, StageLayerData stageLayerData)
    {
        var window = tipsWindow.Child(0);
        m_tipsAnimator = window.sceneObject.Get<UIAnimator>();
        m_tipsAnimator.Initialize(s_states);
        m_tipsContentText = window.Child(1).Child(0).sceneObject.Get<Text>();
        m_tipsExplainText = window.Child(1).Child(1).sceneObject.Get<Text>();
        m_stageLayerData = stageLayerData;
    }

    /// <summary>The kind of the next tip; the one after it is ordinary again.</summary>
    public void RequestType(TipsType type) => m_requetType = type;

    public void RequestTerminate()
    {
        if (m_state == State.Running)
            m_state = State.RequestTerminate;
    }

    public bool IsRunning() => m_state is State.Running or State.RequestTerminate;
    public bool IsTerminate() => m_state == State.Terminate;

    public async Flow StartCoroutine(FadeType fadeType)
    {
        m_state = State.Running;
        var window = m_tipsAnimator.transform.parent!.sceneObject;
        // Also if something goes wrong: the next scene shows itself only then.
        using var end = Disposable.Create(() =>
        {
            window.SetActive(false);
            m_state = State.Terminate;
        });
        await Step.Until(() => FadeManager.instance.IsFinished(fadeType, withTips: false));

        Choose();
        var shown = 0f;
        window.SetActive(true);
        m_tipsAnimator.PlayInAnimation();
        do
        {
            await Step.nextFrame;
            shown += Time.unscaledDelta;
            if (HasTapped())
                shown = hub.miscData.tips.wait;
            if (m_tipsAnimator.IsFinish() && (shown < hub.miscData.tips.wait || m_state == State.Running))
                m_tipsAnimator.SetTime(UIAnimation.Idle, 0);
        }
        while (shown < hub.miscData.tips.wait || m_state == State.Running || !m_tipsAnimator.IsFinish());

        m_tipsAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(m_tipsAnimator.IsFinish);
    }

    private static bool HasTapped()
    {
        foreach (var touch in EngineInput.touches)
            if (touch.phase == TouchPhase.Began)
                return true;
        // While the scene loads, the pad makes no taps.
        return Kelvo.Input.InputManager.instance is { } input && Array.Exists(input.inputModule.tapButtonIds, input.GetButtonDown);
    }

    private void Choose()
    {
        var (hub, flags) = (GameData.instance, save.flagWork);
        var id = hub.tipsDataSet.LotteryTipsID(m_requetType, m_stageLayerData.GetClearLayerID(flags), flags);
        m_requetType = TipsType.Always;
        m_tipsContentText.text = DataPath.TIPS_TEXT.At(id == SPECIAL_TIP ? SPECIAL_TEXT : id).text;
        m_tipsExplainText.text = DataPath.TIPS_TITLE.At(id).text;
    }
}
