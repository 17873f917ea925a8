/*
 * Checks the built data assets through the classes that a battle uses, without running one. The
 * constructor prepares a session, the resource manager and the hub's skill data, which the tests
 * reach through resources and hub. Some tests walk the skill files to their last byte or look into
 * their caching, others look at the effects that are prepared for a party, at the skills of bosses
 * and at the table of ordinary attacks.
 */
namespace Kelvo.Tests.Skill;

using Xunit;

/// <summary>The skills that the game is built with, read as a battle reads them.</summary>
public sealed class SkillContentTests
{
    public SkillContentTests()
    {
        // The order matters: the resource manager is added before the last statement asks it for
        // the skill data. xUnit runs this before each test case.
        Session.Begin();
        new SceneObject("resources").Add<ResourceManager>();
        new SceneObject("hub").Add<GameData>().skillDataResourceSet =
            resources.GetAsset<SkillDataResourceSet>("datas_skill", "SkillDataResourcesSet");
    }

    [Fact]
    public void EverySkillCanBeReadToItsEnd()
    {
        var manager = new SkillDataManager(hub.skillDataResourceSet);
        var factory = new SkillCommandFactory();
        var kinds = new HashSet<SkillCommandID>();
        for (var id = (SkillID)0; id < SkillID.Max; id++)
        {
            var file = manager.Load(id);
            var offset = 0;
            SkillDataParser.ParseSkillDataHeader(out var header, file, ref offset);
            // A skill is found by its place in the set, so a file in the wrong place would show as
            // a different id in its header.
            Assert.Equal(id, header.id);
            for (byte sequence = 0; sequence < SkillDataParser.SEQUENCE_NUM; sequence++)
            {
                SkillDataParser.ParseCommandNum(out var commandNum, out var effectNum, file, ref offset);
                for (byte i = 0; i < commandNum; i++)
                {
                    SkillDataParser.ParseSkillCommandDataHeader(out var command, file, ref offset);
                    // The command itself is not needed. What counts is that parsing succeeds and
                    // moves offset to the next record.
                    SkillDataParser.ParseSkillCommandData(out _, command, id, sequence, i, file, ref offset, factory);
                    kinds.Add(command.id);
                }
                for (byte i = 0; i < effectNum; i++)
                {
                    SkillDataParser.ParseAdditionalEffectCommandDataHeader(out var effect, file, ref offset);
                    SkillDataParser.ParseAdditionalEffectCommandData(out _, effect, id, sequence, i, file, ref offset, factory);
                }
            }
            // A record read too short or too long shifts all that follow, so ending exactly on the
            // last byte shows that the lengths fit together.
            Assert.Equal(file.Length, offset);
        }
        // The first set is the one that has to be contained: these three kinds must occur
        // somewhere in the files, and others may. Without it the test would not notice if hit
        // objects disappeared from the data.
        Assert.Superset(new HashSet<SkillCommandID> { SkillCommandID.CreateSkillObjectOnetime, SkillCommandID.CreateSkillObjectContinue, SkillCommandID.CreateSKillObjectDecoy }, kinds);
    }

    [Fact]
    public void AFileIsReadOnce()
    {
        var manager = new SkillDataManager(hub.skillDataResourceSet);
        // The same array comes back, not an equal one. Callers share it, so whoever wrote into it
        // would change the skill for later readers.
        Assert.Same(manager.Load(SkillID.YarnToss), manager.Load(SkillID.YarnToss));
    }

    [Fact]
    public void EffectsOfUniqueSkillsArePrepared()
    {
        var depends = resources.GetAsset<SkillDependDataSet>("datas_skill", "SkillDependDataSet");
        var board = SaveCharacterData.CreateEmptyCharacterPotentialData();
        board.potentialSkill[(int)SkillIndex.Normal].skillID = (ushort)SkillID.SoftSwat; // not prepared
        (board.potentialSkill[(int)SkillIndex.Uniq_1].skillID, board.potentialSkill[(int)SkillIndex.Uniq_1].slotIndex) = ((ushort)SkillID.Decoy, 3);
        var creature = new Parameter { m_potentialConnectMap = new(board) };

        // Compares order and number as well: the effects of the unique skill come once each, and
        // nothing comes from the ordinary attack in the first slot.
        Assert.Equal([Types.E_SC_decoy, Types.E_SP_Decoy, Types.E_BD_Bark], depends.CollectEffects([creature]));
        Assert.Empty(depends.CollectEffects([]));
    }

    [Fact]
    public void NoBossHealsItself() // a share of so long a life is more than some teams strike off until the time is up
    {
        var depends = resources.GetAsset<SkillDependDataSet>("datas_skill", "SkillDependDataSet");
        var stages = resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet").m_datas.Where(static stage => stage.m_dungeonID != DungeonID.tutorial1);
        // Several stages can name the same pack, so the names are made distinct before loading.
        // The pack number is padded to three digits: 7 becomes 007.
        var bosses = stages.Select(static stage => $"EnemyPack_{stage.m_dungeonID}_{stage.m_enemyPackID:D3}").Distinct()
            .SelectMany(static pack => resources.GetAsset<EnemyPack>("datas_enemy", pack).m_bossPrimaryEnemySet.m_registDatas).Select(static boss => boss.m_enemyData).ToList();

        // The next assertion would also pass on an empty list, so this makes sure that bosses were
        // found at all.
        Assert.True(bosses.Count > 11);
        // Empty slots are passed over before their id is used to look up effects.
        Assert.DoesNotContain(bosses, boss => boss.m_uniqSkills.Any(skill => skill.m_skillID != SkillID.Invalid && depends.GetData(skill.m_skillID).effects.Contains(Types.E_EF_Heal)));
    }

    [Theory]
    [InlineData(7, SkillRangeType.Range, 3)]
    [InlineData(10, SkillRangeType.Melee, 5)]
    [InlineData(35, SkillRangeType.Range, 17)]
    [InlineData(36, SkillRangeType.Melee, 0)] // no ordinary attack
    public void OrdinaryAttacksTellRangeAndElement(int id, SkillRangeType range, int type)
    {
        Assert.Equal((range, type), (SkillUtility.GetSkillRangeType((SkillID)id), (int)SkillUtility.GetNormalSkillType((SkillID)id)));
        // The way back from range and element only exists for ordinary attacks: 7 gives Range and
        // 3, and these give 7 again. Id 36 also answers with a range and an element, but is not
        // found by them.
        if (id < 36)
        {
            Assert.Equal((SkillID)id, SkillUtility.GetNormalSkill(range, (Element)type));
            // The element in the skill's own file has to agree with the one in the table.
            Assert.Equal((Element)type, SkillUtility.GetGlimbleType(SkillUtility.GetSkillHeader((SkillID)id)));
        }
    }
}
