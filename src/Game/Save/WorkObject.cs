namespace Kelvo.Save;

/// <summary>Ties an object of a scene to numbers of the player's progress.</summary>
public sealed class WorkObject : Component
{
    [Authored] private Data[] m_datas = [new()];

    public IReadOnlyList<Data> datas => m_datas;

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
