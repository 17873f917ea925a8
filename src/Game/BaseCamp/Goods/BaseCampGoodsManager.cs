namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.UI;

/// <summary>The goods that stand at the camp, and the button to arrange them.</summary>
public sealed class BaseCampGoodsManager : SingletonMonoBehaviourBase<BaseCampGoodsManager>
{
    [Authored] private UIAnimator m_goodsMenuButtonWindow = null!;

    /// <summary>The button comes or goes with the HUD.</summary>
    public IEnumerator<Step?> PlayGoodsMenuButton(bool isInAnim)
    {
        if (isInAnim)
            m_goodsMenuButtonWindow.PlayInAnimation();
        else
            m_goodsMenuButtonWindow.PlayOutAnimation();
        yield return Step.UntilNextFrame(() => m_goodsMenuButtonWindow.IsFinish(isInAnim ? UIAnimator.AnimationType.In : UIAnimator.AnimationType.Out));
    }
}
