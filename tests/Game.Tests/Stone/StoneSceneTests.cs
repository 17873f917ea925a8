/*
 * Plays the screen on which a creature is given stones, by pointer and by keys, and compares the
 * save with what the board shows. A test usually calls Begin, draws stones into the storage with
 * Find, then calls Open, which writes the worn stones into the creature's record before the scene
 * loads and reads it. Place and Stone turn a place or a storage key into the point on the screen
 * where input has to land, and Worn reads the result back from the saved record. Input only takes
 * effect as frames pass, so the GameHost.Step counts belong to each test: long ones let flights
 * and windows end, short ones strike in the middle of them.
 */
namespace Kelvo.Tests.Stone;

using Kelvo.Tests.Roster;
using Xunit;
using static Kelvo.Tests.Roster.RosterFixture;

/// <summary>Stones go where the player brings them, and the save says the same as the screen.</summary>
public sealed class StoneSceneTests(RosterFixture fixture) : IClassFixture<RosterFixture>
{
    /// <summary>
    /// xUnit makes a new instance of this class for each test case but shares the fixture among
    /// them, so Enter runs again before each case.
    /// </summary>
    private readonly RosterFixture m_fixture = fixture.Enter();

    /// <summary>
    /// Looked up at each use and not kept, because a test may load the scene more than once and
    /// needs the manager of that moment.
    /// </summary>
    private static CustomMonsterManager screen => CustomMonsterManager.instance;
    private static CharmBoard board => screen.CharmBoard;

