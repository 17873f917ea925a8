/*
 * Looks for contradictions in a running game and describes each in a sentence, so an empty result
 * means that none was found. FindFaults compares parts of the save with each other and with the
 * counters of the awards, which CountAwards counts afresh. FindOldNumbers compares the HUD with
 * the save, and FindBadTexts looks through the visible texts. The checks run while the caller
 * enumerates the result, not at the call, so the game must still be in the state in question by
 * then.
 */
namespace Kelvo.Tests.Play;

using System.Text.RegularExpressions;

/// <summary>What has to be true of a game at any moment, whoever has played it.</summary>
internal static partial class Bookkeeping
{
    public static IEnumerable<string> FindFaults(SaveData save)
    {
        var (friends, stones) = (save.characterStorage.characterDataDictionary, save.potentialStorage.potentialDatas);
        // Maps a stone to the first friend found wearing it. The loop over the friends fills it,
        // and the loop over the stones needs it complete.
        var worn = new Dictionary<int, int>();
        foreach (var (key, entry) in friends)
        {
            var board = new PotentialConnectMap(entry.data.potential);
            foreach (var slot in board.slots.Concat(board.skillSlots))
            {
                // A negative ID marks an empty slot.
                if (slot.stoneStrageID < 0)
                    continue;
                if (!stones.ContainsKey(slot.stoneStrageID))
                    yield return $"Friend {key} wears stone {slot.stoneStrageID}, which is gone.";
                else if (stones[slot.stoneStrageID].characterStorageIndex != key)
                    yield return $"Friend {key} wears stone {slot.stoneStrageID}, which belongs to {stones[slot.stoneStrageID].characterStorageIndex}.";
                // TryAdd keeps the first wearer, so the sentence can name both. A stone in two
                // slots of one friend is reported too, with the same key twice.
                if (!worn.TryAdd(slot.stoneStrageID, key))
                    yield return $"Stone {slot.stoneStrageID} is worn twice, by {worn[slot.stoneStrageID]} and {key}.";
            }
        }
        // The other direction: a stone that names a wearer but lies in nobody's slot. A negative
        // index means that no friend wears it.
        foreach (var (key, stone) in stones)
            if (stone.characterStorageIndex >= 0 && !worn.ContainsKey(key))
                yield return $"Stone {key} says that friend {stone.characterStorageIndex} wears it.";

        var team = save.battleData.selectFormationData.memberDatas.Where(static member => !member.isEmpty).Select(static member => member.storageIndex).ToList();
        if (team.Count == 0 && friends.Count > 0)
            yield return "The team is empty.";
        // Members 4, 4, 7 are a fault because only two of the three are distinct; 4, 9 are one if
        // there is no friend 9.
        if (team.Distinct().Count() != team.Count || team.Exists(member => !friends.ContainsKey(member)))
            yield return $"The team is {string.Join(", ", team)}.";

        foreach (var same in save.goods.placementDatas.Where(static spot => spot.IsExistGoods()).GroupBy(static spot => spot.goodsID))
            if (same.Count() > 1 || !save.goods.HasGoods(same.Key))
                yield return $"Goods {same.Key} stand on {same.Count()} spots.";
        if (save.itemStorage.datas.Exists(static item => item.num is < 1 or > 999))
            yield return "A number of ingredients is impossible.";
        // Friends and visitors are counted together, so a creature that is in both places at once
        // is found. Two are the same only if id and rareRandom both agree.
        foreach (var same in friends.Select(static friend => friend.Value.data).Concat(save.visitCharacter.GetAll()).GroupBy(static creature => (creature.id, creature.rareRandom)))
            if (same.Count() > 1)
                yield return $"{(MonsterNo)same.First().monsterNo} is there {same.Count()} times.";
        foreach (var (award, counted) in CountAwards(save))
            if (hub.achievementSaveAccessor.Get(award) != counted)
                yield return $"Award {award} counts {hub.achievementSaveAccessor.Get(award)}, but there are {counted}.";
        foreach (var (index, pot) in save.visitCharacter.cookingPotList.Index())
        {
            var guests = save.visitCharacter.GetDataCount(VisitCharacter.VisitType.Cooking, index);
            if (TutorialProgress.IsFinished() && (pot.state == SaveCookingPot.CookingPotState.Idle) != guests > 0)
                yield return $"Pot {index} is {pot.state} with {guests} guests.";
        }
    }

