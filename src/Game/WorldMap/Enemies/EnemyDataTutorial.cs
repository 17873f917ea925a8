namespace Kelvo.Stage;

/// <summary>An enemy of the first battle, which always leaves the same behind.</summary>
public sealed class EnemyDataTutorial : EnemyData
{
    public Group m_fixDropGroup;
    public Ingredient m_fixDropItem;

    public Group fixDropGroup => m_fixDropGroup;
    public Ingredient fixDropItem => m_fixDropItem;
}