    /// <summary>A drawn stone that fits places of one kind.</summary>
    internal static short Find(SlotPropertyType kind, int level = 30)
    {
        var stones = hub.potentialDataManager;
        // Sets the manager up for the same level that the draws below pass to Create.
        stones.Initialize(level, isTutorial: false);
        // Ends only when a fitting stone is drawn, so a kind that no passive stone of this level
        // can have would loop forever.
        while (true)
        {
            stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, level, PotentialType.Passive, isRareDrop: false);
            // A draw may give no stone at all. One of another kind is dropped before it is stored,
            // so the storage grows by exactly one stone for each call, and the key returned is the
            // one under which it was added.
            if (stone != null && CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone).GetSlotPropertyType() == kind)
                return (short)save.potentialStorage.AddData(stone);
        }
    }

    /// <summary>Opens the screen for a grown creature with two open places of a kind; tells which.</summary>
    private (int Creature, int First, int Second) Open(params short[] worn) => Open(50, worn);

    /// <summary>
    /// A lone short still picks the overload above, as short to short is a better match than short
    /// to int: Open(worn) puts a stone on and does not set a level. At most two stones can be worn,
    /// because only two places are looked up; a third would run past the array.
    /// </summary>
    private (int Creature, int First, int Second) Open(int level, params short[] worn)
    {
        var creature = Befriend((MonsterNo)7, level);
        var record = save.characterStorage.GetData(creature)!;
        var map = new PotentialConnectMap(record.potential);
        // Opens all places of the map, so that the level doesn't decide which ones a test can use.
        for (var i = 0; i < map.slots.Count; i++)
            map.AddSlot(i);
        // Multi places count as well, since they take an attack stone too. A test that needs a
        // place which refuses other kinds must look for a pure Attack one itself.
        var places = map.slots.Where(static slot => slot.slotPropertyType is SlotPropertyType.Attack or SlotPropertyType.Multi).Take(2).Select(static slot => slot.index).ToArray();
        for (var i = 0; i < worn.Length; i++)
        {
            map.AttachStone(places[i], worn[i], SlotType.Other);
            // Who wears a stone is kept twice: in the creature's record by place, and in the stone
            // storage by wearer. Both must be written, or the screen would open on a save that
            // contradicts itself.
            save.potentialStorage.RegistAttachCharacterStorageIndex(worn[i], creature);
        }
        // The map was built from the record and is worked on apart from it, so it has to be
        // serialized and stored again before the scene reads the save.
        record.potential = map.Serialize();
        save.characterStorage.Update(record, creature);
        hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, creature);
        // This is where leaving the screen leads, and the tests that go out wait for exactly this
        // scene.
        hub.exitSceneGameData.Push(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        m_fixture.Visit(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
        // Input should meet a screen that has finished fading in and has had time to settle.
        m_fixture.Run(scenes.WaitFadeCoroutine());
        GameHost.Step(30);
        return (creature, places[0], places[1]);
    }

    /// <summary>
    /// Finds only places of SlotType.Other; skill places have to be taken from
    /// board.SkillCharmList.
    /// </summary>
    private static Vector2 Place(int slot) => Middle(board.GetCellSlot(slot, SlotType.Other));
    private static Vector2 Stone(short key) => Middle(Cell(key));
    /// <summary>
    /// Searches the cells of the list, which holds worn stones as well as free ones. It throws if
    /// no cell shows the key at the moment, for instance when the stone is on another page.
    /// </summary>
    private static CellStone Cell(short key) => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellStone>()).First(cell => cell.CellParam.stoneStorageID == key);
    private static Vector2 Middle(Component cell) => ((RectTransform)cell.transform).screenRect.center;
    /// <summary>
    /// Reads the saved record and not the map of the screen, so a change that was only drawn
    /// doesn't pass. An empty place gives -1.
    /// </summary>
    private static short Worn(int creature, int slot) => new PotentialConnectMap(save.characterStorage.GetData(creature)!.potential).slots[slot].stoneStrageID;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AStoneIsPutOnAndAnotherTakesItsPlace(bool isByKeys)
    {
        Begin();
        var (first, second) = (Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack));
        var (creature, place, _) = Open();
        // Both ways of moving a stone take the same two points, so the rest of the test is the
        // same for pointer and keys.
        Action<Vector2, Vector2> drag = isByKeys ? DragByKeys : GameHost.Drag;
        var before = screen.Parameter.potential.attack;

        drag(Stone(first), Place(place));
        Assert.Equal(first, Worn(creature, place));
        Assert.Equal(creature, save.potentialStorage.GetCharacterStorageIndex(first));
        Assert.True(Read(creature).potential.attack > before);

        drag(Stone(second), Place(place));
        Assert.Equal(second, Worn(creature, place));
        // Replacing a stone must also clear the wearer of the old one, or it would count as worn
        // while lying in no place.
        Assert.Equal(-1, save.potentialStorage.GetCharacterStorageIndex(first));
    }

    [Fact] // Below small ones it filled the picture to its edges.
    public void SmallAndLargeOnesStandOnTheSameHill()
    {
        Assert.Equal(SizeBelow(27), SizeBelow(28), 0.001f);

        float SizeBelow(int species)
        {
            Begin();
            hub.customMonsterGameData.SetSelectMonsterID(save.characterStorage, Befriend((MonsterNo)species));
            m_fixture.Visit(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
            GameHost.Step(30);
            var camera = EngineCamera.active.ToArray().First(static camera => camera.targetTexture != null);
            // How wide the ground looks is its width divided by the distance of the camera from
            // the origin. A ground twice as wide seen from twice as far gives the same number, so
            // equal ratios mean equal pictures.
            return GameHost.Find("Stage/Ground")!.transform.lossyScale.X / camera.transform.position.Length();
        }
    }

    /// <summary>The pop-up and the end of "Best" would each give back what the other had taken.</summary>
    [Theory, InlineData(0), InlineData(3), InlineData(20)]
    public void SkillTouchedAsTheBestStonesHaveLandedLeavesTheWayOut(int frames)
    {
        Begin();
        // The key isn't needed; the stone is there so that "Best" has something to put on.
        Find(SlotPropertyType.Attack);
        Open();
        m_fixture.game.Tap("Canvas/Table/Stones/Wear/Best");
        GameHost.Step(10);
        // Waits for the very frame on which the buttons are given back, then lets the given number
        // pass, so the taps fall at, shortly after and well after the end of the flight.
        m_fixture.game.Wait(static () => !Controls.IsHeld(Held.Buttons), "The board");
        GameHost.Step(frames);
        var skill = Middle(board.SkillCharmList.First(static cell => cell.CellParam.skillID != Kelvo.Battle.Skill.SkillID.Invalid));
        GameHost.Tap(skill);
        GameHost.Tap(skill); // two quick taps open it as well
        GameHost.Step(60);
        Assert.True(Controls.IsHeld(Held.Buttons)); // the pop-up
        // A point beside the pop-up, which closes it.
        GameHost.Tap(new(30, 300));
        GameHost.Step(60);
        // The way out must answer again once the pop-up has gone; the second argument tells who
        // still holds the controls if it doesn't.
        Assert.True(GameHost.Find("Canvas/Exit")!.Get<UIAnimator>().IsActiveButtonBC, Controls.Describe());
    }

    [Fact]
    public void StonesOfTheBoardChangePlacesAndGoBackToTheStorage()
    {
        Begin();
        var (first, second) = (Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack));
        var (creature, one, two) = Open(first, second);

        GameHost.Drag(Place(one), Place(two));
        Assert.Equal((second, first), (Worn(creature, one), Worn(creature, two)));

        // After the exchange the first place holds the second stone, so it is that one which is
        // dropped on its own cell in the list and comes off. The other place must keep its stone.
        GameHost.Drag(Place(one), Stone(second));
        Assert.Equal((-1, first), (Worn(creature, one), Worn(creature, two)));
        Assert.Equal(-1, save.potentialStorage.GetCharacterStorageIndex(second));
    }

    [Fact] // All screens share the boards: without its icon the place would show and take no stone until the game starts again.
    public void StoneThatIsHeldWhileTheScreenLeavesStaysWithItsBoard()
    {
        Begin();
        var (_, one, _) = Open(Find(SlotPropertyType.Attack));
        // Taken before the stone is lifted, as the list is compared after the scene has gone and
        // must still hold the icon that was being dragged.
        var icons = board.PassiveCharmList.ConvertAll(static cell => cell.CellParam.iconController);
        EngineInput.feed.MovePointer(Place(one));
        EngineInput.feed.PressPointer();
        // Gives the press a few frames to lift the stone before the way out is asked for.
        GameHost.Step(3);
        GameHost.Press(Key.Escape);
        EngineInput.feed.MovePointer(Place(one) + new Vector2(0, 120));
        m_fixture.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        // The pointer is let go only in the next scene, so the drag never ends on the screen where
        // it began.
        EngineInput.feed.ReleasePointer();
        GameHost.Step();
        Assert.All(icons, static icon => Assert.True(icon.IsAlive()));
    }

    [Fact]
    public void StonesThatChangePlacesCountNoAttackThatNeverWas()
    {
        Begin();
        // So good that two of the better one would be a new best.
        var (_, one, two) = Open(Find(SlotPropertyType.Attack, 100), Find(SlotPropertyType.Attack, 100));
        // Suppose the stones give 30 and 20, together 50. If both places held the better one for a
        // moment during the exchange, 60 would be counted, and the award would keep it even after
        // the screen was right again.
        var attack = screen.Parameter.potential.attack;

        GameHost.Drag(Place(one), Place(two));
        GameHost.Drag(Place(one), Place(two)); // either may be the better one
        Assert.Equal(attack, screen.Parameter.potential.attack);
        Assert.Equal(attack, hub.achievementSaveAccessor.Get(AwardID.AtkBest));
    }

    [Fact]
    public void AStoneLeavesItsFormerWearer()
    {
        Begin();
        var stone = Find(SlotPropertyType.Attack);
        var (former, place, _) = Open(stone);
        // Befriends a second creature and opens the screen for it, while the stone is still worn
        // by the first. The place of the first is used for both, which relies on creatures of one
        // species having the same places.
        var (creature, _, _) = Open();

        GameHost.Drag(Stone(stone), Place(place));

        Assert.Equal((-1, stone), (Worn(former, place), Worn(creature, place)));
        Assert.Equal(creature, save.potentialStorage.GetCharacterStorageIndex(stone));
    }

    [Fact]
    public void AStoneThatFitsNowhereFliesBackAndTheScreenGoesOn()
    {
        Begin();
        var (life, attack) = (Find(SlotPropertyType.Hp), Find(SlotPropertyType.Attack));
        var (creature, _, _) = Open();
        // Open may return a Multi place, which could accept the life stone, so a place of the
        // strict Attack kind is looked for.
        var place = screen.Parameter.potentialConnectMap.slots.First(static slot => slot.slotPropertyType == SlotPropertyType.Attack).index;

        GameHost.Drag(Stone(life), Place(place));
        Assert.Equal(-1, Worn(creature, place));

        // A fitting stone on the same place shows that the refused drag left neither the place nor
        // the controls blocked.
        GameHost.Drag(Stone(attack), Place(place));
        Assert.Equal(attack, Worn(creature, place));
    }

    [Fact]
    public void FramedPlacesAreThoseThatTakeTheStone()
    {
        Begin();
        Open();
        var map = screen.Parameter.potentialConnectMap;
        foreach (var slot in map.slots.Skip(1)) // one stays empty
            screen.WornStones.UpdateConnectMap(slot.index, Find(slot.slotPropertyType == SlotPropertyType.Multi ? (SlotPropertyType)(slot.index % 2) : slot.slotPropertyType), SlotType.Other);
        var skill = hub.skillDataResourceSet.datas[(int)map.skillSlots[0].skillID];
        // A group whose picture the skill of the first skill place accepts, so that at least one
        // skill stone on the board has somewhere to go.
        var kind = hub.potentialDataManager.skillPropertyGroupSet.m_datas.First(kind => skill.IsEnablePotentialGraphicType(kind.stoneGraphicType));
        foreach (var slot in map.skillSlots.Where(static slot => slot.skillID == Kelvo.Battle.Skill.SkillID.Invalid).Take(2))
            screen.WornStones.UpdateConnectMap(slot.index, (short)save.potentialStorage.AddData(hub.potentialDataManager.CreateSkillStone(kind.id)), SlotType.SkillLink);
        // The map was changed behind the board's back; the cells get their stones only when it is
        // updated from the parameter.
        m_fixture.Run(board.UpdateCharmBoard(screen.Parameter, withSE: false));

        var fit = new StoneFit(map, hub.skillDataResourceSet);
        var cells = board.PassiveCharmList.Concat(board.SkillCharmList).Select(static cell => cell.CellParam).ToList();
        var framed = new List<bool>();
        // A cell without an executor holds no stone and can't be dragged, but it stays among the
        // targets. Each remaining cell is tried against all the others, in both directions where
        // both hold stones.
        foreach (var dragged in cells.Where(static cell => cell.executor != null))
            foreach (var target in cells.Where(target => target != dragged))
            {
                framed.Add(fit.IsPossibleSetStone(dragged, target));
                // A place may be framed only if the exchange is allowed, and for a skill stone
                // only if the target also accepts its picture.
                Assert.Equal(fit.CanExchange(dragged, target) && (dragged.potentialType != PotentialType.SkillLink || fit.TrySetStoneType(target.slotIndex, dragged.graphicType)), framed[^1]);
            }
        // Both answers must occur, or the comparison above would prove nothing about one of them.
        Assert.Contains(true, framed);
        Assert.Contains(false, framed);
    }

    [Fact]
    public void TheBestStonesComeAndGoAtATouch()
    {
        Begin();
        var (worn, free, life) = (Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack), Find(SlotPropertyType.Hp));
        var (creature, place, _) = Open(worn);

        // Tapped directly and not through Touch, whose 180 frames would let the flight end before
        // the drag below.
        m_fixture.game.Tap("Canvas/Table/Stones/Wear/Best");
        GameHost.Drag(Place(place), Stone(worn)); // not now
        GameHost.Step(180);
        Assert.Equal([creature, creature, creature], WearersOf(worn, free, life));
        // The drag during the flight would have taken this stone off; it must still be in the
        // place it had at the start.
        Assert.Equal(worn, Worn(creature, place));

        Touch("Wear/Off");
        Assert.Equal([-1, -1, -1], WearersOf(worn, free, life));
        // Checks the record too, since the wearers above come from the stone storage alone.
        Assert.All(new PotentialConnectMap(save.characterStorage.GetData(creature)!.potential).slots, static slot => Assert.Equal(-1, slot.stoneStrageID));

        GameHost.Drag(Stone(free), Place(place)); // everything can be touched again
        Assert.Equal(free, Worn(creature, place));

        static int[] WearersOf(params short[] stones) => [.. stones.Select(static stone => save.potentialStorage.GetCharacterStorageIndex(stone))];
    }

    [Fact]
    public void TickedStonesBecomeIngredients()
    {
        Begin();
        var (worn, kept, ticked) = (Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack));
        Open(worn);
        // The award counts on from what was there, so only the difference is compared.
        var recycled = hub.achievementSaveAccessor.Get(AwardID.Recycle);

        Touch("Wear/Recycle");
        // One stone is tapped twice with others in between, which ticks and unticks it. Another is
        // tapped twice running and must end ticked, as a quick second tap doesn't undo the first.
        // The worn one must not be used up although it was tapped.
        foreach (var stone in new[] { worn, kept, ticked, ticked, kept }) // two taps in a row tick, too
            GameHost.Tap(Stone(stone));
        Touch("Order"); // ticks follow their stones
        Touch("Ticked/Recycle");
        m_fixture.game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        GameHost.Step(120);

        Assert.Equal([true, true, false], new[] { worn, kept, ticked }.Select(static stone => save.potentialStorage.IsExistData(stone)));
        Assert.True(save.itemStorage.GetTotalNum() > 0);
        Assert.Equal(1, hub.achievementSaveAccessor.Get(AwardID.Recycle) - recycled);
        // The words for the list without a stone are shown, and the panel of a single stone is
        // not.
        Assert.Equal((1, 0), (Seen("Words"), Seen("Stone"))); // no word of a stone that is gone
        m_fixture.game.Tap("Canvas_windowgeneral_1button_artcounter(Clone)/Window/Buttons/Right");
        GameHost.Step(60);
        Touch("Count/Leave/Back");
        Touch("Wear/Off"); // the other buttons are back
        Assert.False(save.potentialStorage.IsAttachCharacter(worn));

        Touch("Wear/Recycle");
        // While stones are being ticked, the way out ends only the ticking; the screen stays, and
        // its usual buttons can be used again.
        m_fixture.game.Tap("Canvas/Exit"); // leads out of this first
        GameHost.Step(60);
        Touch("Wear/Best");

        static float Seen(string panel) => GameHost.Find("Canvas/Table/" + panel)!.Get<CanvasGroup>().alpha;
    }

    [Fact]
    public void WhoCanGetNoHigherLevelIsNotToldToWaitForOne()
    {
        Begin();
        // Level 100 is the case in which no further win can bring a level, so the message must not
        // promise one.
        Open(level: 100);
        foreach (var (button, text) in new[] { ("StopEvolving", Words.MonsterCustom_StaysAsItIs), ("Evolve", Words.MonsterCustom_EvolvesAfterWin) })
        {
            m_fixture.game.Tap("Canvas/Table/" + button);
            GameHost.Step(60);
            Assert.Contains(GameHost.Find("Canvas_windowgeneral_1button(Clone)")!.FindAll<Text>(), shown => shown.text == text.text);
            // The window has to go before the next button can be reached.
            GameHost.Press(Key.Escape);
            GameHost.Step(60);
        }
    }

    [Fact]
    public void ThePageOfPowersClosesAtATouchAndEvolvingIsThePlayersChoice()
    {
        Begin();
        var (creature, _, _) = Open(Find(SlotPropertyType.Attack));

        m_fixture.game.Tap("Canvas/Table/PowerButton");
        GameHost.Step(60);
        Assert.NotNull(GameHost.Find("Canvas/Table/Power"));
        GameHost.Tap(new(640, 360));
        GameHost.Step(60);
        Assert.Null(GameHost.Find("Canvas/Table/Power"));

        foreach (var expected in new[] { false, true })
        {
            // Stopping comes first, so that the second round has to turn the choice back on and
            // can't pass on the starting value.
            m_fixture.game.Tap(expected ? "Canvas/Table/Evolve" : "Canvas/Table/StopEvolving");
            GameHost.Step(60);
            Assert.Equal(expected, save.characterStorage.GetData(creature)!.isEvolve);
            GameHost.Press(Key.Escape); // the message
            GameHost.Step(60);
        }
    }

    [Fact] // it went to the first stone
    public void KeysStayWhereEvolvingWasStopped()
    {
        Begin();
        var (creature, _, _) = Open(Find(SlotPropertyType.Attack));
        GameHost.Press(Key.Up); // takes the hand up
        Kelvo.Input.InputManager.instance.hand.PointAt(GameHost.Find("Canvas/Table/StopEvolving")!);
        // The first Enter stops evolving and the second closes the message without changing
        // anything. One step to the left then has to reach the opposite button, which works only
        // if the hand stayed where it was.
        foreach (var (key, expected) in new[] { (Key.Enter, false), (Key.Enter, false), (Key.Left, false), (Key.Enter, true) })
        {
            GameHost.Press(key);
            GameHost.Step(60);
            Assert.Equal(expected, save.characterStorage.GetData(creature)!.isEvolve);
        }
    }

    [Fact]
    public void NoStoneHasToBeDragged()
    {
        Begin();
        var (first, second) = (Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack));
        // Takes the second of the two places, so that the double tap later finds the first one
        // still free.
        var (creature, _, place) = Open();
        GameHost.Tap(Stone(first));
        GameHost.Step(60);
        GameHost.Tap(Place(place));
        GameHost.Step(120);
        Assert.Equal(first, Worn(creature, place));

        var before = screen.Parameter.potential.attack;
        GameHost.Tap(Stone(second));
        GameHost.Tap(Stone(second)); // the first free place
        GameHost.Step(120);
        // The double tap must fill an empty place and not push out the stone already worn.
        Assert.Equal(first, Worn(creature, place));
        Assert.Equal(creature, save.potentialStorage.GetCharacterStorageIndex(second));
        Assert.True(screen.Parameter.potential.attack > before);
        Assert.False(Controls.IsHeld(Held.Buttons), Controls.Describe());
    }

    [Theory, InlineData(Key.Escape), InlineData(Key.Backspace)] // the latter is the pad's button, too
    public void TheKeyThatGoesBackClosesWhatLiesOverTheScreenFirst(Key key)
    {
        Begin();
        Open();
        m_fixture.game.Tap("Canvas/Table/PowerButton");
        GameHost.Step(60);
        Leave();
        Assert.Null(GameHost.Find("Canvas/Table/Power"));

        GameHost.Tap(Middle(board.SkillCharmList.First(static cell => cell.CellParam.skillID != Kelvo.Battle.Skill.SkillID.Invalid)));
        GameHost.Step(60);
        Assert.True(Controls.IsHeld(Held.Buttons));
        Leave();

        GameHost.Press(key);
        // With nothing left over the screen, the same key starts the change of scene at once.
        Assert.True(scenes.isSceneChangeRunning);
        m_fixture.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);

        // Presses the key while something lies over the screen: that must close and give the
        // buttons back, and the screen itself must stay.
        void Leave()
        {
            GameHost.Press(key);
            GameHost.Step(60);
            Assert.False(Controls.IsHeld(Held.Buttons), Controls.Describe());
            Assert.False(scenes.isSceneChangeRunning);
        }
    }

    /// <summary>
    /// Taps a button of the stone table and waits 180 frames, long enough for flights and windows
    /// to end. Tests that want to meet the movement tap by themselves.
    /// </summary>
    private void Touch(string button)
    {
        m_fixture.game.Tap($"Canvas/Table/Stones/{button}");
        GameHost.Step(180);
    }

    [Fact]
    public void AStoneThatIsChosenAgainAtOnceIsMarked()
    {
        Begin();
        var (_, one, two) = Open(Find(SlotPropertyType.Attack), Find(SlotPropertyType.Attack));
        // The first place is chosen, left for the other and chosen again within a few frames,
        // while the marks are still changing. Only the last choice may be marked in the end.
        foreach (var slot in new[] { one, two, one })
        {
            EngineInput.feed.MovePointer(Place(slot));
            EngineInput.feed.PressPointer();
            GameHost.Step(2);
            EngineInput.feed.ReleasePointer();
            GameHost.Step();
        }
        GameHost.Step(30);
        Assert.Equal([true, false], new[] { one, two }.Select(static slot => board.GetCellSlot(slot, SlotType.Other).transform.FindChild("Chosen")!.sceneObject.isActive));
    }

    [Fact]
    public void TheWheelTurnsPagesOnlyWhenTheButtonsDo()
    {
        Begin();
        // More room gives the list further pages; without them the wheel would have nothing to
        // turn.
        save.potentialStorage.AddDataCapacity(100);
        Open();
        var pages = GameHost.Find("Canvas/Table/Stones/List")!.Get<UIPageScroll>();
        EngineInput.feed.MovePointer(Middle(pages));
        // The hold lasts for this one check and is given back when the using ends.
        using (Controls.Hold(screen)) // stones fly
            Assert.Equal(0, Turn());
        EngineInput.feed.PressPointer(); // on a stone, whose cell would soon show another one
        Assert.Equal(0, Turn());
        EngineInput.feed.ReleasePointer();
        GameHost.Step(2);
        Assert.Equal(1, Turn());

        // Turns the wheel by one notch, lets the page settle and tells which page is shown,
        // counted from zero.
        int Turn()
        {
            EngineInput.feed.Scroll(new(0, -1));
            GameHost.Step(60);
            return pages.currentPageIndex;
        }
    }

    [Fact]
    public void PagesCanBeTurnedHoweverMuchRoomThereIs()
    {
        Begin();
        save.potentialStorage.AddDataCapacity(1000);
        Open();
        var list = Rect("List");
        // With a great many pages the two turn buttons must still lie within the left and right
        // edges of the list.
        Assert.True(Rect("List/Turn/Back").x >= list.x && Rect("List/Turn/On").xMax <= list.xMax);

        static Rect Rect(string name) => ((RectTransform)GameHost.Find("Canvas/Table/Stones/" + name)!.transform).screenRect;
    }

    [Theory, InlineData("drag"), InlineData("taps"), InlineData("Enter, with rests")]
    public void LessonsLeadToTheFirstStoneAndOut(string way)
    {
        Begin();
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33); // the guides have been read
        TeachUntil(TutorialSeq.Seq_0800_Howto_CustomMonster);
        var stone = Find(SlotPropertyType.Attack);
        var (creature, place, _) = Open();
        GameHost.Press(Key.Escape); // it isn't time to leave
        Assert.Equal((TutorialSeq.Seq_0900_Guide_CustomMonster, false), (TutorialProgress.GetNow(), scenes.isSceneChangeRunning));

        // A drag that misses must leave the lesson where it is, so that each of the ways below can
        // still finish it.
        GameHost.Drag(Stone(stone), new(640, 20)); // misses
        switch (way)
        {
            case "drag":
                GameHost.Drag(Stone(stone), Place(place));
                break;
            case "taps":
                GameHost.Tap(Stone(stone));
                GameHost.Step(60);
                GameHost.Tap(Place(place));
                break;
            // No place is named here: Enter has to find the stone and its place by the lesson's
            // own lead, even after a key has moved the hand away.
            default:
                GameHost.Step(600);
                GameHost.Press(Key.Enter);
                GameHost.Press(Key.Up); // astray
                GameHost.Step(600);
                GameHost.Press(Key.Enter);
                GameHost.Step(600);
                GameHost.Press(Key.Enter);
                break;
        }
        GameHost.Step(150); // one sees what the stone does before the lesson goes on
        Assert.Equal((TutorialSeq.Seq_1000_Guide_CustomMonster, stone), (TutorialProgress.GetNow(), Worn(creature, place)));

        // Outside the lesson this drag would take the stone off.
        GameHost.Drag(Place(place), Stone(stone)); // it stays there for now
        Assert.Equal(stone, Worn(creature, place));
        // The same key that did nothing before the stone was on now leads out.
        GameHost.Press(Key.Escape);
        m_fixture.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        Assert.Empty(m_fixture.game.errors);
    }

    [Fact]
    public void TheWayOutLeadsBack()
    {
        Begin();
        Open();
        GameHost.Press(Key.Escape);
        m_fixture.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
    }

    [Fact]
    public void ListGoesBackToTheLastPageThatHasStones()
    {
        const int PAGE = 16;
        Begin();
        // Draws 17 stones, one more than a page holds, so the last stands alone on the second page
        // with index 16.
        for (var i = 0; i <= PAGE; i++)
            Find(SlotPropertyType.Attack);
        Open();
        var list = GameHost.Find("Canvas/Table/Stones/List")!.Get<UIPageScroll>();
        Touch("Wear/Recycle");
        Touch("List/Turn/On");
        GameHost.Tap(Middle(Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellStone>()).First(static cell => cell.PageItemIndex == PAGE)));
        Touch("Ticked/Recycle");
        m_fixture.game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        m_fixture.game.Tap("Canvas_windowgeneral_1button_artcounter(Clone)/Window/Buttons/Right");
        GameHost.Step(60);
        // With that stone gone 16 are left, which fill one page, so the list must return to page 0
        // and not show an empty one.
        Assert.Equal((PAGE, 0), (save.potentialStorage.GetDataCount(), list.currentPageIndex));
    }

    [Theory]
    [InlineData(15, false)]
    [InlineData(60, true)] // it has been seen
    public void ADoubleClickPutsOnWhatLayBehindAPage(int pause, bool isMeant)
    {
        Begin();
        var stone = Find(SlotPropertyType.Attack);
        var creature = Open().Creature;
        m_fixture.game.Tap("Canvas/Table/PowerButton");
        GameHost.Step(60);
        // Measured while the page still lies over the stone, as the first tap there must only
        // close the page.
        var place = Stone(stone);
        GameHost.Tap(place); // closes the page
        GameHost.Step(pause);
        // The loop steps 8 frames after each tap, close enough for the two to count as a double
        // click. After a pause of 15 frames it must do nothing; after 60 it puts the stone on.
        for (var click = 0; click < 2; click++, GameHost.Step(8))
            GameHost.Tap(place);
        GameHost.Step(120);
        Assert.Equal(isMeant ? creature : -1, save.potentialStorage.GetCharacterStorageIndex(stone));
    }

    /// <summary>Whatever comes where a button was changes nothing: by mouse and by Enter, quick and slow.</summary>
    [Theory]
    [InlineData("Stones/Count/Leave/Back", "Stones/Wear/Recycle")]
    [InlineData("Stones/Wear/Off")]
    [InlineData("StopEvolving")]
    [InlineData("SecondFriend")]
    [InlineData("Power", "PowerButton")]
    public void PressesThatGoOnChangeNothingMore(string button, params string[] before)
    {
        foreach (var corner in (Vector2[])[new(0.04f, 0.04f), new(0.96f, 0.04f)])
        {
            // A single press with a long rest gives the result that all the repeated ones must
            // match. For each corner, six runs of seven presses follow: three speeds, each by
            // pointer and by Enter.
            var once = Play(corner, 1, 120, isByKeys: false);
            foreach (var frames in (int[])[9, 21, 42])
                foreach (var isByKeys in (bool[])[false, true])
                    Assert.Equal(once, Play(corner, 7, frames, isByKeys));
        }

        // Begins anew for each run and returns the state as text. Stones are drawn by chance and
        // may differ between runs, so the text names only who wears them and nothing of their
        // values.
        string Play(Vector2 corner, int presses, int frames, bool isByKeys)
        {
            Begin();
            var worn = Find(SlotPropertyType.Attack);
            for (var i = 0; i < 20; i++)
                Find(i % 2 == 0 ? SlotPropertyType.Attack : SlotPropertyType.Hp);
            var (creature, _, _) = Open(worn);
            foreach (var (member, key) in save.battleData.selectFormationData.memberDatas.Zip([creature, Befriend((MonsterNo)1), Befriend((MonsterNo)4)]))
                member.storageIndex = key;
            // The screen is loaded again because the team was filled only after Open had shown it.
            m_fixture.Visit(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
            GameHost.Step(60);
            foreach (var step in before)
            {
                m_fixture.game.Tap("Canvas/Table/" + step);
                GameHost.Step(60);
            }
            // Measured after the steps before it, when the button is in view. Later presses go to
            // this same point, whatever has come there by then.
            var area = ((RectTransform)GameHost.Find("Canvas/Table/" + button)!.transform).screenRect;
            var place = area.min + area.size * corner;
            if (isByKeys)
            {
                // The key press passes control to the hand, which is then set on the point
                // directly.
                GameHost.Press(Key.Down);
                Kelvo.Input.InputManager.instance.screenPosition = place;
            }
            for (var press = 0; press < presses; press++, GameHost.Step(frames))
                if (isByKeys)
                    GameHost.Press(Key.Enter);
                else
                    GameHost.Tap(place);
            // A press may have loaded another creature's screen, so the state is read only when
            // that is done.
            m_fixture.game.Wait(static () => !scenes.isSceneChangeRunning, "The screen");
            GameHost.Step(120);
            // Lists the wearer of each stone still stored, then whether the creature evolves and
            // which creature is selected. A stone used up makes the list shorter, so that shows as
            // well.
            return string.Join(' ', save.potentialStorage.potentialDatas.Keys.Select(static stone => save.potentialStorage.GetCharacterStorageIndex(stone)))
                + $" {save.characterStorage.GetCreature(creature).isEvolve} {hub.customMonsterGameData.m_selectMonstorID}";
        }
    }
}
