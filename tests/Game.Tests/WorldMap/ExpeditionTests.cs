/*
 * Plays the world map with simulated taps, keys, scrolling and touches, and checks what sets out
 * for a battle, what only selects, and what the map tells after one. A test starts a host, whose
 * callback changes the save before the map opens, then acts and either waits for a state or steps
 * a fixed number of frames. A battle has begun once battle.stageSettingData is not null, so a null
 * there after some frames shows that nothing set out. Game state is reached through statics such
 * as hub and save, which lets the callbacks and wait conditions be static lambdas.
 */
namespace Kelvo.Tests.WorldMap;

using Kelvo.Tests.BaseCamp;
using Xunit;
using static Kelvo.Tests.WorldMap.MapHost;

public sealed class ExpeditionTests
{
    /// <summary>
    /// Ends in a slash so that a stage's name can follow directly. IsSelected builds its longer
    /// path from it too.
    /// </summary>
    private const string STAGES = "StagePanel/Middle/Stages/Cells/";

    /// <summary>
    /// Looked up through hub at each use. A static field would be filled once and could keep the
    /// battle data of an earlier test's hub.
    /// </summary>
    private static BattleInput battle => hub.battleData;

    [Fact]
    public void PlayerChoosesAPlaceAndAStageAndSetsOut()
    {
        // With a progress of 3 the place opens with Stage3 selected, which leaves Stage1 and
        // Stage2 to be chosen by hand.
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => GameHost.Find("StagePanel/Veil")?.Get<CanvasGroup>().alpha == 1, "The veil over the map");
        map.game.Tap(STAGES + "Stage1"); // two steps to the left
        map.game.Wait(static () => IsSelected("Stage1"), "The first stage");
        // The first tap on a stage that is not selected only brings it to the middle. The same tap
        // repeated below is what sets out.
        Assert.Null(battle.stageSettingData);

