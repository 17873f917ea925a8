namespace Kelvo.Potential;

/// <summary>
/// Which properties come together on a board stone. A stone remembers its group by its place among those of its kind, so rows keep
/// their order, and new ones go to the end.
/// </summary>
public sealed class PassivePropertyGroupSet : DataAsset
{
    public PassivePropertyGroup[] m_datas = [];

    private PassivePropertyGroup[] m_groups = [];

    /// <summary>How many of them are open at the stage level: the first ones.</summary>
    private int m_openNum;
    private bool m_isTutorial;

    public void Initialize(int stageRank, bool isTutorial)
    {
        m_isTutorial = isTutorial;
        m_groups = [.. m_datas.Where(data => data.isTutorial == isTutorial)];
        m_openNum = m_groups.Count(data => stageRank >= data.groupOpenRank);
    }

    /// <summary>Draws a group, and as many properties from it.</summary>
    public List<CommandID> Lottery(out int groupIndex, int stageRank, int lotteryNum)
    {
        groupIndex = Rng.Range(0, m_openNum);
        return Lottery([], stageRank, lotteryNum, groupIndex);
    }

    /// <summary>
    /// Draws properties from a group: first attack or life, then others of the group. In the first lessons the group names
    /// all of them.
    /// </summary>
    public List<CommandID> Lottery(List<CommandID> ignores, int stageRank, int lotteryNum, int groupIndex)
    {
        var otherNum = lotteryNum - 1;
        var others = CreateTargetCommandsWithRandomSort(ignores, groupIndex, stageRank, ref otherNum);
        if (m_isTutorial)
            return [.. others.Take(lotteryNum)];

        var main = StoneLimits.MainPropertyCommandIDs[Rng.Range(0, 2)];
        return [main, .. others.Take(otherNum)];
    }

    /// <summary>The properties of a group that can still be added, in a drawn order.</summary>
    public List<CommandID> CreateTargetCommandsWithRandomSort(
        List<CommandID> ignores, int groupIndex, int stageRank, ref int lotteryNum) =>
        [.. Lots.Shuffle(CreateTargetCommand(ignores, groupIndex, stageRank, ref lotteryNum)).Distinct()];

    /// <summary>The properties of a group that can still be added. The number wanted falls to what there is.</summary>
    public List<CommandID> CreateTargetCommand(List<CommandID> ignores, int groupIndex, int stageRank, ref int lotteryNum)
    {
        var group = groupIndex < m_groups.Length ? m_groups[groupIndex] : new(); // an older version of the game may have had more
        var targets = group.commandID.Zip(group.openRanks)
            .Where(entry => entry.First != CommandID.Invalid && entry.Second <= stageRank && !ignores.Contains(entry.First))
            .Select(entry => entry.First).ToList();
        if (targets.Count < lotteryNum)
        {
            Log.Info($"Lottery num {lotteryNum} is over than FixTarget num {targets.Count}");
            lotteryNum = targets.Count;
        }
        return targets;
    }
}

public sealed class PassivePropertyGroup
{
    public int m_groupOpenRank;
    public CommandID[] m_commandIDs = [];
    public int[] m_openRanks = [];
    public bool m_isTutorial;

    public int groupOpenRank => m_groupOpenRank;
    public CommandID[] commandID => m_commandIDs;
    public int[] openRanks => m_openRanks;
    public bool isTutorial => m_isTutorial;
}
