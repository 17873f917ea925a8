namespace Kelvo.Battle.Drop;

/// <summary>How often an ingredient drops, from the lowest stage level to the hundredth.</summary>
public sealed class DropItemData
{
    public Ingredient m_itemNo;
    public int m_weightMin;
    public int m_weightMax;
}
