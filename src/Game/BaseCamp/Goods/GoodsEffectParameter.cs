namespace Kelvo.Goods;

/// <summary>The bonuses of all owned goods together. Factors are plain ratios: 1.1 is ten per cent more.</summary>
public sealed class GoodsEffectParameter
{
    public float expPercent;
    public int batteryValue;
    public float visitWeightPercent;
    public readonly float[] itemDropNumPercents = new float[(int)ColorGroup.Max];
    public float lvTrainingPercent;
    public float hiramekiTrainingPercent;
    public float recycleNumPercent;
    public float multiSlotPercent;
    public float expLvPercent;
    public int expMaxLevel; // the highest level that expLvPercent helps

    public GoodsEffectParameter() => Clear();

    public void Clear()
    {
        expPercent = visitWeightPercent = lvTrainingPercent = hiramekiTrainingPercent = recycleNumPercent = multiSlotPercent = expLvPercent = 1;
        batteryValue = expMaxLevel = 0;
        Array.Fill(itemDropNumPercents, 1);
    }

    public float GetItemDropPercent(Ingredient item, ItemDataSet items) =>
        items.GetData(item) is { } data ? itemDropNumPercents[(int)data.color] : 1;

    /// <summary>What a factor makes of a number of things. What is left over of one is the chance of one more.</summary>
    public static int Multiply(int num, float factor)
    {
        var whole = (int)(factor * num);
        return Rng.value < factor * num - whole ? whole + 1 : whole;
    }
}
