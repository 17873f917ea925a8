namespace Kelvo.Achievement;

using Engine;
using Kelvo.GameSystem;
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

    private static GameData hub => GameData.instance;
    private static SaveData savedata => GameData.instance.savedata;

    public byte[] GetStone(PotentialCommandManager manager)
    {
        if (m_stoneData != null)
            return m_stoneData;
        var stones = hub.potentialDataManager;
        var group = stones.skillPropertyGroupSet.GetData(data.rewardID)!; // content has checked it
        stones.stoneCreator.CreateSkillLink(out m_stoneData, out _, out _, out _, group, 0, stones, manager.factory);
        return m_stoneData;
    }

    public IEnumerator<Step?> Load(AchievementData.Result result, PotentialCommandManager manager)
    {
        if (m_sprite == null && FindPicture(manager) is var (bundle, picture))
            yield return Step.Run(ResourceManager.instance.LoadAssetBundleAsyncCoroutine<Sprite>(bundle, picture, asset => m_sprite = asset as Sprite));
        if (m_name == "")
            m_name = FindName(manager);

        result.sprite = m_sprite;
        result.name = m_name;
        if (data.rewardType == RewardType.CookRate)
            m_sprite = null; // the next one opens a larger pot
    }

    /// <summary>Hands the reward over. Anything but success leaves everything as it was.</summary>
    public Misc.ResultFsGiftTicket Grant(PotentialCommandManager manager)
    {
        switch (data.rewardType)
        {
            case RewardType.Giftcard:
                return savedata.misc.UpdateFsGiftTicket(data.GetReward());
            case RewardType.SkillStone when savedata.potentialStorage.AddData(GetStone(manager)) < 0:
                return Misc.ResultFsGiftTicket.Over;
            case RewardType.Item:
                savedata.itemStorage.UpdateNum((Item.Item)data.rewardID, (short)data.GetReward());
                break;
            case RewardType.Battery:
                savedata.misc.UpdateBattery(data.GetReward());
                break;
            case RewardType.CookRate:
                savedata.cook.OpenVolume(hub.cookVolumeDataSet);
                break;
        }
        return Misc.ResultFsGiftTicket.Success;
    }

    private (string bundle, string picture)? FindPicture(PotentialCommandManager manager) => data.rewardType switch
    {
        RewardType.Giftcard => ("textures_common", "giftcard"),
        RewardType.SkillStone => ("textures_stone", GetStoneIconPath(manager)),
        RewardType.Item => ("textures_common", hub.itemDataSet.GetIconResourcePath((Item.Item)data.rewardID)),
        RewardType.Battery => ("textures_common", "battery_1"),
        RewardType.CookRate => ("textures_common", hub.cookVolumeDataSet.GetData(savedata.cook.GetNextOpenVolumeDataIndex(hub.cookVolumeDataSet))!.uiPath),
        _ => null,
    };

    private string GetStoneIconPath(PotentialCommandManager manager)
    {
        var header = ReadStone(manager);
        return hub.potentialDataManager.stoneGraphicDataSet.GetIconName(header.graphicType, header.rank, header.rarity);
    }

    private string FindName(PotentialCommandManager manager) => data.rewardType switch
    {
        RewardType.Giftcard => Words.CountKeyTitle_014.text,
        RewardType.SkillStone => hub.potentialDataManager.GetStoneName(ReadStone(manager).graphicType),
        RewardType.Item => DataPath.ITEM_NAME.At(data.rewardID).text,
        RewardType.Battery => Words.CountSystem_Reward_Item_Battery.text,
        RewardType.CookRate => Words.CountSystem_Reward_Item_CookRate.text,
        _ => "",
    };

    private CommandHeader ReadStone(PotentialCommandManager manager) =>
        new CreatePotentialExecutor().CreatePotentialCommandsExecutor(manager, GetStone(manager)).header!;
}
