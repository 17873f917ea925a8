/*
 * Checks how stones are drawn, stored as bytes and edited. The constructor replaces the drop
 * settings and property tables with small ones whose results can be worked out by hand, then
 * initializes them for stage 50. Tests let stoneCreator draw or change a stone, or build one with
 * Stone, and read it back with Open. Edits return a new array, or the same one if nothing could be
 * changed, which Assert.Same relies on.
 */
namespace Kelvo.Potential;

using Xunit;

public sealed class PotentialStoneCreatorTests
{
    private const int STAGE = 50;

    private readonly PotentialDataManager m_tables;

    public PotentialStoneCreatorTests()
    {
        // The settings and tables have to be filled before Initialize at the end, which prepares
        // what can be drawn at the given stage.
        m_tables = new CreatureFixture().stones;
        var drop = hub.miscData.battle.drop;
        drop.m_passiveProperty = new()
        {
            m_calcMinRatioStageLevels = [60, 20], m_calcMinRatios = [0.9f, 0.5f], m_stageRankThreshold = 100, m_rankIncrement = 5,
            m_calcMaxValueA = 1.5f, m_calcRankdValueA = 2, m_calcRankdValueB = 3,
        };
        drop.m_propertyNum = new() { m_medianStageRankThreshold = 40, m_maxStageRankThreshold = 100, m_valueA = 60, m_valueB_u = 1, m_valueB_d = 2 };

        // This is the one entry for the number of properties, so an ordinary drop has two.
        m_tables.propertyNumSet.m_datas = [new() { m_num = 2, m_weightMin = 1, m_weightMedian = 1, m_weightMax = 1 }];
        // The last number is the rarity, and a stone's rarity is the sum over its properties.
        // Charge time improves downwards, so its maximum lies below its minimum.
        m_tables.passivePropertySet.m_datas =
        [
            Row(CommandID.Parameter_AttackValue, 10, 100, 1, PropertyType.Attack, 1), Row(CommandID.Parameter_HpValue, 10, 100, 1, PropertyType.Defence, 1),
            Row(CommandID.Parameter_HpPercent, 0.01f, 0.2f, 0.001f, PropertyType.Defence, 3), Row(CommandID.Parameter_ChargeSecondPercent, -0.01f, -0.2f, 0.001f, PropertyType.Speed, 3),
            Row(CommandID.Parameter_HpValueType, 1, 50, 1, PropertyType.Defence, 2),
        ];
        // Stones store the position of their group in this table. At stage 50 the second group is
        // still closed and the third is for the tutorial, which leaves the first for normal drops.
        m_tables.passivePropertyGroupSet.m_datas =
        [
            Group(0, false, CommandID.Parameter_HpPercent, CommandID.Parameter_ChargeSecondPercent, CommandID.Parameter_HpValueType),
            Group(90, false, CommandID.Parameter_HealPercent),
            Group(0, true, CommandID.Parameter_HpValue),
        ];
        m_tables.stoneGraphicPatternSet.m_datas = [new() { m_targetType = PropertyType.Attack }, new() { m_targetType = PropertyType.Defence, m_stoneGraphicType = StoneGraphicType.Defence }];
        m_tables.Initialize(STAGE, isTutorial: false);
    }

    [Fact] // Stored battles draw their stones again from a seed: the draws and their order are part of what is stored.
    public void SeedGivesTheSameStoneForEver()
    {
        Rng.Seed(99);
        m_tables.stoneCreator.Create(out var stone, out var rank, out var look, out var rarity, out var value, STAGE, PotentialType.Passive, false);
        // The rarity 4 is 1 for HpValue plus 3 for HpPercent. The look follows the main property,
        // and the stone's rank and value are those of its first property.
        Assert.Equal("45 Defence 4 41 | 2: 41 rank 45 None, 3: 0.059000004 rank 40 None", $"{rank} {look} {rarity} {value} | {Describe(stone!)}");
    }

