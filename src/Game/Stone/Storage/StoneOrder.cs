namespace Kelvo.CustomMonster;

/// <summary>The order in which the stones of the storage are listed.</summary>
public static class StoneOrder
{
    public enum SortType { Power, HpStone, Atk, Skill, Get, Length }

    public static SortType Next(SortType type) => type + 1 < SortType.Length ? type + 1 : SortType.Power;

    /// <summary>All stones that the player owns, unpacked.</summary>
    public static List<SortStoneParam> Unpack(PotentialStorage storage) => [.. storage.potentialDatas
        .Select(static stone => new SortStoneParam((short)stone.Key, stone.Value.timeTicks, CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone.Value.stoneData)))];

    /// <summary>Stones of a kind side by side, those of the highest rank first.</summary>
    public static List<SortStoneParam> SortByLook(IEnumerable<SortStoneParam> stones) =>
    [
        .. stones.OrderBy(static stone => stone.executor.header?.potentialType ?? PotentialType.Max).ThenBy(LookOf).ThenByDescending(static stone => stone.executor.header?.rank)
            .ThenByDescending(static stone => stone.executor.commands.Count).ThenBy(static stone => stone.stoneStorageID),
    ];

    /// <summary>Stones that are alike keep the order in which they are given.</summary>
    public static List<SortStoneParam> Sort(IReadOnlyCollection<SortStoneParam> stones, SortType type)
    {
        if (type == SortType.Get)
            return [.. stones.OrderByDescending(static stone => stone.timeTicks)];

        var hp = Strongest(StoneGraphicType.Defence);
        var attack = Strongest(StoneGraphicType.Attack);
        var skill = stones.Where(static stone => LookOf(stone) is not (StoneGraphicType.Defence or StoneGraphicType.Attack)).OrderBy(LookOf);
        return type switch
        {
            SortType.HpStone => [.. hp, .. attack, .. skill],
            SortType.Atk => [.. attack, .. hp, .. skill],
            SortType.Skill => [.. skill, .. hp, .. attack],
            _ =>
            [
                .. hp.Concat(attack).OrderByDescending(MainValue).ThenByDescending(static stone => stone.executor.commands.Count)
                    .ThenByDescending(static stone => stone.timeTicks),
                .. skill,
            ],
        };

        IEnumerable<SortStoneParam> Strongest(StoneGraphicType look) =>
            stones.Where(stone => LookOf(stone) == look).OrderByDescending(MainValue).ThenByDescending(static stone => stone.timeTicks);
    }

    private static StoneGraphicType LookOf(SortStoneParam stone) => stone.executor.header?.graphicType ?? StoneGraphicType.Max;
    private static float MainValue(SortStoneParam stone) => stone.executor.isExist ? stone.executor.GetMainProperty().GetValue() : 0;
}
