/*
 * CreateEnemyStone builds an enemy's stone from the row found here, reading the row's commands and
 * both value arrays at the same index, so their entries must stay aligned.
 */
namespace Kelvo.Potential;

/// <summary>The stones that enemies carry.</summary>
public sealed class EnemyStoneSet : DataAsset
{
    public EnemyStone[] m_datas = [];

    public int dataNum => m_datas.Length;

    /// <summary>
    /// The first row wins if an id occurs twice; null if none has it.
    /// </summary>
    public EnemyStone? GetData(int id) => Array.Find(m_datas, data => data.id == id);
}

public sealed class EnemyStone
{
    public int m_id;
    public PotentialType m_type;
    public CommandID[] m_commandIDs = [];
    public float[] m_valuesA = [];
    public float[] m_valuesB = []; // the element or condition; -1 for a drawn element

    public int id => m_id;
    public PotentialType type => m_type;
    public CommandID[] commandIDs => m_commandIDs;
    public float[] valuesA => m_valuesA;
    public float[] valuesB => m_valuesB;
}
