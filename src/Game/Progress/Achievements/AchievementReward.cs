namespace Kelvo.Achievement;

using Engine;
using Kelvo.Item;
using Kelvo.Message;
using Kelvo.Potential;
using Kelvo.Save;

/// <summary>
/// The reward of an achievement: its picture, its name, and what the player gets. A stone is made once, so that the player
/// receives the very one that was shown.
/// </summary>
internal sealed class AchievementReward(AchievementData data)
{
    private byte[]? m_stoneData;
    private Sprite? m_sprite;
    private string m_name = "";

    public byte[] GetStone(RewardStore store) => m_stoneData ??= store.stones.CreateSkillStone(data.rewardID);

    public async Flow Load(AchievementData.Result result, RewardStore store)
    {
        if (m_sprite == null && FindPicture(store) is var (bundle, picture))
            await ResourceManager.instance.LoadAssetBundleAsyncCoroutine<Sprite>(bundle, picture, asset => m_sprite = asset as Sprite);
        if (m_name == "")
            m_name = FindName(store);

        result.sprite = m_sprite;
        result.name = m_name;
        if (data.rewardType == RewardType.CookRate)
            m_sprite = null; // the next one opens a larger pot
    }

    /// <summary>Hands the reward over. Anything but success leaves everything as it was.</summary>
    public Misc.ResultFsGiftTicket Grant(RewardStore store)
    {
        switch (data.rewardType)
        {
            case RewardType.Giftcard:
                return store.save.misc.UpdateFsGiftTicket(data.GetReward());
            case RewardType.SkillStone when store.save.potentialStorage.AddData(GetStone(store)) < 0:
                return Misc.ResultFsGiftTicket.Over;
            case RewardType.Item:
                store.save.itemStorage.UpdateNum((Item)data.rewardID, (short)data.GetReward());
                break;
            case RewardType.Battery:
                store.save.misc.UpdateBattery(data.GetReward());
                break;
            case RewardType.CookRate:
                store.save.cook.OpenVolume(store.pots);
                break;
        }
        return Misc.ResultFsGiftTicket.Success;
    }

    private (string bundle, string picture)? FindPicture(RewardStore store) => data.rewardType switch
    {
        RewardType.Giftcard => ("textures_common", "giftcard"),
        RewardType.SkillStone => ("textures_stone", GetStoneIconPath(store)),
        RewardType.Item => ("textures_common", store.items.GetIconResourcePath((Item)data.rewardID)),
        RewardType.Battery => ("textures_common", "battery_1"),
        RewardType.CookRate => ("textures_common", store.pots.GetVolume(store.save.cook.GetNextOpenVolumeDataIndex(store.pots)).uiPath),
        _ => null,
    };

    private string GetStoneIconPath(RewardStore store)
    {
        var header = ReadStone(store);
        return store.stones.stoneGraphicDataSet.GetIconName(header.graphicType, header.rank, header.rarity);
    }

    private string FindName(RewardStore store) => data.rewardType switch
    {
        RewardType.Giftcard => Words.CountKeyTitle_014.text,
        RewardType.SkillStone => store.stones.GetStoneName(ReadStone(store).graphicType),
        RewardType.Item => DataPath.ITEM_NAME.At(data.rewardID).text,
        RewardType.Battery => Words.CountSystem_Reward_Item_Battery.text,
        RewardType.CookRate => Words.CountSystem_Reward_Item_CookRate.text,
        _ => "",
    };

    private CommandHeader ReadStone(RewardStore store) =>
        CreatePotentialExecutor.CreatePotentialCommandsExecutor(GetStone(store)).GetHeader();
}
