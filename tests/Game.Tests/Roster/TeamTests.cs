/*
 * Plays the team screen in the running game: friends are put into a fresh save, the scene is
 * opened, and drags, taps, keys or pad input change who stands in the three places. The
 * constructor resets the shared save, Open fills it and visits the scene, and most checks then
 * compare the string from team with what the input should have done. Storage keys count up from 0
 * in the order of befriending and -1 marks an empty place, so "-1 0 -1" is the first friend alone
 * in the middle.
 */
namespace Kelvo.Tests.Roster;

using Xunit;

public sealed class TeamTests : IClassFixture<RosterFixture>
{
    private const string TABLE = "Canvas/Table/";

    private readonly RosterFixture m_roster;

    /// <summary>
    /// A new instance is built for each test while the fixture is shared, so what an earlier test
    /// stored has to go here. The emptied dictionary makes keys start at 0 again, and the sort type
    /// is fixed because the order of the list depends on it.
    /// </summary>
    public TeamTests(RosterFixture roster)
    {
        m_roster = roster.Enter();
        RosterFixture.Begin();
        RosterFixture.save.characterStorage.characterDataDictionary = new();
        hub.customMonsterGameData.m_currentSortType = UIGlimbleSortButton.SortType.Lv;
    }

    private static string team => string.Join(" ", RosterFixture.save.battleData.selectFormationData.memberDatas.Select(static member => member.storageIndex));

    private static Vector2 list => Middle("Friends/List");
    private static Vector2 Middle(string element) => ((RectTransform)GameHost.Find(TABLE + element)!.transform).screenRect.center;