    /// <summary>
    /// A property with an element takes 8 bytes more than one without.
    /// </summary>
    [Theory]
    [InlineData(CommandID.Parameter_AttackValue, 100)]
    [InlineData(CommandID.Parameter_HpPercent, 100)]
    [InlineData(CommandID.Parameter_HpValueType, 108)]
    public void StoneHasTheLengthThatSavesKnow(CommandID id, int expected)
    {
        CommandFactory.CreateHeader(out var header, PotentialType.Passive, 3, StoneGraphicType.Defence, 1, 2, 4);
        CommandFactory.CreateCommand(out var command, id, new(12.9f, 5, 6, true));
        var stone = PotentialStoneCreator.CreatePotentialData(header, [command]);
        Assert.Equal(expected, stone.Length);
        // The leading number 56 is the length of the header block after it, so the commands start
        // at byte 4 + 56 = 60, with their count first.
        Assert.Equal((56, 1, (int)id), (BitConverter.ToInt32(stone), BitConverter.ToInt32(stone, 60), BitConverter.ToInt32(stone, 72)));

        var read = Open(stone);
        Assert.Equal((3, 1, 2, 4, StoneGraphicType.Defence), (read.header!.rank, read.header.groupIndex, read.header.stageRank, read.header.rarity, read.header.graphicType));
        Assert.Equal((id, command.GetValue(), 6, command.glimType), (read.commands[0].id, read.commands[0].GetValue(), read.commands[0].rank, read.commands[0].glimType));
    }

    [Fact]
    public void ValuesGrowWithTheStage()
    {
        // (s / 100)^1.5 of the way from 10 to 100, and at least the share of it that the stage level guarantees.
        foreach (var (stage, low, high) in new[] { (1, 10, 10), (20, 10, 18.05f), (25, 10.625f, 21.25f), (64, 50.47f, 56.08f), (100, 90, 100), (900, 90, 100) })
            for (var seed = 0; seed < 200; seed++)
            {
                Rng.Seed(seed);
                var value = m_tables.passivePropertySet.LotteryValue(CommandID.Parameter_AttackValue, stage);
                // At stage 25 the way is 0.25^1.5 = 0.125, so the top is 10 + 0.125 x 90 = 21.25.
                // From stage 20 on half of that is sure, 10.625, and from 60 on nine tenths. At
                // stage 20 half would be 9.02, so the table's minimum of 10 holds. Stages above
                // 100 count as 100.
                Assert.InRange(value, low, high);
                // A draw is cut down to a whole step, but not below the guaranteed value, which
                // need not be a multiple itself.
                Assert.True(value == MathF.Floor(value) || value < low + 0.01f, $"{value} is no multiple of the increment.");
            }
        // For a falling property the same nine tenths apply to the negative value: 0.9 x -0.2 =
        // -0.18.
        Assert.InRange(m_tables.passivePropertySet.LotteryValue(CommandID.Parameter_ChargeSecondPercent, 100), -0.2f, -0.18f);
    }

    /// <summary>
    /// The lowest value still has rank 1, not 0, and steps are rounded down, so 63 becomes 60.
    /// </summary>
    [Theory]
    [InlineData(10, 1)]
    [InlineData(100, 100)]
    [InlineData(55, 60)] // half way: (0.5 x 1000)^(2/3) = 63, in steps of 5
    public void RankFollowsTheValue(float value, int expected) =>
        Assert.Equal(expected, m_tables.passivePropertySet.CalculateRank(CommandID.Parameter_AttackValue, value));

    /// <summary>
    /// Below the median stage of 40 the weight grows evenly from minimum to median, so stage 20
    /// gives 50. Above it the growth slows down, and 104.47 is cut to 104.
    /// </summary>
    [Theory]
    [InlineData(20, 50)]
    [InlineData(40, 100)]
    [InlineData(50, 104)] // 100 + 60 / 60 x 10 x (10 / 50)^0.5
    public void NumberOfPropertiesFollowsTheStage(int stage, int expected) =>
        Assert.Equal(expected, new PropertyNum { m_weightMin = 0, m_weightMedian = 100, m_weightMax = 160 }.CalculateWeight(stage, hub.miscData.battle.drop.propertyNum));

