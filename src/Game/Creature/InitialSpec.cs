namespace Kelvo.Glimble;

/// <summary>
/// The recipe of a new creature. Each field holds a value, or asks for one by chance. What was drawn stands in the recipe
/// afterwards.
/// </summary>
public sealed class InitialSpec
{
    public const byte FormRandom = 255;
    public const byte SeikakuRandom = 255;
    public const uint IdRandom = 0xFFFFFFFF;
    public const uint RareColorFalse = 0x1FFFFFFF;
    public const uint RareColorTrue = 0x2FFFFFFF;
    public const uint RareColorRandom = 0x3FFFFFFF;
    public const int DefaultRareLotteryCount = 1;
    public const int HpRandom = 65535;
    public const int AttackRandom = 65535;
    public const byte SkillRangeTypeRandom = 255;
    public const byte SkillRangeTypeMelee = 254;
    public const byte SkillRangeTypeRange = 253;
    public const ushort NormalSkillRandom = 65535;
    public const ushort NormalSkillType1 = 65534;
    public const ushort NormalSkillType2 = 65533;
    public const ushort ActiveSlotRandom = 8191;
    public const ushort ActiveSlotAll = 65535;
    public const ushort ActiveSlotNone = 0;
    public const sbyte NextActivateSlotIndexRandom = 127;
    public const uint BingoPropertyIndicesRandom = 0xFFFFFFFF;
    public const int UniqueSkillNumRandom = 65535;
    public const ushort UniqueSkillInvalid = 65535;
    public const ushort UniqueSkillRandom = 65534;
    public const sbyte UniqueSkillSlotRandom = 127;

    public MonsterNo monsterNo;
    public byte formNo = FormRandom;
    public ushort level = 1;
    public byte seikaku = SeikakuRandom;
    public uint id = IdRandom;

    /// <summary>Decides the colour, together with the id.</summary>
    public uint rareRandom = RareColorRandom;

    /// <summary>How many chances of the rare colour the creature gets.</summary>
    public int rareLotteryCount = DefaultRareLotteryCount;

    // Without what the level adds.
    public int hp = HpRandom;
    public int attack = AttackRandom;

    /// <summary>Given life and attack keep to what the talent level allows.</summary>
    public bool isHpAtkClamp;
    public int talentLevel;

    public byte skillRangeType = SkillRangeTypeRandom;
    public ushort normalSkill = NormalSkillRandom;

    /// <summary>The open places of the board, a bit for each.</summary>
    public ushort activeSlotIndices = ActiveSlotRandom;

    /// <summary>What each place takes; -1 for a draw.</summary>
    public sbyte[] activeSlotPropertyTypes = Enumerable.Repeat((sbyte)-1, CreatureLimits.PotentialSlotMax).ToArray();

    /// <summary>Goods at the camp make places that take any stone more common: so many times the usual weight.</summary>
    public float multiSlotPercent = 1;

    public sbyte nextActivateSlotIndex = NextActivateSlotIndexRandom;
    public uint bingoPropertyIndices = BingoPropertyIndicesRandom;

    /// <summary>The unique skills are those below; otherwise they are drawn.</summary>
    public bool isFixUniqueSkill;
    public int uniqueSkillNum = UniqueSkillNumRandom;
    public ushort[] uniqueSkill = Enumerable.Repeat(UniqueSkillInvalid, CreatureLimits.SkillUniqIndexMax).ToArray();
    public sbyte[] uniqueSkillSlot = Enumerable.Repeat((sbyte)-1, CreatureLimits.SkillUniqIndexMax).ToArray();
}
