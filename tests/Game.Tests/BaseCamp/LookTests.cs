/*
 * Checks how the view of the camp follows fingers and stick, and what a tap means where things
 * overlap. Touch feeds finger positions frame by frame, and the effect is measured from outside:
 * Seen gives the first pot's spot on the screen, and distance tells how near the camera is. The
 * first test watches the HUD instead and has a Touch of its own for buttons.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;

public sealed class LookTests
{
    private static float distance => BaseCampFieldManager.instance.FieldCamera.distance;

    [Fact] // A finger on a button does nothing to the camp itself, which has counted on all the time.
    public void HudThatComesBackFromAMenuStays()
    {
        using var camp = new CampHost();
        // Long enough for the camp to count far without input. The four seconds near the end then
        // give the HUD time to vanish if that count still applied.
        CampHost.Wait(9);
        Touch("BaseCampGoodsManager/Window/Goods");
        // Exit may exist before it answers, so its readiness and the release of the field are
        // awaited too.
        camp.Wait(static () => GameHost.Find("Canvas_goods_Menu(Clone)/Exit") is { } exit && exit.Get<UIAnimator>().IsActiveButtonBC && !Controls.IsHeld(Held.Field), "The goods");
        CampHost.Wait(1);
        Touch("Canvas_goods_Menu(Clone)/Exit");
        camp.Wait(static () => GameHost.Find("Canvas_goods_Menu(Clone)") == null, "The end of the goods");
        CampHost.Wait(4);
        Assert.Equal(1, GameHost.Find("Canvas_Common_UI(Clone)/Right")!.Get<CanvasGroup>().alpha);

        static void Touch(string button)
        {
            var place = CampHost.Find(button)!.screenRect.center;
            EngineInput.feed.TouchBegan(1, place);
            GameHost.Step(3);
            EngineInput.feed.TouchEnded(1, place);
            GameHost.Step(3);
        }
    }

    [Fact]
    public void GroundFollowsTheFinger()
    {
        using var camp = new CampHost();
        var before = Seen(camp);
        Touch([new(640, 420)], [new(440, 420)]);
        CampHost.Wait(1);
        // The finger goes 200 to the left and the ground has to go along, within 40; the height
        // may hardly change.
        Assert.Equal(before.X - 200, Seen(camp).X, 40f);
        Assert.Equal(before.Y, Seen(camp).Y, 20f);
    }

    [Fact]
    public void TwoFingersBringTheCampNearerButNotTooNear()
    {
        using var camp = new CampHost();
        var before = distance;
        Touch([new(540, 420), new(740, 420)], [new(500, 420), new(780, 420)]);
        // The gap grows from 200 to 280, by 1.4, so the distance may shrink to 1/1.4 of what it
        // was, about 71 percent, but not below.
        Assert.InRange(distance, before / 1.4f, before * 0.9f);
        // Each of these widens the gap sixfold, from 80 to 480. Without a limit the distance would
        // end far below the range checked next.
        for (var i = 0; i < 5; i++)
            Touch([new(600, 420), new(680, 420)], [new(400, 420), new(880, 420)]);
        Assert.InRange(distance, before * 0.3f, before * 0.6f); // and there it stays
    }

    [Fact]
    public void StickLooksAround()
    {
        using var camp = new CampHost();
        var before = Seen(camp);
        EngineInput.feed.SetAxis(PadAxis.RightX, 1);
        CampHost.Wait(0.5f);
        // The axis keeps its value until it is set again, so without this the view would go on
        // moving.
        EngineInput.feed.SetAxis(PadAxis.RightX, 0);
        Assert.True(Seen(camp).X < before.X - 50, $"The pot was seen at {before}, now at {Seen(camp)}");
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(1, false, true)] // the player doesn't have this pot yet
    public void TapMeansWhatIsNearestToIt(int potPlace, bool isTapOnCreature, bool isCreatureMeant = false)
    {
        using var camp = new CampHost();
        var (creature, pot) = (BaseCampFieldManager.instance.creatures[0], BaseCampPotManager.instance.GetBaseCampCookingPot(potPlace));
        // A tap on the creature means the creature in any case; the third row adds the tap on a
        // pot that can't be used.
        isCreatureMeant |= isTapOnCreature;
        // Stopped first, so that it doesn't walk away from the spot it is put on.
        creature.Stop();
        creature.transform.position = pot.transform.position - 4.5f * Vector3.UnitZ; // hides the pot, had it the shape of its collider
        GameHost.Step(2);
        var point = EngineCamera.main!.WorldToScreen((isTapOnCreature ? creature.Find<Collider>() : pot.Find<Collider>())!.worldCenter);
        var (origin, direction) = EngineCamera.main!.ScreenRay(new(point.X, point.Y));
        // Makes sure that the creature is hit first even where the pot is aimed at. Otherwise the
        // case of the hidden pot would prove nothing.
        Assert.True(Physics.Raycast(origin, direction, 1000, Physics.ALL_LAYERS, out var hit) && hit.collider.Find<BaseCampCharacter>() == creature);

        GameHost.Tap(new Vector2(point.X, point.Y));
        CampHost.Wait(2);
        // No kitchen on the screen means that the tap went to the creature.
        Assert.Equal(isCreatureMeant, CampHost.Find("Canvas_cook(Clone)/Pot") == null);
    }

    /// <summary>Where the first pot is on the screen.</summary>
    private static Vector3 Seen(CampHost camp) => EngineCamera.main!.WorldToScreen(camp.pot.transform.position);

    /// <summary>
    /// Moves finger i from from[i] to to[i]; both arrays need the same length. Fingers are numbered
    /// from 1.
    /// </summary>
    private static void Touch(Vector2[] from, Vector2[] to)
    {
        const int FRAMES = 20;
        for (var finger = 0; finger < from.Length; finger++)
            EngineInput.feed.TouchBegan(finger + 1, from[finger]);
        GameHost.Step(2);
        for (var frame = 1; frame <= FRAMES; frame++)
        {
            // The cast keeps the fraction, which would be 0 until the last frame in whole numbers.
            // From 640 to 440 a finger moves 10 a frame and ends exactly on its goal.
            for (var finger = 0; finger < from.Length; finger++)
                EngineInput.feed.TouchMoved(finger + 1, Vector2.Lerp(from[finger], to[finger], frame / (float)FRAMES));
            GameHost.Step();
        }
        for (var finger = 0; finger < from.Length; finger++)
            EngineInput.feed.TouchEnded(finger + 1, to[finger]);
        GameHost.Step(2);
    }
}
