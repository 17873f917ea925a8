namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.UI;

/// <summary>The states that panels and marks of the camp share.</summary>
internal static class CampPanels
{
    public static readonly Dictionary<UIAnimator.AnimationType, int> states = new()
    {
        [UIAnimator.AnimationType.In] = Crc32.Of("In"),
        [UIAnimator.AnimationType.Out] = Crc32.Of("Out"),
    };
}
