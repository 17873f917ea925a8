namespace Kelvo.Item;

public static class Constants
{
    public const int Max = 128;

    /// <summary>The most units of one item that a player can hold.</summary>
    public const int HaveMax = 999;
}
