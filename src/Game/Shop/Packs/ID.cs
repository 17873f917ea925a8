namespace Kelvo.DLC;

/// <summary>A pack of presents for the player. Stored by value: never renumber.</summary>
public enum ID
{
    Invalid, DLC_01, DLC_02, DLC_03, DLC_04, DLC_05, DLC_06, DLC_07, DLC_08, DLC_09, DLC_10, DLC_11,
}
