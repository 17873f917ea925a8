namespace Kelvo.Potential;

/// <summary>What a stone is, apart from its properties.</summary>
public sealed class CommandHeader
{
    [Key(0)] public PotentialType potentialType { get; set; }

    /// <summary>The highest rank among the properties when the stone was made; 0 for an enemy's stone.</summary>
    [Key(1)] public int rank { get; set; }

    [Key(2)] public StoneGraphicType graphicType { get; set; }

    /// <summary>A board stone's place in the list of property groups open at its stage rank.</summary>
    [Key(3)] public int groupIndex { get; set; }

    /// <summary>The stage level at which the stone was made.</summary>
    [Key(4)] public int stageRank { get; set; }

    /// <summary>The sum of the properties' rarity points.</summary>
    [Key(5)] public int rarity { get; set; }

    public void Initialize(
        PotentialType type, int rank, StoneGraphicType graphicType, int groupIndex, int stageRank, int rarity)
    {
        potentialType = type;
        this.rank = rank;
        this.graphicType = graphicType;
        this.groupIndex = groupIndex;
        this.stageRank = stageRank;
        this.rarity = rarity;
    }
}
