namespace Kelvo.UI;

/// <summary>The button that changes the order of a list of creatures.</summary>
public sealed class UIGlimbleSortButton
{
    public enum SortType { Lv, Join, Hp, Atk, Length }
}
