namespace Kelvo.BaseCamp;

using Kelvo.UI;

/// <summary>The states that panels and marks of the camp share.</summary>
internal static class CampPanels
{
    public static readonly Dictionary<UIAnimator.AnimationType, int> states = new()
    {
        [UIAnimator.AnimationType.In] = 0x64B25EF7,
        [UIAnimator.AnimationType.Out] = 0x0B6C3861,
    };
}
