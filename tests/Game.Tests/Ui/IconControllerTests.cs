/*
 * Leads a draggable icon through presses, drags, holds and double taps, and checks which events it
 * raises and in what order. The constructor builds a small canvas with the icon in its cell, a
 * parent for lifted icons and a place to drop on, and notes each event as a word in m_heard. Tests
 * move the pointer through the fixture and compare the words with what they expect. Time matters
 * throughout, as the pauses between presses decide what a press may become.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class IconControllerTests : ScreenFixture
{
    private static readonly Vector2 s_home = new(300, 300);

    private readonly SceneObject m_cell;
    private readonly SceneObject m_lifted;
    private readonly IconController m_icon;
    private readonly List<string> m_heard = [];

    public IconControllerTests()
    {
        m_cell = Box("Cell", s_home.X, s_home.Y, 100, 100);
        Box("Plate", s_home.X, s_home.Y, 90, 90, m_cell.transform);
        // The icon is the second of three children, so its index 1 after the flight home shows
        // that it went back between Plate and Frame and not merely to the end.
        m_icon = Box("Icon", s_home.X, s_home.Y, 80, 80, m_cell.transform).Add<IconController>();
        // Frame lies over the middle of the icon, just where the tests press, and must let touches
        // through.
        Box("Frame", s_home.X, s_home.Y, 10, 10, m_cell.transform).Get<TouchArea>().takesTouches = false;
        m_lifted = new("Lifted", canvas.transform);
        Box("Place", 800, 300, 100, 100).Add<TriggerArea>();
        m_icon.Setup(m_lifted.transform);
        m_icon.Initialize();
        m_icon.OnPointerDownObservable.Subscribe(_ => m_heard.Add("down"));
        m_icon.OnPointerUpObservable.Subscribe(_ => m_heard.Add("up"));
        m_icon.OnShowStatusObservable.Subscribe(_ => m_heard.Add("status"));
        m_icon.OnStartDragObservable.Subscribe(_ => m_heard.Add("drag"));
        m_icon.OnEndDragObservable.Subscribe(other => m_heard.Add($"drop on {other?.name ?? "nothing"}"));
        m_icon.OnStartLongPressObservable.Subscribe(_ => m_heard.Add("hold"));
        m_icon.OnEndLongPressObservable.Subscribe(_ => m_heard.Add("end of hold"));
        m_icon.OnDoubleTapObservable.Subscribe(_ => m_heard.Add("twice"));
        m_icon.OnTriggerEnterOtherObservable.Subscribe(other => m_heard.Add($"over {other.name}"));
        m_icon.OnTriggerExitOtherObservable.Subscribe(other => m_heard.Add($"off {other.name}"));
        Wait(1);
    }

    /// <summary>
    /// Reading empties the list, so each check sees only what has happened since the last one.
    /// </summary>
    private string heard
    {
        get
        {
            var all = string.Join(", ", m_heard);
            m_heard.Clear();
            return all;
        }
    }

    [Fact]
    public void IconIsDraggedOntoAPlaceAndFliesHome()
    {
        PressAt(s_home);
        Step();
        // The distance counts along each axis: 50 to the right and 50 down is about 71 away and
        // still no drag, while 51 along one axis is.
        Drag(s_home + new Vector2(50, -50));
        Assert.Equal("down", heard); // not far enough
        Drag(s_home + new Vector2(51, 0));
        Assert.Equal("status, drag", heard);
        Assert.Same(m_lifted.transform, m_icon.transform.parent);
        Drag(new(790, 310));
        Step(2);
        Assert.Equal(new(790, 310, 0), m_icon.transform.position);
        Lift();
        Assert.Equal("over Place, drop on Place, up", heard);

        m_icon.PlayTweenAnimation(new(s_home, 0), isLocal: false, () => m_heard.Add("home"), isSetPosition: true);
        Wait(0.2f);
        // Leaving the place is told during the flight, before the callback at its end.
        Assert.Equal("off Place, home", heard);
        Assert.Equal((m_cell.transform, 1, new Vector3(s_home, 0)), (m_icon.transform.parent, m_icon.transform.siblingIndex, m_icon.transform.position));
    }

    [Fact] // with few frames a second it goes from one place to the next within one
    public void IconFallsWhereThePointerIsLetGo()
    {
        Box("Passed", 550, 300, 100, 100).Add<TriggerArea>();
        PressAt(s_home);
        Step();
        Drag(new(550, 300));
        Step(2);
        // No step follows this move, so the icon has last been seen over Passed when the pointer
        // is let go. The drop must go by where the pointer is, not by the last area entered.
        EngineInput.feed.MovePointer(new(800, 300));
        Lift();
        Assert.EndsWith("drop on Place, up", heard);
    }

    [Fact]
    public void HeldIconTellsItAndCanStillBeDragged()
    {
        PressAt(s_home);
        // The hold begins somewhere between 0.48 and 0.58 seconds.
        Wait(0.48f);
        Assert.Equal("down", heard);
        Wait(0.1f);
        Assert.Equal("hold", heard);
        Drag(s_home + new Vector2(0, 200));
        Lift();
        // A hold doesn't rule out a drag, and its end is told last, after the release.
        Assert.Equal("status, drag, drop on nothing, up, end of hold", heard);
    }

    /// <summary>
    /// The first number is the wait before the first tap, the others are the pauses between taps.
    /// With 0.2, 0.2, 0.2 the taps after the first pair make no second one, but a pause of 0.3
    /// after the pair lets the next two count. Two taps still belong together at 0.38 and no longer
    /// at 0.45.
    /// </summary>
    [Theory]
    [InlineData(new[] { 1f, 0.2f }, 1)]
    [InlineData(new[] { 1f, 0.2f, 0.2f, 0.2f }, 1)] // one pair, however many follow
    [InlineData(new[] { 1f, 0.2f, 0.3f, 0.2f }, 2)]
    [InlineData(new[] { 1f, 0.38f }, 1)]
    [InlineData(new[] { 1f, 0.45f }, 0)]
    public void TwoQuickTapsCountOnce(float[] pauses, int expected)
    {
        foreach (var pause in pauses)
        {
            Wait(pause - 0.04f);
            PressAt(s_home);
            Lift();
        }
        Assert.Equal(expected, m_heard.Count(static call => call == "twice"));
    }

    [Fact]
    public void ShortlyAfterAReleaseNothingIsDragged()
    {
        PressAt(s_home);
        Lift();
        // A press 0.42 seconds after a release can't become a drag or a hold, however long it
        // lasts. After 0.6 seconds the same movement lifts the icon again.
        Wait(0.42f);
        PressAt(s_home);
        Drag(s_home + new Vector2(200, 0));
        Wait(1);
        Lift();
        Assert.Equal("down, up, down, up", heard);
        Wait(0.6f);
        PressAt(s_home);
        Drag(s_home + new Vector2(200, 0));
        Assert.Equal("down, status, drag", heard);
    }

    [Fact]
    public void SwitchesHoldBackWhatTheyName()
    {
        m_icon.SetPossibleDrag(false);
        PressAt(s_home);
        Drag(s_home + new Vector2(200, 0));
        Lift();
        // Without dragging the movement still asks for the status; only the drag itself is
        // missing.
        Assert.Equal("down, status, up", heard);
        Wait(1);

        m_icon.SetPossibleTap(false);
        PressAt(s_home);
        Lift();
        Assert.Equal("", heard);

        m_icon.SetPossibleTap(true);
        m_icon.SetStartCook(true);
        PressAt(s_home);
        Assert.Equal("", heard);
        Lift();
        // This switch silences the press but not the release, unlike the one for taps, which
        // silences both.
        Assert.Equal("up", heard);
    }

    [Fact] // A screen that locks its icons must not leave one hanging in the air.
    public void LiftedIconComesDownEvenWhenItIsLocked()
    {
        PressAt(s_home);
        Step();
        Drag(new(800, 300));
        Step(2);
        // Locked in mid-air: the drop and the release must still be told, or the screen would
        // never learn where the icon went.
        m_icon.SetPossibleTap(false);
        Lift();
        Assert.EndsWith("drop on Place, up", heard);
    }

    /// <summary>Screens reuse their icons: the next one would open with a drag that no finger ends.</summary>
    [Fact]
    public void IconSwitchedOffUnderTheFingerIsNotDraggedLater()
    {
        PressAt(s_home);
        Step(2);
        m_icon.sceneObject.SetActive(false);
        Lift();
        m_icon.sceneObject.SetActive(true);
        Wait(1);
        // The pointer moves without a new press, so a press remembered from before the switching
        // off would show up here as a drag.
        Drag(s_home + new Vector2(200, 0));
        Wait(1);
        Assert.Equal("down, up", heard);
    }

    [Fact]
    public void CarriedIconHoldsThePlayerUntilItHasLanded()
    {
        var buttons = new UIAnimatorManager(1);
        m_icon.ground = buttons.GetGround(0);
        buttons.Activate(0);
        PressAt(s_home);
        Step();
        Drag(new(800, 300));
        Assert.True(Controls.IsHeld(Held.Buttons));
        Lift();
        m_icon.PlayTweenAnimation(new(s_home, 0), isLocal: false, null, isSetPosition: true);
        // The hold outlasts the release, as the icon is still flying home; it's gone once the
        // flight has ended.
        Assert.True(Controls.IsHeld(Held.Buttons));
        Wait(1);
        Assert.Empty(Controls.holds);
        // Also empties the list, or the "down" of the first press would be found by the check at
        // the end.
        Assert.NotEmpty(heard);

        // The hold is over before the finger lifts, so it must be the moment of pressing that
        // decides.
        using (Controls.Hold(m_icon))
            PressAt(s_home);
        Lift();
        Assert.DoesNotContain("down", heard);
    }
}
