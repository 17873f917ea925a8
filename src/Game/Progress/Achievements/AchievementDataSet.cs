/*
 * Holds the table of achievements and answers which rows exist, in what order they are shown and
 * how many rewards wait. Initialize must run first, since it links rows to those they depend on
 * and fills both lists; until then these are empty and nothing counts as receivable. Sort depends
 * on the state of the save, so it has to be called again after that changes.
 */
namespace Kelvo.Achievement;

/// <summary>All achievements. The two lists hold those in use in the order in which they are shown.</summary>
public sealed class AchievementDataSet : DataAsset
{
    public AchievementData[] m_datas = [];

    public List<AchievementData> keyDatas { get; private set; } = new(Constants.KeyDataNum);
    public List<AchievementData> challengeDatas { get; private set; } = new(Constants.ChallengeDataNum);

    public void Initialize()
    {
        // Each row gets the whole table, to look up the row that unlocks it.
        foreach (var data in m_datas)
            data.Initialize(m_datas);
        keyDatas = [.. m_datas.Where(data => data.isUse && data.type == AchievementData.Type.Main)];
        challengeDatas = [.. m_datas.Where(data => data.isUse && data.type == AchievementData.Type.Challenge)];
    }

    public void ClearCache()
    {
        foreach (var data in m_datas)
            data.ClearCache();
    }

    /// <summary>
    /// With isIgnoreUnUse, a row out of use gives null, as a missing one does; without it, the row
    /// is returned regardless.
    /// </summary>
    public AchievementData? GetData(AwardID id, bool isIgnoreUnUse) =>
        Array.Find(m_datas, data => data.id == id) is { } data && (data.isUse || !isIgnoreUnUse) ? data : null;

    /// <summary>Rewards to take come first, then what is in progress, what is not open yet, and what is finished.</summary>
    public void Sort(FlagWork flagWork)
    {
        // Puts a new list in place of the old one, so a reference taken earlier keeps the old
        // order.
        keyDatas = Sorted(keyDatas, flagWork);
        challengeDatas = Sorted(challengeDatas, flagWork);
    }

    // Equals keep their order from the last time.
    private static List<AchievementData> Sorted(List<AchievementData> datas, FlagWork flagWork) =>
    [
        .. datas.OrderByDescending(data => data.CanReceive(flagWork))
            .ThenByDescending(data => data.IsOpened(flagWork) && !data.IsReceiveAll(flagWork))
            .ThenByDescending(data => !data.IsOpened(flagWork))
            .ThenByDescending(data => data.IsReceiveAll(flagWork))
            .ThenByDescending(data => data.sortWeight),
    ];

    public bool CanReceiveAny(FlagWork flagWork) => CanReceiveAnyMain(flagWork) || CanReceiveAnyChallenge(flagWork);
    public bool CanReceiveAnyMain(FlagWork flagWork) => GetReceiveAnyMainCount(flagWork) > 0;
    public bool CanReceiveAnyChallenge(FlagWork flagWork) => CountReceivable(challengeDatas, flagWork) > 0;
    public int GetReceiveAnyMainCount(FlagWork flagWork) => CountReceivable(keyDatas, flagWork);

    /// <summary>
    /// Gives 0 until the save has the OpenAchievement flag, even if counters have already reached
    /// their goals.
    /// </summary>
    private static int CountReceivable(List<AchievementData> datas, FlagWork flagWork) =>
        flagWork.CheckFlag(Flag.OpenAchievement) ? datas.Count(data => data.CanReceive(flagWork)) : 0;
}
