namespace Engine;

using System.Collections.Frozen;

/// <summary>The buttons of a pad by their place, so that every make of pad fits.</summary>
public enum PadButton { South, East, West, North, LeftShoulder, RightShoulder, Start, Select, LeftStick, RightStick }

/// <summary>From -1 to 1. Right is positive, up too except on the cross, whose axis points down; the triggers share one axis, the left one is positive.</summary>
public enum PadAxis { LeftX, LeftY, RightX, RightY, Triggers, CrossX, CrossY }

/// <summary>The names by which the game asks for buttons and axes, and the keys that stand in for them.</summary>
internal static class PadNames
{
    public static readonly FrozenDictionary<string, (PadButton button, Key key)> buttons = new Dictionary<string, (PadButton, Key)>
    {
        ["Fire1"] = (PadButton.East, Key.Backspace),
        ["Fire2"] = (PadButton.South, Key.Enter),
        ["Fire3"] = (PadButton.North, Key.F),
        ["Fire4"] = (PadButton.West, Key.R),
        ["L"] = (PadButton.LeftShoulder, Key.Q),
        ["R"] = (PadButton.RightShoulder, Key.E),
        ["Start"] = (PadButton.Start, Key.P),
        ["Select"] = (PadButton.Select, Key.Tab),
    }.ToFrozenDictionary();

    public static readonly FrozenDictionary<string, (PadAxis axis, Key negative, Key positive)> axes = new Dictionary<string, (PadAxis, Key, Key)>
    {
        ["Horizontal"] = (PadAxis.LeftX, Key.A, Key.D),
        ["Vertical"] = (PadAxis.LeftY, Key.S, Key.W),
        ["StickRX"] = (PadAxis.RightX, Key.J, Key.L),
        ["StickRY"] = (PadAxis.RightY, Key.K, Key.I),
        ["ZLR"] = (PadAxis.Triggers, Key.Space, Key.None),
        ["AnalogX"] = (PadAxis.CrossX, Key.Left, Key.Right),
        ["AnalogY"] = (PadAxis.CrossY, Key.Up, Key.Down),
    }.ToFrozenDictionary();
}
