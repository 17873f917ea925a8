namespace Kelvo.Goods;

/// <summary>
/// Adds up the bonuses of all goods that the player owns, whether or not they stand at the camp. Factors multiply, battery
/// charges add, and of several beginner bonuses the largest counts.
/// </summary>
public sealed class GoodsEffectCalculator
{
    private delegate void Effect(GoodsEffectParameter parameter, float[] values);

    private static readonly Effect[] s_effects = CreateEffects();

    public void Calculate(GoodsEffectParameter parameter, SavedGoods goods, GoodsDataSet goodsDataSet, FlagWork flagWork)
    {
        parameter.Clear();
        if (!flagWork.CheckFlag(Flag.OpenGoodsEffect))
            return;
        foreach (var id in goods.GetHasGoodIDs())
            if (goodsDataSet.GetData(id) is { } data)
                s_effects[(int)data.effectID](parameter, data.effectValues);
            else
                Log.Warning($"The player owns goods {id}, which the goods table lacks. They have no effect.");
    }

    private static Effect[] CreateEffects()
    {
        var effects = new Effect[(int)EffectID.Max];
        effects[(int)EffectID.None] = (_, _) => { };
        effects[(int)EffectID.ExpUp] = (parameter, values) => parameter.expPercent *= values[0];
        effects[(int)EffectID.BatteryAdd] = (parameter, values) => parameter.batteryValue += (int)values[0];
        effects[(int)EffectID.VisitNumUp] = (parameter, values) => parameter.visitWeightPercent *= values[0];
        effects[(int)EffectID.ItemDropNumUp] = (parameter, values) => MultiplyDrops(parameter, (ColorGroup)(int)values[1], values[0]);
        effects[(int)EffectID.LvTrainingUp] = (parameter, values) => parameter.lvTrainingPercent *= values[0];
        effects[(int)EffectID.HiramekiTrainingUp] = (parameter, values) => parameter.hiramekiTrainingPercent *= values[0];
        effects[(int)EffectID.RecycleNumUp] = (parameter, values) => parameter.recycleNumPercent *= values[0];
        effects[(int)EffectID.MultiSlotUp] = (parameter, values) => parameter.multiSlotPercent *= values[0];
        effects[(int)EffectID.ExpUpLv] = (parameter, values) =>
        {
            if (values[0] > parameter.expLvPercent)
                (parameter.expLvPercent, parameter.expMaxLevel) = (values[0], (int)values[1]);
        };
        effects[(int)EffectID.FsGiftTicketUp] = (_, _) => { }; // the daily tickets ask the goods themselves
        return effects;
    }

    private static void MultiplyDrops(GoodsEffectParameter parameter, ColorGroup color, float factor)
    {
        for (var one = ColorGroup.All; one < ColorGroup.Max; one++)
            if (one == color || color == ColorGroup.All)
                parameter.itemDropNumPercents[(int)one] *= factor;
    }
}
