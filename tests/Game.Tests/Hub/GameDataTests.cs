namespace Kelvo.GameSystem;

using Xunit;

public class GameDataTests
{
    [Fact]
    public void TheHubStartsWithItsTables()
    {
        var fixture = new GameFixture();
        var game = fixture.game;

        Assert.Equal("item_hearth_spark", game.itemDataSet.GetIconResourcePath(Ingredient.Legend));
        Assert.Equal(14, game.miscData.stageCommon.dungeonColor.Length);
        Assert.NotNull(game.glimbleDataManager.GetGlimbleData(MonsterNo.Pipkember));
        Assert.Equal(PackID.DLC_11, game.dlcManager.GetPackDataByDLCID(PackID.DLC_11).id);
        Assert.Equal(5, fixture.save.misc.batteryMax);
        Assert.Same(game, hub);

        var items = game.itemDataSet;
        fixture.Run(game.Initialize());
        Assert.Same(items, game.itemDataSet);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // another error has opened the scene anew
    public void ChangesThatEndHalfWayAreTakenBack(bool fails)
    {
        const int HAMMOCK = 212, OVEN = 213; // the hammock lets the battery charge further
        using var fixture = new GameFixture();
        EncryptionUtil.Initialize();
        fixture.save.flagWork.SetFlag(Flag.OpenGoodsEffect);
        fixture.Run(fixture.save.SaveCoroutine(isForce: true));
        fixture.save.goods.AddGoods(OVEN, fixture.game); // not stored yet

        var change = StepRunner.Start(fixture.game.ChangeSave(Unpack()));
        Assert.True(fixture.save.goods.HasGoods(HAMMOCK));
        if (fails)
            fixture.Pass(TimeSpan.Zero);
        else
            change.Dispose();
        Assert.True(change.isDone);
        Assert.Equal((false, true), (fixture.save.goods.HasGoods(HAMMOCK), fixture.save.goods.HasGoods(OVEN)));
        Assert.Equal(fixture.game.miscData.battery.batteryMax, fixture.save.misc.batteryMax);

        async Flow Unpack()
        {
            fixture.save.goods.AddGoods(HAMMOCK, fixture.game);
            await Step.nextFrame;
            if (fails)
                throw new InvalidDataException("The next box is empty.");
            await Step.Until(static () => false);
        }
    }

    [Fact]
    public void TheWayBackEndsAtTheCamp()
    {
        var way = new ExitSceneGameData();
        way.Push("map");
        way.Push("status");
        Assert.Equal(["status", "status", "map", "Scene/InGame/BaseCamp/BaseCamp"], [way.Peek(), way.Pop(), way.Pop(), way.Pop()]);
        Assert.Equal("Scene/InGame/BaseCamp/BaseCamp", way.Peek());
    }

    [Fact]
    public void TheChosenCreatureGivesWayOnlyWhenItIsGone()
    {
        var save = new GameFixture().save;
        int[] keys = [.. Enumerable.Range(0, 3).Select(number => save.characterStorage.Add(SaveFixture.Creature(number)))];
        var choice = new CustomMonsterGameData();

        choice.SetSelectMonsterID(save.characterStorage, keys[2]);
        choice.SetSelectMonsterID(save.characterStorage, 99);
        Assert.Equal(keys[2], choice.GetSelectMonsterIDWithUpdate(save.characterStorage, isFirst: false));

        save.characterStorage.Remove(keys[2]);
        choice.SetSelectMonsterID(save.characterStorage, 99);
        Assert.Equal(keys[0], choice.m_selectMonstorID);

        choice.SetSelectMonsterID(save.characterStorage, keys[1]);
        Assert.Equal(keys[0], choice.GetSelectMonsterIDWithUpdate(save.characterStorage, isFirst: true));
    }
}
