namespace Kelvo.Battle.Drop;

using Kelvo.Tests;
using Xunit;

/// <summary>What enemies leave behind, on its way from the field into the save.</summary>
public sealed class DropTests : IDisposable
{
    private readonly BattleHost m_host = new(30);

    public DropTests()
    {
        m_host.Start(DungeonID.grass2, 3);
        m_host.WaitForFight();
    }

    private static DropStore store => hub.battleData.dropStore;

    public void Dispose() => m_host.Dispose();

    [Fact]
    public void SameSeedBringsTheSame()
    {
        var first = Drop([Group.Item, Group.Stone, Group.Item, Group.Item], seed: 7);
        Rng.Seed(99); // what happens elsewhere does not matter
        Assert.Equal(first, Drop([Group.Item, Group.Stone, Group.Item, Group.Item], seed: 7));
        Assert.NotEqual(first, Drop([Group.Item, Group.Stone, Group.Item, Group.Item], seed: 8));
    }

    /// <summary>Most enemies leave one thing of a kind: a part of it is the chance of another.</summary>
    [Fact]
    public void GoodsBringMoreOfTheirColour()
    {
        var color = (int)hub.itemDataSet.GetData(Ingredient.BlueCommon)!.color;
        hub.goodsEffectParameter.itemDropNumPercents[color] = 1.15f;
        var found = 0;
        for (var seed = 0; seed < 100; seed++)
        {
            Drop([Group.Item], seed, Ingredient.BlueCommon);
            found += store.itemNum;
        }
        Assert.InRange(found, 105, 125);
    }

    [Fact]
    public void LastStoneIsRareAfterLongWithout()
    {
        var memory = hub.savedata.battleData;
        for (var i = 0; i < hub.miscData.battle.drop.propertyNum.rareDropAroundNum; i++)
            memory.IncrementAroundCount();
        Drop([Group.Stone]);
        Assert.False(store.isRareDrop);
        Drop([Group.Stone], isLastDrop: true);
        Assert.Equal((true, 0), (store.isRareDrop, memory.aroundCount));
    }

    [Fact]
    public void EverythingFliesIntoTheBag()
    {
        store.Clear();
        var bag = GameHost.Find("Hud/Bag/Plate")!;
        Assert.Equal(["0", "0"], Counts());
        DropManager.instance.StartDropCoroutine([Group.Item, Group.Item, Group.Stone], Vector3.Zero, 3, Ingredient.RedCommon, isLastDrop: false);
        m_host.game.Wait(() => Counts() is ["2", "1"], "the finds in the bag");
        Assert.True(DropManager.instance.IsFinishedDropCoroutine());

        // One of each, the second while the first is still being cheered.
        var counter = bag.Get<BattleBag>();
        counter.AddCountItem();
        GameHost.Step(4);
        counter.AddCountStone();
        GameHost.Step(30);
        Assert.All(new[] { counter.itemRoot, counter.stoneRoot }, static side => Assert.Equal(Vector3.One, side.transform.FindChild("Picture")!.localScale));

        string[] Counts() => [.. bag.FindAll<Text>().Select(static text => text.text)];
    }

    [Fact]
    public void WhatIsStillOnItsWayGoesWithTheBattle()
    {
        store.Clear();
        DropManager.instance.StartDropCoroutine([Group.Item, Group.Stone, Group.Stone], Vector3.Zero, 3, Ingredient.RedCommon, isLastDrop: false);
        m_host.game.Wait(static () => DropManager.instance.sceneObject.FindInChildren<ObjectBase>() != null, "the first find");
        DropManager.instance.Destroy();
        GameLoop.Step(1 / 60f);
        Assert.Null(DropManager.instance.sceneObject.FindInChildren<ObjectBase>());

        store.CreateStoneSprites(out var sprites);
        Assert.Equal((2, false), (sprites.Count, sprites.Contains(null)));
    }

    [Fact]
    public void VictoryDoesNotWaitForADropThatFails()
    {
        DropManager.instance.StartDropCoroutine([Group.Item], Vector3.Zero, 1, (Ingredient)99, isLastDrop: false);
        GameHost.Step(2);
        Assert.NotEmpty(m_host.game.errors);
        Assert.True(DropManager.instance.IsFinishedDropLottery() && DropManager.instance.IsFinishedDropCoroutine());
    }

    [Fact]
    public void AllStonesAreSeenHoweverMany()
    {
        var window = Open(14);
        Assert.Equal((10, true), (Cards(), window.hasMoreStones));
        Run(window.ShowMoreStones());
        Assert.Equal((4, false), (Cards(), window.hasMoreStones));

        int Cards() => window.sceneObject.FindAll<DropStone>().Count(static card => card.sceneObject.isActive);
    }

    [Theory] // What is beyond 999 is gone.
    [InlineData(9, "All of this comes home with you.")]
    [InlineData(10, "You can keep 999 of each ingredient. Any more are lost.")]
    public void WhoHasNoRoomForAllHearsOfIt(int found, string note)
    {
        hub.savedata.itemStorage.UpdateNum(Ingredient.RedCommon, (short)(990 - hub.savedata.itemStorage.GetNum(Ingredient.RedCommon)));
        var window = DropWindowCreator.Create(new() { itemDictionary = new Dictionary<Ingredient, int> { [Ingredient.RedCommon] = found } });
        Run(window);
        Assert.Equal(note, window.result.transform.FindChild("Note")!.sceneObject.Get<Text>().text);
    }

    [Fact]
    public void ImpatientTapBringsAllCardsAndLeavesThemToBeRead()
    {
        var window = Open(10);
        Run(window.In());
        var effect = StepRunner.Start(window.ApplyGetEffect()); // 2 s for all of them
        GameHost.Step(10);
        GameHost.Tap(Screen.size / 2);
        GameHost.Step(10);
        Assert.True(effect.isDone);
        GameHost.Tap(Screen.size / 2); // one of several in haste
        Assert.False(window.isTapBackground);
        GameHost.Step(25);
        GameHost.Tap(Screen.size / 2);
        Assert.True(window.isTapBackground);
    }

    private DropWindow Open(int stones)
    {
        Drop([Group.Stone]);
        var window = DropWindowCreator.Create(new()
        {
            stoneDatas = [.. Enumerable.Repeat(store.stones[0], stones)], isEnableTapBackground = true, sortingOrder = 500,
        });
        Run(window);
        return window.result;
    }

    private void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        m_host.game.Wait(() => sequence.isDone, "the cards");
    }

    private static (string items, string stones) Drop(List<Group> drops, int seed = 1, Ingredient fixItem = Ingredient.Invalid, bool isLastDrop = false)
    {
        store.Clear();
        DropManager.instance.StartDropCoroutine(drops, Vector3.Zero, seed, fixItem, isLastDrop);
        GameHost.Step(2);
        return (string.Join(", ", store.itemDictionary.Select(static entry => $"{entry.Key} {entry.Value}")), string.Join(' ', store.stones.Select(Convert.ToHexString)));
    }
}
