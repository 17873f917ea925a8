namespace Kelvo.Glimble;

/// <summary>The formulas of a creature's stats, colour and board.</summary>
public static class Calculator
{
    private const int WIDTH = CreatureLimits.PotentialSlotWidth;
    private const int HORIZONTAL_LINKS = (WIDTH - 1) * CreatureLimits.PotentialSlotHeight;
    private const int NONE = -1;

    // Neighbours above, below, to the left and to the right of a slot, and the links to them; -1 where there is none.
    // The links of the board are counted row by row, first those between neighbours in a row, then those down a column.
    public static readonly Dictionary<int, int[]> DictionarySlotToSlotIndex = BoardTable(
        above: slot => slot - WIDTH, below: slot => slot + WIDTH, left: slot => slot - 1, right: slot => slot + 1);
    public static readonly Dictionary<int, int[]> DictionarySlotToLinkIndex = BoardTable(
        above: slot => HORIZONTAL_LINKS + slot - WIDTH, below: slot => HORIZONTAL_LINKS + slot,
        left: slot => slot - slot / WIDTH - 1, right: slot => slot - slot / WIDTH);

    // The same for the row beside the skills, in which link n joins slots n and n + 1.
    public static readonly Dictionary<int, int[]> DictionarySkillSlotToSlotIndex = SkillRowTable(right: slot => slot + 1);
    public static readonly Dictionary<int, int[]> DictionarySkillSlotToLinkIndex = SkillRowTable(right: slot => slot);

    public static bool IsMaxLevel(int level) => level >= CreatureLimits.LevelMax;

    // A creature is stored without what its level adds to its stats.
    public static int CalculateParameter(int saveValue, int grow, int level) => saveValue + grow * level;
    public static int CalculateSaveParameter(int parameterValue, int grow, int level) => parameterValue - grow * level;

    public static int ClampHp(int hp) => Math.Clamp(hp, CreatureLimits.HpMin, CreatureLimits.HpMax);
    public static int ClampAtk(int atk) => Math.Clamp(atk, CreatureLimits.AtkMin, CreatureLimits.AtkMax);

    /// <summary>
    /// Raises life, attack and speed by the totals of the stones. Without original stats it gives what the stones alone are
    /// worth.
    /// </summary>
    /// <param name="result">Takes the three stats; its others stay as they are.</param>
    /// <param name="original">The stats without stones.</param>
    /// <param name="type1">The creature's element.</param>
    /// <param name="type2">Its second one; the same if it has only one.</param>
    /// <param name="passive">The totals of the board.</param>
    /// <param name="skillLinks">The totals of the stones beside each skill.</param>
    public static void CalculatePotentialForVariable(
        ParameterVariable result, ParameterVariable? original, Element type1, Element type2, PotentialParameter passive,
        List<PotentialParameter>? skillLinks)
    {
        var forType = passive.glimTypeValues[(int)type1];
        var hp = (original?.hp ?? 0) + passive.hpValue + forType.hpValue;
        var attack = (original?.attack ?? 0) + passive.attackValue + forType.attackValue;
        var hpFactor = 1 + passive.hpPercent + forType.hpPercent;
        var attackFactor = 1 + passive.attackPercent + forType.attackPercent;

        if (type2 != type1)
        {
            forType = passive.glimTypeValues[(int)type2];
            hp += forType.hpValue;
            attack += forType.attackValue;
            hpFactor += forType.hpPercent;
            attackFactor += forType.attackPercent;
        }

        foreach (var skillLink in skillLinks ?? [])
        {
            hp += skillLink.hpValue;
            attack += skillLink.attackValue;
            hpFactor += skillLink.hpPercent;
            attackFactor += skillLink.attackPercent;
        }

        result.hp = (int)(hpFactor * hp);
        result.attack = (int)(attackFactor * attack);
        result.moveSpeed = (original?.moveSpeed ?? 0) * (1 + passive.moveSpeedPercent);
    }

    public static ushort AcitivatePotentialBit(ushort bits, int slotIndex) => (ushort)(bits | 1 << slotIndex);
    public static ushort DeacitivatePotentialBit(ushort bits, int slotIndex) => (ushort)(bits & ~(1 << slotIndex));
    public static bool IsActivePotentialBit(ushort bits, int slotIndex) => (bits & 1 << slotIndex) != 0;

