/*
 * Plays through as many expeditions as the highest goal for won battles, and checks that the drops
 * and meals on the way bring in all species and enough rare guests. Each expedition draws drops
 * from its enemies; the Legend items among them pay for the special supper, and otherwise an
 * ordinary dish is cooked every second time. Guests are collected in m_joined and m_rare, which
 * grow over the whole run. The seed is set first, because all of it rests on random draws.
 */
namespace Kelvo.Achievement;

using Kelvo.Battle.Drop;
using Xunit;

/// <summary>
/// Whoever wants everything can have it: after as many expeditions as an award asks for, nobody is missing in the book, and guests have come
/// in as many rare colours as another one wants.
/// </summary>
public sealed class CompletionTests
{
    private const int SUPPER = 22, FAR_PLACE = 5, FAR_LEVEL = 100, ENEMIES = 8;

    private readonly GameFixture m_fixture = new();
    private readonly HashSet<MonsterNo> m_joined = [];
    private readonly DropItemDataSet m_items = new Asset<DropItemDataSet>("datas_drop/DropItemDataSet").Load();
    private readonly DropProbDataSet m_drops = new Asset<DropProbDataSet>("datas_drop/DropProbDataSet").Load();
    private int m_rare;

    private GameData game => m_fixture.game;
    /// <summary>
    /// Evaluated anew at each use, so it shrinks as m_joined grows.
    /// </summary>
    private IEnumerable<MonsterNo> missing => Enumerable.Range(1, (int)MonsterNo.Max - 1).Select(static number => (MonsterNo)number).Except(m_joined);

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void EverybodyJoinsWithinTheExpeditionsThatAwardsCount(int seed)
    {
        Rng.Seed(seed);
        m_items.Initialize(FAR_LEVEL, new Asset<StageItemDropWeightDataSet>("datas_stage/StageItemDropWeightDataSet").Load().GetData(FAR_PLACE));
        m_drops.Initialize(FAR_LEVEL, game.miscData.battle.drop.enemy.stageRankThreshold);
        m_fixture.save.flagWork.SetFlag(Flag.OpenGoodsEffect);
        // All goods are owned, so their bonus on Legend drops counts in CountSparks.
        foreach (var goods in game.goodsDataSet.datas)
            m_fixture.save.goods.AddGoods(goods.id, game);
        var sparks = 0;
        for (var expedition = 0; expedition < GetLastGoal(AwardID.BattleSuccess); expedition++)
        {
            // Eight enemies of class C and one of class S per expedition.
            sparks += Enumerable.Repeat(Loot.C, ENEMIES).Append(Loot.S).Sum(CountSparks);
            if (sparks >= game.cookVolumeDataSet.GetVolume(0).itemNum)
            {
                // Only the price of one pot is taken; what is left over counts towards the next
                // supper.
                sparks -= game.cookVolumeDataSet.GetVolume(0).itemNum;
                Cook(SUPPER, rarity: 3);
            }
            else if (expedition % 2 == 0)
                Cook(ChooseDish(), Rng.Range(0, 4));
        }

        Assert.Empty(missing);
        Assert.True(m_rare >= GetLastGoal(AwardID.GlimFriend_RareColor), $"{m_rare} came in their rare colours.");
    }

    /// <summary>
    /// Unused goals are 0, so the largest number is the last real goal.
    /// </summary>
    private int GetLastGoal(AwardID award) => game.achievementDataSet.GetData(award, isIgnoreUnUse: true)!.m_levelNums.Max();

    /// <summary>One that somebody likes who is still missing.</summary>
    private int ChooseDish()
    {
        // Picks a missing species at random and goes by its first type. Once nobody is missing,
        // Needlet stands in, so that cooking goes on for the sake of the rare colours.
        var element = game.glimbleDataManager.GetSpecies(missing.OrderBy(static _ => Rng.value).FirstOrDefault(MonsterNo.Needlet)).type1;
        return game.cookRecipeDataSet.m_datas.First(dish => dish.glimType == GlimType.Type && dish.glimTypeValue == (int)element).no;
    }

    private int CountSparks(Loot enemy)
    {
        var data = m_drops.GetData(enemy);
        // A draw counts if it drops something, the group is Item and the item is Legend. Later
        // draws are made only when the earlier ones succeed, so reordering them would change the
        // sequence that a seed gives.
        var found = Enumerable.Range(0, data.lotteryNum).Count(_ =>
            DropLottery.LotteryEnemy(data) && data.LotteryGroup(stoneHitNum: 0) == Group.Item && m_items.Lottery() == Ingredient.Legend);
        return GoodsEffectParameter.Multiply(found, game.goodsEffectParameter.GetItemDropPercent(Ingredient.Legend, game.itemDataSet));
    }

    private void Cook(int dish, int rarity)
    {
        var visitors = m_fixture.save.visitCharacter;
        // Empties the guest list first, or the guests of the last meal would be counted again.
        visitors.Format();
        Visit.Visit.LotteryCook(0, game.cookRecipeDataSet.GetRecipe(dish), game.cookVolumeDataSet.GetVolume(0), rarity, 0, game.visitTables, m_fixture.save);
        foreach (var guest in visitors.GetAll())
        {
            m_rare += guest.isRare ? 1 : 0;
            Join((MonsterNo)guest.monsterNo);
        }
    }

    /// <summary>Sooner or later it also grows, in each way it can.</summary>
    private void Join(MonsterNo species)
    {
        // Only a species that is new goes on to its evolutions, which ends the recursion even if
        // they lead back. Null entries are unused places.
        if (m_joined.Add(species))
            foreach (var next in (game.glimbleDataManager.GetEvolutionData(species)?.m_nextMonsterNos ?? []).Where(static next => next != MonsterNo.Null))
                Join(next);
    }
}
