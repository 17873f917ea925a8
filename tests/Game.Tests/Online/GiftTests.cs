namespace Kelvo.Tests.Online;

using Xunit;

public sealed class GiftTests
{
    [Theory]
    [InlineData("""{"category":1,"item":0,"count":30}""", true)]
    [InlineData("""{"category":1,"item":0,"count":100000}""", false)] // more than a purse holds
    [InlineData("""{"category":2,"item":3,"count":1500}""", true)]
    [InlineData("""{"category":2,"item":999,"count":1}""", false)]
    [InlineData("""{"category":3,"count":2000000000}""", true)]
    [InlineData("""{"category":4,"item":1}""", true)]
    [InlineData("""{"category":4,"item":99999}""", false)]
    [InlineData("""{"category":5,"item":0}""", true)]
    [InlineData("""{"category":5,"item":77}""", false)]
    [InlineData("""{"category":6,"item":1}""", true)]
    [InlineData("""{"category":6,"item":0}""", false)]
    [InlineData("""{"category":7}""", false)]
    [InlineData("", false)]
    [InlineData("[]", false)]
    public void GiftsComeWholeOrNotAtAll(string text, bool isGood)
    {
        _ = new GameFixture();
        var before = Serializer.Serialize(save.serializeData);
        Assert.Equal(isGood, SupportGift.Parse(text)?.Grant() == true);
        Assert.Equal(isGood, !Serializer.Serialize(save.serializeData).AsSpan().SequenceEqual(before));
        if (isGood)
            Assert.NotEqual("", SupportGift.Parse(text)!.Describe());
    }

    [Fact]
    public void IngredientsWaitUntilTheyFit()
    {
        _ = new GameFixture();
        save.itemStorage.UpdateNum((Ingredient)3, 990);
        var gift = new SupportGift { category = 2, item = 3, count = 20 };
        Assert.Equal((false, 990), (gift.Grant(), save.itemStorage.GetNum((Ingredient)3)));
        Assert.NotNull(gift.DescribeLackOfRoom());

        save.itemStorage.UpdateNum((Ingredient)3, -11);
        Assert.Equal((true, 999), (gift.Grant(), save.itemStorage.GetNum((Ingredient)3)));

        var tooMuch = new SupportGift { category = 2, item = 4, count = 1500 }; // would never fit
        Assert.Equal((true, 999), (tooMuch.Grant(), save.itemStorage.GetNum((Ingredient)4)));
        Assert.Contains("999", tooMuch.Describe());
    }

    [Fact]
    public void ALargeGiftIsToldInFull()
    {
        _ = new GameFixture();
        Assert.Contains("12", new SupportGift { category = 1, count = 12000 }.Describe());
    }

    [Fact]
    public void AGuestComesAsAGiftOrWithItsPackButNotTwice()
    {
        var at = new GameFixture();
        var gift = new SupportGift { category = 5, item = 0 };
        Assert.Equal((true, false), (gift.Grant(), gift.Grant()));
        at.Run(hub.dlcManager.UpdateSaveByDLC([PackID.DLC_01]));
        Assert.Equal(1, save.visitCharacter.GetDataCount(VisitCharacter.VisitType.DLC, 0));
    }

    /// <summary>Two gifts are received while every state of the disk is kept. Whichever the game starts from again, both come, and each once.</summary>
    [Fact]
    public void NoKillLosesOrRepeatsAGift()
    {
        using var disk = new KilledMachine(new() { gifts = [new(1, new(1, count: 30)), new(2, new(2, 3, 4))] });
        disk.Start(watched: false);
        disk.Run(save.SaveCoroutine(isForce: true));
        disk.Start(watched: true);
        Receive(disk);

        Assert.True(disk.states.Count > 10, $"Only {disk.states.Count} states were seen.");
        foreach (var state in disk.states.ToArray())
        {
            disk.Restore(state);
            disk.Start(watched: false);
            Receive(disk);
        }
    }

    private static void Receive(KilledMachine disk)
    {
        disk.Run(SupportNotice.Show());
        Assert.Equal((30, 4), (save.misc.fsGiftTicketNum, save.itemStorage.GetNum((Ingredient)3)));
        Assert.Equal(CompensationWork.State.None, save.playerData.GetCompensationState());
    }
}
