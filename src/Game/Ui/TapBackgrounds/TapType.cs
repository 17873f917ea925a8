/*
 * Names the taps a catcher can report and maps them to the animator's touch types, with Length
 * counting as Press.
 */
namespace Kelvo.UI;

/// <summary>What a tap catcher reports.</summary>
public enum TapType { None, Press, Release, Length }

internal static class TapTypes
{
    public static UIAnimator.TouchType ToTouchType(this TapType type) => type switch
    {
        TapType.None => UIAnimator.TouchType.None,
        TapType.Release => UIAnimator.TouchType.Release,
        _ => UIAnimator.TouchType.Press,
    };
}
