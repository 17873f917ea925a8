namespace Kelvo.Stage;

/// <summary>What a dungeon does to the team: members of its elements fight with changed life and attack.</summary>
public sealed class DungeonData
{
    public const int ArrayNum = 1;

    public float m_hpRatio;
    public float m_atkRatio;
    public Element[] m_targetTypes = new Element[ArrayNum];

    public float hpRatio => m_hpRatio;
    public float atkRatio => m_atkRatio;
    public Element[] targetTypes => m_targetTypes;
}
