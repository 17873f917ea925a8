/*
 * Checks taps, drags and pinches on objects in the scene, and the camera that links them to the
 * screen. The constructor sets up a camera, a field without a collider that hears gestures
 * anywhere, and a creature that is hit only in the middle of the screen. Their handlers write to
 * noted; the tests feed input, step, and compare heard, which also empties the notes.
 */
namespace Engine.Tests.Canvas;

using System.Numerics;
using R3;
using Xunit;

public sealed class GestureTests : CanvasFixture
{
    public GestureTests()
    {
        var camera = new SceneObject("Camera") { tag = "MainCamera" };
        camera.transform.position = new(0, 0, -50);
        camera.Add<Camera>();
        var field = new SceneObject("Field");
        field.Add<TapGesture>().tapped.Subscribe(tap => noted.Add($"field {tap.screenPosition.X}"));
        // The invariant format keeps the decimal point the same under any culture.
        field.Add<TransformGesture>().transformed.Subscribe(change =>
            noted.Add(FormattableString.Invariant($"{change.touchCount} by {change.deltaPosition.X:0} x {change.deltaScale:0.0}")));
        var creature = new SceneObject("Creature");
        creature.Add<SphereCollider>().radius = 3;
        creature.Add<TapGesture>().tapped.Subscribe(_ => noted.Add("creature"));
        Step();
    }

    [Fact]
    public void TapsReachWhatTheyHitAndTheWholeField()
    {
        Tap(640, 360);
        Assert.Equal("creature, field 640", heard);
        Tap(100, 100);
        Assert.Equal("field 100", heard);

        var button = Box("Button", 600, 300, 100, 100).sceneObject; // whatever lies on the canvas comes first
        PointerEvents.Of(button).clicked.Subscribe(_ => button.SetActive(false));
        // The first tap goes to the button, which switches itself off. The second then meets no
        // canvas element, yet must not reach the creature.
        Tap(640, 360);
        Tap(640, 360); // a double click means nothing behind it
        Assert.Equal("", heard);
    }

    [Fact] // A mouse moves a little while it is released.
    public void TapMaySwitchOffOthersThatAreTouched()
    {
        var first = new SceneObject("First").Add<TapGesture>();
        var second = new SceneObject("Second").Add<TapGesture>();
        // The first handler switches off a gesture that is touched by the same tap; the field must
        // still get its turn.
        first.tapped.Subscribe(_ => second.sceneObject.SetActive(false));
        Press(100, 100);
        Input.feed.MovePointer(new(101, 100));
        Release();
        Assert.Equal("field 101", heard);
    }

    [Fact] // Gauges and numbers stand over the heads of those they belong to.
    public void CameraFindsTheSameSpotOnTheScreen()
    {
        Screen.Resize(2100, 900);
        var spot = Camera.main!.WorldToScreen(new(4, 2, 10));
        // Z is the distance in front of the camera: 10 - (-50) = 60. A point behind it gets a
        // negative one.
        Assert.True(spot.X > Screen.width / 2 && spot.Y > Screen.height / 2 && spot.Z == 60);
        Assert.True(Vector3.Distance(new(4, 2, 10), Camera.main!.ScreenToWorld(spot)) < 0.01f);
        Assert.True(Camera.main!.WorldToScreen(new(0, 0, -60)).Z < 0);
    }

    [Fact] // A drag moves the ground from the moment it is one, without a jump; it ends in no tap.
    public void FieldIsDraggedAndPinched()
    {
        Press(100, 100);
        MoveTo(105, 100);
        // Five units are no drag yet. This move makes it one but reports nothing, so only the 20
        // units from 130 to 150 are heard.
        MoveTo(130, 100);
        MoveTo(150, 100);
        Release();
        Assert.Equal("1 by 20 x 1.0", heard);

        Input.feed.TouchBegan(1, new(400, 300));
        Input.feed.TouchBegan(2, new(500, 300));
        Step();
        Input.feed.TouchMoved(2, new(520, 300));
        Step();
        // The pinch counts from 400 and 520. The distance grows from 120 to 240, a scale of 2, and
        // the middle moves from 460 to 480, by 20.
        Input.feed.TouchMoved(1, new(360, 300));
        Input.feed.TouchMoved(2, new(600, 300));
        Step();
        Assert.Equal("2 by 20 x 2.0", heard);

        Input.feed.TouchEnded(1, new(360, 300));
        Step();
        Input.feed.TouchMoved(2, new(610, 300));
        Step(2);
        Input.feed.TouchMoved(2, new(640, 300));
        Step();
        Assert.EndsWith("1 by 30 x 1.0", heard);
        Input.feed.TouchEnded(2, new(640, 300));
        Step();

        // The wheel is reported as a pinch of two fingers that doesn't move.
        Input.feed.Scroll(new(0, 1));
        Step();
        Assert.Equal("2 by 0 x 1.1", heard);
    }

    [Fact] // A pin of the map may lie below the second finger.
    public void FieldIsPinchedWhereverTheSecondFingerLies()
    {
        // Even with multi-touch off, the second finger counts for the pinch: 120 to 240 units is a
        // scale of 2, and the middle goes from 460 to 520.
        Input.isMultiTouchEnabled = false;
        Box("Pin", 450, 250, 100, 100);
        Input.feed.TouchBegan(1, new(400, 300));
        Input.feed.TouchBegan(2, new(500, 300));
        Step();
        Input.feed.TouchMoved(2, new(520, 300));
        Step();
        Input.feed.TouchMoved(2, new(640, 300));
        Step();
        Assert.Equal("2 by 60 x 2.0", heard);
    }
}
