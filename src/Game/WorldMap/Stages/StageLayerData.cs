namespace Kelvo.Stage;

/// <summary>The groups in which dungeons open: clearing all of a group opens the next.</summary>
public sealed class StageLayerData : DataAsset
{
    public Data[] m_datas = [];

    /// <summary>The first group that is not cleared yet, or the last one: how far the player has come.</summary>
    public int GetClearLayerID(FlagWork flagwork)
    {
        var layer = Array.FindIndex(m_datas, data => !data.IsClearAll(flagwork));
        return layer < 0 ? m_datas.Length - 1 : layer;
    }

    public Data? GetData(Work work) => Array.Find(m_datas, data => data.Contains(work));

    public bool IsClear(Work work, FlagWork flagwork) => work != Work.Invalid && (GetData(work)?.IsClearAll(flagwork) ?? false);

    /// <summary>Opens what follows on the group of a dungeon. The world map still has to show it.</summary>
    public void Open(Work work, FlagWork flagwork)
    {
        if (work == Work.Invalid || GetData(work) is not { } data || data.nextLayerIndex < 0 || data.nextLayerIndex >= m_datas.Length)
            return;
        foreach (var next in m_datas[data.nextLayerIndex].targetWorks)
            if (next != Work.Invalid && flagwork.GetWork(next) == GameProgressDefine.UNOPEND_VALUE)
                flagwork.SetWork(next, GameProgressDefine.FIRST_OPENED_VALUE);
    }

    /// <summary>Opens what has come with a newer version of the game, after the group before it was cleared.</summary>
    public void OpenMissed(FlagWork flagwork)
    {
        foreach (var data in m_datas)
            if (data.IsClearAll(flagwork))
                Open(data.targetWorks[0], flagwork);
    }

    public int GetClearDungeonNum(FlagWork flagwork) =>
        m_datas.Sum(data => data.targetWorks.Count(work => Data.IsCleared(work, flagwork)));

    public sealed class Data
    {
        public const int TargetWorkMax = 5;

        public Work[] m_targetWorks = new Work[TargetWorkMax]; // progress of its dungeons; Invalid is an empty place
        public int m_nextLayerIndex = -1;

        public Work[] targetWorks => m_targetWorks;
        public int nextLayerIndex => m_nextLayerIndex;

        public bool Contains(Work work) => m_targetWorks.Contains(work);
        public bool IsClearAll(FlagWork flagwork) => m_targetWorks.All(work => work == Work.Invalid || IsCleared(work, flagwork));

        internal static bool IsCleared(Work work, FlagWork flagwork) =>
            flagwork.GetWork(work) is GameProgressDefine.FIRST_CLEAR_VALUE or GameProgressDefine.ALL_CLEAR_VALUE;
    }
}
