/*
 * Checks the texts and picture names by which stones are described to the player. Most cases hand
 * fixed values to the data manager; where a text depends on a command, CommandFactory builds it
 * first, so the words can be compared with what the command is or does. The picture test writes
 * its own thresholds into the shared hub before it asks for a name.
 */
namespace Kelvo.Potential;

using Xunit;

/// <summary>
/// The manager is made anew for each case, since xUnit creates an instance of the class per case.
/// </summary>
public sealed class StoneTextTests
{
    private readonly PotentialDataManager m_stones = new CreatureFixture().stones;

    /// <summary>
    /// Percentages are shown times 100 with one decimal, and without isPlusMinus the minus is
    /// dropped: -0.034 becomes 3.4%.
    /// </summary>
    [Theory]
    [InlineData(0.125f, ValueUnit.Percent, "12.5%")]
    [InlineData(-0.034f, ValueUnit.Percent, "3.4%")]
    [InlineData(57f, ValueUnit.Integer, "57")]
    [InlineData(2f, ValueUnit.Time, "2回")]
    public void ValueIsShownAsItsKind(float value, ValueUnit type, string expected) =>
        Assert.Equal(expected, m_stones.GetPropertyValueString(value, type, StoneEffect.None, CommandType.Parameter, CommandID.Parameter_HpValue, isPlusMinus: false));

    /// <summary>
    /// Zero gets no sign, Regist turns the sign round, and the minus is the typographic one, not a
    /// hyphen.
    /// </summary>
    [Theory]
    [InlineData(0.1f, StoneEffect.None, "+10.0%")]
    [InlineData(-0.1f, StoneEffect.None, "−10.0%")]
    [InlineData(0f, StoneEffect.None, "0.0%")]
    [InlineData(-0.1f, StoneEffect.Regist, "+10.0%")]
    public void SignStandsBeforeItWhenAskedFor(float value, StoneEffect effect, string expected) =>
        Assert.Equal(expected, m_stones.GetPropertyValueString(value, ValueUnit.Percent, effect, CommandType.Parameter, CommandID.Parameter_HpPercent, isPlusMinus: true));

    [Theory]
    [InlineData(CommandID.Parameter_LifeGainOnHitValue)]
    [InlineData(CommandID.Parameter_LifeGainOnKillValue)]
    public void StoneGivesTheWholeNumberThatItShows(CommandID id)
    {
        CommandFactory.CreateCommand(out var command, id, new(2.69f, -1, 1, true));
        var total = new PotentialParameter();
        ((IParameterCommand)command).Execute(total);
        // Each command raises one of the two totals, so their sum is what it gave: 2.69 must be
        // shown and given as the same whole number.
        Assert.Equal(m_stones.GetPropertyValueString(command, isPlusMinus: false), $"{total.lifeGainOnHitValue + total.lifeGainOnKillValue}");
    }

    [Theory]
    [InlineData(CommandID.Parameter_ChargeSecondPercent, -0.1f, "わざの待ち")]
    [InlineData(CommandID.Parameter_HpValueType, 5f, "雨のなかまのHP")]
    [InlineData(CommandID.Parameter_ConditionProbPercent, 5f, "「まもり ダウン」のなりやすさ")]
    public void NameTellsWhatItIsAbout(CommandID id, float value, string expected)
    {
        // The second argument is what the name speaks of: an element for HpValueType, the number 4
        // for the others.
        CommandFactory.CreateCommand(out var command, id, new(value, id == CommandID.Parameter_HpValueType ? (int)Element.Rain : 4, 1, true));
        Assert.Equal(expected, m_stones.GetPropertyName(command).Replace("\u200B", "")); // where lines may break matters elsewhere
    }

    [Theory]
    [InlineData(0, 0, "1_1")] // an enemy's stone
    [InlineData(2, 29, "1_1")]
    [InlineData(3, 30, "2_2")]
    [InlineData(8, 60, "3_3")]
    [InlineData(12, 100, "4_3")]
    public void PictureShowsRimAndRank(int rarity, int rank, string expected)
    {
        // Each threshold reached raises a number that starts at 1: rarity 8 reaches 3 and 6 and
        // gives 3, and rank 29 reaches none and gives 1.
        hub.miscData.m_potential.m_stoneGraphic = new() { m_rankThresholds = [30, 60], m_rarityThresholds = [3, 6, 9] };
        hub.miscData.battle.drop.m_passiveProperty.m_stageRankThreshold = 100;
        m_stones.stoneGraphicDataSet.m_datas = [new() { m_stoneGrahpicType = StoneGraphicType.SkillNway, m_iconPath = "{0}_{1}" }];
        Assert.Equal(expected, m_stones.stoneGraphicDataSet.GetIconName(StoneGraphicType.SkillNway, rank, rarity));
        // The rarity is counted from zero, the picture from one.
        Assert.Equal(expected[0] - '1', m_stones.GetStoneRarity(rarity));
    }
}
