namespace Kelvo.UI;

using static UIAnimator.AnimationType;

/// <summary>The states that animators of the interface share.</summary>
public static class ButtonStates
{
    /// <summary>Nearly every button: it sinks, springs back, or is let go.</summary>
    public static readonly Dictionary<UIAnimation, int> general = new()
    {
        [Press] = Crc32.Of("button_general_press"),
        [Release] = Crc32.Of("button_general_release"),
        [Return] = Crc32.Of("button_general_return"),
    };

    /// <summary>Windows that come and go.</summary>
    public static readonly Dictionary<UIAnimation, int> window = new()
    {
        [In] = Crc32.Of("window_general_in"),
        [Out] = Crc32.Of("window_general_out"),
    };

    /// <summary>A button that also comes and goes by itself.</summary>
    public static readonly Dictionary<UIAnimation, int> coming = new(general)
    {
        [In] = Crc32.Of("button_in"),
        [Out] = Crc32.Of("button_out"),
    };

    /// <summary>One of several that lie side by side, such as tabs.</summary>
    public static readonly Dictionary<UIAnimation, int> tab = new()
    {
        [Select] = Crc32.Of("tab_select"),
        [UnSelect] = Crc32.Of("tab_unselect"),
    };

    /// <summary>The parts of a HUD.</summary>
    public static readonly Dictionary<UIAnimation, int> hud = new()
    {
        [In] = Crc32.Of("hud_in"),
        [Out] = Crc32.Of("hud_out"),
        [SpecialIn] = Crc32.Of("hud_special_in"),
        [SpecialOut] = Crc32.Of("hud_special_out"),
        [StartBattle] = Crc32.Of("hud_start_battle"),
    };

    /// <summary>What tells of a creature or a stone.</summary>
    public static readonly Dictionary<UIAnimation, int> status = new()
    {
        [In] = Crc32.Of("glimble_status_in"),
        [Out] = Crc32.Of("glimble_status_out"),
    };

    /// <summary>The parts of the camp's menus.</summary>
    public static readonly Dictionary<UIAnimation, int> campMenu = new()
    {
        [In] = Crc32.Of("cook_in"),
        [Out] = Crc32.Of("cook_out"),
        [SpecialIn] = Crc32.Of("cook_special_in"),
        [SpecialOut] = Crc32.Of("cook_special_out"),
    };

    /// <summary>The parts of the panel on which a stage is chosen.</summary>
    public static readonly Dictionary<UIAnimation, int> stagePanel = new()
    {
        [In] = Crc32.Of("panel_in"),
        [Out] = Crc32.Of("panel_out"),
        [SpecialOut] = Crc32.Of("panel_special_out"),
    };
}
