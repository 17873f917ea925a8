namespace Kelvo.Stage;

public enum RewardType { None, SpecialStone, SkillStone, Item, Battery }

/// <summary>What a stage brings when it is cleared for the first time. No stage has such a reward yet.</summary>
public sealed class StageRewardDataSet : DataAsset
{
    public StageRewardData[] m_datas = [];

    /// <summary>A reward that the player has received.</summary>
    public sealed class Result
    {
        public RewardType type;
        public string name = "";
        public Sprite? sprite;
        public int num;
    }

    public StageRewardData? GetData(DungeonID dungeonID, int stageIndex)
    {
        var data = Array.Find(m_datas, data => data.dungeonID == dungeonID && data.stageIndex == stageIndex);
        if (data == null)
            Log.Info($"Not found {dungeonID} {stageIndex}");
        return data;
    }

    /// <summary>Hands the rewards over. A stone for which there is no room is not among those that are told.</summary>
    public List<Result> CreateDatasAndSave(DungeonID dungeonID, int stageIndex, RewardStore store)
    {
        var results = new List<Result>(StageRewardData.RewardMax);
        if (GetData(dungeonID, stageIndex) is { } data)
            for (var i = 0; i < StageRewardData.RewardMax; i++)
                if (Grant(data.rewardType[i], data.rewardID[i], data.rewardNum[i], store) is { } result)
                    results.Add(result);
        return results;
    }

    private static Result? Grant(RewardType type, int id, int num, RewardStore store)
    {
        var (save, stones) = (store.save, store.stones);
        switch (type)
        {
            case RewardType.Battery:
                save.misc.UpdateBattery(num);
                return new() { type = type, sprite = resources.LoadAssetBundle<Sprite>("textures_common", "battery_1"), num = num };
            case RewardType.Item:
                save.itemStorage.UpdateNum((Ingredient)id, (short)num);
                return new() { type = type, name = DataPath.ITEM_NAME.At(id).text, sprite = store.items.LoadIcon((Ingredient)id), num = num };
            case RewardType.SkillStone when stones.skillPropertyGroupSet.GetData(id) is { } group:
                var stone = stones.CreateSkillStone(id);
                if (save.potentialStorage.IsFullOrOver() || save.potentialStorage.AddData(stone) < 0)
                    return null;
                var offset = 0;
                PotentialCommandManager.CreateCommandHeader(out var header, stone, ref offset);
                return new() { type = type, name = stones.GetStoneName(group.stoneGraphicType), sprite = StoneDescription.LoadPicture(header), num = num };
            default:
                return null;
        }
    }
}

/// <summary>The rewards of one stage; places that are not used stay None.</summary>
public sealed class StageRewardData
{
    public const int RewardMax = 3;

    public int m_id;
    public DungeonID m_dungeonID;
    public int m_stageIndex;
    public RewardType[] m_rewardType = new RewardType[RewardMax];
    public int[] m_rewardID = new int[RewardMax];
    public int[] m_rewardNum = new int[RewardMax];

    public int id => m_id;
    public DungeonID dungeonID => m_dungeonID;
    public int stageIndex => m_stageIndex;
    public RewardType[] rewardType => m_rewardType;
    public int[] rewardID => m_rewardID;
    public int[] rewardNum => m_rewardNum;
}
