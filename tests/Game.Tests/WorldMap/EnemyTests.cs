/*
 * Checks how an enemy is chosen from a weighted set and how its record becomes fighting values.
 * The first test counts many draws; the second deserializes one record with hand-made stones and
 * compares life, attack and the linked skill.
 */
namespace Kelvo.Stage;

using Xunit;

public class EnemyTests
{
    [Fact]
    public void EnemiesAreDrawnByWeight()
    {
        using var session = Session.Begin();
        EnemySet set = new() { m_registDatas = [.. new[] { 3, 0, 5 }.Select(rate => new EnemySet.RegistData { m_enemyData = new(), m_lotteryRate = rate })] };
        var enemies = set.registDatas.Select(data => data.enemyData).ToList();
        // Weights 3, 0 and 5 make 8, so of 800 draws about 300 fall on index 0 and 500 on index 2.
        // The allowed 70 either way is some five standard deviations, so chance hardly ever fails
        // the test.
        var drawn = Enumerable.Range(0, 800).Select(_ => enemies.IndexOf(set.Lottery())).CountBy(index => index).ToDictionary();
        Assert.Equal([0, 2], drawn.Keys.Order());
        Assert.InRange(drawn[0], 230, 370);

        foreach (var data in set.registDatas)
            data.m_lotteryRate = 0;
        // With no weight at all the first entry is taken.
        Assert.Same(set.registDatas[0].enemyData, set.Lottery());
    }

    [Fact]
    public void AnEnemyFightsAsItsRecordSays()
    {
        var fixture = new CreatureFixture();
        fixture.stones.m_enemyStoneSet.m_datas =
        [
            new() { m_id = 3, m_type = PotentialType.Passive, m_commandIDs = [CommandID.Parameter_AttackValue], m_valuesA = [10], m_valuesB = [0] },
            new() { m_id = 4, m_type = PotentialType.SkillLink, m_commandIDs = [CommandID.Parameter_NwayValue], m_valuesA = [1], m_valuesB = [0] },
        ];
        hub.skillDataResourceSet.datas[(int)SkillID.YarnToss].isEnablePotential_Nway = true;
        var enemy = new EnemyData
        {
            m_monsterNo = MonsterNo.Radipop,
            m_hpBasis = 91,
            m_attackBasis = 95,
            m_seikaku = Seikaku.None,
            m_uniqSkills = [new(), new() { m_skillID = SkillID.YarnToss, m_enemyStoneID = [4, -1, 99] }, new()],
            m_passiveStoneIDs = [3, 3, 4, -1], // the third is of the wrong kind
        };

        var parameter = enemy.Deserialize(1.5f, 0.99f, fixture.creatures, fixture.stones, hub.potentialCalculator);

        // Level 1 has added 10 life and 5 attack: 101 and 100 before the stage's factors, then two stones of 10 attack.
        Assert.Equal((151, 99 + 20), (parameter.max.hp, parameter.calc.attack));
        Assert.Equal(127, (int)parameter.seikaku);
        Assert.Equal(SkillID.YarnToss, parameter.potentialConnectMap.GetSkillID(SkillIndex.Uniq_1));
        Assert.Equal(1, parameter.potentialResult!.skillLinkPotentialParameters[(int)SkillIndex.Uniq_1].nwayNum);
        Assert.False(parameter.isRare);
    }
}
