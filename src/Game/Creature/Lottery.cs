namespace Kelvo.Glimble;

/// <summary>What chance decides about a creature: the places of its board, its unique skills and the bonuses of full lines.</summary>
public static class Lottery
{
    private const sbyte NONE = -1;

    /// <summary>The open places of a new creature, a bit for each.</summary>
    public static ushort LotteryNewPotentialSlot(GlimbleData data, PotentialGrowData growth) =>
        Lots.Shuffle(Enumerable.Range(0, CreatureLimits.PotentialSlotMax))
            .Take(growth.GetOpenSlotNum(data.growType))
            .Aggregate((ushort)0, Calculator.AcitivatePotentialBit);

    /// <summary>
    /// Opens the places that the creature has earned by now. The one that was announced comes first, and another is announced
    /// in its stead.
    /// </summary>
    public static void LotteryPotentialSlot(PotentialConnectMap map, GlimbleData data, PotentialGrowData growth)
    {
        growth.GetData(out var openSlotNum, out var progress, data.growType);
        map.SetNextActivateSlotProgress(progress);
        var openNow = openSlotNum - map.CalculateActiveSlotNum();
        if (openNow < 1)
            return;

        var announced = map.GetNextActivateSlotIndex();
        var order = Lots.Shuffle(map.slots.Where(slot => !slot.isActive && slot.index != announced).Select(slot => slot.index));
        if (announced != NONE)
            order.Insert(0, announced);

        foreach (var index in order.Take(openNow))
            map.AddSlot(index);
        map.SetNextActivateSlot(openNow < order.Count ? order[openNow] : NONE, progress);
    }

    /// <summary>Which place opens next; -1 when all are open.</summary>
    public static sbyte LotteryNextActivateSlotIndex(ushort activeSlotIndices) => DrawOne(
        Enumerable.Range(0, CreatureLimits.PotentialSlotMax)
            .Where(slot => !Calculator.IsActivePotentialBit(activeSlotIndices, slot)).Select(slot => (sbyte)slot), NONE);

    /// <summary>Which stones a place takes. Goods at the camp make places for any stone more common.</summary>
    public static SlotPropertyType LotterySlotPropertyType(GlimbleData data, float multiSlotPercent) => data.LotterySlotPropertyType(multiSlotPercent);

    /// <summary>One unique skill, and with some luck a second one.</summary>
    public static void LotterySkillIDs(SaveCharacterPoteintialData potential, GlimbleData data)
    {
        LotterySkillID(100, potential, data);
        LotterySkillID(50, potential, data);
    }

    /// <summary>That many unique skills, but at least one and at most three.</summary>
    public static void LotterySkillIDs(SaveCharacterPoteintialData potential, GlimbleData data, int num)
    {
        for (var i = Math.Clamp(num, 1, CreatureLimits.SkillUniqIndexMax); i > 0; i--)
            LotterySkillID(100, potential, data);
    }

    /// <summary>Adds a unique skill with the given chance in percent, if there is a skill and a place left for it.</summary>
    public static bool LotterySkillID(int prob, SaveCharacterPoteintialData potential, GlimbleData data)
    {
        MakeHasUniqSkillList(out var uniqSkillIDs, out var uniqSkillSlotIndices, out var next, potential);
        var slotIndex = LotterySkillSlotIndex(uniqSkillSlotIndices);
        if (slotIndex == NONE || uniqSkillIDs.Count == CreatureLimits.SkillUniqIndexMax || Rng.Range(0, 100) >= prob)
            return false;

        var skill = LotterySkillID(uniqSkillIDs, data);
        if (skill == SkillID.Invalid)
            return false;
        next.slotIndex = slotIndex;
        next.skillID = (ushort)skill;
        return true;
    }

    /// <summary>The unique skills that a record holds, and the entry for the next one.</summary>
    public static void MakeHasUniqSkillList(
        out List<SkillID> uniqSkillIDs, out List<sbyte> uniqSkillSlotIndices, out SavePotentialSkillData next,
        SaveCharacterPoteintialData potential)
    {
        var skills = potential.potentialSkill.Skip(CreatureLimits.SkillUniqIndexStart).ToList();
        var used = skills.TakeWhile(skill => skill.skillID != (ushort)SkillID.Invalid).ToList();
        uniqSkillIDs = [.. used.Select(skill => (SkillID)skill.skillID)];
        uniqSkillSlotIndices = [.. used.Select(skill => skill.slotIndex)];
        next = skills[Math.Min(used.Count, skills.Count - 1)];
    }

