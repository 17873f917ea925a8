namespace Kelvo.Battle.Drop;

/// <summary>How precious a drop looks.</summary>
public enum LotteryResultType
{
    None, Item_Common, Item_UnCommon, Item_Rare, Item_Legend, Rare1, Rare2, Rare3, Rare4,
}
