/*
 * Fills one panel from a stone's header and its list of commands. Show writes the name, then a row
 * for each property, then the colours and the picture; NameOf and LoadPicture are static, so other
 * code can use them without a panel. The same panel is filled again for the next stone, so
 * whatever Show skips keeps its former look.
 */
namespace Kelvo.CustomMonster;

/// <summary>Says what a stone is: its picture, its name and its properties.</summary>
public sealed class StoneDescription : Component
{
    [Authored] private Text m_nameTextArea;
    [Authored] private Image m_rareImage;
    [Authored] private Image m_typeImage;
    [Authored] private Image m_iconImage;

    /// <summary>From the main property on.</summary>
    [Authored] private SubPropertyParam[] m_propertyParams = [];

    public sealed class SubPropertyParam
    {
        public required Text subPropertyTitleText;
        public required Text subPropertyText;
    }

    private static PotentialDataManager stones => hub.potentialDataManager;

    /// <summary>None if the content lacks it.</summary>
    public static Sprite? LoadPicture(CommandHeader header) => stones.stoneGraphicDataSet.LoadIcon(header.graphicType, header.rank, header.rarity);

    /// <summary>What a property of a stone is called; that of the main one is short.</summary>
    public static string NameOf(PotentialCalculator.PotentialCommandsExecutor stone, int property) => property == 0 && stone.header is { potentialType: PotentialType.Passive } header
        ? (header.graphicType == StoneGraphicType.Attack ? Words.GlimStatus_Atk : Words.GlimStatus_Hp).text
        : stones.GetPropertyName(stone.commands[property]);

    /// <param name="stone">An unpacked stone, not an empty one.</param>
    public void Show(PotentialCalculator.PotentialCommandsExecutor stone)
    {
        var header = stone.GetHeader();
        m_nameTextArea.text = stones.GetStoneName(header.graphicType);
        for (var i = 0; i < m_propertyParams.Length; i++)
        {
            var row = m_propertyParams[i];
            // With four rows and two commands, rows 0 and 1 are filled and 2 and 3 hidden.
            // Commands beyond the last row are not shown.
            var isUsed = i < stone.commands.Count;
            row.subPropertyTitleText.sceneObject.SetActive(isUsed);
            row.subPropertyText.sceneObject.SetActive(isUsed);
            if (!isUsed)
                continue;
            row.subPropertyTitleText.text = NameOf(stone, i);
            row.subPropertyText.text = stones.GetPropertyValueString(stone.commands[i], isPlusMinus: true);
        }

        var colors = stones.stoneColorDataSet;
        var isSkillStone = header.potentialType == PotentialType.SkillLink;
        // Skill stones take their colours by graphic type, passive ones the frame by rarity. The
        // rarity goes through GetStoneRarity to become an index, while LoadPicture takes it as it
        // is.
        m_rareImage.color = isSkillStone ? colors.skillStatusFrame[(int)header.graphicType] : colors.passiveStatusFrame[stones.GetStoneRarity(header.rarity)];
        m_typeImage.color = isSkillStone ? colors.skillStatusMain[(int)header.graphicType] : colors.passiveStatusMain[(int)stone.GetSlotPropertyType()];
        // Without a picture the image keeps the one of the stone shown before.
        if (LoadPicture(header) is { } sprite)
            m_iconImage.sprite = sprite;
    }
}
