namespace Kelvo.Tests.Play;

using System.Text.RegularExpressions;

/// <summary>What has to be true of a game at any moment, whoever has played it.</summary>
internal static partial class Bookkeeping
{
    public static IEnumerable<string> FindFaults(SaveData save)
    {
        var (friends, stones) = (save.characterStorage.characterDataDictionary, save.potentialStorage.potentialDatas);
        var worn = new Dictionary<int, int>();
        foreach (var (key, entry) in friends)
        {
            var board = new PotentialConnectMap(entry.data.potential);
            foreach (var slot in board.slots.Concat(board.skillSlots))
            {
                if (slot.stoneStrageID < 0)
                    continue;
                if (!stones.ContainsKey(slot.stoneStrageID))
                    yield return $"Friend {key} wears stone {slot.stoneStrageID}, which is gone.";
                else if (stones[slot.stoneStrageID].characterStorageIndex != key)
                    yield return $"Friend {key} wears stone {slot.stoneStrageID}, which belongs to {stones[slot.stoneStrageID].characterStorageIndex}.";
                if (!worn.TryAdd(slot.stoneStrageID, key))
                    yield return $"Stone {slot.stoneStrageID} is worn twice, by {worn[slot.stoneStrageID]} and {key}.";
            }
        }
        foreach (var (key, stone) in stones)
            if (stone.characterStorageIndex >= 0 && !worn.ContainsKey(key))
                yield return $"Stone {key} says that friend {stone.characterStorageIndex} wears it.";

        var team = save.battleData.selectFormationData.memberDatas.Where(static member => !member.isEmpty).Select(static member => member.storageIndex).ToList();
        if (team.Count == 0 && friends.Count > 0)
            yield return "The team is empty.";
        if (team.Distinct().Count() != team.Count || team.Exists(member => !friends.ContainsKey(member)))
            yield return $"The team is {string.Join(", ", team)}.";

        foreach (var same in save.goods.placementDatas.Where(static spot => spot.IsExistGoods()).GroupBy(static spot => spot.goodsID))
            if (same.Count() > 1 || !save.goods.HasGoods(same.Key))
                yield return $"Goods {same.Key} stand on {same.Count()} spots.";
        if (save.itemStorage.datas.Exists(static item => item.num is < 1 or > 999))
            yield return "A number of ingredients is impossible.";
        foreach (var (index, pot) in save.visitCharacter.cookingPotList.Index())
        {
            var guests = save.visitCharacter.GetDataCount(VisitCharacter.VisitType.Cooking, index);
            if (TutorialProgress.IsFinished() && (pot.state == SaveCookingPot.CookingPotState.Idle) != guests > 0)
                yield return $"Pot {index} is {pot.state} with {guests} guests.";
        }
    }

    /// <summary>Texts that say what nobody has written.</summary>
    public static IEnumerable<string> FindBadTexts() => Scenes.AllRoots().Where(static root => root.sceneObject.isActiveInHierarchy).SelectMany(static root => root.sceneObject.FindAll<Text>())
        .Where(static text => text.isActiveAndEnabled && Bad().IsMatch(text.text)).Select(static text => $"{text.sceneObject.path} says '{text.text}'.");

    [GeneratedRegex(@"<[\p{L}\d/]|\?\d|Msg|NaN|∞|\{|\}|\bnull\b|Exception|  ")]
    private static partial Regex Bad();
}
