namespace Kelvo.Glimble;

using Xunit;

public sealed class ParameterTests
{
    private readonly CreatureFixture m_fixture = new();

    [Fact]
    public void RecordGoesRound()
    {
        var creature = m_fixture.Creature(level: 10, change: data =>
        {
            (data.exp, data.seikaku, data.id, data.rareRandom, data.trainingSkillCount, data.isEvolve) = (7, 12, 0xFFFFFFF0, 5, 3, false);
            data.storageIndex = 4;
            data.potential.SetActiveSlot(4);
            data.SetName("Pin");
        });
        Assert.Equal((200, 100, 401), (creature.original.hp, creature.original.attack, creature.expNext));

        var data = creature.SerializeSaveCharacterData();
        Assert.Equal((100, 50, 7u, 0xFFFFFFF0u, "Pin", 4), (data.hp, data.attack, data.exp, data.id, data.GetName(), data.storageIndex));
        Assert.Equal((12, 5u, 3, false, true), (data.seikaku, data.rareRandom, data.trainingSkillCount, data.isEvolve, data.potential.IsActiveSlot(4)));
    }

    [Fact] // what the HUD promises is what the creature has in battle
    public void BonusOfAPlaceEndsWhereCreaturesDo()
    {
        var creature = m_fixture.Creature(level: 10);
        var promised = HudTeam.CalculateTypeBonus([creature], creature.type1, 2, 60);
        var before = creature.max.hp + creature.max.attack;
        creature.ApplyRatio(60, 2);
        Assert.Equal(9999, creature.max.hp);
        Assert.Equal(creature.max.hp + creature.max.attack - before, promised);
    }

    [Fact]
    public void ExperienceFillsSeveralLevelsAtOnce()
    {
        var creature = m_fixture.Creature();
        Assert.False(creature.ApplyExp(4, m_fixture.creatures));
        Assert.Equal((1, 4, 1), (creature.level, creature.exp, creature.expNeed));
        Assert.True(creature.ApplyExp(16, m_fixture.creatures));
        Assert.Equal((3, 0, 32, 130), (creature.level, creature.exp, creature.expNext, creature.original.hp));

        Assert.True(creature.ApplyExp(int.MaxValue, m_fixture.creatures));
        Assert.Equal((100, 0, 0, 0f), (creature.level, creature.exp, creature.expNext, creature.expProgress));
        Assert.False(creature.ApplyExp(1, m_fixture.creatures));
    }

    [Fact]
    public void NewLevelKeepsTheStones()
    {
        var creature = m_fixture.Creature();
        creature.ApplyPotential(new() { passivePotentialParameter = new() { hpPercent = 1 }, stonePotentialParameter = new() { hpPercent = 0.5f } });
        creature.ApplyDamage(5);
        creature.ApplyExp(5, m_fixture.creatures);
        Assert.Equal((240, 240, 60), (creature.max.hp, creature.calc.hp, creature.stoneOnly.hp));
    }

    [Fact]
    public void LifeStaysBetweenNothingAndFull()
    {
        var creature = m_fixture.Creature();
        Assert.False(creature.ApplyDamage(109));
        Assert.True(creature.ApplyDamage(1));
        Assert.False(creature.ApplyRecover(109));
        Assert.True(creature.ApplyRecover(500));
        Assert.Equal(110, creature.calc.hp);
    }

    [Theory]
    [InlineData(true, 9999)]
    [InlineData(false, 13500)]
    public void OnlyEnemiesPassTheLimits(bool isClamped, int expected)
    {
        var creature = m_fixture.Creature(isClamped: isClamped, change: data => data.hp = 8990);
        creature.ApplyRatio(1.5f, 1.5f);
        Assert.Equal(expected, creature.max.hp);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("Pin")]
    public void EvolutionChangesAllButThePerson(string? nickname)
    {
        m_fixture.creatures.m_evolutionDataSet.m_datas = [new() { m_monsterNo = MonsterNo.Toastapir, m_nextMonsterNos = [MonsterNo.Grillapir] }];
        var next = m_fixture.Species(MonsterNo.Grillapir);
        (next.m_hpBasis, next.m_hpGrow, next.m_type1, next.m_type2) = (300, 20, Element.Ember, Element.Ember);
        m_fixture.OpenSlots(10, 3.5f);
        var creature = m_fixture.Creature(MonsterNo.Toastapir, 10, data =>
        {
            data.hp = 107; // 7 more than its kind
            if (nickname != null)
                data.SetName(nickname);
            data.potential.potentialSkill[0].skillID = (ushort)SkillUtility.GetNormalSkill(SkillRangeType.Range, Element.Wool);
        });

        creature.Evolve(MonsterNo.Grillapir, m_fixture.creatures);
        Assert.Equal((nickname ?? m_fixture.creatures.GetMonsterName(MonsterNo.Grillapir), MonsterNo.Grillapir, 507), (creature.name, creature.monsterNo, creature.original.hp));
        Assert.Equal(SkillUtility.GetNormalSkill(SkillRangeType.Range, Element.Ember), creature.potentialConnectMap.GetSkillID(SkillIndex.Normal));
        Assert.Equal((3, 0.5f), (creature.potentialConnectMap.CalculateActiveSlotNum(), creature.potentialConnectMap.GetNextActivateSlotProgress()));
    }

    [Fact]
    public void CopyHasItsOwnBoardAndTotals()
    {
        var creature = m_fixture.Creature();
        creature.ApplyPotential(new());
        var copy = new Parameter(creature);
        copy.ApplyDamage(10);
        copy.potentialConnectMap.AddSlot(0);
        copy.potentialResult!.passivePotentialParameter.glimTypeValues[2].hpValue = 9;
        Assert.Equal((110, 0, 0),
            (creature.calc.hp, creature.potentialConnectMap.CalculateActiveSlotNum(), creature.potentialResult!.passivePotentialParameter.glimTypeValues[2].hpValue));
    }

    [Fact]
    public void StatsNeverRunOverOrBelowNothing()
    {
        var stats = new ParameterVariable { hp = int.MaxValue, attack = 3 };
        stats.Add(new() { hp = 1 });
        stats.Sub(new() { attack = 4, resistPercent = 1 });
        Assert.Equal((int.MaxValue, 0, 1f, 0f), (stats.hp, stats.attack, stats.attackRatio, stats.resistPercent));
    }
}
