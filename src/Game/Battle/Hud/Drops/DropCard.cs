namespace Kelvo.Battle.UI;

/// <summary>A card of the drop window: pops up with the sound of what it shows.</summary>
public abstract class DropCard : Component
{
    [Authored] private UIAnimator m_uiAnimator;

    /// <summary>It comes without a sound.</summary>
    protected bool m_isSecretMode;

    protected abstract IReadOnlyDictionary<UIAnimation, int> states { get; }
    protected abstract LotteryResultType resultType { get; }

    public void Initialize(AnimatorUpdateMode mode)
    {
        m_uiAnimator.Initialize(states);
        m_uiAnimator.SetUpdateMode(mode);
    }

    /// <param name="isHurried">It comes at once, and nobody waits for its motion.</param>
    public async Flow In(float delaySecond, Func<bool> isHurried)
    {
        for (var second = 0f; second < delaySecond && !isHurried(); second += Time.delta)
            await Step.nextFrame;
        m_uiAnimator.PlayInAnimation();
        if (!m_isSecretMode)
            SoundManager.instance.PlayDropSE(null, resultType);
        await Step.UntilNextFrame(() => isHurried() || m_uiAnimator.IsFinish(UIAnimation.In));
    }

    public async Flow Out()
    {
        m_uiAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(UIAnimation.Out));
    }
}
