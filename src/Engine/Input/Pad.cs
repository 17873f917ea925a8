namespace Engine;

using System.Collections.Frozen;

/// <summary>The buttons of a pad by their place, so that every make of pad fits.</summary>
public enum PadButton { South, East, West, North, LeftShoulder, RightShoulder, Start, Select, LeftStick, RightStick }

/// <summary>From -1 to 1. Right is positive, up too except on the cross, whose axis points down; the triggers share one axis, the left one is positive.</summary>
public enum PadAxis { LeftX, LeftY, RightX, RightY, Triggers, CrossX, CrossY }

/// <summary>The names by which the game asks for buttons and axes.</summary>
internal static class PadNames
{
    public static readonly FrozenDictionary<string, PadButton> buttons = new Dictionary<string, PadButton>
    {
        ["Fire1"] = PadButton.East,
        ["Fire2"] = PadButton.South,
        ["Fire3"] = PadButton.North,
        ["Fire4"] = PadButton.West,
        ["L"] = PadButton.LeftShoulder,
        ["R"] = PadButton.RightShoulder,
        ["Start"] = PadButton.Start,
        ["Select"] = PadButton.Select,
    }.ToFrozenDictionary();

    public static readonly FrozenDictionary<string, PadAxis> axes = new Dictionary<string, PadAxis>
    {
        ["Horizontal"] = PadAxis.LeftX,
        ["Vertical"] = PadAxis.LeftY,
        ["StickRX"] = PadAxis.RightX,
        ["StickRY"] = PadAxis.RightY,
        ["ZLR"] = PadAxis.Triggers,
        ["AnalogX"] = PadAxis.CrossX,
        ["AnalogY"] = PadAxis.CrossY,
    }.ToFrozenDictionary();
}
