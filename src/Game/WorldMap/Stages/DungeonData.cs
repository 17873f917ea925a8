namespace Kelvo.Stage;

using GlimbleType = Kelvo.Glimble.Type;

/// <summary>What a dungeon does to the team: members of its elements fight with changed life and attack.</summary>
public sealed class DungeonData
{
    public const int ArrayNum = 1;

    public float m_hpRatio;
    public float m_atkRatio;
    public GlimbleType[] m_targetTypes = new GlimbleType[ArrayNum];

    public float hpRatio => m_hpRatio;
    public float atkRatio => m_atkRatio;
    public GlimbleType[] targetTypes => m_targetTypes;
}
