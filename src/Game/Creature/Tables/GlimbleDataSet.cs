namespace Kelvo.Glimble;

/// <summary>One row for each species; the row's index is its number. Row 0 is no species.</summary>
public sealed class GlimbleDataSet : DataAsset
{
    public GlimbleData[] m_datas = [];
}

/// <summary>What holds for all creatures of one species.</summary>
public sealed class GlimbleData
{
    public const int POTENTIAL_PERCENT_NUM = 3;
    public const int SKILL_ID_NUM = 10;

    public MonsterNo m_monsterNo;

    // Stats at level 0, and what each level adds.
    public ushort m_hpBasis;
    public ushort m_attackBasis;
    public ushort m_hpGrow;
    public ushort m_attackGrow;

    /// <summary>Both are the same for a species of one element.</summary>
    public Element m_type1;
    public Element m_type2;

    // How often the species visits the camp: before it was ever beaten, and afterwards.
    public int m_visitWeightDefault;
    public int m_visitWeight;

    // How well each kind of dish draws it, and the row that says for which rarity of dish.
    public int m_cookTableID;
    public int m_cookAllWeight;
    public int m_cookColorWeight;
    public int m_cookTypeWeight;
    public int m_cookLegendWeight;
    public ColorGroup m_color;

    /// <summary>The species' column in the two training tables.</summary>
    public int m_Rate;

    public bool m_isLayer = true;
    public byte[] m_potentialPercents = new byte[POTENTIAL_PERCENT_NUM];

    /// <summary>How likely, in percent, the ordinary attack of a new creature is one for close up.</summary>
    public byte m_meleePercent;

    public GrowType m_growType;
    public int m_slotTypeWeightHp;
    public int m_slotTypeWeightAttack;
    public int m_slotTypeWeightMulti;

    /// <summary>What the species can learn beside its ordinary attack.</summary>
    public SkillID[] m_skillIDs = Enumerable.Repeat(SkillID.Invalid, SKILL_ID_NUM).ToArray();

    public MonsterNo monsterNo => m_monsterNo;
    public int hpBasis => m_hpBasis;
    public int attackBasis => m_attackBasis;
    public int hpGrow => m_hpGrow;
    public int attackGrow => m_attackGrow;
    public Element type1 => m_type1;
    public Element type2 => m_type2;
    public bool hasType2 => m_type1 != m_type2;
    public int visitWeightDefault => m_visitWeightDefault;
    public int visitWeight => m_visitWeight;
    public int Rate => m_Rate;
    public bool isLayer => m_isLayer;
    public int meleePercent => m_meleePercent;
    public GrowType growType => m_growType;
    public SkillID[] skillIDs => m_skillIDs;

    /// <summary>Draws which stones a slot takes. The share of slots for any stone grows with the given factor.</summary>
    public SlotPropertyType LotterySlotPropertyType(float multiWeightPercent)
    {
        int[] weights = [m_slotTypeWeightAttack, m_slotTypeWeightHp, (int)(m_slotTypeWeightMulti * multiWeightPercent)];
        return (SlotPropertyType)Math.Max(0, Lots.Draw(weights));
    }
}
