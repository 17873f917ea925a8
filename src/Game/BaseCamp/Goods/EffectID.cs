namespace Kelvo.Goods;

/// <summary>The lasting bonus of owned goods, and its place in <see cref="GoodsEffectCalculator"/>.</summary>
public enum EffectID
{
    None, ExpUp, BatteryAdd, VisitNumUp, ItemDropNumUp, LvTrainingUp, HiramekiTrainingUp, RecycleNumUp, MultiSlotUp, ExpUpLv, FsGiftTicketUp, Max,
}
