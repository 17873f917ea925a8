namespace Kelvo.BaseCamp;

using Engine;
using Kelvo.Goods;

/// <summary>A place for goods at the camp: one that the player fills, or that of a facility.</summary>
public sealed class BaseCampGoods : Component
{
    [Authored] private int m_placementID; // saves remember it
    [Authored] private Category m_category;

    public int PlacementID => m_placementID;
    public Category Category => m_category;
}
