namespace Kelvo.Save;

/// <summary>A creature's stone board as it is stored. Stones are named by their index in the stone storage, -1 for none.</summary>
public sealed class SaveCharacterPoteintialData : ICheckedRecord
{
    private const int STONE_SLOTS = 9;
    private const int SKILL_STONE_SLOTS = 12;
    private const int SKILLS = 4;

    [Key(0)] public ushort activeSlots { get; set; } // a bit for each open stone slot
    [Key(1, length = STONE_SLOTS)] public short[] attachStoneStorageID { get; set; } = [];
    [Key(2, length = SKILL_STONE_SLOTS)] public short[] attachSkillStoneStorageID { get; set; } = [];
    [Key(3)] public sbyte nextActivateSlotIndex { get; set; } // -1: none
    [Key(4)] public float nextSlotProgress { get; set; }
    [Key(5)] public uint bingoPropertyIndices { get; set; } // a byte for each line
    [Key(6, length = STONE_SLOTS)] public sbyte[] slotPropertyTypes { get; set; } = [];
    [Key(7, length = SKILLS)] public SavePotentialSkillData[] potentialSkill { get; set; } = []; // first the normal skill, then those of skill stones

    string? ICheckedRecord.FindFault() => slotPropertyTypes.Any(static type => type is < 0 or >= (int)SlotPropertyType.Max) ? "a board has a place of no kind"
        : Enumerable.Range(0, CreatureLimits.BingoMax).Any(line => GetPropertyIndex(line) >= CreatureLimits.BingoPropertyMax) ? "a line of a board has a bonus that does not exist"
        : null;

    public void Format()
    {
        attachStoneStorageID = new short[STONE_SLOTS];
        attachSkillStoneStorageID = new short[SKILL_STONE_SLOTS];
        Array.Fill(attachStoneStorageID, (short)-1);
        Array.Fill(attachSkillStoneStorageID, (short)-1);
        nextActivateSlotIndex = -1;
        slotPropertyTypes = new sbyte[STONE_SLOTS];
        potentialSkill = new SavePotentialSkillData[SKILLS];
        foreach (ref var skill in potentialSkill.AsSpan())
        {
            skill = new();
            skill.Format();
        }
    }

    public void SetActiveSlot(int slotIndex) => activeSlots = Calculator.AcitivatePotentialBit(activeSlots, slotIndex);
    public void ResetActiveSlot(int slotIndex) => activeSlots = Calculator.DeacitivatePotentialBit(activeSlots, slotIndex);
    public bool IsActiveSlot(int slotIndex) => Calculator.IsActivePotentialBit(activeSlots, slotIndex);

    /// <summary>The property chosen for a line of the board, 0 to 2.</summary>
    public int GetPropertyIndex(int bingoCount) => Calculator.GetBingoPropertyIndex(bingoPropertyIndices, bingoCount);

    public void SetPropertyIndex(int bingoCount, int index) =>
        bingoPropertyIndices = Calculator.SetBingoPropertyIndex(bingoPropertyIndices, bingoCount, index);

    public int GetActiveSlotNum() => System.Numerics.BitOperations.PopCount(activeSlots & (1u << STONE_SLOTS) - 1);
}
