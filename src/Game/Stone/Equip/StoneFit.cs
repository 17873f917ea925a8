namespace Kelvo.CustomMonster;

/// <summary>Which stone may lie where on a creature's board.</summary>
public sealed class StoneFit(PotentialConnectMap board, SkillDataResourceSet skills)
{
    /// <summary>Whether a place is framed while a stone is carried.</summary>
    public bool IsPossibleSetStone(StoneCellParam dragCellParam, StoneCellParam targetCellParam)
    {
        if (targetCellParam.skillID != SkillID.Invalid || targetCellParam.potentialType != dragCellParam.potentialType || dragCellParam.executor is not { } stone)
            return false;
        // Skill stones of the board go to free slots; they don't change places.
        if (dragCellParam.potentialType == PotentialType.SkillLink)
            return (dragCellParam.slotIndex == -1 || targetCellParam.executor == null) && TrySetStoneType(targetCellParam.slotIndex, dragCellParam.graphicType);
        if (targetCellParam.propertyType != SlotPropertyType.Multi)
            return targetCellParam.propertyType == stone.GetSlotPropertyType();
        // The stone that lies there would come to the place of the carried one.
        return dragCellParam.slotIndex == -1 || dragCellParam.propertyType == SlotPropertyType.Multi
            || targetCellParam.executor is not { } other || other.GetSlotPropertyType() == stone.GetSlotPropertyType();
    }

    /// <summary>Whether the skill to the left of a place can make use of a kind of skill stone.</summary>
    public bool TrySetStoneType(int slotIndex, StoneGraphicType graphicType)
    {
        if (slotIndex == 0)
            return true;
        var skill = board.GetSlotSkillID(slotIndex);
        return skill is not (SkillID.Max or SkillID.Invalid) && skills.datas[(int)skill].IsEnablePotentialGraphicType(graphicType);
    }

    /// <summary>Whether the place takes the stone, and the stone's own place the one that lies there. Skills are not asked.</summary>
    public bool CanExchange(StoneCellParam dragCellParam, StoneCellParam targetCellParam)
    {
        var place = SlotOf(targetCellParam);
        if (targetCellParam.skillID != SkillID.Invalid || !place.isActive || dragCellParam.executor is not { } stone
            || !place.CanAttach(dragCellParam.potentialType, stone.GetSlotPropertyType()))
            return false;
        return dragCellParam.slotIndex == -1
            ? board.GetStoneAttachedSlot(dragCellParam.stoneStorageID) == null
            : targetCellParam.executor is not { } other || SlotOf(dragCellParam).CanAttach(PotentialType.Passive, other.GetSlotPropertyType());
    }

    private PotentialConnectMap.Slot SlotOf(StoneCellParam cell) =>
        (cell.potentialType == PotentialType.SkillLink ? board.skillSlots : board.slots)[cell.slotIndex];
}
