namespace Kelvo.Stage;

using Kelvo.Battle.Drop;
using Kelvo.Item;

/// <summary>An enemy of the first battle, which always leaves the same behind.</summary>
public sealed class EnemyDataTutorial : EnemyData
{
    public Group m_fixDropGroup;
    public Item m_fixDropItem;

    public Group fixDropGroup => m_fixDropGroup;
    public Item fixDropItem => m_fixDropItem;
}
