/*
 * Checks that a support gift reaches the save whole and only once. The first tests parse, grant
 * and describe a SupportGift directly; the later ones run SupportNotice.Show, which asks a server
 * in the same process for gifts and applies them. The compensation state in the save shows whether
 * an applied gift has yet to be reported to its server. The fixture comes first in each test,
 * because it brings up the game whose save the other lines use.
 */
namespace Kelvo.Tests.Online;

using Server;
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
        // A text that Parse turns into null and a gift that Grant refuses both count as false, so
        // a row does not say which of the two turned it down.
        Assert.Equal(isGood, SupportGift.Parse(text)?.Grant() == true);
        // The whole save is compared byte by byte, so a refused gift that changed even one value
        // fails, and so does an accepted one that changed nothing.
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
        // 990 + 20 would be 1010, above the limit of 999, so nothing is added, not even the 9 that
        // would fit. The tuple is evaluated from left to right, so the count is read after Grant.
        Assert.Equal((false, 990), (gift.Grant(), save.itemStorage.GetNum((Ingredient)3)));
        Assert.NotNull(gift.DescribeLackOfRoom());

        // UpdateNum takes a difference: 990 - 11 = 979, and 979 + 20 is exactly 999.
        save.itemStorage.UpdateNum((Ingredient)3, -11);
        Assert.Equal((true, 999), (gift.Grant(), save.itemStorage.GetNum((Ingredient)3)));

        var tooMuch = new SupportGift { category = 2, item = 4, count = 1500 }; // would never fit
        // 1500 alone exceeds 999, so it could wait for room forever; it is cut to 999 instead, and
        // Describe must name that number.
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

    [Fact] // Two visits at once would both receive the same gifts.
    public void ASecondTapOpensNoSecondVisit()
    {
        using var at = new ServerFixture();
        Background.framesToArrive = 5; // the disk is slow
        StepRunner.Start(SupportNotice.Show());
        at.game.Wait(static () =>
        {
            // Checked at each poll until the window is there, so the buttons have to stay held
            // during the whole wait.
            Assert.True(Controls.IsHeld(Held.Buttons));
            return GameHost.Find("Canvas_windowgeneral_1button(Clone)") != null;
        }, "The news that there is no gift");
    }

    /// <summary>One server breaks down once its gift lies in the save. Meanwhile the player opens the gift that another one has under the same number.</summary>
    [Fact]
    public void EachServerHearsOfItsOwnGifts()
    {
        using var at = new ServerFixture();
        var folder = Directory.CreateTempSubdirectory("gifts").FullName;
        // Both servers number their gift 1, so the number alone cannot tell whose gift the save
        // has noted.
        var (first, second) = (CreateServer("first", new(1, count: 30)), CreateServer("second", new(2, 3, 4)));
        save.misc.UpdateFsGiftTicket(-save.misc.fsGiftTicketNum);
        var before = save.itemStorage.GetNum((Ingredient)3);
        Visit(first, breaksDown: true);
        Assert.Equal(CompensationWork.State.Applied, save.playerData.GetCompensationState());
        // The second server is visited while the first still lacks its report. Then the first
        // hears of its gift without giving it again (30, not 60), and the last visit brings
        // nothing new (4, not 8).
        foreach (var server in new[] { second, first, second })
            Visit(server);
        Assert.Equal((30, before + 4), (save.misc.fsGiftTicketNum, save.itemStorage.GetNum((Ingredient)3)));
        Assert.Equal((CompensationWork.State.None, 0), (save.playerData.GetCompensationState(), save.playerData.otherCompensations.Count));
        Directory.Delete(folder, recursive: true);

        GameServer CreateServer(string name, GiftItem gift) => new(Path.Combine(folder, name), new() { gifts = [new(1, gift)] }, TimeProvider.System);

        void Visit(GameServer server, bool breaksDown = false)
        {
            Device.network = new(new BreakingWay(new ServerConnection(() => server), breaksDown), () => new(server.card.address, server.card.modulus, server.card.exponent, server.card.hashKey));
            GameAwakeSetting.Setup();
            ServerFixture.AddManager();
            var visit = StepRunner.Start(SupportNotice.Show());
            // The visit waits for its windows, so each is closed once its animation has ended; the
            // connecting window is left alone.
            at.game.Wait(() =>
            {
                foreach (var root in Scenes.AllRoots())
                    if (root.sceneObject is { isActive: true } window && window.Find<GeneralDialog>() is { windowType: not GeneralDialogWindow.WindowType.NowConnecting } dialog && dialog.IsFinishAnim())
                        dialog.WindowOut(UIAnimator.ButtonType.Decide);
                return visit.isDone;
            }, "The end of the visit");
            Assert.Null(visit.error);
        }
    }

    private sealed class BreakingWay(HttpMessageHandler good, bool breaksDown) : DelegatingHandler(good)
    {
        /// <summary>
        /// Thrown before the request is passed on, so the server does not learn that the gift was
        /// applied.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            breaksDown && request.RequestUri!.AbsolutePath.EndsWith("/post-compensation-apply-complete", StringComparison.Ordinal)
                ? throw new HttpRequestException("The server has gone.")
                : base.SendAsync(request, cancellationToken);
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

        // Without this check, a run that kept no states would skip the loop below and still pass.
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
        // These are totals, so a gift that came twice would show as 60 or 8, and a lost one as a
        // smaller number.
        Assert.Equal((30, 4), (save.misc.fsGiftTicketNum, save.itemStorage.GetNum((Ingredient)3)));
        Assert.Equal(CompensationWork.State.None, save.playerData.GetCompensationState());
    }
}
