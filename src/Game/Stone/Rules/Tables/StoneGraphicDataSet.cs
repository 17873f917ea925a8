/*
 * Turns a stone's look, rank and rarity into the name of its picture and loads that from the
 * bundle. The look selects a path pattern, and rarity and rank are each graded by counting
 * thresholds from the settings in misc, which therefore has to be set before names are asked for.
 */
namespace Kelvo.Potential;

using System.Globalization;

/// <summary>The pictures of the stones.</summary>
public sealed class StoneGraphicDataSet : DataAsset
{
    public StoneGraphicData[] m_datas = [];

    internal MiscData misc { get; set; } = new();

    public StoneGraphicData? GetData(StoneGraphicType type) => Array.Find(m_datas, data => data.m_stoneGrahpicType == type);

    /// <summary>The picture's name in the bundle "textures_stone".</summary>
    public string GetIconName(StoneGraphicType type, int rank, int rarity)
    {
        if (GetData(type) is not { } data)
            return m_datas[0].iconPath;

        // Ranks above this share the picture of the highest one; the cast drops any fraction of
        // the threshold.
        var highestRank = (int)misc.battle.drop.passiveProperty.stageRankThreshold;
        return string.Format(CultureInfo.InvariantCulture, data.iconPath,
            GetIconPathPartsByRarity(Math.Clamp(rarity, StoneLimits.StoneRarityMin, StoneLimits.StoneRarityMax)),
            GetIconPathPartsByRank(Math.Clamp(rank, StoneLimits.StoneRankMin, highestRank)));
    }

    public Sprite? LoadIcon(StoneGraphicType type, int rank, int rarity) =>
        resources.LoadAssetBundle<Sprite>("textures_stone", GetIconName(type, rank, rarity));

    public string GetIconPathPartsByRank(int rank) =>
        $"{GetThresholdsIndex(misc.potential.stoneGraphic.rankThresholds, rank) + 1}";

    public string GetIconPathPartsByRarity(int rarity) =>
        $"{GetRarityClass(rarity) + 1}";

    public int GetRarityClass(int rarity) => GetThresholdsIndex(misc.potential.stoneGraphic.rarityThresholds, rarity);

    /// <summary>How many thresholds the value has reached.</summary>
    public int GetThresholdsIndex(int[] thresholds, int value)
    {
        // Thresholds have to ascend, since the first one above the value decides. With 10, 20, 30
        // a value of 20 gives 2 and a value of 35 finds none and gives 3.
        var index = Array.FindIndex(thresholds, threshold => threshold > value);
        return index >= 0 ? index : thresholds.Length;
    }
}

public sealed class StoneGraphicData
{
    public StoneGraphicType m_stoneGrahpicType;
    public string m_iconPath = ""; // {0} is the grade of rarity, {1} the grade of rank, both from 1

    public string iconPath => m_iconPath;
}
