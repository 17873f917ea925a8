/*
 * Plays the camp through taps, keys and touches, and checks both the save and what the scene then
 * shows. All tests but the one from the title build a CampHost, whose callback changes the save
 * before the camp opens, so that the scene is set up from the changed state. StartCooking and
 * Create prepare a pot and a creature for such callbacks. Guests, pots and windows are then
 * reached by their place on the screen, with a wait for the camp to be free between two actions.
 * Disposing of the host fails the test if the game has logged an error, so some tests end without
 * an assertion of their own.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;
using static Kelvo.Save.SaveCookingPot;

public sealed class CampTests
{
    /// <summary>
    /// Closes the page that greets a new friend. It is a constant so that static lambdas can use
    /// it, too.
    /// </summary>
    private const string WELCOME = "Canvas_GetByebye(Clone)/Exit";

    [Fact]
    public void TapOnTheTitleLeadsToTheCamp()
    {
        // The bare host is used because CampHost would enter the camp by itself. The check for
        // errors that CampHost makes on Dispose is therefore written out at the end.
        using var game = new GameHost();
        game.WaitForTitle();
        save.flagWork.ResetFlag(Flag.OpenFriendryShop); // where presents would wait
        GameHost.Tap(new(640, 300));
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        game.Wait(static () => CampHost.isFree, "The camp");
        // A new save brings exactly one friend. Other tests count on it when they expect 2 friends
        // after one welcome.
        Assert.Single(BaseCampFieldManager.instance.creatures, static creature => creature.IsMember);
        Assert.Empty(game.errors);
    }

    [Fact]
    public void MealIsCookedOnExpeditionsAndBringsFriends()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.Tap("Canvas_cook(Clone)/Pot/Best");
        CampHost.Wait(3);
        camp.Tap("Canvas_cook(Clone)/Pot/Start");
        camp.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        camp.WaitUntilFree();
        Assert.Equal((CookingPotState.Cooking, BaseCampCookingPot.StateType.Cooking), (camp.dish.state, camp.pot.CurrentStateType));
        // CampHost stored 30 of each of the ten ingredients, 300 in all. The dish takes 3 for each
        // of its five places, which leaves 285.
        Assert.Equal(10 * 30 - 5 * 3, Enumerable.Range(1, 10).Sum(item => camp.save.itemStorage.GetNum((Ingredient)item)));

        // The time is read once, before the loop. Each pass stands for one expedition that was
        // won, followed by a new visit to the camp. The check at the start of a pass shows that
        // the dish isn't done too early: with a time of 2, it must still be cooking before the
        // second expedition.
        for (var time = camp.dish.cookTime; time > 0; time--)
        {
            Assert.Equal(CookingPotState.Cooking, camp.dish.state);
            camp.save.visitCharacter.ProgressCookingPotAll(BattleManager.FinishState.Clear, 4);
            camp.Enter();
        }
        Assert.Equal(CookingPotState.Finish, camp.dish.state);

        camp.save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 0, Create(5)); // so that there are two at least
        GameHost.Tap(CampHost.Find("Canvas_field/Done0")!.screenRect.center); // the sign above the pot answers like the pot
        camp.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        Assert.Equal(1, hub.achievementSaveAccessor.Get(AwardID.Cooking)); // the dish is stored as served already
        camp.Tap(WELCOME);
        camp.WaitUntilFree();
        // The friend of the new save and the guest who has just been welcomed.
        var friends = 2;
        // The list is fetched again in each pass because a welcome takes a guest out of it. The
        // pattern no longer matches once the list is empty, and that ends the loop.
        for (; BaseCampFieldManager.instance.GetVisitCharacter(0) is [var guest, ..]; friends++)
        {
            // The pot stays idle as long as one of its guests is waiting. Only after the last
            // welcome may it become blank, which is checked below.
            Assert.Equal(CookingPotState.Idle, camp.dish.state);
            camp.Tap(guest);
            camp.Tap(WELCOME);
            camp.WaitUntilFree();
        }
        // One friend was there from the start and one guest was added by hand, so the dish itself
        // has brought one or two.
        Assert.InRange(friends, 3, 4);
        Assert.Equal(friends, camp.save.characterStorage.GetDataCount());
        Assert.Equal((CookingPotState.None, BaseCampCookingPot.StateType.Blank, 0), (camp.dish.state, camp.pot.CurrentStateType, camp.dish.cookTime));
    }

    /// <summary>The second click of somebody who was in a hurry to close a window must not open what has appeared behind it.</summary>
    [Fact]
    public void TapThatStillMeantAWindowOpensNothing()
    {
        const string WINDOW = "Canvas_windowgeneral_1button(Clone)/Window", OK = WINDOW + "/Buttons/Right";
        using var camp = new CampHost();
        // The window runs beside the test, which keeps the handle to learn when the window has
        // really ended.
        var window = StepRunner.Start(Dialog.Tell("?"));
        camp.Wait(static () => CampHost.Find(OK) != null, "The window");
        // Moves the window by the gap between its button and the pot, so that both lie on the same
        // point. With the button at (640, 200) and the pot at (500, 350), the shift is (-140,
        // 150). The tap that closes the window and the one after it then hit the same place.
        CampHost.Find(WINDOW)!.shift = CampHost.PlaceOf(camp.pot) - CampHost.Find(OK)!.screenRect.center;
        camp.Tap(OK);
        camp.Wait(() => window.isDone, "The end of the window");
        camp.Tap(camp.pot);
        CampHost.Wait(1);
        // The camp is still free a second later, so the tap has not opened the kitchen. The next
        // call taps the same pot and must succeed: taps may be ignored for a short time only.
        Assert.True(CampHost.isFree);
        camp.OpenKitchen();
    }

    [Fact]
    public void FullCampLeadsToMoreBeds()
    {
        using var camp = new CampHost(static save =>
        {
            // With a capacity equal to the number of friends, no bed is free, however many friends
            // a new save has.
            save.characterStorage.dataCapacity = save.characterStorage.GetDataCount();
            save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 0, Create(5));
            save.flagWork.SetFlagRange(Flag.DLC_SkillStone_1, Flag.DLC_SkillStone_6);
            save.flagWork.SetFlagRange(Flag.FsGiftTicketBonus_00, Flag.FsGiftTicketBonus_04);
            save.goods.hasDatas.AddRange(Enumerable.Range(404, 6).Select(static id => new SavedGoods.ManageData { id = id })); // no presents wait
            // Pays for the beds that are bought below.
            save.misc.fsGiftTicketNum = 100;
        });
        camp.Tap(BaseCampFieldManager.instance.GetVisitCharacter(0)[0]);
        camp.Tap("Canvas_window_extend_2button(Clone)/Window/Buttons/Right");
        camp.Tap("Canvas/Table/Panel/Room/Beds");
        camp.Tap("Canvas_window_FS_buy_art(Clone)/Window/Buttons/Left");
        camp.Tap("Canvas_window_FS_1button_art(Clone)/Window/Buttons/Right");
        camp.Tap("Canvas/Exit");
        camp.WaitUntilFree();
        // The guest is looked up again instead of being kept from above, so the test doesn't
        // depend on the same object outliving the visit to the shop.
        camp.Tap(BaseCampFieldManager.instance.GetVisitCharacter(0)[0]);
        camp.Tap(WELCOME);
        camp.WaitUntilFree();
        // The first friend and the guest: the second can only be stored because the capacity has
        // grown.
        Assert.Equal(2, camp.save.characterStorage.GetDataCount());
    }

    [Fact]
    public void TicketsFinishADishAtOnce()
    {
        using var camp = new CampHost(static save =>
        {
            StartCooking(save, time: 3, progress: 1);
            // The method takes a change and not a total, so the difference brings the tickets to
            // exactly 10.
            save.misc.UpdateFsGiftTicket(10 - save.misc.fsGiftTicketNum);
        });
        camp.Tap(camp.pot);
        camp.Tap("Canvas_window_FS_buy(Clone)/Window/Buttons/Left");
        camp.WaitUntilFree();
        CampHost.Wait(3);
        // Two of the three expeditions were still to come. Finishing the dish costs 6 tickets for
        // them, and 10 - 6 leaves 4.
        Assert.Equal((CookingPotState.Finish, 4), (camp.dish.state, camp.save.misc.fsGiftTicketNum));
    }

    [Fact] // The gauge starts over as soon as it begins to fill: a save in that moment must not cook the dish again.
    public void DishThatIsDoneStaysDoneInEverySave()
    {
        using var camp = new CampHost(static save => StartCooking(save, time: 2, progress: 1));
        // Raises the progress from 1 to 2 of 2, so the dish is due.
        camp.dish.PlusProgress();
        // The routine is started but not waited for, and no step is made before the check. The
        // state must therefore be final by the time the gauge begins to move, not when it has come
        // to rest.
        StepRunner.Start(camp.pot.SetupGaugeUI());
        Assert.Equal(CookingPotState.Finish, camp.dish.state);
    }

    [Fact]
    public void APressFillsTheGaugeOfADish()
    {
        // The progress goes from 1 to 2 of 4, so the gauge has a way to grow without the dish
        // being done.
        using var camp = new CampHost(static save => StartCooking(save, time: 4, progress: 1));
        camp.dish.PlusProgress();
        var growing = StepRunner.Start(camp.pot.SetupGaugeUI());
        // Ten steps are a sixth of a second, at 60 steps a second. The gauge must still be growing
        // then, or the tap below would prove nothing.
        GameHost.Step(10);
        Assert.False(growing.isDone);
        GameHost.Tap(new(640, 360));
        GameHost.Step(10);
        Assert.True(growing.isDone);
    }

    [Fact]
    public void PotThatWasLeftBeforeItClosedIsSmallAgain()
    {
        // The pot gets the data of a dish, with a time of 4, but no change of state to go with it.
        // Opening the camp must clear such leftovers.
        using var camp = new CampHost(static save => save.visitCharacter.GetCookingPot(0).SetVisitData(1, 0, 3, 4));
        Assert.Equal((0, 0), (camp.dish.rankID, camp.dish.cookTime));
    }

    [Fact]
    public void GuestStaysOutsideWhileThereIsNoBed()
    {
        using var camp = new CampHost(static save =>
        {
            // Fills the beds up to whatever capacity the save has, so the test holds for another
            // capacity, too.
            while (save.characterStorage.IsEmptyExist())
                save.characterStorage.Add(Create(3));
            save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create(7));
        });
        camp.Tap(BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember));
        camp.Wait(static () => GameHost.Find("Canvas_window_extend_2button(Clone)/Window") != null, "The question where to make room");
        // Asking where to make room must not use up the guest, who is still waiting in the save.
        Assert.Equal(1, camp.save.visitCharacter.GetDataCount(VisitCharacter.VisitType.Time, 0));
        camp.Tap("Canvas_window_extend_2button(Clone)/Window/Buttons/Left");
        // Both conditions are needed: a scene can be loaded while the change to it is still
        // running.
        camp.Wait(static () => Scenes.Find(ScenePath.SPECIALTRAINING_SPECIALTRAINING) is { isLoaded: true } && !scenes.isSceneChangeRunning, "The training");
        // Lets the training run for a while, so that errors it logs are found when the host is
        // disposed of.
        CampHost.Wait(3);
    }

    [Fact]
    public void GuestWhoDropsByWhileTheCampIsOpenIsSeen()
    {
        using var camp = new CampHost(static save => save.flagWork.SetFlag(Flag.OpenVisitGlimbleTimer));
        // Only the clock is moved and the camp is not entered again, so the guest has to turn up
        // in the open scene.
        Engine.Time.clock = Engine.Time.clock.AddHours(7);
        CampHost.Wait(3);
        var guest = Assert.Single(camp.save.visitCharacter.timeVisitCharacters_1).Value.id;
        // Loading brings back what was stored last. The same guest is found afterwards only if the
        // arrival itself has been stored.
        StepRunner.Start(camp.save.LoadCoroutine()); // as if the game had ended now
        CampHost.Wait(1);
        Assert.Equal(guest, Assert.Single(camp.save.visitCharacter.timeVisitCharacters_1).Value.id);
        // Kept for later: after the welcome this creature is a member, so the next search for one
        // who isn't finds only the second guest.
        var first = BaseCampFieldManager.instance.creatures.Single(static creature => !creature.IsMember);
        camp.Tap(first);
        camp.Tap(WELCOME);
        camp.WaitUntilFree();

        Engine.Time.clock = Engine.Time.clock.AddHours(7);
        CampHost.Wait(8);
        var second = BaseCampFieldManager.instance.creatures.Single(static creature => !creature.IsMember);
        Assert.NotEqual(first, second);
        // The centres must be further apart than both radii together. Radii of 1 and 1.5, for
        // example, need more than 2.5.
        Assert.True(Vector3.Distance(first.pose.place, second.pose.place) > first.pose.radius + second.pose.radius, "The next guest stands in the one that has stayed.");
    }

    [Fact]
    public void GuestIsWelcomedFromBehindAFriend()
    {
        using var camp = new CampHost(static save => save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create(7)));
        var (guest, friend) = (BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember), BaseCampFieldManager.instance.creatures.First(static creature => creature.IsMember));
        // Puts the friend 3 units from the guest on the line to the camera, where it covers the
        // guest. The direction is normalized, so the distance doesn't depend on how far away the
        // camera is.
        friend.transform.position = guest.transform.position + 3 * Vector3.Normalize(EngineCamera.main!.transform.position - guest.transform.position);
        camp.Tap(guest);
        camp.Wait(static () => GameHost.Find("Canvas_GetByebye(Clone)") != null, "The welcome");
    }

    [Fact] // the guest still turns round, and then jumps for joy
    public void WhoeverHasSeenEnoughOfAGuestGoesOn()
    {
        using var camp = new CampHost(static save => save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create(7)));
        var guest = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
        camp.Tap(guest);
        camp.Wait(static () => Sight() == 1, "The new friend's page");
        GameHost.Step(5);
        GameHost.Tap(CampHost.Find(WELCOME)!.screenRect.center); // while the game is still stored
        CampHost.Wait(0.5f);
        // The tap is not lost, but it doesn't cut the page off at once: the page is still in full
        // sight after half a second and gone a second later.
        Assert.Equal(1, Sight()); // who only taps on and on sees it, too
        CampHost.Wait(1);
        Assert.Equal(0, Sight());
        camp.WaitUntilFree();
        Assert.Equal((true, true), (guest.IsMember, guest.isPassing)); // nothing above it invites another tap

        // Gives 0 for a window that doesn't exist as well as for one that has faded out, so the
        // test needn't know which of the two happens.
        static float Sight() => GameHost.Find("Canvas_GetByebye(Clone)/Window")?.Get<CanvasGroup>().alpha ?? 0;
    }

    [Fact]
    public void ArrowsLeadToAGuestOutsideThePicture()
    {
        using var camp = new CampHost(static save => save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 3, Create(7)));
        var guest = BaseCampFieldManager.instance.GetVisitCharacter(3)[0];
        BaseCampFieldManager.instance.LookAt(new(-30, 0, 0));
        CampHost.Wait(1);
        // Makes sure of the starting point: if the guest were in the picture already, the loop
        // would not press a key.
        Assert.False(Engine.Screen.area.Contains(Play.Hand.Seen(guest)));
        // The second after each press gives the picture time to follow. If twelve presses don't
        // suffice, the loop just ends, and the wait for the welcome fails.
        for (var i = 0; i < 12 && !Engine.Screen.area.Contains(Play.Hand.Seen(guest)); i++)
        {
            CampHost.Press(Key.Right);
            CampHost.Wait(1);
        }
        CampHost.Press(Key.Enter);
        camp.Wait(static () => GameHost.Find("Canvas_GetByebye(Clone)") != null, "The welcome");
    }

    [Fact] // after something was put up at the beach
    public void ArrowsLeadToAPotBehindTheButtons()
    {
        using var camp = new CampHost();
        BaseCampFieldManager.instance.LookAt(new(-20, 0, -20));
        CampHost.Wait(1);
        // The pot lies within the screen, yet there is no place on it that can be pressed.
        Assert.Equal((true, null), (Engine.Screen.area.Contains(Play.Hand.Seen(camp.pot)), FindPot())); // behind the battery
        foreach (var key in (Key[])[Key.Up, Key.Up, Key.Up, Key.Left, Key.Down]) // to the battery, and down from there
        {
            CampHost.Press(key);
            CampHost.Wait(1);
        }
        CampHost.Press(Key.Enter);
        camp.Wait(static () => CampHost.Find("Canvas_cook(Clone)/Exit") != null, "The kitchen");

        Vector2? FindPot() => Kelvo.Input.Pressables.FindPlace(camp.pot.Find<Collider>()!);
    }

    [Fact]
    public void HeartAboveAGuestAnswersLikeTheGuest()
    {
        using var camp = new CampHost(static save => save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create((int)MonsterNo.Maelurn)));
        var guest = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
        var heart = ((RectTransform)guest.transform.FindChild("Feelicon(Clone)/Icon")!).screenRect;
        // Y grows upwards on the screen, so the lower edge of the heart must be above the guest's
        // head. The height of its agent is taken for that of the guest.
        Assert.True(heart.min.Y > EngineCamera.main!.WorldToScreen(guest.transform.position + guest.NavMeshAgent!.height * Vector3.UnitY).Y, "The heart hides the face.");
        GameHost.Tap(heart.center);
        camp.Wait(static () => GameHost.Find("Canvas_GetByebye(Clone)") != null, "The welcome");
    }

    [Fact]
    public void GuestWhoseWayIsBlockedDoesNotKeepThePlayerWaiting()
    {
        using var camp = new CampHost(static save => save.visitCharacter.Add(VisitCharacter.VisitType.Time, 0, Create(7)));
        var guest = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
        var start = guest.transform.position;
        var run = guest.Run(guest.PlayVisitEffect(start, start + new Vector3(12, 0, 0)));
        // The condition also acts: each time it is asked, it puts the guest back, so the 12 units
        // are never covered. The run has to give up by itself, or the wait fails.
        camp.Wait(() =>
        {
            if (!run.isDone)
                guest.transform.position = start;
            return run.isDone;
        }, "The end of the run");
    }

    [Fact]
    public void HudGivesWayToTheCampAndComesBackWithTheFirstTapTheMouseOrAStick()
    {
        using var camp = new CampHost();
        CampHost.Wait(11);
        Assert.Equal(0, Alpha());
        camp.Tap(camp.pot);
        CampHost.Wait(1);
        // The first tap only brings the HUD back. That the camp is still free shows that the
        // kitchen has not opened.
        Assert.Equal((1, true), (Alpha(), CampHost.isFree)); // the pot was not meant

        CampHost.Wait(11);
        Assert.Equal(0, Alpha());
        EngineInput.feed.MovePointer(new(400, 300));
        CampHost.Wait(1);
        Assert.Equal(1, Alpha());

        // Each pass starts from a hidden HUD again, so each stick has to bring it back alone. The
        // short push lasts 6 steps.
        foreach (var stick in (PadAxis[])[PadAxis.LeftX, PadAxis.RightY])
        {
            CampHost.Wait(16); // the pad is laid aside first
            Assert.Equal(0, Alpha());
            EngineInput.feed.SetAxis(stick, 1);
            CampHost.Wait(0.1f);
            EngineInput.feed.SetAxis(stick, 0);
            CampHost.Wait(1);
            Assert.Equal(1, Alpha());
        }

        static float Alpha() => GameHost.Find("Canvas_Common_UI(Clone)/Team")!.Get<Engine.CanvasGroup>().alpha;
    }

    [Fact]
    public void HudThatABookBroughtBackIsThere()
    {
        using var camp = new CampHost();
        // The pointer is laid on the book while the HUD still shows. It must not move afterwards,
        // as moving it would bring the HUD back before the press.
        EngineInput.feed.MovePointer(CampHost.Find("Canvas_Common_UI(Clone)/Left/Book")!.screenRect.center);
        camp.Wait(static () => !hud.isShown, "The HUD goes");
        EngineInput.feed.PressPointer();
        GameHost.Step(3);
        EngineInput.feed.ReleasePointer();
        camp.Wait(static () => GameHost.Find("Zukan_Menu(Clone)") != null, "The book");
        CampHost.Wait(2);
        CampHost.Press(Key.Escape);
        camp.Wait(static () => GameHost.Find("Zukan_Menu(Clone)") == null, "The end of the book");
        camp.WaitUntilFree();
        Assert.True(hud.isShown);

        // One touch has to open the kitchen. If the HUD still counted as hidden, this touch would
        // only bring it back, as the test above shows for a tap.
        EngineInput.feed.TouchBegan(1, GetPlace(camp.pot));
        GameHost.Step(3);
        EngineInput.feed.TouchEnded(1, GetPlace(camp.pot));
        camp.Wait(static () => GameHost.Find("Canvas_cook(Clone)/Exit") != null, "The kitchen");

        // The pattern matches whatever it is given and only names the point within the expression,
        // so the default is never returned.
        static Vector2 GetPlace(Component thing) =>
            EngineCamera.main!.WorldToScreen(thing.transform.position + Vector3.UnitY) is var point ? new(point.X, point.Y) : default;
    }

    /// <summary>An older version of the game had the dish.</summary>
    [Fact]
    public void CampOpensWithADishThatIsNoMore()
    {
        using var camp = new CampHost(static save =>
        {
            save.visitCharacter.Add(VisitCharacter.VisitType.Cooking, 0, Create(5));
            // No dish has the number 99. The guest who was added keeps the pot occupied, and the
            // camp has to open without the data of the dish.
            save.visitCharacter.GetCookingPot(0).SetVisitData(99, 0, 0, 1);
            save.visitCharacter.GetCookingPot(0).ChangeState(CookingPotState.Idle);
        });
        Assert.Equal(BaseCampCookingPot.StateType.Idle, camp.pot.CurrentStateType);
    }

    /// <summary>
    /// Puts a dish on the first pot that has had the given number of its expeditions. Old and new
    /// progress are set alike, so no growth is pending when the camp opens, and a test adds it with
    /// PlusProgress. The progress should be below the time, or the dish would not be halfway.
    /// </summary>
    private static void StartCooking(SaveData save, int time, int progress)
    {
        var dish = save.visitCharacter.GetCookingPot(0);
        dish.ChangeState(CookingPotState.Cooking);
        dish.SetVisitData(0, 0, 0, time);
        dish.cookingProgress = dish.cookingOldProgress = progress;
    }

    /// <summary>
    /// Needs the game's data in the hub, so it is called only once a host has started the game, as
    /// in the callbacks.
    /// </summary>
    private static SaveCharacterData Create(int species) =>
        ParameterCreator.CreateSaveCharacterData(new() { monsterNo = (MonsterNo)species, level = 5 }, hub.glimbleDataManager)!;
}
