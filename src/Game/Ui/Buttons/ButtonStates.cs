namespace Kelvo.UI;

using Engine;
using static UIAnimator.AnimationType;

/// <summary>The states that animators of the interface share.</summary>
public static class ButtonStates
{
    /// <summary>Nearly every button: it sinks, springs back, or is let go.</summary>
    public static readonly Dictionary<UIAnimator.AnimationType, int> general = new()
    {
        [Press] = Crc32.Of("button_general_press"),
        [Release] = Crc32.Of("button_general_release"),
        [Return] = Crc32.Of("button_general_return"),
    };

    /// <summary>Windows that come and go.</summary>
    public static readonly Dictionary<UIAnimator.AnimationType, int> window = new()
    {
        [In] = Crc32.Of("window_general_in"),
        [Out] = Crc32.Of("window_general_out"),
    };
}
