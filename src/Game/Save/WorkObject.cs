namespace Kelvo.Save;

/// <summary>Ties an object of a scene to numbers of the player's progress.</summary>
public sealed class WorkObject : Component
{
    [Authored] private Data[] m_datas = [new()];

    public IReadOnlyList<Data> datas => m_datas;

    /// <summary>Where it is stored how far the player has come at this place.</summary>
    public Work progress => m_datas[0].m_workType;

    public sealed class Data
    {
        public Work m_workType;
        public string m_workName = "";
        public short m_workValue;

        public Work WorkType => m_workType;
        public string WorkName => m_workName;
        public short WorkValue => m_workValue;
    }
}
