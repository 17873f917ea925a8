namespace Kelvo.Potential;

using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Potential.Command;
using Xunit;

public sealed class StoneTextTests
{
    private readonly PotentialDataManager m_stones = new CreatureFixture().stones;

    [Theory]
    [InlineData(0.125f, ValueType.Percent, "12.5%")]
    [InlineData(-0.034f, ValueType.Percent, "3.4%")]
    [InlineData(57f, ValueType.Integer, "57")]
    [InlineData(2f, ValueType.Time, "2回")]
    public void ValueIsShownAsItsKind(float value, ValueType type, string expected) =>
        Assert.Equal(expected, m_stones.GetPropertyValueString(value, type, EffectType.None, CommandType.Parameter, CommandID.Parameter_HpValue, isPlusMinus: false));

    [Theory]
    [InlineData(0.1f, EffectType.None, "+10.0%")]
    [InlineData(-0.1f, EffectType.None, "−10.0%")]
    [InlineData(0f, EffectType.None, "0.0%")]
    [InlineData(-0.1f, EffectType.Regist, "+10.0%")]
    public void SignStandsBeforeItWhenAskedFor(float value, EffectType effect, string expected) =>
        Assert.Equal(expected, m_stones.GetPropertyValueString(value, ValueType.Percent, effect, CommandType.Parameter, CommandID.Parameter_HpPercent, isPlusMinus: true));

    [Theory]
    [InlineData(CommandID.Parameter_ChargeSecondPercent, -0.1f, "わざの待ち")]
    [InlineData(CommandID.Parameter_HpValueType, 5f, "雨のなかまのHP")]
    [InlineData(CommandID.Parameter_ConditionProbPercent, 5f, "「まもり ダウン」のなりやすさ")]
    public void NameTellsWhatItIsAbout(CommandID id, float value, string expected)
    {
        CommandFactory.CreateCommand(out var command, id, new(value, id == CommandID.Parameter_HpValueType ? (int)Type.Rain : 4, 1, true));
        Assert.Equal(expected, m_stones.GetPropertyName(command));
    }

    [Theory]
    [InlineData(0, 0, "1_1")] // an enemy's stone
    [InlineData(2, 29, "1_1")]
    [InlineData(3, 30, "2_2")]
    [InlineData(8, 60, "3_3")]
    [InlineData(12, 100, "4_3")]
    public void PictureShowsRimAndRank(int rarity, int rank, string expected)
    {
        GameData.instance.miscData.m_potential.m_stoneGraphic = new() { m_rankThresholds = [30, 60], m_rarityThresholds = [3, 6, 9] };
        GameData.instance.miscData.battle.drop.m_passiveProperty.m_stageRankThreshold = 100;
        m_stones.stoneGraphicDataSet.m_datas = [new() { m_stoneGrahpicType = StoneGraphicType.SkillNway, m_iconPath = "{0}_{1}" }];
        Assert.Equal(expected, m_stones.stoneGraphicDataSet.GetIconName(StoneGraphicType.SkillNway, rank, rarity));
        Assert.Equal(expected[0] - '1', m_stones.GetStoneRarity(rarity));
    }
}
