namespace Kelvo.Save;

/// <summary>
/// A skill of a creature. The normal skill belongs to no slot: its <see cref="isEmpty"/> is always true and says nothing.
/// </summary>
public sealed class SavePotentialSkillData : ICheckedRecord
{
    private const ushort NO_SKILL = 0xFFFF;

    [Key(0)] public sbyte slotIndex { get; set; } // the skill-stone slot that grants it, -1 for none
    [Key(1)] public ushort skillID { get; set; }

    public bool isEmpty => slotIndex == -1 || skillID == NO_SKILL;

    string? ICheckedRecord.FindFault() => slotIndex is >= -1 and < CreatureLimits.PotentialSkillSlotMax && skillID is < (int)SkillID.Max or NO_SKILL ? null
        : $"there is no skill {skillID}, or no slot {slotIndex} for it";

    public void Format()
    {
        slotIndex = -1;
        skillID = NO_SKILL;
    }
}
