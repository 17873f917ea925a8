/*
 * Plays the lessons of the camp from a given step and checks that each action leads to the step
 * that should follow. Begin writes the step into the save and starts a CampHost in lesson mode;
 * from there the tests tap their way on, while Expect and WaitFor compare TutorialProgress.GetNow
 * with the step wanted. The order of the taps is the lesson's own: windows have to be closed and
 * guides read before the camp answers again, so a tap can't be moved or left out alone.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;

public sealed class LessonTests
{
    private const string OK = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";
    /// <summary>
    /// Left is yes and Right is no in this window, whereas the window with one button calls it
    /// Right.
    /// </summary>
    private const string YES = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left";
    private const string NO = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Right";
    private const string WELCOME = "Canvas_GetByebye(Clone)/Exit";

    [Fact]
    public void FirstMealBringsTheFirstGuests()
    {
        using var camp = Begin(TutorialSeq.Seq_2000_Dialog_BaseCamp);
        camp.Tap(OK);
        camp.WaitUntilFree();
        Expect(TutorialSeq.Seq_2100_Guide_BaseCamp);

        camp.Tap(camp.pot);
        Read(camp);
        WaitFor(camp, TutorialSeq.Seq_2300_Guide_BaseCamp);
        CampHost.Wait(1);
        // Has to be refused, as the first round of the loop expects slot 0 to be free.
        camp.Drag("Shelf/Item3", "Pot/Small/Slot0"); // not yet
        // The right ingredient over the wrong slot: no slot gets a ring.
        Assert.Empty(CampHost.Carry("Shelf/Item1", PlaceOf(3))); // not there
        // Shelf item and slot in the order the guide asks for. Another order would fail, since the
        // other items are blocked at each step.
        foreach (var (item, place) in new[] { (1, 0), (1, 1), (3, 2), (3, 3), (5, 4) })
        {
            Assert.Equal([item], Enumerable.Range(1, 10).Where(static number => CampHost.Find($"Canvas_cook(Clone)/Shelf/Item{number}/Short") == null)); // the others are dim
            // No ring at all is accepted; a ring around another item is not.
            Assert.DoesNotContain(CampHost.FindRinged("Shelf"), ringed => ringed != $"Item{item}");
            // The rounds try the three ways to fill a slot: carrying, two taps on the shelf, and a
            // tap on the shelf followed by one on the slot.
            if (place == 0)
                Assert.Equal(["Slot0"], CampHost.Carry($"Shelf/Item{item}", PlaceOf(place)));
            else if (place == 1)
                camp.TapTwice($"Shelf/Item{item}");
            else
            {
                camp.Tap($"Canvas_cook(Clone)/Shelf/Item{item}");
                CampHost.Wait(1);
                camp.Tap($"Canvas_cook(Clone)/Pot/Small/Slot{place}");
                CampHost.Wait(1);
            }
        }
        Expect(TutorialSeq.Seq_2400_Guide_BaseCamp);
        camp.Tap("Canvas_cook(Clone)/Pot/Start");
        // Waiting for the grey button also makes sure that the window is there before yes is
        // tapped.
        camp.Wait(static () => GameHost.Find(NO)?.Get<ButtonLook>() is { isOff: true }, "A grey no, which doesn't answer yet");
        camp.Tap(YES);
        Read(camp);
        WaitFor(camp, TutorialSeq.Seq_2700_Guide_BaseCamp);
        camp.WaitUntilFree();

        camp.Tap(camp.pot);
        camp.Tap(OK);
        camp.Tap("Canvas_window_FS_buy(Clone)/Window/Buttons/Left"); // with tickets that are a present
        WaitFor(camp, TutorialSeq.Seq_3000_Guide_BaseCamp);
        camp.WaitUntilFree();
        CampHost.Wait(1);
        camp.Tap(camp.pot);
        camp.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        camp.Tap(WELCOME);
        camp.Tap(OK);
        WaitFor(camp, TutorialSeq.Seq_3200_Guide_BaseCamp);
        camp.WaitUntilFree();
        Assert.Contains(BaseCampFieldManager.instance.creatures, static creature => creature.IsMember); // the first friend is still there

        // Lies 6 above the highest point that hits the creature, so a near miss has to count as a
        // tap on it.
        GameHost.Tap(FindUpperEdge(BaseCampFieldManager.instance.GetVisitTutorialCharacter()[0]) + 6 * Vector2.UnitY); // its ears
        camp.Tap(WELCOME);
        camp.Tap(OK);
        WaitFor(camp, TutorialSeq.Seq_3400_Guide_BaseCamp);
        Assert.Equal(3, camp.save.characterStorage.GetDataCount());
        Assert.Equal(SaveCookingPot.CookingPotState.None, camp.dish.state);
        Assert.Equal(["Edit"], AnsweringHudButtons());
    }

    private static Vector2 PlaceOf(int slot) => CampHost.Find($"Canvas_cook(Clone)/Pot/Small/Slot{slot}")!.screenRect.center;

    /// <summary>The highest place on the screen at which a creature can be tapped.</summary>
    private static Vector2 FindUpperEdge(BaseCampCharacter creature)
    {
        // Climbs from the middle of the collider in steps of one until the next point no longer
        // hits. If the point just above the middle is already covered, the middle itself is
        // returned.
        var middle = EngineCamera.main!.WorldToScreen(creature.Get<Collider>().worldCenter);
        var point = new Vector2(middle.X, middle.Y);
        while (IsHit(point + Vector2.UnitY))
            point += Vector2.UnitY;
        return point;

        bool IsHit(Vector2 place)
        {
            var (origin, direction) = EngineCamera.main!.ScreenRay(place);
            // The ray has to meet this creature first; something standing before it ends the
            // climb.
            return Physics.Raycast(origin, direction, 1000, Physics.ALL_LAYERS, out var hit) && hit.collider.Find<BaseCampCharacter>() == creature;
        }
    }

    [Fact]
    public void SecondMealIsLeftToTheBestSet()
    {
        using var camp = Begin(TutorialSeq.Seq_3610_Dialog_BaseCamp);
        camp.Tap(OK);
        camp.WaitUntilFree();
        camp.Tap(camp.pot);
        WaitFor(camp, TutorialSeq.Seq_3630_Guide_BaseCamp);
        camp.Tap("Canvas_cook(Clone)/Pot/Best");
        // Closes the window that follows the best set; Start comes after it.
        camp.Tap(OK);
        camp.Tap("Canvas_cook(Clone)/Pot/Start");
        camp.Tap(YES);
        camp.Tap(OK);
        WaitFor(camp, TutorialSeq.Seq_3700_Guide_BaseCamp);
        Assert.Equal(SaveCookingPot.CookingPotState.Cooking, camp.dish.state);
        Assert.Equal(["Travel"], AnsweringHudButtons());
    }

    [Fact]
    public void StoryIsToldBeforeTheWayToTheMap()
    {
        using var camp = Begin(TutorialSeq.Seq_1100_Story_BaseCamp);
        var pages = 0;
        // Taps the middle of a 1280 by 720 screen until the story has reached its end. The bound
        // keeps a stuck story from looping forever: it fails after 20 taps.
        while (TutorialProgress.GetNow() != TutorialSeq.Seq_1300_Guide_BaseCamp)
        {
            Assert.True(pages++ < 20, "The story doesn't end");
            CampHost.Wait(2);
            GameHost.Tap(new Vector2(640, 360));
        }
        Assert.True(pages > 1, "There was no story");
        camp.WaitUntilFree();
        // Asks which buttons accept a tap, while the next check asks which ones aren't grey. Both
        // must name the same button, or the player would be misled.
        Assert.Equal(["Travel"], AnsweringHudButtons());
        Assert.Equal(["Travel"], new[] { "Left/Options", "Left/Book", "Team/Edit", "Right/Travel" }
            .Select(static path => GameHost.Find("Canvas_Common_UI(Clone)/" + path)!).Where(static button => !button.Get<ButtonLook>().isOff).Select(static button => button.name));
    }

    /// <summary>
    /// The step is stored before the camp starts, so the camp opens right there and earlier steps
    /// needn't be played.
    /// </summary>
    private static CampHost Begin(TutorialSeq step) => new(save =>
    {
        save.flagWork.SetWork(Work.TutorialSeq, (int)step);
        save.SaveStop();
    }, isLesson: true);

    /// <summary>Turns over all pages of a guide.</summary>
    private static void Read(CampHost camp)
    {
        const string GUIDE = "Canvas_windowgeneral_asobikata(Clone)/Window";
        camp.Wait(static () => GameHost.Find(GUIDE) != null, "The guide");
        CampHost.Wait(1);
        // The arrow to the right is missing on the last page, which ends the loop; a guide of one
        // page is closed at once.
        while (GameHost.Find(GUIDE + "/Body/Right") != null)
            camp.Tap(GUIDE + "/Body/Right");
        camp.Tap(GUIDE + "/Buttons/Close");
    }

    private static void Expect(TutorialSeq step) => Assert.Equal(step, TutorialProgress.GetNow());
    /// <summary>
    /// The message is put together before the waiting begins, so on a failure it names the step at
    /// which the wait started, not the one where it got stuck.
    /// </summary>
    private static void WaitFor(CampHost camp, TutorialSeq step) => camp.Wait(() => TutorialProgress.GetNow() == step, $"Step {step} after {TutorialProgress.GetNow()}");

    private static string[] AnsweringHudButtons()
    {
        CampHost.Wait(1);
        // A button answers when ExecuteButtonInterrupt returns false. Animators without a
        // ButtonLook are no buttons and are left out.
        return [.. hud.sceneObject.FindAll<UIAnimator>().Where(static button => button.Find<ButtonLook>() != null && !button.ExecuteButtonInterrupt()).Select(static button => button.name)];
    }
}
