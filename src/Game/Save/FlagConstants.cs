/*
 * Limits that FlagWork checks ids against: 1 to 1024 are valid, and 128 bytes hold 1024 flags as
 * bits.
 */
namespace Kelvo.Save;

public static class FlagConstants
{
    public const int Min = 0;
    public const int Max = 1024;
    public const int ArrayNum = 128;
    public const int StartOffset = 1;
    public const int FlagIndexInvalid = -1;
}

public static class WorkConstants
{
    public const int Min = 0;
    public const int Max = 1024;
    public const int StartOffset = 1;
    public const int WorkIndexInvalid = -1;
}
