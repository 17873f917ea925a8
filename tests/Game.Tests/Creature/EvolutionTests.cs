/*
 * Covers which species a creature turns into, when it may do so, which level the player is told to
 * wait for, and what the book records. Two species get an evolution row in the constructor, both
 * at level 5; Needlet has none and stands for creatures that do not evolve. Every test builds its
 * creatures from the fixture's tables, and stones come from its storage.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class EvolutionTests
{
    private readonly CreatureFixture m_fixture = new();

    public EvolutionTests() => m_fixture.creatures.m_evolutionDataSet.m_datas =
    [
        new() { m_monsterNo = MonsterNo.Knitabob, m_evolveLevel = 5, m_nextMonsterNos = [MonsterNo.Pullovine, MonsterNo.Muffloop, MonsterNo.Mitticuff] },
        new() { m_monsterNo = MonsterNo.Toastapir, m_evolveLevel = 5, m_nextMonsterNos = [MonsterNo.Grillapir, MonsterNo.Barlop] },
    ];

    /// <summary>
    /// Each letter is a stone in the next slot: A for attack, H for hp, M for hp percent. The most
    /// frequent kind decides for Knitabob, as with three M in the first row. A tie, or no stones at
    /// all, leads to Muffloop. Toastapir takes the first of its two whatever the stones are, and a
    /// species without a row stays as it is.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Knitabob, "AAHMMM", MonsterNo.Mitticuff)]
    [InlineData(MonsterNo.Knitabob, "AHM", MonsterNo.Muffloop)]
    [InlineData(MonsterNo.Knitabob, "", MonsterNo.Muffloop)]
    [InlineData(MonsterNo.Knitabob, "H?", MonsterNo.Pullovine)] // a stone that is gone does not matter
    [InlineData(MonsterNo.Toastapir, "AAA", MonsterNo.Grillapir)]
    [InlineData(MonsterNo.Needlet, "A", MonsterNo.Needlet)]
    public void StonesShowKnitabobItsWay(MonsterNo species, string stones, MonsterNo expected)
    {
        var creature = m_fixture.Creature(species);
        foreach (var (slot, kind) in stones.Index())
        {
            var mainProperty = kind switch { 'A' => CommandID.Parameter_AttackValue, 'H' => CommandID.Parameter_HpValue, _ => CommandID.Parameter_HpPercent };
            creature.potentialConnectMap.AddSlot(slot);
            // Index 300 was never filled in the storage, so the slot refers to a stone that cannot
            // be found.
            creature.potentialConnectMap.AttachStone(slot, kind == '?' ? (short)300 : m_fixture.Stone(PotentialType.Passive, (mainProperty, 1)), SlotType.Other);
        }

        var steps = EvolutionExecutor.PreEvolve(creature, m_fixture.creatures, m_fixture.storage);
        MonsterNo? next = null;
        StepRunner.Start(Ask());
        // PreEvolve is a flow that goes on as frames pass. If it has not ended after 20 of them,
        // next is still null and the check fails.
        for (var frame = 0; frame < 20; frame++)
            GameLoop.Step(0.02f);
        Assert.Equal(expected, next);

        async Flow Ask()
        {
            next = await steps;
        }
    }

    [Theory]
    [InlineData(5, true, true)]
    [InlineData(4, true, false)]
    [InlineData(50, false, false)]
    public void LevelAndPlayerHaveToAgree(int level, bool isAllowed, bool expected)
    {
        var creature = m_fixture.Creature(MonsterNo.Toastapir, level, data => data.isEvolve = isAllowed);
        // The lottery is not asked unless IsEvolve agrees, so the first condition has to hold on
        // its own.
        Assert.Equal(expected, EvolutionExecutor.IsEvolve(creature, m_fixture.creatures) && EvolutionExecutor.LotteryEvolve(creature, m_fixture.creatures));
    }

    /// <summary>
    /// Below the evolution level the answer is that level. Past it, the answer is the next level
    /// up, at most 100. Without an evolution row it is 0.
    /// </summary>
    [Theory]
    [InlineData(MonsterNo.Toastapir, 3, 5)]
    [InlineData(MonsterNo.Toastapir, 50, 51)] // was held back for long
    [InlineData(MonsterNo.Toastapir, 100, 100)] // has no new one to wait for
    [InlineData(MonsterNo.Needlet, 3, 0)]
    public void PlayerHearsForWhichLevelToWait(MonsterNo species, int level, int expected) =>
        Assert.Equal(expected, EvolutionExecutor.GetNextLevel(m_fixture.Creature(species, level), m_fixture.creatures));

    [Fact]
    public void BookKnowsTheNewSpecies()
    {
        // The fixture starts with freshly formatted save data, so a count of 1 comes from this one
        // call.
        var book = save.glimbleMemory;
        EvolutionExecutor.Evolve(MonsterNo.Grillapir, m_fixture.Creature(MonsterNo.Toastapir), m_fixture.creatures, book); // id and random value 0 are rare
        Assert.Equal((1, true), (book.GetScoutCount((int)MonsterNo.Grillapir), book.GetScoutRareFlag((int)MonsterNo.Grillapir)));
    }
}
