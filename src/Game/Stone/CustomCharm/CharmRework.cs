namespace Kelvo.CustomCharm;

using static CustomCharmManager;
using Slot = Kelvo.Potential.PotentialConnectMap.Slot;

/// <summary>
/// What can be made of a creature's board, at which price and with which luck: one more open place, skills on other slots of their
/// row, or one skill less.
/// </summary>
public sealed class CharmRework(MiscData.CharmCustom tuning)
{
    public BenchOffer GetOffer(StateType work, PotentialConnectMap? board)
    {
        var (closed, skills) = board == null ? (0, 0) : (GetNoneSlot(board).Count, GetSkillSlot(board).Count);
        var open = board?.slots.Count - closed ?? 0;
        return work switch
        {
            StateType.OpenSlot => new(tuning.openCost, Math.Min(tuning.nonOpenNumFactor * closed, 1), closed > 0, open, open + 1),
            StateType.ChangeSkillPos => new(tuning.moveCost, 1, board != null && GetMoves(board).Count > 0),
            StateType.DeleteSkill => new(tuning.forgetCost, 1, skills > 1),
            _ => default,
        };
    }

    /// <summary>Changes the board if it succeeds.</summary>
    /// <param name="forgotten">The slot of the skill that is to go.</param>
    /// <returns>The slots that have changed; none if it has failed.</returns>
    public Slot[] Try(StateType work, PotentialConnectMap board, int forgotten) => work switch
    {
        StateType.OpenSlot => OpenSlot(board),
        StateType.ChangeSkillPos => MoveSkill(board),
        _ => ForgetSkill(board, forgotten),
    };

    /// <summary>The closed places of the board.</summary>
    public static List<Slot> GetNoneSlot(PotentialConnectMap board) => board.slots.FindAll(static slot => !slot.isActive);

    /// <summary>The slots on which skills sit, from left to right.</summary>
    public static List<Slot> GetSkillSlot(PotentialConnectMap board) => board.skillSlots.FindAll(static slot => slot.skillID != SkillID.Invalid);

    private Slot[] OpenSlot(PotentialConnectMap board)
    {
        var closed = GetNoneSlot(board);
        if (closed.Count == 0 || Rng.Range(0f, 1f) > tuning.nonOpenNumFactor * closed.Count)
            return [];
        var opened = Lots.Shuffle(closed)[0].index;
        board.AddSlot(opened);
        // Growing up would have opened it: now another place is next.
        if (opened == board.GetNextActivateSlotIndex())
            board.SetNextActivateSlot(Lottery.LotteryNextActivateSlotIndex(board.CalculateActiveSlotBit()), board.GetNextActivateSlotProgress());
        return [board.slots[opened]];
    }

    private static Slot[] MoveSkill(PotentialConnectMap board)
    {
        var moves = GetMoves(board);
        if (moves.Count == 0)
            return [];
        var from = Lots.Shuffle(moves.Select(static move => move.from).Distinct())[0];
        var to = Lots.Shuffle(moves.Where(move => move.from == from))[0].to;
        board.ArrangeSkills(GetSkillSlot(board).Select(slot => (slot.index == from ? to : slot.index == to ? from : slot.index, slot.skillID)));
        return [board.skillSlots[from], board.skillSlots[to]];
    }

    private static Slot[] ForgetSkill(PotentialConnectMap board, int forgotten)
    {
        var left = GetSkillSlot(board).FindAll(slot => slot.index != forgotten);
        // The first skill moves up, or the slots before it would belong to none.
        board.ArrangeSkills(left.Select((slot, place) => (place == 0 ? 0 : slot.index, slot.skillID)));
        return [board.skillSlots[forgotten]];
    }

    /// <summary>Where skills can go: to a free slot of the row, or to that of another skill, which then takes theirs. One always sits at the very left.</summary>
    private static List<(int from, int to)> GetMoves(PotentialConnectMap board) =>
    [
        .. from skill in GetSkillSlot(board)
           from slot in board.skillSlots.Take(CreatureLimits.PotentialSkillSlotLotteryMax)
           where slot != skill && (skill.index != 0 || slot.skillID != SkillID.Invalid)
           select (skill.index, slot.index),
    ];
}
