namespace Kelvo.Battle.UI;

/// <summary>The time limit of a stage, and what the player sees of it. Without a limit no time is counted.</summary>
public sealed class BattleTimer
{
    private const int MINUTE = 60;

    // Where the panel has its texts: minutes and seconds, and for the last minute seconds alone.
    private const int TEXT_1 = 2;
    private const int TEXT_2 = 3;

    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("hud_in"),
        [UIAnimation.Out] = Crc32.Of("hud_out"),
        [UIAnimation.SpecialIn] = Crc32.Of("hud_last_minute"),
        [UIAnimation.Idle] = 0,
    };

    private int m_timeLimitSecond;
    private bool m_is1MinOver;
    private UIAnimator m_timerAnimator = null!;
    private Text m_text_1 = null!;
    private Text m_text_2 = null!;
    private int m_shownSecond = -1;

    /// <summary>Seconds since the battle began.</summary>
    public float timer { get; private set; }

    public bool HasTimeLimit => m_timeLimitSecond > 0;

    /// <param name="animator">The panel. What it lies on stays hidden without a limit.</param>
    public void Initialize(int timeLimitSecond, UIAnimator animator)
    {
        (m_timeLimitSecond, m_timerAnimator) = (timeLimitSecond, animator);
        if (!HasTimeLimit)
            return;
        animator.transform.parent!.sceneObject.SetActive(true);
        animator.Initialize(s_states);
        m_text_1 = animator.transform.Child(TEXT_1).sceneObject.Get<Text>();
        m_text_2 = animator.transform.Child(TEXT_2).sceneObject.Get<Text>();
        m_is1MinOver = timeLimitSecond >= MINUTE;
        UpdateUI(timeLimitSecond);
    }

    /// <summary>Whether time is up.</summary>
    public bool UpdateTime(float deltaTime)
    {
        if (!HasTimeLimit)
            return false;
        timer += deltaTime;
        var isRemain = IsRemain(out var remainSecond);
        if (m_is1MinOver && remainSecond < MINUTE)
        {
            m_is1MinOver = false;
            m_timerAnimator.PlaySpecialInAnimation();
        }
        UpdateUI((int)remainSecond);
        return !isRemain;
    }

    /// <summary>Goes on from there.</summary>
    public void SetTimer(float timer)
    {
        this.timer = timer;
        UpdateTime(0);
    }

    public bool IsRemain() => IsRemain(out _);

    public bool IsRemain(out float remainSecond)
    {
        remainSecond = MathF.Max(m_timeLimitSecond - timer, 0);
        return m_timeLimitSecond - timer >= 0;
    }

    public void PlayInAnimationIfNeeded()
    {
        if (HasTimeLimit)
            m_timerAnimator.PlayInAnimation();
    }

    public void PlayOutAnimationIfNeeded()
    {
        if (HasTimeLimit)
            m_timerAnimator.PlayOutAnimation();
    }

    private void UpdateUI(int timeSecond)
    {
        if (timeSecond == m_shownSecond)
            return;
        m_shownSecond = timeSecond;
        var hasMinutes = timeSecond >= MINUTE;
        m_text_1.sceneObject.SetActive(hasMinutes);
        m_text_2.sceneObject.SetActive(!hasMinutes);
        if (hasMinutes)
        {
            m_text_1.text = Words.Battle_MinutesAndSeconds.WithTime(timeSecond / MINUTE, timeSecond % MINUTE);
            return;
        }
        messages.RegisterNumber(1, timeSecond, 2, codeType: NumberCodeType.NUM_CODE_HANKAKU);
        m_text_2.text = Words.Battle_SecondsOnly.text;
    }
}
