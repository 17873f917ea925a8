/*
 * Turns a recipe into a stored record, and on request into a creature in memory. The recipe is
 * first checked against the tables, then FixInitialSpec replaces its open values with drawn ones,
 * and only then do the two setup methods copy it into an empty record. The draws write into the
 * caller's own recipe, so one that is used twice keeps what was drawn the first time. Skills that
 * the recipe does not fix are the exception: they are drawn straight into the record.
 */
namespace Kelvo.Glimble;

/// <summary>Makes new creatures from recipes.</summary>
public static class ParameterCreator
{
    /// <summary>A creature whose stones have not been applied yet; none if the recipe names no species.</summary>
    public static Parameter? CreateParameter(InitialSpec spec, GlimbleDataManager manager, bool isParameterClamp) =>
        CreateSaveCharacterData(spec, manager) is { } data
            ? new(new Parameter.Description { characterData = data, glimbleDataManager = manager, isParameterClamp = isParameterClamp })
            : null;

    /// <summary>
    /// A recipe without a species gives null, while a species or talent level that the tables lack
    /// throws. Both checks come before the first draw, so a refused recipe uses up no random
    /// numbers.
    /// </summary>
    public static SaveCharacterData? CreateSaveCharacterData(InitialSpec spec, GlimbleDataManager manager)
    {
        if (spec.monsterNo == MonsterNo.Null)
            return null;

        var species = manager.GetGlimbleData(spec.monsterNo) ?? throw new ArgumentException(
            $"A new creature is to be of species {(int)spec.monsterNo}, which the species table lacks. Correct the number.", nameof(spec));
        // Clamped before the growth lookup, so that the slots are drawn for the same level that
        // the record stores.
        spec.level = (ushort)Math.Clamp(spec.level, (ushort)CreatureLimits.LevelMin, (ushort)CreatureLimits.LevelMax);
        var growth = manager.GetPotentialGrowData(spec.level);
        var talent = manager.GetTalentData(spec.talentLevel) ?? throw new ArgumentException(
            $"A new {spec.monsterNo} is to have talent level {spec.talentLevel}, which the talent table lacks. Correct the level.", nameof(spec));

        FixInitialSpec(spec, species, manager.GetBingoData(spec.monsterNo), growth, talent);

        var data = SaveCharacterData.CreateEmptyCharacterData();
        SetupCharacterData(data, spec, manager);
        // This step may still draw: unique skills that are not fixed come after all other draws.
        SetupPotential(data.potential, spec, species, growth);
        return data;
    }

