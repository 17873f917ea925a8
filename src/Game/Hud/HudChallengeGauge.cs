/*
 * Shows the progress towards the bonus stage in two steps that run in order. Setup compares the
 * saved count with the one kept in hub.battleData, stores the new one there and puts the slider
 * where it was seen last. Play then moves the slider to the new share, sets the full or filling
 * look and, if the gauge is full, starts the guide. A hold on the buttons may last from Setup
 * until Play has finished growing the gauge.
 */
namespace Kelvo.UI;

/// <summary>How near the next bonus stage is. Whoever comes back from a stage sees the gauge grow.</summary>
internal sealed class HudChallengeGauge
{
    private const float GROW_SECONDS = 1;
    private const float SECONDS_BEFORE_GUIDE = 0.3f;

    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.Select] = Crc32.Of("gauge_full"),
        [UIAnimation.UnSelect] = Crc32.Of("gauge_filling"),
    };

    private readonly CommonUIManager m_hud;
    private readonly ChallengeStageParam m_shown;
    private bool m_isSkipAnimation;
    private float m_oldPercent;
    private float m_currentPercent;

    /// <summary>From before the curtain opens until the gauge has grown.</summary>
    private Hold? m_growth;

    public HudChallengeGauge(CommonUIManager hud, ChallengeStageParam shown)
    {
        (m_hud, m_shown) = (hud, shown);
        shown.gaugeAnim.Initialize(s_states);
        hud.uiAnimatorManager.Regist((int)CommonUIManager.UILayer.Default, shown.gaugeAnim);
    }

    private bool isFull => m_currentPercent >= 1;

    public async Flow Setup()
    {
        m_shown.titleText.text = Words.Worldmap_BonusStage.text;
        var rounds = (float)hub.miscData.battle.drop.propertyNum.rareDropAroundNum;
        // The old count has to be read before it is overwritten below. As rounds is a float, the
        // shares keep their fraction: with 10 rounds, counts of 3 and 5 give 0.3 and 0.5.
        var (old, now) = (hub.battleData.challengeStageCount, save.battleData.aroundCount);
        (m_oldPercent, m_currentPercent) = (old / rounds, now / rounds);
        hub.battleData.challengeStageCount = now;

        // After the start of the game nobody knows what the gauge showed last.
        m_isSkipAnimation = old < 0 || old == now;
        m_shown.slider.value = m_isSkipAnimation ? m_currentPercent : m_oldPercent;
        // Releases a hold whose Play never came, before its only reference is replaced.
        m_growth?.Dispose();
        m_growth = m_isSkipAnimation ? null : Controls.Hold(m_hud, Held.Buttons, isLong: true);
        // In the other cases the look waits for Play, so a gauge that is yet to grow doesn't look
        // full too early.
        if (old < 0)
            ShowState();
        await Step.nextFrame;
    }

    public async Flow Play()
    {
        if (!m_isSkipAnimation)
            await Gauges.Grow(m_hud, m_oldPercent, m_currentPercent, GROW_SECONDS, value => m_shown.slider.value = value);
        m_growth?.Dispose();
        if (isFull)
            EventID.Play_SE_WORLD_RARE_METER_MAX.Post();
        ShowState();
        if (!isFull)
            return;
        await Step.Seconds(SECONDS_BEFORE_GUIDE);
        await hub.howToManager.StartHowTo(HowToType.CircumferenceBonus, m_hud);
    }

    private void ShowState()
    {
        if (isFull)
            m_shown.gaugeAnim.PlaySelectAnimation();
        else
            m_shown.gaugeAnim.PlayUnSelectAnimation();
    }
}
