/*
 * Checks what a battle starts from: its input, the weights of its drops and the look of an extra
 * dungeon. The first test takes the game's battleData through a whole battle, from Initialize and
 * Load to StageSuccess, and then initializes it again to see that nothing is carried over. The
 * other two fill small tables by hand, so that their results rest on numbers in view.
 */
namespace Kelvo.Battle;

using Xunit;

public class BattleInputTests
{
    [Fact]
    public void ABattleCarriesItsTables()
    {
        var game = new GameFixture().game;
        var battle = game.battleData;
        battle.Initialize(new() { stageSettingData = new() { m_stageLevel = 50 }, challengeStage = 8, prevLocalID = 240, stageNum = 241, option = (BattleInput.Option)7 });
        battle.Load(game.miscData);

        Assert.True(battle.isInitialized && battle.isLastStageOfDungeon && !battle.isExtra);
        // Option 7 has three bits set, so asking for one flag succeeds, while IsEnableOptionAll
        // refuses that same flag.
        Assert.True(battle.IsEnableOption(BattleInput.Option.Tutotial) && !battle.IsEnableOptionAll(BattleInput.Option.Tutotial));
        Assert.InRange((int)battle.dropItemDataSet.Lottery(), 1, 10);
        Assert.Equal(2, battle.dropProbDataSet.GetData(Loot.B).lotteryNum);

        // A success and a counted stone give the second Initialize something to clear away.
        battle.StageSuccess(isUpdateHighScore: true);
        battle.IncrementStoneDropNum();
        battle.Initialize(new());
        Assert.False(battle.isInitialized || battle.isClear || battle.isUpdateHighScore || battle.isLastStageOfDungeon);
        Assert.Equal((0, true), (battle.stoneDropNum, battle.dropStore.IsEmpty()));
    }

    [Fact]
    public void WeightsGrowWithTheStageAndFollowItsRow()
    {
        using var session = Session.Begin();
        var drops = new Drop.DropItemDataSet
        {
            m_datas = [new() { m_itemNo = Ingredient.RedCommon, m_weightMin = 10, m_weightMax = 210 }, new() { m_itemNo = Ingredient.Rare, m_weightMin = 0, m_weightMax = 99 }],
        };
        // Whole numbers: 199 / 100 steps would be 1 a level, and 99 / 100 are none.
        drops.Initialize(50, new() { m_redCommon = 0, m_rare = 5 });
        // Red is multiplied by 0, and the 5 for rare multiplies a weight that whole-number
        // division has left at 0, so nothing can be drawn.
        Assert.Equal(Ingredient.Invalid, drops.Lottery());
        drops.Initialize(50, new() { m_redCommon = 0.5f });
        Assert.Equal(Ingredient.RedCommon, drops.Lottery());
    }

    [Theory] // looks of the extra dungeon: two for each dungeon, then one more for each
    [InlineData(DungeonID.extra1, 2, 67, 3)]
    [InlineData(DungeonID.extra1, 2, 85, 5)]
    [InlineData(DungeonID.extra1, 2, 61, 0)]
    [InlineData(DungeonID.extra1, 8, 240, 10)]
    [InlineData(DungeonID.extra1, -1, 4, 11)]
    [InlineData(DungeonID.cave1, 2, 67, 4)]
    [InlineData((DungeonID)20, 0, 0, 0)]
    public void TheExtraDungeonBorrowsItsLook(DungeonID dungeon, int stage, int localID, int row)
    {
        // Fourteen separate rows, as Assert.Same tells them apart by reference although their
        // contents are alike.
        var looks = new BattleRenderSettingSet { m_datas = [.. Enumerable.Range(0, 14).Select(_ => new BattleRenderSetting())] };
        Assert.Same(looks.m_datas[row], looks.GetSettingData(dungeon, stage, localID));
    }
}
