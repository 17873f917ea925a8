namespace Kelvo.Item;

public static class Utility
{
    /// <summary>How precious an ingredient looks when it drops.</summary>
    public static LotteryResultType GetLotteryResultType(Ingredient item, ItemDataSet items) => item == Ingredient.Legend
        ? LotteryResultType.Item_Legend
        : items.GetData(item)?.rank switch
        {
            2 => LotteryResultType.Item_Rare,
            1 => LotteryResultType.Item_UnCommon,
            _ => LotteryResultType.Item_Common,
        };
}
