/*
 * Feeds key, pad and mouse input through EngineInput.feed into small scenes of boxes, and checks
 * where the pointer goes and what gets pressed. Callbacks on buttons, icons and the input manager
 * write words into m_heard; a test reads them through heard, which also empties the list, so an
 * assertion covers what came since the last read. The usual order is to build the boxes, call Step
 * so that the loop takes them in, send input, and step or wait again before comparing. Some tests
 * compare input.screenPosition or a scale instead of words.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class InputTests : ScreenFixture
{
    private readonly List<string> m_heard = [];

    private static InputManager input => InputManager.instance;

    private string heard
    {
        get
        {
            var all = string.Join(", ", m_heard);
            m_heard.Clear();
            return all;
        }
    }

    /// <summary>
    /// The box lies around the given middle, with y growing upwards: a button at 800, 380 spans 750
    /// to 850 and 350 to 410. Press and release are noted apart, so a test can tell a full tap from
    /// a hold.
    /// </summary>
    private SceneObject Button(string name, float x, float y)
    {
        var button = Box(name, x, y, 100, 60);
        PointerEvents.Of(button).pressed.Subscribe(_ => m_heard.Add($"{name} down"));
        PointerEvents.Of(button).released.Subscribe(_ => m_heard.Add($"{name} up"));
        return button;
    }

    [Theory] // keys and the pad do the same
    [InlineData(Key.Right, Key.Space)]
    [InlineData(Key.D, Key.Enter)]
    public void ArrowsLeadFromButtonToButton(Key way, Key tap)
    {
        // Later boxes lie over earlier ones, so the veil has to come before the buttons to fill
        // the screen behind them.
        Box("Veil", 640, 360, 1280, 720).Add<PointerSwallower>();
        Button("Here", 640, 360);
        Button("Far", 1000, 360);
        Button("Near", 800, 380);
        Button("Hidden", 760, 100);
        // Reaching from 660 to 860 and from 0 to 200, it buries Hidden, which must not be chosen
        // although its 760 comes before Near's 800.
        Box("Cover", 760, 100, 200, 200);
        Step();
        if (way == Key.Right)
            Type(way);
        else
        {
            EngineInput.feed.KeyDown(way); // the stick takes the pointer anywhere
            // Holding D moves the pointer bit by bit instead of jumping, so the loop runs until it
            // is inside Near, which spans 750 to 850.
            while (input.screenPosition.X < 800)
                Step();
            EngineInput.feed.KeyUp(way);
        }
        Type(tap);
        Assert.Equal("Near down, Near up", heard);
    }

    /// <summary>
    /// Seen from the middle at 640, 360, Beside is 140 to the right and 10 higher, Above 140 to the
    /// left and 240 higher. Up has to take Above although Beside is closer.
    /// </summary>
    [Fact] // a little higher is not above
    public void ArrowsKeepTheirDirection()
    {
        Button("Beside", 780, 370);
        Button("Above", 500, 600);
        Step();
        Type(Key.Up);
        Type(Key.Space);
        Assert.Equal("Above down, Above up", heard);
        Type(Key.Right);
        Type(Key.Space);
        Assert.Equal("Beside down, Beside up", heard);
        // Neither may be taken from Beside at 780, 370: Way out is 70 to the right but 290 higher,
        // and Beyond the edge begins at 1350, past the screen's width of 1280.
        Button("Way out", 850, 660);
        Button("Beyond the edge", 1400, 370);
        Type(Key.Right);
        Type(Key.Space);
        Assert.Equal("Beside down, Beside up", heard); // the row ends here
    }

    [Fact]
    public void ArrowsScrollAListToItsEndAndBackOutOfIt()
    {
        Button("Tab", 640, 600);
        Button("Below the list", 640, 60);
        var view = Box("View", 640, 360, 300, 250);
        view.Add<RectMask>();
        // The view spans 235 to 485 and the content -15 to 485, so their tops meet and 250 hangs
        // out below. The rows sit at 435, 335, 235, 135 and 35; reaching the last two takes
        // scrolling.
        var content = Box("Content", 640, 235, 300, 500, view.transform);
        view.Add<ScrollRect>().content = (RectTransform)content.transform;
        for (var row = 0; row < 5; row++)
            Button($"Row {row}", 640, 435 - row * 100).transform.SetParent(content.transform);
        input.screenPosition = new(640, 600);
        Step();
        // One press must mean one row, so Below the list may not be reached before Row 4, nor Tab
        // before Row 0. The way up starts where the way down ended.
        foreach (var (way, expected) in new[] { (Key.Down, "Row 0, Row 1, Row 2, Row 3, Row 4, Below the list"), (Key.Up, "Row 4, Row 3, Row 2, Row 1, Row 0, Tab") })
            foreach (var name in expected.Split(", "))
            {
                Type(way);
                Type(Key.Space);
                Assert.Equal($"{name} down, {name} up", heard);
            }
        // This press goes from Tab to Row 0. A fresh press on Row 4 would leave the list, as the
        // loop above shows, but a held key has to stop there.
        Type(Key.Down);
        EngineInput.feed.KeyDown(Key.Down); // held, it stays in the list
        Wait(2);
        EngineInput.feed.KeyUp(Key.Down);
        Type(Key.Space);
        Assert.Equal("Row 4 down, Row 4 up", heard);
    }

    [Theory] // at the lower edge of the screen
    [InlineData(66, false)] // from above it lay on the words there
    [InlineData(110, true)] // in the middle it would lie on what the button shows
    public void HandComesFromWhereItCoversLeast(float height, bool isFromAbove)
    {
        Button("Elsewhere", 640, 360);
        var low = Button("Low", 640, 60);
        ((RectTransform)low.transform).sizeDelta = new(230, height);
        Type(Key.Down);
        // No frame passes between this call and the check, so the side has to be settled without
        // waiting for an update.
        InputManager.instance.hand.PointAt(low);
        Assert.Equal(isFromAbove, InputManager.instance.hand.isFromAbove);
    }

    /// <summary>
    /// The arrow has to carry the icon past On the way, which has no TriggerArea, and past
    /// Neighbour, which has one but shares the icon's tag List, to Place at 900.
    /// </summary>
    [Fact]
    public void IconsAreDraggedWithKeys()
    {
        var icon = Box("Icon", 500, 360, 80, 80).Add<IconController>();
        icon.Initialize();
        icon.sceneObject.tag = "List";
        // The key is held for 0.8 seconds before the arrow, yet the expected text has no "held" in
        // it: that wait must not turn into a long press.
        icon.OnStartLongPressObservable.Subscribe(_ => m_heard.Add("held"));
        icon.OnEndDragObservable.Subscribe(other => m_heard.Add($"drop on {other?.name}"));
        Button("Place", 900, 360).Add<TriggerArea>();
        Button("On the way", 700, 360);
        var neighbour = Button("Neighbour", 720, 360);
        neighbour.transform.SetParent(Box("List", 720, 360, 100, 60).Add<ScrollRect>().transform);
        neighbour.Add<TriggerArea>();
        neighbour.tag = "List";
        Type(Key.Left);
        EngineInput.feed.KeyDown(Key.Space);
        Wait(0.8f); // time to find the arrow
        // The mouse jumps far from the icon while the key is down. The drag must go on from the
        // icon, or the arrow would start from the wrong point.
        EngineInput.feed.MovePointer(new(300, 100)); // somebody has bumped the mouse
        Step(3);
        Type(Key.Right);
        Step(3);
        EngineInput.feed.KeyUp(Key.Space);
        Step(3);
        Assert.Equal("drop on Place", heard);
    }

    /// <summary>
    /// From the icon at 900, 360 the box at 500 is level, while Aside is 40 to the left and 260
    /// down. Aside wins just when its isWaiting is set.
    /// </summary>
    [Theory] // the lit place lies far aside, the other one straight ahead
    [InlineData(true, 860, 100)]
    [InlineData(false, 500, 360)]
    public void KeysCarryToPlacesThatWait(bool isWaiting, float x, float y)
    {
        var icon = Box("Icon", 900, 360, 80, 80).Add<IconController>();
        icon.Initialize();
        Box("Straight ahead", 500, 360, 80, 80).Add<TriggerArea>();
        var aside = Box("Aside", 860, 100, 80, 80).Add<TriggerArea>();
        // The flag changes when the drag starts, so the choice has to read it when the arrow is
        // typed, not when the scene is built.
        icon.OnStartDragObservable.Subscribe(_ => aside.isWaiting = isWaiting);
        input.screenPosition = new(900, 360);
        Step();
        EngineInput.feed.KeyDown(Key.Space);
        Step(3);
        Type(Key.Left);
        Assert.Equal(new(x, y), input.screenPosition);
    }

    /// <summary>
    /// Notes the name once, when the action given to the manager runs, so a tap gives one word here
    /// and not the down and up of Button.
    /// </summary>
    private UIAnimator Answering(string name, float x, UIAnimatorManager buttons, int layer)
    {
        var button = Author(Box(name, x, 360, 100, 60).Add<UIAnimator>(), ("m_isButtonUI", true));
        buttons.Add(button, () => m_heard.Add(name), layer: layer);
        return button;
    }

    /// <summary>
    /// Layer 0 is the screen with Way out, First and Next, and layer 1 the window with No and Yes.
    /// BeginAt names the button on which the hand starts in a layer.
    /// </summary>
    [Fact]
    public void HandBeginsWhereAScreenSaysAndReturnsWhenItHasClosed()
    {
        new SceneObject("All").Add<UIAnimatorManagerAccessor>().Initialize();
        var buttons = new UIAnimatorManager(2);
        Answering("Way out", 200, buttons, 0);
        var first = Answering("First", 600, buttons, 0);
        var next = Answering("Next", 1000, buttons, 0);
        Answering("No", 400, buttons, 1);
        buttons.BeginAt(0, first);
        buttons.BeginAt(1, Answering("Yes", 800, buttons, 1));
        EngineInput.feed.MovePointer(new(640, 100));
        buttons.Activate(0);
        Step();
        Type(Key.Enter); // shows the hand, and presses nothing that nobody has seen
        Assert.Equal(("", MiddleOf(first.sceneObject)), (heard, input.screenPosition));
        Type(Key.Right);
        Type(Key.Enter);
        Assert.Equal("Next", heard);

        var window = Controls.Cover(canvas.Get<Canvas>(), buttons, 1);
        Type(Key.Enter); // one too many means what has just been pressed
        Assert.Equal("", heard);
        Step(25);
        Type(Key.Enter);
        Assert.Equal("Yes", heard);
        // Next was pressed last on layer 0, so the hand has to come back to it although BeginAt
        // named First. First takes over once Next is inactive.
        window.Dispose();
        Step(25);
        Type(Key.Enter);
        Assert.Equal("Next", heard);

        next.sceneObject.SetActive(false); // sold out
        Step(25);
        Type(Key.Enter);
        Assert.Equal("First", heard);
    }

    [Fact] // as after a question, while the camp comes back
    public void HandIsNotSeenWhereItsButtonWas()
    {
        var cursor = SceneObject.Copy(Bundle.Open("prefabs_resident")!.Load<Template>("Canvas_Input")!).Get<InputCursor>();
        cursor.Initialize();
        var yes = Button("Yes", 900, 360);
        Button("Elsewhere", 300, 360);
        Step();
        Type(Key.Right);
        yes.SetActive(false);
        // The calls run from left to right, and the order matters. First no key moves the hand off
        // the button that has gone, so its scale is 0; then Left takes it to Elsewhere, where the
        // scale is 1 again.
        Assert.Equal((0, 1), (SeenAfter(Key.None), SeenAfter(Key.Left)));

        float SeenAfter(Key key)
        {
            Type(key);
            Wait(0.5f);
            return cursor.transform.FindChild("Cursor")!.localScale.X;
        }
    }

    [Fact] // as the power of a stage beside the pin of its place
    public void WhatIsWrittenBesideAButtonBelongsToIt()
    {
        new SceneObject("All").Add<UIAnimatorManagerAccessor>().Initialize();
        var buttons = new UIAnimatorManager(1);
        buttons.BeginAt(0, Answering("First", 400, buttons, 0));
        // Words is a child of Pin but lies beside it: Pin ends at 850, where Words begins. The
        // point 900 is on the child alone, and the tap still has to run the parent's action.
        Box("Words", 900, 360, 100, 60, Answering("Pin", 800, buttons, 0).transform);
        buttons.Activate(0);
        Step();
        Type(Key.Right);
        input.screenPosition = new(900, 360);
        Step(25);
        Type(Key.Enter);
        Assert.Equal("Pin", heard);
    }

    /// <summary>
    /// Second is 200 to the right of First, so an arrow that both showed and moved the hand would
    /// end there. The first arrow may do no more than show it.
    /// </summary>
    [Fact]
    public void TheArrowThatShowsTheHandLeavesItOnTheFirstCell()
    {
        new SceneObject("All").Add<UIAnimatorManagerAccessor>().Initialize();
        var list = Box("List", 640, 360, 900, 200).Add<ScrollRect>();
        list.content = (RectTransform)Box("Content", 640, 360, 900, 200, list.transform).transform;
        var buttons = new UIAnimatorManager(1);
        var first = Answering("First", 400, buttons, 0);
        first.transform.SetParent(list.content);
        Answering("Second", 600, buttons, 0).transform.SetParent(list.content);
        buttons.BeginAt(0, first);
        buttons.Activate(0);
        Step();
        Type(Key.Right);
        Assert.Equal(MiddleOf(first.sceneObject), input.screenPosition);
    }

    /// <summary>
    /// The key goes down while the input is inactive and is still down when it is active again.
    /// That old hold must not count as a new press on Middle.
    /// </summary>
    [Fact]
    public void WhatIsHeldWhileASceneChangesPressesNothing()
    {
        Button("Middle", 640, 360);
        Step();
        input.isActive = false;
        EngineInput.feed.KeyDown(Key.Space);
        Step(3);
        input.isActive = true;
        Step(3);
        Assert.Equal("", heard);
    }

    /// <summary>
    /// No arrow comes before the first key, so the marker's first target has to bring the pointer
    /// to the icon. Left then leads to the second target, Place, 400 to the left and 160 down, and
    /// not to Other place, which is level and 140 away.
    /// </summary>
    [Fact]
    public void KeysGoWhereALessonPoints()
    {
        var icon = Box("Icon", 900, 360, 80, 80).Add<IconController>();
        icon.Initialize();
        icon.OnEndDragObservable.Subscribe(area => m_heard.Add($"drop on {area?.name}"));
        var other = Button("Other place", 760, 360);
        other.Add<TriggerArea>();
        var place = Button("Place", 500, 200);
        place.Add<TriggerArea>();
        var hand = new SceneObject("Hand", canvas.transform);
        Author(hand.Add<TutorialGuideMarker>(), ("m_marker", new SceneObject("Marker", hand.transform).transform)).SetTarget(icon.transform, place.transform);
        // With the marker hidden as soon as the drag starts, its goal must still be known when the
        // arrow is typed.
        icon.OnStartDragObservable.Subscribe(_ => hand.SetActive(false)); // another one may follow
        Step();
        EngineInput.feed.KeyDown(Key.Space);
        Step(3);
        Type(Key.Left);
        Step(3);
        EngineInput.feed.KeyUp(Key.Space);
        Step(3);
        Assert.Equal("drop on Place", heard);

        hand.SetActive(true);
        hand.Get<TutorialGuideMarker>().SetTarget(other.transform);
        Step();
        Type(Key.Space);
        Assert.Equal("Other place down, Other place up", heard);
    }

    /// <summary>
    /// The marker's scale tells whether the lesson points: 0 while the button does not answer, 1
    /// while it does, and 0 again once a veil made later lies over it.
    /// </summary>
    [Fact]
    public void LessonsPointAtWhatAnswers()
    {
        var button = Author(Button("Button", 640, 360).Add<UIAnimator>(), ("m_isButtonUI", true));
        button.Initialize(ButtonStates.general);
        var hand = new SceneObject("Hand", canvas.transform);
        var marker = new SceneObject("Marker", hand.transform).transform;
        Author(hand.Add<TutorialGuideMarker>(), ("m_marker", marker)).SetTarget(button.transform);
        Assert.Equal((0, 1), (ShownWhile(false), ShownWhile(true)));
        Author(Box("Veil", 640, 360, 1280, 720).Add<UIAnimator>(), ("m_isButtonUI", true)).Initialize(ButtonStates.general);
        Assert.Equal(0, ShownWhile(true));

        float ShownWhile(bool isAnswering)
        {
            button.IsActiveButton = isAnswering;
            Step();
            return marker.localScale.X;
        }
    }

    [Fact]
    public void MouseTakesOverAtOnceAndLeavesNothingPressed()
    {
        Button("Middle", 640, 360);
        var left = PointerEvents.Of(Button("Left", 200, 360));
        left.scrolled.Subscribe(_ => m_heard.Add("Left turned"));
        // The axis acts as a button here: at -1 it presses and holds what lies under the pointer,
        // at 0 it lets go.
        EngineInput.feed.SetAxis(PadAxis.Triggers, -1);
        Step(3);
        Assert.True(InputManager.isExistAndActive);
        Assert.Equal("Middle down", heard);
        // The pad still holds Middle when the mouse presses Left, so Middle has to be let go
        // first; hence its up comes before Left's down.
        PressAt(new(200, 360));
        Lift();
        Assert.Equal("Middle up, Left down, Left up", heard);
        Assert.False(InputManager.isExistAndActive);

        // The pad goes on where the mouse was, not where nobody sees its hand.
        EngineInput.feed.SetAxis(PadAxis.Triggers, 0);
        // The axis had stayed at -1 since Middle was pressed. These frames at 0 make the next -1 a
        // new press.
        Step(2);
        EngineInput.feed.SetAxis(PadAxis.Triggers, -1);
        Step(3);
        Assert.Equal("Left down", heard);
        EngineInput.feed.Scroll(new(0, 1));
        Step();
        Assert.Equal("Left up, Left turned", heard);

        EngineInput.feed.SetAxis(PadAxis.Triggers, 0);
        Type(Key.Down);
        // A shift of 5 is too small for the mouse to take over, while the later one to 300 is
        // enough. That one also leaves Left, which ends at 250, so exited fires.
        EngineInput.feed.MovePointer(new(205, 360)); // somebody has leant on the table
        Step();
        Assert.True(InputManager.isExistAndActive);
        left.exited.Subscribe(_ => m_heard.Add("Left dark"));
        EngineInput.feed.MovePointer(new(300, 360));
        Step();
        Assert.Equal((false, "Left dark"), (InputManager.isExistAndActive, heard));
    }

    /// <summary>
    /// The arrow has to skip the greyed button at 760 and the one at 880 whose animator does not
    /// answer. No icon is carried, so the TriggerArea at 700, 200 is no goal either.
    /// </summary>
    [Fact]
    public void ArrowsPassByWhatCantBePressed()
    {
        foreach (var (x, isGrey, isSilent) in new[] { (760, true, false), (880, false, true), (1000, false, false) })
        {
            var button = Button($"At {x}", x, 360);
            Author(button.Add<ButtonLook>(), ("m_isOff", isGrey), ("m_face", button.Add<Image>()));
            var animator = Author(button.Add<UIAnimator>(), ("m_isButtonUI", true));
            animator.Initialize(ButtonStates.general);
            animator.IsActiveButton = !isSilent;
        }
        Box("Place for an icon", 700, 200, 50, 50).Add<TriggerArea>();
        Step();
        EngineInput.feed.KeyDown(Key.Enter); // as if it carried something
        Step(2);
        Type(Key.Right);
        Assert.Equal(new(1000, 360), input.screenPosition);
    }

    /// <summary>
    /// Locked continues the row but cannot be pressed. Below, 120 to the right and 120 down, could
    /// be, yet the hand has to stay on Here instead of dropping out of the row.
    /// </summary>
    [Fact] // as that of the stages, of which the next one is locked
    public void ARowIsNotLeftWhereItGoesOn()
    {
        Button("Here", 640, 360);
        Button("Below", 760, 240);
        var locked = Author(Button("Locked", 800, 360).Add<UIAnimator>(), ("m_isButtonUI", true));
        locked.Initialize(ButtonStates.general);
        locked.IsActiveButton = false;
        Step();
        Type(Key.Right);
        Type(Key.Space);
        Assert.Equal("Here down, Here up", heard);
    }

    [Fact]
    public void PadIsLaidAsideAfterAWhileEvenIfTheGameStands()
    {
        input.onMoved.Subscribe(_ => m_heard.Add("taken up"));
        input.onStoped.Subscribe(_ => m_heard.Add("laid aside"));
        input.GetButtonUpObservable(Kelvo.Input.Button.Start).Subscribe(_ => m_heard.Add("start"));
        // Game time stands still at this scale, so the wait until the pad is laid aside has to run
        // on unscaled time.
        Time.scale = 0;
        EngineInput.feed.SetButton(PadButton.Start, true);
        Step(2);
        EngineInput.feed.SetButton(PadButton.Start, false);
        Step(2);
        Assert.Equal("taken up, start", heard);
        // The two waits bracket the limit: still in use after 4.8 quiet seconds, laid aside by
        // 5.2, give or take the frames stepped before.
        Wait(4.8f);
        Assert.Equal("", heard);
        Wait(0.4f);
        Assert.Equal("laid aside", heard);
    }

    [Fact]
    public void StickScrollsListsAsFastAtAnyFrameRate()
    {
        var list = Box("List", 640, 360, 300, 300);
        var steps = 0f;
        PointerEvents.Of(list).scrolled.Subscribe(pointer => steps += pointer.scroll.Y);
        EngineInput.feed.SetAxis(PadAxis.RightY, 1);
        Step(2);
        steps = 0;
        Wait(1);
        Assert.Equal(15, steps, 0.1f);
        steps = 0;
        // Ten frames of 0.1 seconds make one second, so a full push must again give 15 steps, 1.5
        // in a frame. A fixed amount per frame would break this.
        for (var i = 0; i < 10; i++)
            GameLoop.Step(0.1f);
        Assert.Equal(15, steps, 0.1f);
    }

    [Theory] // Alt+Enter on a screen of another shape; the mouse, which nobody touches, is elsewhere on it, too
    [InlineData(0)]
    [InlineData(6)]
    public void HandStaysOnItsButtonInAWindowOfAnotherShape(float rest)
    {
        // The button hangs on the upper right corner, 80 in and 60 down, so it moves when the
        // screen changes shape. Its position is set after the anchors, as moving them can shift
        // it.
        var corner = (RectTransform)Button("Corner", 1200, 660).transform;
        corner.anchorMin = corner.anchorMax = Vector2.One;
        corner.position = new(1200, 660, 0);
        EngineInput.feed.MovePointer(new(700, 300));
        Step();
        Type(Key.Right);
        // Six seconds is past the five or so after which the pad is laid aside, so the tap has to
        // find Corner both with the hand in use and after a rest.
        Wait(rest);
        Screen.Resize(1280, 960);
        EngineInput.feed.MovePointer(new(700, 540));
        Step(2);
        Type(Key.Space);
        Assert.Equal("Corner down, Corner up", heard);
    }

    [Fact] // a pad tells all windows what is pressed, not only the one that the player looks at
    public void PadIsNotHeardWhileThePlayerLooksElsewhere()
    {
        Button("Middle", 640, 360);
        input.GetButtonDownObservable(Kelvo.Input.Button.Start).Subscribe(_ => m_heard.Add("start"));
        Step();
        GameLoop.SetPaused(true);
        EngineInput.feed.SetAxis(PadAxis.Triggers, -1);
        EngineInput.feed.SetButton(PadButton.Start, true);
        Step(3);
        GameLoop.SetPaused(false);
        Step(3);
        Assert.Equal("", heard);

        // Start is released and pressed again with no frame between, and has to be heard all the
        // same. The trigger is still held from the pause and must stay silent.
        EngineInput.feed.SetButton(PadButton.Start, false);
        EngineInput.feed.SetButton(PadButton.Start, true);
        Step(3);
        Assert.Equal("start", heard);
    }

    /// <summary>
    /// ReleaseAll ends the holds, not the player. Middle gets its up, so that it does not stay
    /// pressed, but neither clicked nor onDecided may fire.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void WhatIsHeldWhenThePlayerTurnsAwayOrThePadIsUnpluggedPressesNothing(bool isAway)
    {
        var button = Button("Middle", 640, 360);
        PointerEvents.Of(button).clicked.Subscribe(_ => m_heard.Add("click"));
        input.onDecided.Subscribe(_ => m_heard.Add("decided"));
        Step();
        EngineInput.feed.KeyDown(Key.Space);
        EngineInput.feed.SetButton(PadButton.East, true);
        EngineInput.feed.SetButton(PadButton.South, true);
        Step(3);
        EngineInput.feed.ReleaseAll();
        if (isAway)
            GameLoop.SetPaused(true);
        Step(3);
        Assert.Equal("Middle down, Middle up", heard);
    }

    private sealed class Creature : Component, ITappable;

    [Fact]
    public void ArrowsLeadToCreaturesThatNothingCovers()
    {
        var camera = new SceneObject("Camera") { tag = "MainCamera" };
        camera.transform.position = new(0, 0, -50);
        camera.Add<EngineCamera>();
        Stand(8);
        var walker = Stand(16);
        Step();
        Type(Key.Right);
        var first = input.screenPosition.X;
        Type(Key.Right);
        var second = input.screenPosition.X;
        Assert.InRange(first, Screen.width / 2 + 1, second - 1);

        walker.position = new(12, 0, 0);
        Step();
        // At 12 the walker is halfway between 8 and 16. At one depth the picture is proportional
        // to x, so the hand, which follows without a key, has to be halfway between the two
        // earlier points.
        Assert.Equal((first + second) / 2, input.screenPosition.X, 1f);
        input.screenPosition = new(100, 100); // whoever leads the hand elsewhere is obeyed
        Step();
        Assert.Equal(new(100, 100), input.screenPosition);
        walker.position = new(16, 0, 0);

        // One that passes by does not lead away from a row of buttons.
        input.screenPosition = Screen.size / 2;
        // At one and a half times the first creature's distance from the middle, the box is
        // farther away than that creature, and the arrow still has to choose it.
        var beside = Box("Beside", 640 + (first - Screen.width / 2) * 1.5f, 360, 20, 20);
        PointerEvents.Of(beside).pressed.Subscribe(_ => m_heard.Add("button"));
        Step();
        Type(Key.Right);
        Type(Key.Space);
        Assert.Equal("button", heard);

        input.screenPosition = Screen.size / 2;
        // Made last, the veil lies over the box and the creatures alike, so the arrow finds no
        // goal and the pointer stays.
        Box("Veil", 640, 360, 1280, 720).Add<PointerSwallower>();
        Step();
        Type(Key.Right);
        Assert.Equal(Screen.size / 2, input.screenPosition);

        static Transform Stand(float x)
        {
            var creature = new SceneObject("Creature");
            creature.transform.position = new(x, 0, 0);
            creature.Add<SphereCollider>().radius = 1;
            creature.Add<Creature>();
            return creature.transform;
        }
    }

    [Fact]
    public void PadPressesThingsInTheScene()
    {
        var camera = new SceneObject("Camera") { tag = "MainCamera" };
        camera.transform.position = new(0, 0, -50);
        camera.Add<EngineCamera>();
        var thing = new SceneObject("Thing");
        thing.Add<SphereCollider>().radius = 3;
        var gesture = thing.Add<PressingGesture>();
        var frames = 0;
        gesture.Pressing.Subscribe(_ => frames++);
        gesture.Released.Subscribe(_ => m_heard.Add("released"));
        EngineInput.feed.KeyDown(Key.Space);
        Step(12);
        Assert.Equal("", heard);
        EngineInput.feed.KeyUp(Key.Space);
        Step(2);
        Assert.Equal("released", heard);
        // Pressing fires once a frame during the hold, so 12 frames give about 12 counts, with one
        // to spare either way.
        Assert.InRange(frames, 11, 13);

        // Held on something else when the mouse takes over: where that has gone since, nobody has pressed anything.
        input.screenPosition = new(100, 100);
        EngineInput.feed.KeyDown(Key.Space);
        Step(3);
        frames = 0;
        // The mouse arrives on the thing while the key pressed at 100, 100 is still down. That
        // press must not slide onto the thing, so frames stays at 0.
        EngineInput.feed.MovePointer(Screen.size / 2);
        Step(3);
        EngineInput.feed.KeyUp(Key.Space);
        Step(3);
        Assert.Equal((0, ""), (frames, heard));
        input.screenPosition = Screen.size / 2;

        // The pad goes quiet with the scene: no finger may stay on the thing.
        EngineInput.feed.KeyDown(Key.Space);
        Step(3);
        // The key is still down here. One frame later the gesture must hold no touch, or the thing
        // would stay pressed.
        input.isActive = false;
        Step();
        Assert.Empty(gesture.touches);
    }

    /// <summary>Takes presses on the whole screen, like the veil behind a window.</summary>
    private sealed class PointerSwallower : Component, IPointerDown
    {
        public void OnPointerDown(PointerEvent pointer) { }
    }
}