    /// <summary>
    /// Where the next unique skill sits: the first one at the very left, each other to the right of those before it. -1 when
    /// there is no room.
    /// </summary>
    public static sbyte LotterySkillSlotIndex(List<sbyte> uniqSkillSlotIndices)
    {
        if (uniqSkillSlotIndices.Count == 0)
            return 0;
        var last = uniqSkillSlotIndices.Max();
        return Lots.Shuffle(Enumerable.Range(0, CreatureLimits.PotentialSkillSlotLotteryMax).Where(slot => slot > last).Select(slot => (sbyte)slot))
            .FirstOrDefault(NONE);
    }

    /// <summary>A skill of the species that is not among the given ones; Invalid when none is left.</summary>
    public static SkillID LotterySkillID(List<SkillID> skillIDs, GlimbleData data) =>
        DrawOne(data.skillIDs.Where(skill => skill != SkillID.Invalid && !skillIDs.Contains(skill)), SkillID.Invalid);

    public static SkillID LotterySkillID(GlimbleData data) => LotterySkillID([], data);

    /// <summary>A new skill from training. False, and nothing changed, when the species has none left to learn.</summary>
    public static bool LotterySkillID(int slotIndex, int skillIndex, PotentialConnectMap map, GlimbleData data)
    {
        var skill = LotterySkillID(GetUniqueSkills(map), data);
        if (skill == SkillID.Invalid)
            return false;
        map.AttachSkill(slotIndex, skill, (SkillIndex)skillIndex, true);
        return true;
    }

    /// <summary>
    /// New unique skills for a creature that has evolved, in the places of the old ones, of which one is gone for good. Old ones fill up
    /// where the species has no others.
    /// </summary>
    public static void LotteryEvolveSkillIDs(PotentialConnectMap map, GlimbleData data)
    {
        var old = GetUniqueSkills(map);
        if (old.Count == 0)
            return;
        var (gone, drawn) = (old[Rng.Range(0, old.Count)], new List<SkillID>());
        while (drawn.Count < old.Count)
        {
            var skill = LotterySkillID([gone, .. drawn], data);
            drawn.Add(skill != SkillID.Invalid ? skill : old.First(known => !drawn.Contains(known)));
        }
        for (var i = 0; i < old.Count; i++)
        {
            var skillIndex = (SkillIndex)(CreatureLimits.SkillUniqIndexStart + i);
            map.AttachSkill(map.GetSkillSlot(skillIndex)!.index, drawn[i], skillIndex, isReplace: true);
        }
    }

    /// <summary>Whether training can teach the creature a skill that it does not have.</summary>
    public static bool HasSkillLeft(PotentialConnectMap map, GlimbleData data) =>
        data.skillIDs.Any(skill => skill != SkillID.Invalid && !GetUniqueSkills(map).Contains(skill));

    public static uint LotteryBingoPropertyIndices(BingoData bingoData)
    {
        var bits = 0u;
        for (var line = 0; line < CreatureLimits.BingoMax; line++)
            bits = Calculator.SetBingoPropertyIndex(bits, line, bingoData.LotteryIndex(line));
        return bits;
    }

    public static void LotteryBingoPropertyIndices(SaveCharacterPoteintialData potential, BingoData bingoData) =>
        potential.bingoPropertyIndices = LotteryBingoPropertyIndices(bingoData);

    private static List<SkillID> GetUniqueSkills(PotentialConnectMap map) =>
        [.. Enumerable.Range(CreatureLimits.SkillUniqIndexStart, map.CalculateUniqueSkillNum()).Select(index => map.GetSkillID((SkillIndex)index))];

    private static T DrawOne<T>(IEnumerable<T> candidates, T none)
    {
        var all = candidates.ToList();
        return all.Count == 0 ? none : all[Rng.Range(0, all.Count)];
    }
}