        map.game.Tap(STAGES + "Stage1");
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
        // challengeStage counts from zero while the names count from one: Stage1 is 0 here, and
        // Stage3 is 2 in the test of the keys.
        Assert.Equal((DungeonID.grass1, 0, 5, Work.Dungeon00_00), (battle.challengeDungeon, battle.challengeStage, battle.stageNum, battle.stageProgressWork));
        Assert.True(battle.isTips);
        Assert.Empty(map.game.errors);
    }

    [Fact] // It would slide on to the one that was tapped first, and the second tap would do nothing.
    public void StageThatSlidesPastStaysIfItIsTapped()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(30);
        map.game.Tap(STAGES + "Stage1");
        // Stage2 lies between Stage3 and Stage1, so the row carries it past the middle while it is
        // still sliding towards Stage1.
        map.game.Tap(STAGES + "Stage2"); // on its way through the middle
        // A wait for Stage2 could end the moment it passes by. Stepping a fixed 60 frames checks
        // where the row comes to rest.
        GameHost.Step(60);
        Assert.True(IsSelected("Stage2"));
        Assert.Null(battle.stageSettingData);
    }

    [Fact]
    public void OnlyOneStageIsChosenHoweverSoonThePlayerTaps()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        // Nothing waits for Stage3 to be selected first, so this tap comes while the panel's own
        // first choice may still be under way.
        map.game.Tap(STAGES + "Stage2"); // as soon as it answers
        GameHost.Step(60);
        // Each stage shows its selection by an alpha of its own, so two could be lit at once.
        // Checking Stage2 alone would miss that.
        Assert.Equal((true, false), (IsSelected("Stage2"), IsSelected("Stage3")));
    }

    [Fact]
    public void KeysChooseSetOutAndGoBack()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        Type(Key.Escape);
        // Passes only when the field is back in its free state, which shows that Escape closed the
        // panel and did not merely unselect a stage.
        map.WaitForPlayer();

        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages again");
        Type(Key.Enter);
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
        // Stage3, selected when the panel opened, counted from zero.
        Assert.Equal(2, battle.challengeStage);
    }

    [Fact] // Its neighbour slides to where it was, and the next press would choose that one.
    public void TheHandGoesAlongWithTheStageThatItChooses()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(30);
        // Puts the hand of the keys over Stage2 without a mouse movement. The position is read
        // after the 30 frames above, since the row may still be moving before that.
        InputManager.instance.screenPosition = ((RectTransform)GameHost.Find(STAGES + "Stage2")!.transform).screenRect.center;
        Type(Key.Enter);
        map.game.Wait(static () => IsSelected("Stage2"), "The stage before");
        GameHost.Step(30);
        Type(Key.Enter);
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
        // Index 1 is Stage2. Had the hand stayed behind, the second Enter would have met a
        // neighbour, and the battle would not have begun with this stage.
        Assert.Equal(1, battle.challengeStage);
    }

    [Fact] // The chosen stage opens where the place was.
    public void ASecondClickOnAPlaceDoesNotSetOut()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(60);
        var stage = ((RectTransform)GameHost.Find(STAGES + "Stage3")!.transform).screenRect;
        // The precondition of the test: the pointer, not moved since the tap on the pin, must lie
        // on the opened stage. Otherwise the next tap would miss it and prove nothing.
        Assert.True(stage.Contains(EngineInput.pointerPosition));
        GameHost.Tap(EngineInput.pointerPosition);
        GameHost.Step(60);
        // A running scene change or a second hold on the controls would mean that the tap set out.
        // A single hold is allowed.
        Assert.False(scenes.isSceneChangeRunning || Controls.holds.Count > 1, Controls.Describe());

        // The same stage does set out when its Start is tapped, so the earlier tap was ignored
        // because of where it fell and not because the stage could not be played.
        GameHost.Tap(((RectTransform)GameHost.Find(STAGES + "Stage3/Face/Start")!.transform).screenRect.center);
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
    }

    [Fact]
    public void HoweverOftenAPlaceIsClickedTheWordsThatSetOutNeverComeThere()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        var pin = (RectTransform)GameHost.Find("Pins/Clover Coast")!.transform;
        EngineInput.feed.Scroll(new(0, 4));
        var place = new Vector2(640, 200); // where they usually come
        // Moves the camera until the pin is within 10 pixels of the wanted point. Starting with
        // way = place, about 670 long, makes the body run at least once, and the step after each
        // pass lets the camera follow before the pin is measured again.
        for (var way = place; way.Length() > 10; GameHost.Step())
        {
            way = pin.screenRect.center - place;
            // Screen distance becomes a shift on the ground, X to X and Y to Z: 100 pixels move
            // the target by 2 units. The factor need not be exact, because each pass measures what
            // is left.
            GameHost.Find("CameraTarget")!.transform.position += new Vector3(way.X, 0, way.Y) / 50;
        }
        // The first click opens the place and the other seven fall on whatever the panel has put
        // there. The 40 frames between them keep them from counting as double clicks.
        for (var click = 0; click < 8; click++, GameHost.Step(40))
            GameHost.Tap(place);
        Assert.Null(battle.stageSettingData);
        // Shows that the stage was ready to be played all along, so the null above is not due to a
        // panel that failed to open.
        GameHost.Tap(((RectTransform)GameHost.Find(STAGES + "Stage3/Face/Start")!.transform).screenRect.center);
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
    }

    [Fact]
    public void WhoeverAwaitsTheStageWhereItComesSetsOutWithAClick()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        GameHost.Step(10);
        // The pointer leaves the pin before the stage has come, which is the difference from a
        // second click on the place: here the player has moved on purpose to where the stage will
        // be.
        EngineInput.feed.MovePointer(new(660, 250));
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(60);
        GameHost.Tap(EngineInput.pointerPosition);
        // The tighter limit belongs to the single click above, which has to set out without a
        // second one.
        map.game.Wait(static () => battle.stageSettingData != null, "The battle", 3);
    }

    [Theory]
    [InlineData(22, "Stage1")]
    [InlineData(15, "Stage2")] // a double click means one
    public void ClicksAtOnePlaceGoFromStageToStage(int frames, string expected)
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(30);
        // Measured once and kept. After the first click Stage2 slides to the middle and Stage1
        // takes its place here, so the second click can reach Stage1 without the pointer moving.
        var place = ((RectTransform)GameHost.Find(STAGES + "Stage2")!.transform).screenRect.center;
        // Leaves 4 frames of the interval to the tap itself, so that frames runs from click to
        // click: 22 steps 18 more and 15 steps 11 more. Only the longer interval makes the second
        // click count on its own.
        for (var click = 0; click < 2; click++, GameHost.Step(frames - 4))
            GameHost.Tap(place);
        GameHost.Step(60);
        Assert.True(IsSelected(expected));
    }

    [Fact]
    public void TheBonusOfAPlaceLeavesWithItsPanel()
    {
        const string BONUS = "Canvas_Common_UI(Clone)/Team/Bonus";
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_00, 3));
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        // Set directly, so the test does not depend on which types the place favours.
        hud.SetupTypeBonus(HudTeam.Load()[0].type1, 1.3f, 1.3f); // as if the place favoured the team
        // Without this check the null at the end would also pass if the bonus had never been
        // shown.
        Assert.NotNull(GameHost.Find(BONUS));
        Type(Key.Escape);
        map.WaitForPlayer();
        Assert.Null(GameHost.Find(BONUS));
    }

    [Fact] // two places are open: one Enter too many would lead to the boss of the other
    public void HandOfTheKeysBeginsWhereTheTeamStands()
    {
        using var map = new MapHost(static save =>
        {
            save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.ALL_CLEAR_VALUE);
            // The progress values lie in the order of DungeonID, so a place's entry is found by
            // adding its number to Dungeon00_00. The battle's stageProgressWork below is reckoned
            // in the same way.
            foreach (var place in new[] { DungeonID.forest1, DungeonID.water1 })
                save.flagWork.SetWork(Work.Dungeon00_00 + (int)place, 4);
            // Writes water1 into the save as the place of the last battle. That is where the team
            // stands when the map opens, although forest1 is just as open.
            battle.Initialize(new() { challengeDungeon = DungeonID.water1, stageProgressWork = Work.Dungeon00_00 + (int)DungeonID.water1 });
            battle.Load(hub.miscData);
            save.battleData.UpdateChallengeDungeon(battle, 4);
        });
        map.WaitForPlayer();
        Type(Key.Right);
        // A single press of Right has to bring the hand out on the team's own place. If it began
        // elsewhere, an Enter would open the wrong one.
        Assert.True(((RectTransform)GameHost.Find("Pins/Ladle Lagoon")!.transform).screenRect.Contains(InputManager.instance.screenPosition));
    }

    [Fact] // on and on, since the results of the last battle
    public void WhoeverGoesOnPressingEnterSetsOutOnlyAfterAPause()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        // Type takes 6 frames and 14 follow, so an Enter comes every 20 frames, 400 in all. That
        // is enough to open the place but may not go on into a battle.
        for (var i = 0; i < 20; i++)
        {
            Type(Key.Enter);
            GameHost.Step(14);
        }
        Assert.True(IsSelected("Stage1"));
        Assert.Null(battle.stageSettingData);

        // Makes 50 frames since the last press went down instead of 20. After such a pause a
        // single Enter counts as a decision.
        GameHost.Step(30);
        Type(Key.Enter);
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
    }

    /// <summary>The key that taps where the hand points also decides.</summary>
    [Theory, InlineData("StagePanel/Middle/About/Close"), InlineData("Canvas_Common_UI(Clone)/Supplies/Battery")]
    public void EnterOnAnotherButtonDoesNotSetOut(string path)
    {
        using var map = new MapHost(static save =>
        {
            save.flagWork.SetWork(Work.Dungeon00_00, 3);
            // One charge is left, so an empty battery cannot be what stops the team from setting
            // out, and the check at the end would show a change in either direction.
            save.misc.battery = 1;
        });
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage3"), "The stages");
        GameHost.Step(60);
        Type(Key.Left); // takes the pad up
        InputManager.instance.screenPosition = ((RectTransform)GameHost.Find(path)!.transform).screenRect.center;
        GameHost.Step(2);
        Type(Key.Enter);
        // Long enough for a battle to begin if the key had also been taken as a decision about the
        // selected stage.
        GameHost.Step(120);
        Assert.Equal((null, 1), (battle.stageSettingData, save.misc.battery));
    }

    [Fact]
    public void EmptyBatteryIsChargedForTicketsBeforeTheTeamSetsOut()
    {
        using var map = new MapHost(static save =>
        {
            save.misc.battery = 0;
            // The price of one charge and 2 more, so exactly 2 tickets must be left after paying.
            save.misc.UpdateFsGiftTicket(hub.miscData.battery.giftTicketNum + 2);
        });
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Tap(STAGES + "Stage1");
        map.game.Tap("Canvas_window_FS_buy(Clone)/Window/Buttons/Left");
        map.game.Wait(static () => GeneralDialog.windowInCount == 0, "The stages again");
        Assert.Equal((5, 2), (save.misc.battery, save.misc.fsGiftTicketNum));
        // Paying only fills the battery. The player has to tap the stage again, as happens below,
        // and is not sent off by the answer to the question.
        Assert.Null(battle.stageSettingData);

        map.game.Tap(STAGES + "Stage1");
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
    }

    [Fact] // the mouse still lies there
    public void WhoeverClosesTheQuestionWithAKeyCanSetOutAgain()
    {
        using var map = new MapHost(static save => save.misc.battery = 0);
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Tap(STAGES + "Stage1/Face/Start");
        // The click at the end of the first round must bring the question up again, and the wait
        // at the start of the second round proves it. The pointer is not moved in between, so it
        // has to work without leaving the button first.
        for (var time = 0; time < 2; time++)
        {
            map.game.Wait(static () => GeneralDialog.windowInCount == 1, "The question");
            GameHost.Step(60);
            GameHost.Press(Key.Escape);
            map.game.Wait(static () => GeneralDialog.windowInCount == 0, "The stages again");
            GameHost.Step(60);
            GameHost.Tap(EngineInput.pointerPosition);
        }
    }

    [Fact]
    public void FullStorageOfStonesHasToBeSeenToFirst()
    {
        // A capacity of zero makes the storage count as full without any stones having to be
        // added.
        using var map = new MapHost(static save => save.potentialStorage.dataCapacity = 0);
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Tap(STAGES + "Stage1");
        map.game.Tap("Canvas_window_extend_2button(Clone)/Window/Buttons/Right");
        map.game.Wait(static () => scenes.isSceneChangeRunning, "The way to the shop");
        // The right button leads to the shop, which has been told to open on this tab. The left
        // one, used in the next test, leads to recycling.
        Assert.Equal(FriendlyShopManager.TabID.Case, hub.friendlyShopGameData.GetDefaultTabID());
        Assert.Null(battle.stageSettingData);
    }

    [Fact]
    public void WhoeverIsToldToRecycleCanTickStonesAtOnceAndIsBackWithOneTap()
    {
        using var map = new MapHost(static save => save.potentialStorage.dataCapacity = 0);
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Tap(STAGES + "Stage1");
        map.game.Tap("Canvas_window_extend_2button(Clone)/Window/Buttons/Left");
        map.game.WaitForScene(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
        // Looked for without any tap in the new scene, so the stones must be ready for ticking on
        // arrival.
        Assert.NotNull(GameHost.Find("Canvas/Table/Stones/Ticked/Recycle"));
        map.game.Tap("Canvas/Exit");
        map.game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
    }

    [Fact]
    public void PlacesAreTappedOnTheIsleItself()
    {
        // Closes the second place explicitly, so that the first tap below has a closed place to
        // fall on.
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.Dungeon00_01, GameProgressDefine.UNOPEND_VALUE));
        map.WaitForPlayer();
        GameHost.Tap(GroundOf("Lantern Wood")); // still closed
        GameHost.Step(60);
        Assert.Equal(WorldMapFieldManager.FieldStateType.Free, WorldMapFieldManager.instance.fieldStateType);
        GameHost.Tap(GroundOf("Clover Coast"));
        map.game.Wait(static () => IsSelected("Stage1"), "The stages");
    }

    /// <summary>
    /// Finds where a place's ground appears on the screen, as distinct from its pin. The result
    /// holds only for the camera's present position, so it has to be asked for right before the
    /// tap.
    /// </summary>
    private static Vector2 GroundOf(string place)
    {
        var point = WorldMapFieldManager.instance.WorldmapCamera.WorldToScreen(GameHost.Find("Places/" + place)!.transform.position);
        return new(point.X, point.Y);
    }

    [Fact]
    public void MapThatIsPulledByAPinFollowsAndStaysOpen()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        var pin = (RectTransform)GameHost.Find("Pins/Clover Coast")!.transform;
        EngineInput.feed.MovePointer(pin.screenRect.center);
        EngineInput.feed.Scroll(new(0, 8)); // closer, for else it is all in view
        GameHost.Step(30);
        // Read after zooming and 30 frames of rest, because zooming itself moves the pin and would
        // spoil the comparison.
        var before = pin.screenRect.center;
        GameHost.Drag(before, before + new Vector2(90, 0));
        Assert.True(pin.screenRect.center.X > before.X + 40, $"It was dragged from {before} to {pin.screenRect.center}.");
        // The drag starts on the pin and carries it along, so the release may fall on it again.
        // That must not count as a tap that opens the place.
        Assert.Equal(WorldMapFieldManager.FieldStateType.Free, WorldMapFieldManager.instance.fieldStateType);
    }

    [Fact]
    public void MapFollowsTheFinger()
    {
        using var map = new MapHost();
        map.WaitForPlayer();
        var target = GameHost.Find("CameraTarget")!.transform;
        // Starts at the origin, so that the checks below can read the target's position as the
        // distance travelled.
        target.position = default;
        EngineInput.feed.TouchBegan(1, new(800, 640));
        // Ten moves from 800 to 710, one frame each, with the release at 700. The finger goes
        // left, so a map that follows it lets the camera's target go right, towards positive X.
        for (var x = 800; x > 700; x -= 10)
        {
            EngineInput.feed.TouchMoved(1, new(x, 640));
            GameHost.Step();
        }
        EngineInput.feed.TouchEnded(1, new(700, 640));
        Assert.True(target.position.X > 0.5f, $"The camera looks at {target.position}.");
        // A level stroke must not move the camera forwards or back.
        Assert.Equal(0, target.position.Z, 0.01f);

        var width = WidthOf("Clover Coast", "Midnight Reef");
        EngineInput.feed.Scroll(new(0, 3));
        GameHost.Step(2);
        // The pins have to move apart by more than a fifth: a gap of 300 must grow beyond 360.
        Assert.True(WidthOf("Clover Coast", "Midnight Reef") > width * 1.2f);

        static float WidthOf(string from, string to) => GameHost.Find("Pins/" + to)!.transform.position.X - GameHost.Find("Pins/" + from)!.transform.position.X;
    }

    [Fact] // From the first guide to the first battle nothing else answers, and the team cannot lose.
    public void LessonLeadsIntoTheFirstBattle()
    {
        using var map = new MapHost(static save => save.flagWork.SetWork(Work.TutorialSeq, (int)TutorialSeq.Seq_1400_Howto_Worldmap));
        // Waits for the guide instead of the player, because the map is not free while the guide
        // is open.
        map.game.Wait(static () => GeneralDialog.windowInCount == 1, "The guide");
        GameHost.Step(60);
        Type(Key.Right);
        GameHost.Step(60);
        Type(Key.Escape);
        map.WaitForPlayer();
        map.game.Tap("Pins/Clover Coast");
        map.game.Wait(static () => IsSelected("Stage1"), "The stages");
        // Escape must do nothing at this point of the lesson. If it closed the panel, Stage1 could
        // not be tapped below.
        Type(Key.Escape);
        GameHost.Step(60);
        map.game.Tap(STAGES + "Stage1");
        map.game.Wait(static () => battle.stageSettingData != null, "The battle");
        Assert.True(battle.IsEnableOption(BattleInput.Option.NotDead));
        Assert.Equal((int)TutorialSeq.Seq_1700_Event_Battle, save.flagWork.GetWork(Work.TutorialSeq));
    }

    [Fact]
    public void FirstClearBringsATreasureAndOpensPlaces()
    {
        using var map = new MapHost(static save =>
        {
            ClearFirstPlace(save);
            // Index 4 of 5 stages is the last one, so the map opens as it would after a victory
            // over the first place's boss.
            battle.Initialize(new() { stageProgressWork = Work.Dungeon00_00, challengeStage = 4, stageNum = 5 });
        });
        // Treasure, stories and the question about a copy of the game: a tap beside each goes on.
        for (var frame = 0; !GameQuitManager.instance.isActive; frame++)
        {
            Assert.True(frame < 200, map.game.Describe());
            GameHost.Tap(new(30, 360));
            GameHost.Step(30);
        }
        // The first place has moved on from its first clear to 100, and the second has become open
        // with 1.
        Assert.Equal((100, 1), (save.flagWork.GetWork(Work.Dungeon00_00), save.flagWork.GetWork(Work.Dungeon00_01)));
        Assert.True(save.goods.HasGoods(312));
        Assert.Empty(map.game.errors);

        // The next visit has nothing to tell, so the HUD doesn't wait for it.
        Assert.Equal(100, save.battleData.challengeDungeon.beforeDungeonProgress);
        // Opens the map again with the same save. A story or treasure told twice would wait for a
        // tap and exceed the 5 seconds.
        map.Open();
        map.game.Wait(static () => GameQuitManager.instance.isActive, "The free map", seconds: 5);
    }

    [Fact]
    public void APressFillsTheBonusGauge()
    {
        // The postfix increment gives the battle the old count and leaves the save one ahead, for
        // instance 0 against 1. The map therefore has a gain to show in the gauge.
        using var map = new MapHost(static save => battle.challengeStageCount = save.battleData.aroundCount++);
        GameHost.Step(45); // it has begun to grow
        Assert.False(GameQuitManager.instance.isActive);
        GameHost.Tap(GroundOf("Clover Coast"));
        // A tenth of a second is too short for the rest of the animation, so only the press can
        // have ended it.
        map.game.Wait(static () => GameQuitManager.instance.isActive, "The free map", seconds: 0.1f);
        Assert.Equal(WorldMapFieldManager.FieldStateType.Free, WorldMapFieldManager.instance.fieldStateType); // and opens nothing
    }

    [Theory, InlineData(false), InlineData(true)]
    public void EachPressLeadsTheTourOn(bool isKey)
    {
        using var map = new MapHost(static save =>
        {
            ClearFirstPlace(save);
            // With the treasure already owned, the map goes straight to the tour of changed
            // places.
            save.goods.AddGoods(312, hub); // its treasure
        });
        // A press counts only while this background is catching input. One made earlier would be
        // lost and leave three too few.
        map.game.Wait(static () => TapBackgroundTransparent.instance is { isCatching: true }, "The tour");
        for (var place = 0; place < 3; place++)
        {
            GameHost.Step(30);
            if (isKey)
                Type(Key.Enter);
            else
                GameHost.Tap(new(640, 360));
        }
        // Three presses have to be enough. With a limit of one second, a further stop that waits
        // for a press would fail here.
        map.game.Wait(static () => GameQuitManager.instance.isActive, "The free map", seconds: 1);
        // Hurrying through the tour must leave the same progress as watching it.
        Assert.Equal((100, 1), (save.flagWork.GetWork(Work.Dungeon00_00), save.flagWork.GetWork(Work.Dungeon00_01)));
    }

    private const string STORY = "Canvas_window_text(Clone)";

    [Fact] // Who closed the game in the middle of it comes by way of the camp, and the HUD travels along.
    public void StoryToldOnTheWayFromTheCampSendsTheHudAway()
    {
        using var camp = new CampHost(ClearFirstPlace);
        camp.Tap("Canvas_Common_UI(Clone)/Right/Travel");
        // The condition also acts: it is asked again and again while waiting, and taps at every
        // thirtieth frame to get past what precedes the story.
        camp.Wait(static () =>
        {
            if (Engine.Time.frame % 30 == 0)
                GameHost.Tap(new(30, 360)); // reads what comes before
            return GameHost.Find(STORY) != null;
        }, "The story");
        Assert.Equal(0, GameHost.Find("Canvas_Common_UI(Clone)/Right")!.Get<CanvasGroup>().alpha);
    }

    [Theory] // The window can be closed at any moment.
    [InlineData(0)]
    [InlineData(-1)] // the device's clock is put right meanwhile, which the game notes at once
    public void StoryThatWasNotHeardToItsEndIsToldAgain(int hours)
    {
        // Kept outside the first host so that they outlive it. The second host reads from them
        // what the first run saved.
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using (var map = new MapHost(ClearFirstPlace, files, keys))
        {
            TapUntil(map, STORY);
            // Zero hours leaves the clock alone and serves as the plain case. With -1 the time
            // goes back while the story is open.
            Engine.Time.clock = Engine.Time.clock.AddHours(hours);
            GameHost.Step(60);
        }
        // No callback here: clearing the place again would hide whether the first run left the
        // save in a state from which the story is retold.
        using var again = new MapHost(files: files, keys: keys);
        TapUntil(again, STORY);
        Assert.True(save.goods.HasGoods(312));
    }

    [Fact]
    public void TreasureLiesWhereTheBossWasBeatenAlsoAfterARestart()
    {
        using var map = new MapHost(static save =>
        {
            ClearFirstPlace(save);
            // Must come after ClearFirstPlace, which sets this same value to a first clear. The
            // fresh clear now belongs to the third place alone.
            save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.ALL_CLEAR_VALUE);
            save.flagWork.SetWork(Work.Dungeon00_01, 3);
            save.flagWork.SetWork(Work.Dungeon00_02, GameProgressDefine.FIRST_CLEAR_VALUE);
        });
        map.game.Wait(static () => WorldMapDungeonPointManager.instance is { DungeonPointList.Count: > 0 }, "The places");
        // The place with the fresh clear is expected at the end of the list, although the save
        // still holds the battle record that ClearFirstPlace made.
        Assert.Equal(DungeonID.water1, WorldMapDungeonPointManager.instance.DungeonPointList[^1].StageObject.DungeonID);
    }

    /// <summary>The group before it was cleared in a version of the game that did not have the place.</summary>
    [Fact]
    public void PlaceThatCameWithANewVersionOpens()
    {
        using var map = new MapHost(static save =>
        {
            save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.ALL_CLEAR_VALUE);
            save.flagWork.SetWork(Work.Dungeon00_01, 3);
            // Closed although the place before it has progress, a state that play within one
            // version would not leave. Opening the map has to put it right.
            save.flagWork.SetWork(Work.Dungeon00_02, GameProgressDefine.UNOPEND_VALUE);
        });
        map.game.Wait(static () => WorldMapDungeonPointManager.instance is { DungeonPointList.Count: > 0 }, "The places");
        Assert.Equal(DungeonID.water1, WorldMapDungeonPointManager.instance.DungeonPointList[0].StageObject.DungeonID);
    }

    /// <summary>Beside whatever is there.</summary>
    private static void TapUntil(MapHost map, string wanted)
    {
        // Does not tap at all if the object is already there. Otherwise each pass taps at the left
        // edge and steps 30 frames, for 200 passes at most.
        for (var frame = 0; GameHost.Find(wanted) == null; frame++)
        {
            Assert.True(frame < 200, map.game.Describe());
            GameHost.Tap(new(30, 360));
            GameHost.Step(30);
        }
    }

    [Fact]
    public void TreasureRemindsOfTheBackup()
    {
        const string ANSWER = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left";
        using var map = new MapHost(ClearFirstPlace);
        TapUntil(map, ANSWER);
        map.game.Tap(ANSWER);
        map.game.WaitForScene(ScenePath.OPTION_SP_DATABACKUP);
        GameHost.Step(60);
        Type(Key.Escape); // goes back, and does not ask whether to quit
        map.game.WaitForScene(ScenePath.OPTION_OPTION);
        // The options were entered from the map by way of the backup, so leaving them has to lead
        // back to the map.
        map.game.Tap("Canvas/Exit");
        map.game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
        Assert.Empty(map.game.errors);
    }

    [Fact]
    public void TourGoesOnIfAPinCannotShowWhatHasHappened()
    {
        using var map = new MapHost(static save =>
        {
            ClearFirstPlace(save);
            save.goods.AddGoods(312, hub); // its treasure
        });
        // The pins must exist before their animators can be changed, and the change must come
        // before the tour reaches them.
        map.game.Wait(static () => WorldMapDungeonPointManager.instance is { DungeonPointList.Count: > 0 }, "The places");
        // A dictionary that throws whenever In is looked up, because its comparer throws while
        // hashing that key. Out hashes to 0, so the dictionary itself can still be built and Out
        // still works.
        var states = new Dictionary<UIAnimator.AnimationType, int>(EqualityComparer<UIAnimator.AnimationType>.Create(
            static (one, other) => one == other, static type => type == UIAnimator.AnimationType.In ? throw new InvalidDataException("on purpose") : 0)) { [UIAnimator.AnimationType.Out] = 1 };
        foreach (var point in WorldMapDungeonPointManager.instance.DungeonPointList)
            foreach (var effect in point.pin.sceneObject.FindAll<UIAnimator>(includeInactive: true).Where(static one => !one.IsActiveButton))
                effect.Initialize(states);
        // Waits for at least two errors. One would only show that a pin failed, while the second
        // shows that the tour went on to another after it.
        map.game.Wait(() => map.game.errors.Count > 1, "The places that have changed");
        map.WaitForPlayer();
    }

    /// <summary>
    /// The save as it stands right after the first place's boss is beaten, before the map has told
    /// of it: the first place newly cleared, the second newly opened, and the battle record still
    /// holding the earlier progress of 5. Tests that need another state overwrite values
    /// afterwards.
    /// </summary>
    private static void ClearFirstPlace(SaveData save)
    {
        save.flagWork.SetWork(Work.Dungeon00_00, GameProgressDefine.FIRST_CLEAR_VALUE);
        save.flagWork.SetWork(Work.Dungeon00_01, GameProgressDefine.FIRST_OPENED_VALUE);
        save.battleData.challengeDungeon.stageNum = 4;
        save.battleData.challengeDungeon.beforeDungeonProgress = 5;
    }

    /// <summary>
    /// False while the stage does not exist yet or its Start is still fading, so it can be used as
    /// a wait condition from the moment of the tap.
    /// </summary>
    private static bool IsSelected(string stage) => GameHost.Find($"{STAGES}{stage}/Face/Start") is { } start && start.Get<CanvasGroup>().alpha == 1;

    /// <summary>
    /// Holds the key for 3 frames and steps 3 more after its release, so that both changes are seen
    /// in frames of their own. A call takes 6 frames, which the tests that time their presses rely
    /// on.
    /// </summary>
    private static void Type(Key key)
    {
        EngineInput.feed.KeyDown(key);
        GameHost.Step(3);
        EngineInput.feed.KeyUp(key);
        GameHost.Step(3);
    }
}