    /// <summary>Draws all that the recipe leaves open. Seeded battles rely on the order.</summary>
    private static void FixInitialSpec(
        InitialSpec spec, GlimbleData species, BingoData bingoData, PotentialGrowData growth, TalentData talent)
    {
        if (spec.id == InitialSpec.IdRandom)
            spec.id = RandomBits();
        spec.formNo = 0;
        if (spec.seikaku == InitialSpec.SeikakuRandom)
            spec.seikaku = (byte)Rng.Range(0, (int)Seikaku.Max);
        // Needs the final id, because the colour follows from the id and the random value
        // together.
        FixColor(spec);

        // This is the life at birth, not at the creature's level; Parameter adds the growth when
        // it reads the record. With a basis of 50, a lower margin of 5 and a higher one of 10, a
        // given 70 becomes 60 and a given 40 becomes 45. Without the clamp flag both stay as
        // given.
        spec.hp = spec.hp == InitialSpec.HpRandom ? species.hpBasis + talent.LotteryHp()
            : spec.isHpAtkClamp ? Math.Clamp(spec.hp, species.hpBasis - talent.m_hpLower, species.hpBasis + talent.m_hpHigher)
            : spec.hp;
        spec.attack = spec.attack == InitialSpec.AttackRandom ? species.attackBasis + talent.LotteryAtk()
            : spec.isHpAtkClamp ? Math.Clamp(spec.attack, species.attackBasis - talent.m_atkLower, species.attackBasis + talent.m_atkHigher)
            : spec.attack;

        FixNormalSkill(spec, species);

        if (spec.activeSlotIndices == InitialSpec.ActiveSlotRandom)
            spec.activeSlotIndices = Lottery.LotteryNewPotentialSlot(species, growth);
        // The loop variable is a reference, so the drawn type lands in the recipe's array. Types
        // within the range stay, and any number outside it counts as open.
        foreach (ref var type in spec.activeSlotPropertyTypes.AsSpan())
            if (type is < 0 or >= (sbyte)SlotPropertyType.Max)
                type = (sbyte)Lottery.LotterySlotPropertyType(species, spec.multiSlotPercent);
        // The open slots must be settled by now, since a next slot that is already open is drawn
        // again. If slot 7 is open and the recipe names 7, it gets another; a negative number
        // other than the random marker stays.
        if (spec.nextActivateSlotIndex == InitialSpec.NextActivateSlotIndexRandom
            || (spec.nextActivateSlotIndex >= 0 && Calculator.IsActivePotentialBit(spec.activeSlotIndices, spec.nextActivateSlotIndex)))
            spec.nextActivateSlotIndex = Lottery.LotteryNextActivateSlotIndex(spec.activeSlotIndices);
        if (spec.bingoPropertyIndices == InitialSpec.BingoPropertyIndicesRandom)
            spec.bingoPropertyIndices = Lottery.LotteryBingoPropertyIndices(bingoData);

        if (spec.isFixUniqueSkill)
            FixUniqueSkills(spec, species);
    }

    private static void FixColor(InitialSpec spec)
    {
        // A value that is none of the three markers is kept, so a recipe can carry over an exact
        // colour.
        switch (spec.rareRandom)
        {
            case InitialSpec.RareColorFalse:
                spec.rareRandom = Calculator.AdjustRareColorRandomForNormal(spec.id, RandomBits());
                break;
            case InitialSpec.RareColorTrue:
                spec.rareRandom = Calculator.AdjustRareColorRandomForRare(spec.id, RandomBits());
                break;
            case InitialSpec.RareColorRandom:
                // Several tries raise the chance of a rare colour: if one draw in 100 were rare,
                // three tries would give about 3 in 100. The first rare value ends the loop;
                // otherwise the last one drawn stands.
                for (var i = 0; i < spec.rareLotteryCount; i++)
                {
                    // The upper end of the range does not fit into 32 bits.
                    spec.rareRandom = (uint)Math.Min((double)Rng.Range(0f, 4294967296f), uint.MaxValue);
                    if (Calculator.IsRareColor(spec.id, spec.rareRandom))
                        break;
                }
                break;
        }
    }

    private static void FixNormalSkill(InitialSpec spec, GlimbleData species)
    {
        // A draw at or above meleePercent gives Range: with 30, a 29 is still Melee and a 30 is
        // Range.
        spec.skillRangeType = spec.skillRangeType switch
        {
            InitialSpec.SkillRangeTypeRandom =>
                (byte)(Rng.Range(0, 100) >= species.meleePercent ? SkillRangeType.Range : SkillRangeType.Melee),
            InitialSpec.SkillRangeTypeMelee => (byte)SkillRangeType.Melee,
            InitialSpec.SkillRangeTypeRange => (byte)SkillRangeType.Range,
            _ => spec.skillRangeType,
        };

        var range = (SkillRangeType)spec.skillRangeType;
        // A skill named by the recipe overrules the range chosen above. Numbers from SkillID.Max
        // upward are no skills but choices: the first element, the second, or, for any other
        // number, whichever GetNormalSkill picks from both.
        if (spec.normalSkill < (ushort)SkillID.Max)
            spec.skillRangeType = (byte)SkillUtility.GetSkillRangeType((SkillID)spec.normalSkill);
        else
            spec.normalSkill = (ushort)(spec.normalSkill switch
            {
                InitialSpec.NormalSkillType1 => SkillUtility.GetNormalSkill(range, species.type1),
                InitialSpec.NormalSkillType2 => SkillUtility.GetNormalSkill(range, species.type2),
                _ => SkillUtility.GetNormalSkill(range, species.type1, species.type2),
            });
    }