    /// <summary>Notes which bonus a full row gives: a byte for each row, choices 0 to 2.</summary>
    public static uint SetBingoPropertyIndex(uint bits, int bingoCount, int index)
    {
        var shift = (uint)bingoCount < CreatureLimits.BingoMax ? bingoCount * 8 : 0;
        var choice = (uint)index < CreatureLimits.BingoPropertyMax ? (uint)index : 0;
        return bits & ~(0xFFu << shift) | choice << shift;
    }

    public static int GetBingoPropertyIndex(uint bits, int bingoCount) =>
        (uint)bingoCount < CreatureLimits.BingoMax ? (int)(bits >> bingoCount * 8 & 0xFF) : 0;

    /// <summary>The links of the board whose slots are both open, a bit for each.</summary>
    public static void CalculatePotentialActiveLink(out ushort activeLinkFlags, SaveCharacterPoteintialData potential)
    {
        activeLinkFlags = 0;
        for (var slot = 0; slot < CreatureLimits.PotentialSlotMax; slot++)
        {
            if (!potential.IsActiveSlot(slot))
                continue;
            foreach (var (neighbour, link) in DictionarySlotToSlotIndex[slot].Zip(DictionarySlotToLinkIndex[slot]))
                if (neighbour != NONE && potential.IsActiveSlot(neighbour))
                    activeLinkFlags = AcitivatePotentialBit(activeLinkFlags, link);
        }
    }

    /// <summary>
    /// The links inside the stretch of each unique skill, a bit for each. A stretch reaches from the skill to the slot
    /// before the next one.
    /// </summary>
    public static void CalculatePotentialActiveSkillLink(out ushort activeLinkFlags, SaveCharacterPoteintialData potential)
    {
        activeLinkFlags = 0;
        var start = Start(CreatureLimits.SkillUniqIndexStart);
        for (var skill = CreatureLimits.SkillUniqIndexStart; skill < CreatureLimits.SkillIndexMax; skill++)
        {
            var next = Start(skill + 1);
            for (var link = start; link < next - 1; link++)
                activeLinkFlags = AcitivatePotentialBit(activeLinkFlags, link);
            start = next;
        }

        int Start(int skill) => skill < CreatureLimits.SkillIndexMax && potential.potentialSkill[skill].slotIndex is var slot and not NONE
            ? slot : CreatureLimits.PotentialSkillSlotMax;
    }

    /// <summary>One value in 4096 gives a creature the rare colour of its species. Guests have many tries.</summary>
    public static bool IsRareColor(uint id, uint rnd) => ((id & 0xFFF0) ^ (id >> 16) ^ (rnd & 0xFFF0) ^ (rnd >> 16)) < 16;

    /// <summary>Changes the random value, if necessary, so that the creature has the ordinary colour.</summary>
    public static uint AdjustRareColorRandomForNormal(uint id, uint rnd) => IsRareColor(id, rnd) ? rnd ^ 0x10000000 : rnd;

    /// <summary>Changes the random value, if necessary, so that the creature has the rare colour.</summary>
    public static uint AdjustRareColorRandomForRare(uint id, uint rnd) =>
        IsRareColor(id, rnd) ? rnd : ((id >> 16) ^ id ^ rnd) << 16 | rnd & 0xFFFF;

    /// <summary>The power of a team. The best one so far counts for an award.</summary>
    public static int CalculateGlimblePower(IEnumerable<Parameter?> parameters, AchievementSaveAccessor achievements)
    {
        var power = parameters.Sum(parameter => parameter == null ? 0 : parameter.m_potential.attack + parameter.m_potential.hp);
        achievements.OverCheckAndUpdate(AwardID.TeamPowerBest, power);
        return power;
    }

    private static Dictionary<int, int[]> BoardTable(
        Func<int, int> above, Func<int, int> below, Func<int, int> left, Func<int, int> right) =>
        Enumerable.Range(0, CreatureLimits.PotentialSlotMax).ToDictionary(slot => slot, slot => new[]
        {
            slot >= WIDTH ? above(slot) : NONE,
            slot < CreatureLimits.PotentialSlotMax - WIDTH ? below(slot) : NONE,
            slot % WIDTH > 0 ? left(slot) : NONE,
            slot % WIDTH < WIDTH - 1 ? right(slot) : NONE,
        });

    private static Dictionary<int, int[]> SkillRowTable(Func<int, int> right) =>
        Enumerable.Range(0, CreatureLimits.PotentialSkillSlotMax).ToDictionary(slot => slot, slot => new[]
        {
            NONE,
            NONE,
            slot > 0 ? slot - 1 : NONE,
            slot < CreatureLimits.PotentialSkillSlotMax - 1 ? right(slot) : NONE,
        });
}
