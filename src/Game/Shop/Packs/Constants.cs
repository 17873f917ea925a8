namespace Kelvo.DLC;

public static class Constants
{
    /// <summary>The number of packs.</summary>
    public const int DataCount = 11;
}
