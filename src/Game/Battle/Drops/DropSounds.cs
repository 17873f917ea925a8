/*
 * Picks the sound event for a drop from how precious it looks and posts it on the given object.
 * DropManager passes the look it already has; the other overload first works it out from a stone's
 * type and rarity.
 */
namespace Kelvo.Sound;

public static class DropSounds
{
    /// <summary>The sound of something that drops: the more precious, the fuller.</summary>
    public static void PlayDropSE(this SoundManager sounds, SceneObject? gameObject, LotteryResultType type) => sounds.PostEvent(type switch
    {
        LotteryResultType.Item_Common => EventID.Play_SE_BATTLE_ITEM_GET_1,
        LotteryResultType.Item_UnCommon => EventID.Play_SE_BATTLE_ITEM_GET_2,
        LotteryResultType.Item_Rare => EventID.Play_SE_BATTLE_ITEM_GET_3,
        LotteryResultType.Item_Legend => EventID.Play_SE_BATTLE_ITEM_GET_4,
        LotteryResultType.Rare1 => EventID.Play_SE_BATTLE_PSTONE_GET_1,
        LotteryResultType.Rare2 => EventID.Play_SE_BATTLE_PSTONE_GET_2,
        LotteryResultType.Rare3 => EventID.Play_SE_BATTLE_PSTONE_GET_3,
        LotteryResultType.Rare4 => EventID.Play_SE_BATTLE_PSTONE_GET_4,
        _ => EventID.None,
    }, gameObject);

    /// <summary>
    /// StoneLook turns the pair into a look, so a stone sounds as it does when the look is passed
    /// directly.
    /// </summary>
    public static void PlayDropSE(this SoundManager sounds, SceneObject? gameObject, PotentialType potentialType, Rarity rarity) =>
        sounds.PlayDropSE(gameObject, StoneLook.GetLotteryResultType(potentialType, rarity));
}
