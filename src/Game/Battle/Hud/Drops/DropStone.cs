namespace Kelvo.Battle.UI;

using PotentialCommandsExecutor = Kelvo.Potential.PotentialCalculator.PotentialCommandsExecutor;

/// <summary>A stone with its properties.</summary>
public sealed class DropStone : DropCard
{
    private static readonly Dictionary<UIAnimation, int> s_states = new()
    {
        [UIAnimation.In] = Crc32.Of("result_get_stone_in"),
        [UIAnimation.Out] = Crc32.Of("result_get_stone_out"),
    };

    [Authored] private Graphic m_graphic;

    // Rows for stones of the board, and for those that belong beside a skill.
    [Authored] private SceneObject m_passiveRoot;
    [Authored] private SceneObject m_skillRoot;
    [Authored] private Property[] m_passivePropertys = [];
    [Authored] private Property[] m_skillPropertys = [];

    private PotentialCommandsExecutor m_executor;
    private Rarity m_rarity;

    protected override IReadOnlyDictionary<UIAnimation, int> states => s_states;
    protected override LotteryResultType resultType => StoneLook.GetLotteryResultType(m_executor.GetHeader().potentialType, m_rarity);

    private static PotentialDataManager tables => hub.potentialDataManager;

    public async Flow Setup(PotentialCommandsExecutor executor, Rarity rarity, bool isSecretMode)
    {
        (m_rarity, m_isSecretMode) = (rarity, isSecretMode);
        await SetupStone(executor);
    }

    private async Flow SetupStone(PotentialCommandsExecutor executor)
    {
        m_executor = executor;
        var (header, colors) = (executor.GetHeader(), tables.stoneColorDataSet);
        var isPassive = header.potentialType == PotentialType.Passive;
        if (!isPassive && header.potentialType != PotentialType.SkillLink)
            return;
        m_passiveRoot.SetActive(isPassive);
        m_skillRoot.SetActive(!isPassive);
        var window = isPassive ? m_graphic.passiveWindow : m_graphic.skillWindow;
        window.frame.color = isPassive ? colors.passiveStatusFrame[(int)m_rarity] : colors.skillStatusFrame[(int)header.graphicType];
        window.main.color = isPassive ? colors.passiveStatusMain[(int)executor.GetSlotPropertyType()] : colors.skillStatusMain[(int)header.graphicType];

        var icon = tables.stoneGraphicDataSet.GetIconName(header.graphicType, header.rank, header.rarity);
        m_graphic.image.sprite = await resources.LoadAssetBundleAsyncCoroutine<Sprite>("textures_stone", icon);

        m_graphic.valueText.sceneObject.SetActive(isPassive);
        m_graphic.valueText.text = GetValue(executor.GetMainProperty(), isPlusMinus: false);
        var rows = isPassive ? m_passivePropertys : m_skillPropertys;
        for (var row = 0; row < rows.Length; row++)
            SetupRow(rows[row], row, isPassive ? row : row - 1);
    }

    /// <param name="command">Which property of the stone. Stones for skills begin with their name alone: -1.</param>
    private void SetupRow(Property property, int row, int command)
    {
        var isShown = command < m_executor.commands.Count;
        property.root.SetActive(isShown);
        if (!isShown)
            return;
        var shown = m_executor.commands[Math.Max(command, 0)];
        property.titleText.text = row == 0 ? tables.GetStoneName(m_executor.GetHeader().graphicType) : tables.GetPropertyName(shown);
        property.typeText?.text = m_executor.IsMainPropertyAttack() ? Words.GlimStatus_Atk.text
            : m_executor.IsMainPropertyHp() ? Words.GlimStatus_Hp.text : "";
        property.valueText?.text = GetValue(shown, isPlusMinus: true);
    }

    private string GetValue(ICommand command, bool isPlusMinus) => m_isSecretMode
        ? Words.PStoneEffectDesc_Unknown.text
        : tables.GetPropertyValueString(command, isPlusMinus);

    public sealed class Graphic
    {
        public required Image image;

        /// <summary>Of the main property; stones for skills have none.</summary>
        public required Text valueText;

        public required WindowGraphic passiveWindow;
        public required WindowGraphic skillWindow;
    }

    public sealed class WindowGraphic
    {
        public required Image frame;
        public required Image main;
    }

    public sealed class Property
    {
        public required SceneObject root;
        public required Text titleText;
        public Text? valueText;
        public Text? typeText;
    }
}
