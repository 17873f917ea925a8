/*
 * Fills the panel that describes the place of a stage. SetupDungeonDescription is the way in: it
 * sets picture, name and colour, then hands the row of the dungeon to ShowBonus and the drop
 * weights of the stage to SetupPieChart. The bonus also goes on to the hud. The ring relies on
 * four lists that keep the same order of colours: s_colors, the colours from MiscData,
 * m_dropItemRoulette and m_dropItemParams.
 */
namespace Kelvo.Worldmap;

using static Kelvo.Worldmap.MapStaff;

/// <summary>What a place is like: its picture and name, the element that is strong there, and what can be found.</summary>
public sealed class DungeonDescription : Component
{
    /// <summary>The ingredients of a colour: the common and the uncommon one.</summary>
    private static readonly (Ingredient common, Ingredient uncommon)[] s_colors =
        [(Ingredient.RedCommon, Ingredient.RedUnCommon), (Ingredient.BlueCommon, Ingredient.BlueUnCommon), (Ingredient.YellowCommon, Ingredient.YellowUnCommon), (Ingredient.GreyCommon, Ingredient.GreyUnCommon)];

    [Authored] private Image m_dungeonImage;
    [Authored] private Image m_dungeonNameBG;
    [Authored] private Text m_dungeonName;
    [Authored] private Text m_bonusTitle;
    [Authored] private Image m_bonusColor;
    [Authored] private Image m_bonusSign;
    [Authored] private Text m_bonusType;
    [Authored] private Text m_bonusHp;
    [Authored] private Text m_bonusAttack;
    [Authored] private Color m_noneTypeColor = Color.black;
    [Authored] private Text m_dropItemTitle;
    [Authored] private Image m_dropItemIcon;

    /// <summary>A part of the ring for each colour.</summary>
    [Authored] private Image[] m_dropItemRoulette = [];
    /// <summary>
    /// Entry i belongs to colour i of s_colors, so at least four are needed, as in the ring.
    /// </summary>
    [Authored] private DropItemParam[] m_dropItemParams = [];

    public sealed class DropItemParam
    {
        public required Image dropMainItemImage;
        public required Text share;
    }

    public void SetupDungeonDescription(StageSettingData stage, Color dungeonColor)
    {
        var place = stage.dungeonID;
        m_dungeonImage.sprite = resources.LoadAssetBundle<Sprite>("textures_worldmap", $"world_dungeonicon_{place}");
        m_dungeonName.text = DataPath.DUNGEON_NAME.At((int)place).text;
        m_dungeonNameBG.color = dungeonColor;
        m_dropItemIcon.sprite = resources.LoadAssetBundle<Sprite>("textures_worldmap", $"place_{place}");
        m_dropItemIcon.color = dungeonColor;
        // Without a row the bonus is not touched, neither here nor in the hud, and keeps what it
        // showed before.
        if (map.DungeonDataSet.GetData((int)place) is { } dungeon)
            ShowBonus(dungeon);
        if (map.StageItemDropWeightDataSet.GetData(stage.itemDropWeightID) is { } drops)
            SetupPieChart(drops);
    }

    private void ShowBonus(DungeonData dungeon)
    {
        // Only the last target type is shown. A row needs at least one entry, with Element.None
        // for no bonus, since an empty list throws here.
        var (creatures, favoured) = (map.GlimbleDataManager, dungeon.targetTypes[^1]);
        var isNone = favoured == Element.None;
        m_bonusTitle.text = texts.DungeonTypeBonus_001;
        m_bonusType.text = isNone ? texts.DungeonTypeBonus_009 : creatures.GetTypeName(favoured);
        m_bonusColor.color = isNone ? m_noneTypeColor : Glimble.GlimbleDataManager.GetTypeColor(favoured);
        m_bonusSign.sceneObject.SetActive(!isNone);
        m_bonusSign.sprite = isNone ? null : Glimble.GlimbleDataManager.LoadTypeSprite(favoured);
        m_bonusHp.text = isNone ? "" : Ratio(texts.DungeonTypeBonus_004, dungeon.hpRatio);
        m_bonusAttack.text = isNone ? "" : Ratio(texts.DungeonTypeBonus_005, dungeon.atkRatio);
        // The hud is told of Element.None as well, so the bonus of the place before does not
        // linger there.
        hud.SetupTypeBonus(favoured, dungeon.atkRatio, dungeon.hpRatio);

        static string Ratio(string what, float ratio)
        {
            // Rounding to tenths comes before the split, so that the carry reaches the whole
            // number: 1.96 becomes 20 and shows 2 and 0, while 1.3 becomes 13 and shows 1 and 3.
            var tenths = (int)MathF.Round(ratio * 10);
            return $"{what} {texts.GetPair(Words.Worldmap_Times, tenths / 10, tenths % 10)}";
        }
    }

    /// <summary>Each part of the ring begins where the one before it ends.</summary>
    private void SetupPieChart(StageItemDropWeightData drops)
    {
        m_dropItemTitle.text = texts.DropItemTitle;
        var shown = map.MiscData.worldMapDropItemColor;
        // The order must be that of s_colors, or a part of the ring gets the share of another
        // colour.
        Color[] colors = [shown.RedItem, shown.BlueItem, shown.YellowItem, shown.GrayItem];
        var weights = Array.ConvertAll(s_colors, color => drops.GetWeightRatio(color.common) + drops.GetWeightRatio(color.uncommon));
        // If all weights are 0, the tiny sum keeps the division from giving NaN, and each share is
        // 0.
        var sum = MathF.Max(weights.Sum(), float.Epsilon);
        var before = 0f;
        for (var i = 0; i < colors.Length; i++)
        {
            var share = weights[i] / sum;
            m_dropItemRoulette[i].color = colors[i];
            // The common ingredient lends its icon to the colour, though the share counts both.
            m_dropItemParams[i].dropMainItemImage.sprite = hub.itemDataSet.LoadIcon(s_colors[i].common);
            m_dropItemRoulette[i].fillAmount = share;
            // Weights of 2, 1, 1, 0 give shares of 0.5, 0.25, 0.25, 0, so the parts are turned by
            // 0, -180, -270 and -360 degrees.
            m_dropItemRoulette[i].transform.localRotation = Rotations.Euler(0, 0, -360 * before);
            // Each share is rounded by itself, so the numbers need not add up to 100: three equal
            // ones show 33 each.
            m_dropItemParams[i].share.text = Words.Training_Chance.With((int)MathF.Round(share * 100), 3);
            before += share;
        }
    }
}