    private static void FixUniqueSkills(InitialSpec spec, GlimbleData species)
    {
        // Holds the slots of earlier entries only. An earlier draw can therefore take a slot that
        // a later entry names, and the later one is then drawn anew.
        var usedSlots = new List<sbyte>(CreatureLimits.SkillUniqIndexMax);
        for (var i = 0; i < CreatureLimits.SkillUniqIndexMax; i++)
        {
            if (spec.uniqueSkill[i] == InitialSpec.UniqueSkillRandom)
                spec.uniqueSkill[i] = (ushort)Lottery.LotterySkillID(species);
            else if (spec.uniqueSkill[i] >= (ushort)SkillID.Max)
                spec.uniqueSkill[i] = InitialSpec.UniqueSkillInvalid;

            if (spec.uniqueSkill[i] == InitialSpec.UniqueSkillInvalid)
            {
                // An entry without a skill takes no slot, so it blocks none for those that follow.
                spec.uniqueSkillSlot[i] = -1;
                continue;
            }
            if (spec.uniqueSkillSlot[i] == InitialSpec.UniqueSkillSlotRandom || usedSlots.Contains(spec.uniqueSkillSlot[i]))
                spec.uniqueSkillSlot[i] = Lottery.LotterySkillSlotIndex(usedSlots);
            usedSlots.Add(spec.uniqueSkillSlot[i]);
        }
    }

    private static void SetupCharacterData(SaveCharacterData data, InitialSpec spec, GlimbleDataManager manager)
    {
        data.monsterNo = (ushort)spec.monsterNo;
        data.formNo = spec.formNo;
        data.level = spec.level;
        data.hp = spec.hp;
        data.attack = spec.attack;
        data.seikaku = spec.seikaku;
        data.id = spec.id;
        data.rareRandom = spec.rareRandom;
        data.SetName(manager.GetMonsterName(spec.monsterNo));
    }

    private static void SetupPotential(SaveCharacterPoteintialData potential, InitialSpec spec, GlimbleData species, PotentialGrowData growth)
    {
        potential.activeSlots = spec.activeSlotIndices;
        if (spec.isFixUniqueSkill)
            for (var i = 0; i < CreatureLimits.SkillUniqIndexMax; i++)
            {
                potential.potentialSkill[CreatureLimits.SkillUniqIndexStart + i].skillID = spec.uniqueSkill[i];
                potential.potentialSkill[CreatureLimits.SkillUniqIndexStart + i].slotIndex = spec.uniqueSkillSlot[i];
            }
        else if (spec.uniqueSkillNum == InitialSpec.UniqueSkillNumRandom)
            Lottery.LotterySkillIDs(potential, species);
        else
            Lottery.LotterySkillIDs(potential, species, spec.uniqueSkillNum);

        potential.nextActivateSlotIndex = spec.nextActivateSlotIndex;
        // Copied into a new collection, so that later changes to the record's types do not reach
        // the recipe.
        potential.slotPropertyTypes = [.. spec.activeSlotPropertyTypes];
        potential.nextSlotProgress = growth.GetNextProgress(species.growType);
        potential.bingoPropertyIndices = spec.bingoPropertyIndices;
        // Entry 0 belongs to the normal skill. It is written after the unique skills, so the
        // recipe's choice stands there in any case.
        potential.potentialSkill[0].skillID = spec.normalSkill;
    }

    /// <summary>
    /// The cast keeps the bits, so negative draws fill the upper half of the range: -1 becomes
    /// 4294967295.
    /// </summary>
    private static uint RandomBits() => (uint)Rng.Range(int.MinValue, int.MaxValue);
}
