/*
 * Hammers on buttons that spend, discard or quit, by pointer and by the Enter key, and checks that
 * a question comes up and nothing is gone. Open starts a game in the wanted scene with a save
 * prepared for it, and PlaceOf turns an object's path into a point on the screen. Tests take a
 * snapshot first, then press at that fixed point whatever has come to lie there, and compare the
 * snapshot again. Other tests cover the pace at which presses count, and what lies behind open
 * windows.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

/// <summary>Whoever goes on clicking or pressing Enter where something costs or can't be had back has lost nothing, and was asked.</summary>
public sealed class HasteTests
{
    private const string POTS = "Places/Pots/", BENCH = "Canvas/Table/Window/Offer/Work", STONES = "Canvas/Table/Stones/";

    /// <summary>Tickets, charges, ingredients, stones and friends, and that the game is still there.</summary>
    private static (int, int, int, int, int, bool) wealth =>
        (save.misc.fsGiftTicketNum, save.misc.battery, save.itemStorage.GetTotalNum(), save.potentialStorage.potentialDatas.Count, save.characterStorage.GetDataCount(), GameLoop.isQuitting);

    private static (Language, bool, bool, bool) settings => (hub.language, save.configData.bgmMute, save.configData.seMute, save.configData.PushNotice);

    /// <summary>
    /// The last path of a row is the place that gets hammered; those before it are tapped once
    /// each, to get there.
    /// </summary>
    [Theory]
    [InlineData("basecamp", "Canvas_Common_UI(Clone)/Supplies/Battery")]
    [InlineData("basecamp", POTS + "Pot0")] // done at once for tickets
    [InlineData("basecamp", POTS + "Pot1", "Canvas_cook(Clone)/Pot/Best", "Canvas_cook(Clone)/Pot/Start")]
    [InlineData("friendlyshop", "Canvas/Table/Panel/Room/Beds")]
    [InlineData("customcharm", "Canvas/Table/Choices/Third", BENCH)]
    [InlineData("custommonster", STONES + "Wear/Recycle", STONES + "List/View/Strip/Page(Clone)/stone_cell(Clone)/Icon", STONES + "Ticked/Recycle")]
    [InlineData("specialtraining", "Canvas/Table/Plan/Begin")]
    [InlineData("option", "Canvas/Table/Panels/Player/Quit")]
    public void NobodyLosesAnythingByHaste(string scene, params string[] way)
    {
        using var game = Open(scene);
        foreach (var step in way[..^1])
        {
            GameHost.Tap(PlaceOf(step));
            GameHost.Step(180);
        }
        // Both are taken after the way there and before the first press. The point stays the same
        // from here on, so later taps also hit a window that has opened over the button.
        var (before, place) = (wealth, PlaceOf(way[^1]));
        Repeat(() => GameHost.Tap(place));
        // Windows left open by the pointer are closed one at a time, so that the keys start from
        // the same scene.
        for (GameHost.Step(60); GeneralDialog.windowInCount > 0; GameHost.Step(60))
            GameHost.Press(Key.Escape);
        GameHost.Press(Key.Down); // takes up the keys
        Kelvo.Input.InputManager.instance.screenPosition = PlaceOf(way[^1]);
        Repeat(static () => GameHost.Press(Key.Enter));
        Assert.Empty(game.errors);

        // Presses 16 times at each of three paces, since a window may let through a slow press
        // that it would refuse to a quick one. The open windows are summed up over all presses:
        // one seen after any of them is enough, even if a later press has closed it. The snapshot
        // is compared after each pace.
        void Repeat(Action press)
        {
            foreach (var frames in (int[])[8, 26, 45])
            {
                var questions = 0;
                for (var i = 0; i < 16; i++)
                {
                    press();
                    GameHost.Step(frames);
                    questions += GeneralDialog.windowInCount;
                }
                Assert.True(questions > 0, "Nothing was asked");
                Assert.Equal(before, wealth);
            }
        }
    }

    [Fact] // on a slow machine, as a window is seen for the first time
    public void NobodyHasReadAQuestionWhileThePictureStoodStill()
    {
        using var game = Open("specialtraining");
        var (before, place) = (wealth, PlaceOf("Canvas/Table/Plan/Begin"));
        for (var click = 0; click < 2; click++, GameHost.Step(8))
            GameHost.Tap(place);
        // These two clicks are fed without a step between them, so the single long frame of 0.4
        // seconds below gets them together. They were made before anyone could see the window, so
        // it has to stay open, unanswered.
        for (var click = 0; click < 2; click++)
        {
            EngineInput.feed.PressPointer();
            EngineInput.feed.ReleasePointer();
        }
        GameLoop.Step(0.4f);
        GameHost.Step(180);
        Assert.Equal((1, before), (GeneralDialog.windowInCount, wealth));
    }

    [Fact]
    public void WhoeverGoesOnClickingPaysForOneStoneOnly()
    {
        using var game = Open("customstone");
        game.Tap("Canvas/Table/Choices/First");
        GameHost.Step(90);
        var (before, place) = (save.itemStorage.GetTotalNum(), PlaceOf(BENCH));
        // Twenty taps, 20 steps apart, cost as much as one.
        for (var i = 0; i < 20; i++, GameHost.Step(20))
            GameHost.Tap(place);
        Assert.Equal(before - hub.miscData.stoneCustom.changeCost, save.itemStorage.GetTotalNum());
        GameHost.Step(90);
        // After a pause of 90 steps a tap is meant again and is paid for: with a cost of 3, the
        // total would have fallen by 3 before and by 6 now.
        GameHost.Tap(place);
        Assert.Equal(before - 2 * hub.miscData.stoneCustom.changeCost, save.itemStorage.GetTotalNum());
    }

    [Fact]
    public void NothingChangesBehindTheWindowsOfTheOptions()
    {
        using var game = Open("option");
        var before = settings;
        // The grid has 14 columns, x from 396 to 851, and 6 rows, y from 110 to 305. A window
        // opened by one of the 84 taps is closed before the next, so each tap meets the options
        // themselves.
        for (var x = 396; x < 886; x += 35) // as far as buttons of windows reach
            for (var y = 110; y < 344; y += 39, GameHost.Step(40))
            {
                GameHost.Tap(new(x, y));
                GameHost.Step(40);
                if (GeneralDialog.windowInCount > 0)
                    GameHost.Press(Key.Escape);
            }
        // The scene is compared too, as a tap that left the options would keep the settings the
        // same and prove nothing.
        Assert.Equal((ScenePath.OPTION_OPTION, before), (scenes.currentScene, settings));
        for (var i = 0; i < 12; i++, GameHost.Step(40))
            GameHost.Press(Key.Enter); // as whoever has come with that key
        Assert.Equal(before, settings);
    }

    [Fact]
    public void TheKeyThatHasClearedTheTrainingPlacesNobody()
    {
        using var game = Open("specialtraining");
        GameHost.Press(Key.Down);
        Kelvo.Input.InputManager.instance.hand.PointAt(GameHost.Find("Canvas/Table/Plan/Clear")!);
        PressEnter(times: 8); // it comes to lie on the first friend
        // Open has put a friend in this place, so -1 shows both that the first press has cleared
        // it and that the seven after it have chosen nobody.
        Assert.Equal(-1, hub.specialTrainingGameData.m_trainingStorageID);
        GameHost.Step(60);
        PressEnter(times: 2); // who pauses first means it
        GameHost.Step(60);
        Assert.NotEqual(-1, hub.specialTrainingGameData.m_trainingStorageID);

        static void PressEnter(int times)
        {
            for (var i = 0; i < times; i++, GameHost.Step(14))
                GameHost.Press(Key.Enter);
        }
    }

    /// <summary>A scene in which everything can be paid for, and no guide or present waits.</summary>
    private static GameHost Open(string scene)
    {
        var game = new GameHost(scene: scene);
        // Everything below writes into the save, so it has to be loaded first, with at least five
        // characters in it.
        game.Wait(static () => hub is { savedata.flagWork: not null } && save.characterStorage.GetDataCount() > 4, "The save");
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33);
        save.flagWork.SetFlagRange(Flag.DLC_SkillStone_1, Flag.DLC_SkillStone_6);
        save.flagWork.SetFlagRange(Flag.FsGiftTicketBonus_00, Flag.FsGiftTicketBonus_04);
        // Adds the goods with the ids 404 to 409.
        save.goods.hasDatas.AddRange(Enumerable.Range(404, 6).Select(static id => new SavedGoods.ManageData { id = id }));
        (save.misc.fsGiftTicketNum, save.misc.battery) = (500, 1);
        save.cook.OpenPot(1);
        save.visitCharacter.GetCookingPot(0).SetVisitData(1, 0, 0, 3);
        // Pot 0 has to be cooking for the test that finishes it with tickets, while pot 1, opened
        // above, is there to be started.
        save.visitCharacter.GetCookingPot(0).ChangeState(SaveCookingPot.CookingPotState.Cooking);
        hub.friendlyShopGameData.SetDefaultTabID(FriendlyShopManager.TabID.Case);
        // Takes the first two characters outside the selected formation, one to train and one to
        // support; with fewer than two the indexing below throws.
        var free = save.characterStorage.characterDataDictionary.Keys.Where(static key => save.battleData.selectFormationData.GetMemberIndex(key) < 0).ToArray();
        (hub.specialTrainingGameData.m_trainingStorageID, hub.specialTrainingGameData.m_supportStorageIDs[0]) = (free[0], free[1]);
        game.WaitForScene(ScenePath.Find(scene)!);
        GameHost.Step(150);
        return game;
    }

    /// <summary>
    /// Elements of a canvas give the middle of their rectangle. Other things need a collider for
    /// which a pressable place can be found, or reading the value throws.
    /// </summary>
    private static Vector2 PlaceOf(string path)
    {
        var thing = GameHost.Find(path) ?? throw new ArgumentException($"There is no '{path}'.");
        return thing.transform is RectTransform element ? element.screenRect.center : Kelvo.Input.Pressables.FindPlace(thing.Get<Collider>())!.Value;
    }
}
