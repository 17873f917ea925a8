namespace Kelvo.CustomMonster;

/// <summary>
/// Changes what a stored creature wears: its board, its record and its values, and whose each stone is. Nothing is written to
/// the disk; that is for the caller to ask for.
/// </summary>
/// <param name="storageIndex">The creature's key.</param>
/// <param name="parameter">Its values, which follow each change.</param>
public sealed class WornStones(SaveData save, AchievementSaveAccessor counters, int storageIndex, Parameter parameter)
{
    private const short NONE = -1;

    /// <summary>How many rows of the board were full when they were last counted.</summary>
    private int m_rows = parameter.potentialConnectMap.GetBingoCount();

    private PotentialStorage stones => save.potentialStorage;
    private PotentialConnectMap board => parameter.potentialConnectMap;

    /// <summary>Two cells exchange their stones. Either may be empty, and the first may belong to the storage.</summary>
    public void Exchange(StoneCellParam from, StoneCellParam to)
    {
        Place(to, from.slotIndex);
        Place(from, to.slotIndex);
        Count();
    }

    /// <summary>Puts a stone back into the storage.</summary>
    public void Remove(StoneCellParam worn)
    {
        stones.UnRegistAttachCharacterStorageIndex(worn.stoneStorageID);
        UpdateConnectMap(worn.slotIndex, NONE, SlotOf(worn));
        m_rows = board.GetBingoCount();
    }

    /// <summary>Puts a stone on a slot, or empties it with -1. What that is worth counts with <see cref="Count"/>.</summary>
    public void UpdateConnectMap(int slotIndex, short stoneStorageID, SlotType slotType)
    {
        board.AttachStone(slotIndex, stoneStorageID, slotType);
        var record = save.characterStorage.GetCreature(storageIndex);
        record.potential = board.Serialize();
        save.characterStorage.Update(record, storageIndex);
        parameter.ApplyPotential(SkillUtility.CreatePotentialResult(storageIndex, save.characterStorage, stones));
        if (stoneStorageID != NONE)
            counters.Increment(AwardID.Key_PStoneSet);
    }

    /// <summary>
    /// Counts the best values, and the rows of the board if there are more than before. To be called when all stones lie where
    /// they shall: on the way there one may lie on two places.
    /// </summary>
    public void Count()
    {
        counters.IncrementParameter(parameter, isCheckBingo: false);
        var rows = board.GetBingoCount();
        for (; m_rows < rows; m_rows++)
            counters.Increment(AwardID.Bingo_1 + m_rows);
        m_rows = rows;
    }

    private void Place(StoneCellParam stone, int slotIndex)
    {
        TakeFromOther(stone);
        if (slotIndex == -1)
        {
            stones.UnRegistAttachCharacterStorageIndex(stone.stoneStorageID);
            return;
        }
        stones.RegistAttachCharacterStorageIndex(stone.stoneStorageID, storageIndex);
        UpdateConnectMap(slotIndex, stone.stoneStorageID, SlotOf(stone));
    }

    /// <summary>A stone has one wearer.</summary>
    private void TakeFromOther(StoneCellParam stone)
    {
        var wearer = stone.monsterStorageIndex;
        if (wearer == -1 || wearer == storageIndex || save.characterStorage.GetData(wearer) is not { } record)
            return;
        var otherBoard = new PotentialConnectMap(record.potential);
        if (otherBoard.GetStoneAttachedSlot(stone.stoneStorageID) is { } slot)
            otherBoard.AttachStone(slot.index, NONE, slot.slotType);
        record.potential = otherBoard.Serialize();
        save.characterStorage.Update(record, wearer);
    }

    private static SlotType SlotOf(StoneCellParam stone) => stone.potentialType == PotentialType.SkillLink ? SlotType.SkillLink : SlotType.Other;
}