    [Fact]
    public void RareDropHasAllThatItsGroupOffers()
    {
        m_tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, STAGE, PotentialType.Passive, true);
        var ids = Open(stone!).commands.Select(command => command.id).ToList();
        // One main property and the three of the open group make four. Distinct shows that none
        // was drawn twice.
        Assert.Equal(4, ids.Distinct().Count());
        Assert.Contains(ids[0], StoneLimits.MainPropertyCommandIDs);
    }

    [Fact]
    public void FirstLessonsHaveStonesOfTheirOwn()
    {
        // Initializing again for the tutorial makes its group the one that is drawn from. Even a
        // rare drop then has a single property, as the group offers nothing but the main one.
        m_tables.Initialize(STAGE, isTutorial: true);
        m_tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, STAGE, PotentialType.Passive, true);
        Assert.Equal([CommandID.Parameter_HpValue], Open(stone!).commands.Select(command => command.id));
    }

    [Fact]
    public void AddedPropertiesAreNewOnes()
    {
        var stone = Stone(CommandID.Parameter_AttackValue);
        for (var num = 2; num <= 4; num++)
        {
            stone = m_tables.stoneCreator.AddProperty(stone, 1);
            Assert.Equal(num, Open(stone).commands.Select(command => command.id).Distinct().Count());
        }
        // Stone wrote a Defence look and rarity 0, so both were worked out anew from the
        // properties: AttackValue gives the look, and 1 + 3 + 3 + 2 = 9. The stage stays as it was
        // stored.
        Assert.Equal((StoneGraphicType.Attack, 9, STAGE), (Open(stone).header!.graphicType, Open(stone).header!.rarity, Open(stone).header!.stageRank));
        Assert.Same(stone, m_tables.stoneCreator.AddProperty(stone, 1)); // full

        // Three properties would leave room for a fourth, but these are all that group 0 has.
        var complete = Stone(CommandID.Parameter_HpPercent, CommandID.Parameter_ChargeSecondPercent, CommandID.Parameter_HpValueType);
        Assert.Same(complete, m_tables.stoneCreator.AddProperty(complete, 1)); // nothing left
    }

    [Fact] // Else a stone from before would look for a group that isn't there, or take properties of another.
    public void StonesFindTheirGroupAlsoWhenItOpensLaterThanBefore()
    {
        // Group 1 opens at stage 90 and the stone is from stage 50. The group is found by its
        // position in the whole table, not among the open ones.
        CommandFactory.CreateHeader(out var header, PotentialType.Passive, 1, StoneGraphicType.Defence, 1, STAGE, 0);
        CommandFactory.CreateCommand(out var command, CommandID.Parameter_HpValue, new(0, -1, 1, true));
        var stone = m_tables.stoneCreator.AddProperty(PotentialStoneCreator.CreatePotentialData(header, [command]), 1);
        Assert.Equal([CommandID.Parameter_HpValue, CommandID.Parameter_HealPercent], Open(stone).commands.Select(static property => property.id));
    }

    [Fact]
    public void NothingIsAddedToAStoneWhoseGroupIsNoMore()
    {
        // No group has position 99, and AddProperty then hands back the array it was given.
        CommandFactory.CreateHeader(out var header, PotentialType.Passive, 1, StoneGraphicType.Defence, 99, STAGE, 0);
        CommandFactory.CreateCommand(out var command, CommandID.Parameter_HpValue, new(0, -1, 1, true));
        var stone = PotentialStoneCreator.CreatePotentialData(header, [command]);
        Assert.Same(stone, m_tables.stoneCreator.AddProperty(stone, 1));
    }

    [Fact]
    public void EditsKeepWhatTheyDoNotTouch()
    {
        var stone = Stone(CommandID.Parameter_AttackValue, CommandID.Parameter_HpValueType, CommandID.Parameter_HpPercent);
        // The element was drawn when the stone was built, so it has to be read here before it can
        // be compared after the change.
        var type = Open(stone).commands[1].glimType;
        var changed = Open(m_tables.stoneCreator.ChangePropertyValue(stone));
        Assert.Equal((type, 3), (changed.commands[1].glimType, changed.commands.Count));
        // Stone gives its properties the value 0, so any other value shows that a new one was
        // drawn.
        Assert.NotEqual(0, changed.commands[0].GetValue());

        var shorter = m_tables.stoneCreator.RemoveLastProperty(stone);
        Assert.Equal([CommandID.Parameter_AttackValue, CommandID.Parameter_HpValueType], Open(shorter).commands.Select(command => command.id));
        // The second argument is a number of properties and not a position: 3 - 2 leaves one. A
        // stone keeps its last property, so both calls below return the same array.
        var single = m_tables.stoneCreator.RemoveProperty(stone, 2);
        Assert.Same(single, m_tables.stoneCreator.RemoveLastProperty(single));
        Assert.Same(single, m_tables.stoneCreator.RemoveProperty(single, 1));
    }

    [Fact]
    public void EnemiesOfOneBattleShareTheirStone()
    {
        m_tables.enemyStoneSet.m_datas = [new() { m_id = 7, m_type = PotentialType.SkillLink, m_commandIDs = [CommandID.Parameter_HpValueType], m_valuesA = [5], m_valuesB = [-1] }];
        // A stone of another type than the one asked for gives null, just like an unknown id.
        Assert.Null(m_tables.stoneCreator.CreateEnemyStone(7, PotentialType.Passive));
        Assert.Null(m_tables.stoneCreator.CreateEnemyStone(8, PotentialType.SkillLink));
        var stone = m_tables.stoneCreator.CreateEnemyStone(7, PotentialType.SkillLink);
        Assert.Same(stone, m_tables.stoneCreator.CreateEnemyStone(7, PotentialType.SkillLink));
        // Created enemy stones are kept until Terminate, after which the same id gives a new
        // array.
        m_tables.Terminate();
        Assert.NotSame(stone, m_tables.stoneCreator.CreateEnemyStone(7, PotentialType.SkillLink));
    }

    [Theory]
    [InlineData(-1, false)] // only ever a present
    [InlineData(50, true)]
    [InlineData(51, false)]
    public void SkillStonesDropFromTheirStageOn(int openRank, bool drops)
    {
        m_tables.skillPropertyGroupSet.m_datas = [new() { m_id = 3, m_weight = 1, m_openRank = openRank, m_commandIDs = [CommandID.Parameter_NwayValue], m_values = [1] }];
        // The groups that can drop are chosen here, so the table change above needs another
        // Initialize.
        m_tables.Initialize(STAGE, isTutorial: false);
        m_tables.stoneCreator.Create(out var stone, out _, out _, out _, out _, STAGE, PotentialType.SkillLink, false);
        Assert.Equal(drops, stone != null);
        // Stones that were given away still need their group, so the lookup by id ignores the
        // opening stage.
        Assert.NotNull(m_tables.skillPropertyGroupSet.GetData(3));
    }

    private static PassiveProperty Row(CommandID id, float min, float max, float step, PropertyType type, int rarity) =>
        new() { m_commandID = id, m_rankMin = min, m_rankMax = max, m_increment = step, m_propertyType = type, m_rarity = rarity };

    /// <summary>
    /// The opening stages of the single properties are left at 0, one for each id, so just the
    /// group's own stage decides.
    /// </summary>
    private static PassivePropertyGroup Group(int openRank, bool isTutorial, params CommandID[] ids) =>
        new() { m_groupOpenRank = openRank, m_isTutorial = isTutorial, m_commandIDs = ids, m_openRanks = new int[ids.Length] };

    private byte[] Stone(params CommandID[] ids)
    {
        // Look, rarity, ranks and values are the same whatever the ids are, which lets tests see
        // what an edit works out anew.
        CommandFactory.CreateHeader(out var header, PotentialType.Passive, 1, StoneGraphicType.Defence, 0, STAGE, 0);
        return PotentialStoneCreator.CreatePotentialData(header, [.. ids.Select(id =>
        {
            CommandFactory.CreateCommand(out var command, id, new(0, -1, 1, true));
            return command;
        })]);
    }

    private PotentialCalculator.PotentialCommandsExecutor Open(byte[] stone) => CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone);

    private string Describe(byte[] stone) =>
        string.Join(", ", Open(stone).commands.Select(command => $"{(int)command.id}: {command.GetValue()} rank {command.rank} {command.glimType}"));
}
