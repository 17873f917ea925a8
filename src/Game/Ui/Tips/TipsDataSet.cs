namespace Kelvo.Tips;

/// <summary>When a tip is shown.</summary>
public enum Type { Always, GameOver }

/// <summary>The tips that can be shown while the game loads.</summary>
public sealed class TipsDataSet : DataAsset
{
    public List<TipsData> m_datas = [];

    /// <summary>
    /// Draws a tip that fits the player's progress, and every such tip once before any a second time. Who has lost gets one for
    /// that; if there is none, an ordinary one.
    /// </summary>
    public int LotteryTipsID(Type type, int max_clear_layer, FlagWork flags)
    {
        var candidates = Find(type, isOpen: true);
        if (candidates.Count == 0)
            candidates = Find(Type.Always, isOpen: true);
        if (candidates.Count == 0)
            candidates = Find(Type.Always, isOpen: false);
        if (candidates.TrueForAll(tip => flags.CheckFlag(tip.flagNo)))
        {
            foreach (var tip in candidates)
                flags.ResetFlag(tip.flagNo);
        }
        candidates.RemoveAll(tip => flags.CheckFlag(tip.flagNo));
        if (candidates.Count == 0)
            return 0;
        var drawn = candidates.OrderBy(static _ => Rng.Range(0, int.MaxValue)).First();
        flags.SetFlag(drawn.flagNo);
        return drawn.id;

        List<TipsData> Find(Type wanted, bool isOpen) =>
            m_datas.FindAll(tip => tip.m_type == (int)wanted && (!isOpen || tip.openIdMin <= max_clear_layer && max_clear_layer < tip.openIdMax));
    }
}

public sealed class TipsData
{
    /// <summary>The label of its title and text.</summary>
    public int m_id;

    public int m_type;

    /// <summary>The stretch of the story in which it is of use; the end does not count.</summary>
    public int m_open_id_min;
    public int m_open_id_max;

    /// <summary>Set once it has been shown.</summary>
    public Flag m_flag;

    public int id => m_id;
    public int type => m_type;
    public int openIdMin => m_open_id_min;
    public int openIdMax => m_open_id_max;
    public Flag flagNo => m_flag;
}
