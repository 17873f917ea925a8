namespace Kelvo.Battle.UI;

using Engine;
using Kelvo.Battle.Drop;
using Kelvo.Sound;
using Kelvo.UI;
using AnimationType = Kelvo.UI.UIAnimator.AnimationType;

/// <summary>A card of the drop window: pops up with the sound of what it shows.</summary>
public abstract class DropCard : Component
{
    [Authored] private UIAnimator m_uiAnimator;

    /// <summary>It comes without a sound.</summary>
    protected bool m_isSecretMode;

    protected abstract IReadOnlyDictionary<AnimationType, int> states { get; }
    protected abstract LotteryResultType resultType { get; }

    public void Initialize(AnimatorUpdateMode mode)
    {
        m_uiAnimator.Initialize(states);
        m_uiAnimator.SetUpdateMode(mode);
    }

    /// <param name="isHurried">It comes at once.</param>
    public async Flow In(float delaySecond, Func<bool> isHurried)
    {
        for (var second = 0f; second < delaySecond && !isHurried(); second += Time.delta)
            await Step.nextFrame;
        m_uiAnimator.PlayInAnimation();
        if (!m_isSecretMode)
            SoundManager.instance.PlayDropSE(null, resultType);
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(AnimationType.In));
    }

    public async Flow Out()
    {
        m_uiAnimator.PlayOutAnimation();
        await Step.UntilNextFrame(() => m_uiAnimator.IsFinish(AnimationType.Out));
    }
}