    /// <summary>What awards count can also be counted in the save.</summary>
    private static (AwardID award, int counted)[] CountAwards(SaveData save) =>
    [
        (AwardID.ZukanFull, save.glimbleMemory.GetScoutCount() - Math.Min(1, save.glimbleMemory.GetScoutCount((int)MonsterNo.Pipkember))),
        (AwardID.CookingRecipeGet, CountBits(save.cook.recipeOpen)),
        (AwardID.SkillUseType, Math.Min(180, CountBits(save.misc.useSkillIDFlags))),
        (AwardID.GlimBattleSeikakuType, CountBits(save.misc.battleGlimSeikakuFlags)),
    ];

    /// <summary>
    /// The cast to uint lets the sign bit count like the others: the words 5 and -1 give 2 + 32 =
    /// 34.
    /// </summary>
    private static int CountBits(params int[] words) => words.Sum(static word => System.Numerics.BitOperations.PopCount((uint)word));

    /// <summary>What the HUD says that the save doesn't, once the player has been at the camp or on the map for a second.</summary>
    public static IEnumerable<string> FindOldNumbers(SaveData save)
    {
        var team = save.battleData.selectFormationData.memberDatas.Where(static member => !member.isEmpty).Select(static member => StoredCreature.Read(member.storageIndex));
        (string path, string wanted)[] numbers =
        [
            ("Supplies/Tickets/Face/Label", Words.MiscSystem_GiftTicketNum.With(save.misc.fsGiftTicketNum, 5)),
            ("Supplies/Battery/Face/Charge/Now", Words.MiscSystem_BatteryNum.With(save.misc.battery, 2)),
            ("Supplies/Battery/Face/Charge/Most", Words.MiscSystem_BatteryMaxNum.With(save.misc.batteryMax, 2)),
            ("Team/Power", Words.GlimStatus_TeamPower.With(team.Sum(static friend => friend.potential.attack + friend.potential.hp), 5)),
        ];
        // A part of the HUD that isn't there is passed over, so without the HUD the numbers give
        // no fault.
        foreach (var (path, wanted) in numbers)
            if (GameHost.Find($"Canvas_Common_UI(Clone)/{path}")?.Get<Text>().text is { } shown && shown != wanted)
                yield return $"{path} of the HUD says '{shown}' for '{wanted}'.";
        // Wrong both ways: a mark without an award to receive, and an award without its mark.
        // Unlike with the numbers, a missing HUD counts here as a missing mark.
        if (GameHost.Find("Canvas_Common_UI(Clone)/Left/Awards/Badge") != null != hub.achievementDataSet.CanReceiveAny(save.flagWork))
            yield return "The mark of the awards is wrong.";
    }

    /// <summary>Texts that say what nobody has written.</summary>
    public static IEnumerable<string> FindBadTexts() => Scenes.AllRoots().Where(static root => root.sceneObject.isActiveInHierarchy).SelectMany(static root => root.sceneObject.FindAll<Text>())
        .Where(static text => text.isActiveAndEnabled && Bad().IsMatch(text.text)).Select(static text => $"{text.sceneObject.path} says '{text.text}'.");

    /// <summary>
    /// An angle bracket matches only with a letter, digit or slash right behind it, as in a tag,
    /// and not before a space. The word null has to stand alone, and the last choice is two spaces
    /// in a row.
    /// </summary>
    [GeneratedRegex(@"<[\p{L}\d/]|\?\d|Msg|NaN|∞|\{|\}|\bnull\b|Exception|  ")]
    private static partial Regex Bad();
}
