namespace Kelvo.Item;

/// <summary>An ingredient, and its row in the item table. Stored by value: never renumber.</summary>
public enum Item
{
    Invalid = 0,
    RedCommon, RedUnCommon, BlueCommon, BlueUnCommon, YellowCommon, YellowUnCommon, GreyCommon, GreyUnCommon,
    Rare, Legend,
    Max,
    SaveMax = 129,
}
