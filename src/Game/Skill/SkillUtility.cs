namespace Kelvo.Battle.Skill;

using Engine;
using Kelvo.Glimble;
using GlimbleType = Glimble.Type;

/// <summary>What screens and creature rules ask about skills outside a battle.</summary>
public static class SkillUtility
{
    private const int TYPE_NUM = 18;

    /// <summary>The ordinary attack for each range (row) and element (column).</summary>
    public static readonly SkillID[,] NORMAL_SKILL_TABLE = CreateNormalSkillTable();

    public static SkillID GetNormalSkill(SkillRangeType rangeType, GlimbleType type) => NORMAL_SKILL_TABLE[(int)rangeType, (int)type];

    /// <summary>The ordinary attack of one of the two elements, drawn by chance.</summary>
    public static SkillID GetNormalSkill(SkillRangeType rangeType, GlimbleType type1, GlimbleType type2) =>
        GetNormalSkill(rangeType, Rng.Range(0, 2) == 1 ? type2 : type1);

    /// <summary>The element of an ordinary attack; that of number 0 for any other skill.</summary>
    public static GlimbleType GetNormalSkillType(SkillID skillID) => FindNormalSkill(skillID).type;

    /// <summary>The range of an ordinary attack; melee for any other skill.</summary>
    public static SkillRangeType GetSkillRangeType(SkillID skillID) => FindNormalSkill(skillID).rangeType;

    private static (SkillRangeType rangeType, GlimbleType type) FindNormalSkill(SkillID skillID)
    {
        for (var type = 0; type < TYPE_NUM; type++)
            for (var range = SkillRangeType.Melee; range <= SkillRangeType.Range; range++)
                if (NORMAL_SKILL_TABLE[(int)range, type] == skillID)
                    return (range, (GlimbleType)type);
        return (SkillRangeType.Melee, 0);
    }

    private static SkillID[,] CreateNormalSkillTable()
    {
        var table = new SkillID[2, TYPE_NUM];
        for (var type = 0; type < TYPE_NUM; type++)
        {
            table[(int)SkillRangeType.Melee, type] = (SkillID)(2 * type);
            table[(int)SkillRangeType.Range, type] = (SkillID)(2 * type + 1);
        }
        return table;
    }
}
