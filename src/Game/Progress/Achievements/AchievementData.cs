namespace Kelvo.Achievement;

/// <summary>
/// An achievement: a counter, up to five goals for it, and a reward for each goal. The player's level is the number of rewards
/// that were taken.
/// </summary>
public sealed class AchievementData
{
    public const int LevelMax = 5;
    public const int InvalidLevelValue = 0;
    public const int UnOpenedLabel = 0;
    public const int IdOffset = 1000;

    public AwardID m_id;
    public Work m_totalWork;
    public Work m_levelWork;
    public int m_max; // the counter ends here
    public int[] m_levelNums = new int[LevelMax]; // rising goals; 0 ends them
    public AwardGift m_rewardType;
    public int m_rewardID;
    public int m_rewardNum;
    public bool m_isVisible;
    public AwardID m_unlockID; // shown once that one is achieved
    public int m_sortWeight;
    public bool m_isUse;

    private AchievementData? m_dependData;
    private AchievementReward? m_reward;

    public enum Type { Main, Challenge }

    public AwardID id => m_id;
    public AwardGift rewardType => m_rewardType;
    public int rewardID => m_rewardID;
    public int sortWeight => m_sortWeight;
    public bool isUse => m_isUse;
    public Type type => (int)m_id <= IdOffset ? Type.Challenge : Type.Main;

    /// <summary>The place among its own kind.</summary>
    public int index => number - 1;

    public DataPath titleMsgDataPath => type == Type.Challenge ? DataPath.COUNT_TITLE : DataPath.COUNT_KEY_TITLE;
    public DataPath descMsgDataPath => type == Type.Challenge ? DataPath.COUNT_DESC : DataPath.COUNT_KEY_DESC;

    private AchievementReward reward => m_reward ??= new(this);
    private int number => type == Type.Challenge ? (int)m_id : (int)m_id - IdOffset;

    internal void Initialize(AchievementData[] all)
    {
        ClearCache();
        m_dependData = m_unlockID == AwardID.UnOpened ? null : Array.Find(all, data => data.m_id == m_unlockID);
    }

    public int GetTotal(FlagWork flagWork) => Math.Clamp(flagWork.GetWork(m_totalWork), 0, m_max);
    public void Increment(FlagWork flagWork) => Set(flagWork, GetTotal(flagWork) + 1);
    public void Set(FlagWork flagWork, int value) => flagWork.SetWork(m_totalWork, Math.Clamp(value, 0, m_max));

    public int GetLevel(FlagWork flagWork) => flagWork.GetWork(m_levelWork);

    /// <summary>0 when no reward is left.</summary>
    public int GetGoalRaw(FlagWork flagWork) => GetLevel(flagWork) is >= 0 and < LevelMax and var level ? m_levelNums[level] : InvalidLevelValue;

    /// <summary>The goal of the reward that was taken last.</summary>
    public int GetPreLevelGoal(FlagWork flagWork) =>
        m_levelNums.Take(Math.Max(GetLevel(flagWork), 1)).LastOrDefault(static goal => goal != InvalidLevelValue); // there may have been more goals once

    public int GetGoal(FlagWork flagWork) => IsReceiveAll(flagWork) ? GetPreLevelGoal(flagWork) : GetGoalRaw(flagWork);
    public bool IsReceiveAll(FlagWork flagWork) => GetGoalRaw(flagWork) == InvalidLevelValue;
    public bool CanReceive(FlagWork flagWork) => !IsReceiveAll(flagWork) && GetTotal(flagWork) >= GetGoal(flagWork);

    /// <summary>Whether the counter has reached the last goal, with or without its reward taken.</summary>
    public bool IsAchieveAll(FlagWork flagWork) => GetTotal(flagWork) >= m_levelNums.LastOrDefault(goal => goal != InvalidLevelValue);

    public bool IsOpened(FlagWork flagWork) =>
        m_isVisible || (m_dependData?.IsAchieveAll(flagWork) ?? (GetLevel(flagWork) >= 1 || CanReceive(flagWork)));

    public float GetProgress(FlagWork flagWork) => Math.Clamp((float)GetTotal(flagWork) / GetGoal(flagWork), 0, 1);

    /// <summary>Where its title and its description stand in their files.</summary>
    public int GetMessageLabel(FlagWork flagWork) => IsOpened(flagWork) ? number : UnOpenedLabel;

    public int GetReward() => m_rewardNum;

    /// <summary>Whether the save can take the whole reward.</summary>
    public bool HasRoom(SaveData save) => rewardType switch
    {
        AwardGift.Battery => save.misc.HasRoomForCharge(m_rewardNum),
        AwardGift.Item => save.itemStorage.HasRoom((Ingredient)rewardID, m_rewardNum),
        AwardGift.Giftcard => save.misc.CanUpdateFsGiftTicket(m_rewardNum),
        _ => true,
    };

    /// <summary>Forgets the picture, the name and the stone of the reward.</summary>
    public void ClearCache() => m_reward = null;

    /// <summary>Takes the reward of the current level, if it is reached. The level rises only if the player got it.</summary>
    public async Flow<Result?> Receive(RewardStore store)
    {
        var flagWork = store.save.flagWork;
        if (!CanReceive(flagWork))
            return null;
        var result = await LoadRewardData(store);
        result.resultFs = reward.Grant(store);
        result.type = m_rewardType;
        result.num = m_rewardNum;
        if (result.resultFs == SavedMisc.ResultFsGiftTicket.Success)
            flagWork.SetWork(m_levelWork, GetLevel(flagWork) + 1);
        return result;
    }

    /// <summary>Loads the reward's picture and name.</summary>
    public Flow<Result> LoadRewardData(RewardStore store) => reward.Load(store);

    /// <summary>What a screen shows of a reward.</summary>
    public sealed class Result
    {
        public AwardGift type;
        public string name = "";
        public Sprite? sprite;
        public int num;
        public SavedMisc.ResultFsGiftTicket resultFs;
    }
}
