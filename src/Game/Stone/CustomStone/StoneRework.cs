namespace Kelvo.CustomStone;

using static CustomStoneManager;
using Stone = Kelvo.Potential.PotentialCalculator.PotentialCommandsExecutor;

/// <summary>What can be made of a stone, at which price and with which luck. Stones for skills stay as they are.</summary>
public sealed class StoneRework(MiscData.StoneCustom tuning, PotentialDataManager stones)
{
    private const int MOST_TRIES = 50;

    /// <param name="stone">None if nothing has been chosen.</param>
    public BenchOffer GetOffer(StateType work, Stone? stone)
    {
        var count = stone?.commands.Count ?? 0;
        var boardStone = stone?.header?.potentialType == PotentialType.Passive ? stone : null;
        var isBoardStone = boardStone != null;
        return work switch
        {
            StateType.PropertyValue => new(tuning.changeCost, 1, CanVary(boardStone), warning: stone == null || CanVary(boardStone) ? Words.StoneCustom_CanBeLower : Words.StoneCustom_AreFixed),
            StateType.AddProperty => new(tuning.addCost, boardStone == null ? 0 : GetChanceToAdd(boardStone), isBoardStone && count < StoneLimits.PropertyMax, count, count + 1),
            StateType.DeleteProperty => new(tuning.removeCost, 1, isBoardStone && count > StoneLimits.PropertyMin, count, count - 1),
            _ => default,
        };
    }

    /// <returns>The changed stone; none if it has failed.</returns>
    public byte[]? Try(StateType work, byte[] stone)
    {
        var creator = stones.stoneCreator;
        switch (work)
        {
            case StateType.PropertyValue:
                var reworked = creator.ChangePropertyValue(stone);
                // Where there are only a few values the old ones come up again: nobody pays for those.
                for (var tries = 1; tries < MOST_TRIES && reworked.SequenceEqual(stone); tries++)
                    reworked = creator.ChangePropertyValue(stone);
                return reworked;
            case StateType.DeleteProperty:
                return creator.RemoveLastProperty(stone);
            default:
                var chance = GetChanceToAdd(CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone));
                return chance > 0 && chance >= Rng.Range(0f, 1f) ? creator.AddProperty(stone, 1) : null;
        }
    }

    private bool CanVary(Stone? stone) => stone?.commands.Exists(property => stones.passivePropertySet.CanVary(property.id, stone.GetHeader().stageRank)) ?? false;

    /// <summary>The higher the rank, the harder it is; and where the stone's group has nothing left to add, it never works.</summary>
    private float GetChanceToAdd(Stone stone)
    {
        var header = stone.GetHeader();
        var wanted = 1;
        stones.Initialize(header.stageRank, isTutorial: false);
        stones.passivePropertyGroupSet.CreateTargetCommand([.. stone.commands.Select(static property => property.id)], header.groupIndex, header.stageRank, ref wanted);
        return wanted == 0 ? 0 : (float)Math.Min(tuning.nonOpenFactor / (header.rank * 0.01), 1);
    }
}
