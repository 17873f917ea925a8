/*
 * Loads the game's real creature and stone tables and builds one creature of every species from
 * Tassleep on, with a stone in each slot. It then checks that the lines complete, that the stats
 * rise within their limit and that a unique skill is present. The fixture serves for the global
 * objects alone; its plain managers are replaced before loading.
 */
namespace Kelvo.Glimble;

using Xunit;

public sealed class MasterDataTests
{
    [Fact] // The tables of the game itself: all are there, and what the rules ask of them they have.
    public void EverySpeciesGrowsUpWithStones()
    {
        _ = new CreatureFixture();
        var game = hub;
        (game.glimbleDataManager, game.potentialDataManager) = (new(), new());
        var loading = StepRunner.Start(Load());
        // Loading needs both halves: WaitForAll lets background work finish, and Step lets the
        // waiting flow take up the result. A load that hangs ends the loop after 100 frames and
        // fails below.
        for (var frame = 0; frame < 100 && !loading.isDone; frame++)
        {
            Background.WaitForAll();
            GameLoop.Step(0.02f);
        }
        Assert.True(loading.isDone);

        // The fixture tuned its own manager, which is no longer in use, so the new one has to be
        // tuned again before it makes stones.
        game.potentialDataManager.Tune(game.miscData);
        game.miscData.battle.drop.m_passiveProperty = new() { m_stageRankThreshold = 100, m_rankIncrement = 1, m_calcMaxValueA = 1.5f, m_calcRankdValueA = 2, m_calcRankdValueB = 3 };
        for (var species = MonsterNo.Tassleep; species < MonsterNo.Max; species++)
        {
            var creature = ParameterCreator.CreateParameter(new() { monsterNo = species, level = 99 }, game.glimbleDataManager, isParameterClamp: true)!;
            game.potentialDataManager.Initialize(99, isTutorial: false);
            foreach (var slot in creature.potentialConnectMap.slots)
            {
                game.potentialDataManager.stoneCreator.Create(out var stone, out _, out _, out _, out _, 99, PotentialType.Passive, true);
                creature.potentialConnectMap.AttachStone(slot.index, (short)game.savedata.potentialStorage.AddData(stone!), SlotType.Other);
            }
            creature.ApplyPotential(game.potentialCalculator, game.savedata.potentialStorage, game.glimbleDataManager.GetBingoData(species));
            Assert.Equal(3, creature.potentialConnectMap.GetBingoCount());
            // All stones may happen to be for the attack.
            Assert.InRange(creature.potential.hp, creature.original.hp, CreatureLimits.HpMax);
            Assert.True(creature.potential.hp + creature.potential.attack > creature.original.hp + creature.original.attack);
            Assert.NotEqual(0, creature.potentialConnectMap.CalculateUniqueSkillNum());
            // Formats the save data, so that the stones of one species do not pile up for the
            // next.
            game.savedata.serializeData.Format();
        }

        // Being static, it cannot capture game and goes through hub, where the new managers must
        // already be assigned.
        static async Flow Load()
        {
            await hub.glimbleDataManager.Load();
            await hub.potentialDataManager.Load();
        }
    }
}
