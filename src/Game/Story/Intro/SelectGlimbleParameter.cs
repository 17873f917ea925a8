/*
 * Turns a template from content into a new save record. CreateSpec translates the fields into an
 * InitialSpec, narrowing enums to the number types it holds, and Create hands that to
 * ParameterCreator. SelectGlimbleParameterSet calls Create once for each of its templates.
 */
namespace Kelvo.Intro;

/// <summary>
/// A creature that the game hands to the player, with some of its traits given and the rest drawn. It never has the rare colour.
/// </summary>
public sealed class SelectGlimbleParameter
{
    private const int BINGO_LINES = 3;

    public MonsterNo m_monsterNo;
    public ushort m_level = 1;
    public int m_talentLevel;
    /// <summary>
    /// Until content sets a number, this, the attack and the next place to open carry InitialSpec's
    /// random markers, which CreateSpec passes on unchanged.
    /// </summary>
    public int m_hp = InitialSpec.HpRandom;
    public int m_attack = InitialSpec.AttackRandom;
    public SkillRangeType m_skillRangeType;
    public SkillID m_normalSkill = SkillID.Invalid; // by its elements and range
    public ushort m_activeSlotIndices; // a bit for each open place of its board
    public SlotPropertyType[] m_activeSlotPropertyTypes = new SlotPropertyType[CreatureLimits.PotentialSlotMax];
    public sbyte m_nextActiveSlotIndex = InitialSpec.NextActivateSlotIndexRandom;
    /// <summary>
    /// Invalid leaves an entry without a skill, and SelectGlimbleChecks passes over it. CreateSpec
    /// takes at most SkillUniqIndexMax entries from here and from m_uniqueSkillSlots.
    /// </summary>
    public SkillID[] m_uniqueSkills = [SkillID.Invalid, SkillID.Invalid, SkillID.Invalid];
    public sbyte[] m_uniqueSkillSlots = [-1, -1, -1];
    public int[] m_bingoPropertyIndices = new int[BINGO_LINES];

    public InitialSpec CreateSpec()
    {
        var bingoPropertyIndices = 0u;
        // Each pass takes the result of the one before, so all three lines end in one number.
        // Content must keep three entries, or the index throws.
        for (var line = 0; line < BINGO_LINES; line++)
            bingoPropertyIndices = Calculator.SetBingoPropertyIndex(bingoPropertyIndices, line, m_bingoPropertyIndices[line]);

        return new()
        {
            monsterNo = m_monsterNo,
            level = m_level,
            talentLevel = m_talentLevel,
            hp = m_hp,
            attack = m_attack,
            isHpAtkClamp = true,
            skillRangeType = (byte)m_skillRangeType,
            normalSkill = (ushort)m_normalSkill,
            activeSlotIndices = m_activeSlotIndices,
            activeSlotPropertyTypes = [.. m_activeSlotPropertyTypes.Select(type => (sbyte)type)],
            nextActivateSlotIndex = m_nextActiveSlotIndex,
            rareRandom = InitialSpec.RareColorFalse,
            isFixUniqueSkill = true,
            uniqueSkill = [.. m_uniqueSkills.Take(CreatureLimits.SkillUniqIndexMax).Select(skill => (ushort)skill)],
            uniqueSkillSlot = [.. m_uniqueSkillSlots.Take(CreatureLimits.SkillUniqIndexMax)],
            bingoPropertyIndices = bingoPropertyIndices,
        };
    }

    /// <summary>
    /// Without a record there is nothing to choose, so a null result stops the intro here.
    /// </summary>
    public SaveCharacterData Create(GlimbleDataManager manager) =>
        ParameterCreator.CreateSaveCharacterData(CreateSpec(), manager) ?? throw new InvalidDataException("A creature that the game hands out is of no species. Give its template a number.");
}