    /// <summary>The cell of a stored creature.</summary>
    private static CellMonster Cell(int key) => Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).First(cell => cell.CellParam.storageIndex == key);
    /// <summary>
    /// The place of a cell changes with sorting and with the page, so it is asked for right before
    /// the input that uses it.
    /// </summary>
    private static Vector2 Friend(int key) => ((RectTransform)Cell(key).transform).screenRect.center;

    /// <summary>Opens the scene with friends of falling levels, the first ones in the given places of the team.</summary>
    private void Open(int friends, params int[] members)
    {
        // The places are written before the scene is visited, so that it opens with this team.
        // Open(3, 0, 1, 2) gives keys 0, 1 and 2 with levels 30, 29 and 28 in places 0, 1 and 2;
        // friends beyond the length of members are stored but stay out of the team.
        var places = RosterFixture.save.battleData.selectFormationData.memberDatas;
        for (var i = 0; i < friends; i++)
        {
            GameHost.Step(); // so that each joins later than the one before
            var key = RosterFixture.Befriend(MonsterNo.Boaquet + i, 30 - i);
            if (i < members.Length)
                places[members[i]].storageIndex = key;
        }
        m_roster.Visit(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
    }

    [Fact]
    public void PlayerMovesFriendsInAndOutAndAround()
    {
        Open(5, 1);
        Assert.Equal("-1 0 -1", team);
        GameHost.Drag(Middle("Second"), list); // nobody would be left
        Assert.Equal("-1 0 -1", team);
        GameHost.Drag(Friend(3), Middle("First"));
        GameHost.Drag(Friend(1), Middle("Third"));
        Assert.Equal("3 0 1", team);
        GameHost.Drag(Friend(3), Middle("Third")); // is there already
        GameHost.Drag(Friend(2), new(600, 300)); // misses
        Assert.Equal("3 0 1", team);
        // Friend 2 drives friend 0 out, giving "3 2 1"; carrying the first onto the third then
        // swaps these two, giving "1 2 3".
        GameHost.Drag(Friend(2), Middle("Second")); // takes another's place
        GameHost.Drag(Middle("First"), Middle("Third"));
        Assert.Equal("1 2 3", team);
        // Leaves "1 -1 3", which is allowed as two others remain; the next drag moves friend 1 and
        // leaves its old place empty.
        GameHost.Drag(Middle("Second"), list);
        GameHost.Drag(Middle("First"), Middle("Second")); // to an empty place
        Assert.Equal("-1 1 3", team);

        Assert.Equal((true, false), (Cell(0).IconController.isPossibleDrag, Cell(3).IconController.isPossibleDrag));
        var power = Enumerable.Sum([RosterFixture.Read(1), RosterFixture.Read(3)], static friend => friend.potential.hp + friend.potential.attack);
        Assert.Equal($"{power:N0}", GameHost.Find(TABLE + "Power/Value")!.Get<Text>().text);
        Assert.Equal(2, GameHost.Find("Stage/Team")!.transform.children.Count);
        Assert.Empty(m_roster.game.errors);
    }

    [Fact]
    public void NobodyHasToDrag()
    {
        Open(5, 1);
        // The first tap chooses the friend and the second seats it. Place 1 is held by friend 0,
        // so the first free one is place 0.
        GameHost.Tap(Friend(1));
        GameHost.Tap(Friend(1)); // the first free place
        GameHost.Step(60);
        Assert.Equal("1 0 -1", team);
        GameHost.Tap(Friend(2));
        GameHost.Step(60);
        // A tap on an occupied place doesn't put anybody out as a drag does, and friend 2 stays in
        // the list.
        GameHost.Tap(Middle("Second")); // taken
        GameHost.Step(60);
        Assert.Equal("1 0 -1", team);
        GameHost.Tap(Friend(3));
        GameHost.Step(60);
        GameHost.Tap(Middle("Third"));
        GameHost.Step(60);
        Assert.Equal("1 0 3", team);
        Assert.Empty(m_roster.game.errors);
    }

    [Fact]
    public void TheListOpensWhereItWasLeftAndANewOrderShowsItsFirst()
    {
        Open(25, 1);
        var pages = GameHost.Find(TABLE + "Friends/List")!.GetInChildren<UIPageScroll>();
        Assert.Equal(0, pages.currentPageIndex);
        // This is the friend the list has to show on opening. Key 24 was made last and has the
        // lowest level, 6, so sorting by level puts it at the end, off the first page.
        hub.customMonsterGameData.m_selectMonstorID = 24;
        m_roster.Visit(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        pages = GameHost.Find(TABLE + "Friends/List")!.GetInChildren<UIPageScroll>();
        Assert.True(pages.currentPageIndex > 0);
        Assert.True(pages.IsShowPageItem(Cell(24).CellParam.pageItemIndex));
        m_roster.game.Tap(TABLE + "Friends/Sort");
        GameHost.Step(20);
        Assert.Equal(0, pages.currentPageIndex);
    }

    [Fact]
    public void ScreenSaysWhatToDoUntilAFriendIsChosenThere()
    {
        Open(5, 1);
        GameHost.Tap(Friend(3));
        GameHost.Step(60);
        // The trip to the stones and back has to keep friend 3 chosen, which shows in the words
        // being absent.
        m_roster.game.Tap(TABLE + "Chosen/Stones");
        m_roster.game.WaitForScene(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
        GameHost.Press(Key.Escape);
        m_roster.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        GameHost.Step(60);
        Assert.False(IsExplained()); // the player is still busy with that friend

        // Going on to training drops the choice: the words appear there, and a tap on a helper's
        // place puts nobody in it.
        m_roster.game.Tap(TABLE + "Training");
        m_roster.game.WaitForScene(ScenePath.SPECIALTRAINING_SPECIALTRAINING);
        GameHost.Step(60);
        Assert.True(IsExplained());
        GameHost.Tap(Middle("Plan/First"));
        GameHost.Step(60);
        Assert.Equal(-1, hub.specialTrainingGameData.m_supportStorageIDs[0]); // nobody has been chosen for that

        static bool IsExplained() => GameHost.Find(TABLE + "Chosen/Words") != null;
    }

    [Fact]
    public void WideFriendsAreSeenWholeAndSmallOnesAsLargeAsEver()
    {
        Open(2, 0);
        // The camera is taken once and read again after two more visits. Its height with friend 0
        // alone is the measure for the end of the test.
        var camera = pictures.transform.Child(0).sceneObject.GetInChildren<EngineCamera>();
        var usual = camera.transform.position.Y;
        var places = RosterFixture.save.battleData.selectFormationData.memberDatas;
        places[1].storageIndex = RosterFixture.Befriend(MonsterNo.Kitempest);
        m_roster.Visit(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        for (var second = 0; second < 18; second++) // once round
        {
            GameHost.Step(60);
            // The four corners of the model's bounds in X and Z are taken at half height and
            // brought into the world by the model's place. They must stay within 5 and 95 percent
            // of the picture's width, whichever way the friends are turned at that second.
            foreach (var model in GameHost.Find("Stage/Team")!.FindAll<ModelRenderer>())
                if (model.geometry is { } shape)
                    foreach (var end in new[] { shape.min, shape.max, new(shape.min.X, 0, shape.max.Z), new(shape.max.X, 0, shape.min.Z) })
                        Assert.InRange(camera.WorldToViewport(Vector3.Transform(end with { Y = shape.centre.Y }, model.place)).X, 0.05f, 0.95f);
        }
        places[1].Clear();
        m_roster.Visit(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        Assert.Equal(usual, camera.transform.position.Y, 0.01f);
    }

    [Fact] // the arrow led above the next seat, where nobody could be put down
    public void OneArrowLeadsFromSeatToSeat()
    {
        Open(3, 0, 1, 2);
        GameHost.Press(Key.Left); // takes the hand up
        InputManager.instance.screenPosition = Middle("Third");
        EngineInput.feed.KeyDown(Key.Enter);
        GameHost.Step(3);
        // Enter is still held, so the arrow carries the friend from the third seat to its
        // neighbour on the left. Letting go there swaps the two: "0 1 2" becomes "0 2 1".
        GameHost.Press(Key.Left);
        EngineInput.feed.KeyUp(Key.Enter);
        GameHost.Step(60);
        Assert.Equal("0 2 1", team);
    }

    [Fact]
    public void KeysAndPadMoveFriendsToo()
    {
        Open(5, 1);
        RosterFixture.DragByKeys(Friend(1), Middle("Third"));
        Assert.Equal("-1 0 1", team);
        RosterFixture.DragByArrows(Friend(3), Middle("First"), static () => EngineInput.feed.SetAxis(PadAxis.Triggers, -1), static () => EngineInput.feed.SetAxis(PadAxis.Triggers, 0));
        Assert.Equal("3 0 1", team);
        RosterFixture.DragByKeys(Middle("Third"), list);
        Assert.Equal("3 0 -1", team);

        // Who is in the team already can't be carried out of the list: the hand goes on from button to button.
        InputManager.instance.screenPosition = Friend(3);
        EngineInput.feed.KeyDown(Key.Enter);
        GameHost.Step(3);
        GameHost.Press(Key.Left);
        Assert.NotNull(Pressables.FindAt(InputManager.instance.screenPosition));
        EngineInput.feed.KeyUp(Key.Enter);
        GameHost.Step(60);
        Assert.Empty(m_roster.game.errors);
    }

    [Fact]
    public void FriendsAreSortedAndLookedAtCloser()
    {
        Open(4, 0);
        var order = new List<string> { Order() };
        // Four taps lead back to the first order. Levels fall as keys rise, so by level it reads
        // "0 1 2 3", and newest first is the reverse since Open befriends them one step apart.
        for (var i = 0; i < 4; i++)
        {
            m_roster.game.Tap(TABLE + "Friends/Sort");
            GameHost.Step(20);
            order.Add(Order());
        }
        Assert.Equal(("0 1 2 3", "3 2 1 0", "0 1 2 3"), (order[0], order[1], order[4])); // by level, the newest first, and round again

        // Holding the pointer on a cell opens the closer look, which stays after the release until
        // a tap closes it.
        EngineInput.feed.MovePointer(Friend(2));
        EngineInput.feed.PressPointer();
        m_roster.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)") != null, "A closer look at the friend that is held");
        GameHost.Step(60);
        EngineInput.feed.ReleasePointer();
        GameHost.Step(5);
        GameHost.Tap(new(640, 700));
        m_roster.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)") == null, "The end of it");
        m_roster.game.Tap(TABLE + "Status");
        m_roster.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)/Team/Power") != null, "The whole team");
        GameHost.Step(60);
        GameHost.Press(Key.Escape);
        m_roster.game.Wait(static () => GameHost.Find("Canvas_glimble_team_status(Clone)") == null, "The end of that");
        Assert.False(scenes.isSceneChangeRunning);
        Assert.Empty(m_roster.game.errors);

        static string Order() => string.Join(" ", Enumerable.Range(0, 4).OrderBy(static key => Cell(key).CellParam.pageItemIndex));
    }

    [Fact]
    public void LessonsLeadThroughTheFirstTeamAndOut()
    {
        RosterFixture.TeachUntil(TutorialSeq.Seq_3500_Guide_CustomTeam);
        // Gives the way out a target, on which the wait for the scene at the end relies.
        hub.exitSceneGameData.Push(ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        hub.customMonsterGameData.m_currentSortType = UIGlimbleSortButton.SortType.Join; // by whoever played before
        Open(4, 1);
        GameHost.Tap(Middle("Friends/List/Turn/On")); // nobody whom the lesson points at is turned away
        Assert.True(GameHost.Find("Canvas/Table/Friends/List/Turn/On")!.Get<ButtonLook>().isOff);
        GameHost.Step(60);
        GameHost.Drag(Friend(2), Middle("First")); // it isn't this one's turn
        GameHost.Drag(Friend(1), Middle("Third")); // not this place
        // Both drags are refused; the test waits until friend 1 may be carried again before it
        // checks the team and tries the right moves.
        m_roster.game.Wait(static () => Cell(1).IconController.isPossibleDrag, "Another try");
        Assert.Equal("-1 0 -1", team);
        GameHost.Drag(Friend(1), Middle("First"));
        GameHost.Drag(Friend(2), Middle("Third"));
        Assert.Equal(("1 0 2", TutorialSeq.Seq_3600_Guide_CustomTeam), (team, TutorialProgress.GetNow()));
        GameHost.Drag(Middle("First"), Middle("Second"));
        GameHost.Tap(Middle("Training"));
        Assert.Equal(("1 0 2", false), (team, scenes.isSceneChangeRunning));

        EngineInput.feed.KeyDown(Key.Escape);
        GameHost.Step(3);
        EngineInput.feed.KeyUp(Key.Escape);
        m_roster.game.Wait(static () => scenes.isSceneChangeRunning, "The way out");
        Assert.Equal(TutorialSeq.Seq_3610_Dialog_BaseCamp, TutorialProgress.GetNow());
        m_roster.game.WaitForScene(ScenePath.CUSTOMTEAM_CUSTOMTEAM); // where the way back leads here
        Assert.Empty(m_roster.game.errors);
    }
}
