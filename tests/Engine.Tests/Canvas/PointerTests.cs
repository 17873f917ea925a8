/*
 * Checks which element hears a press, click, drag, scroll or hover, and in which order. Listen
 * makes elements note their events by name; the tests then feed the pointer, step, and compare
 * heard, which empties the notes, so each comparison covers only what came since the last. Several
 * tests count frames, because a press soon after another is judged by what lay there at the first.
 * Tap takes two steps, one for the press and one for the release, and the waits allow for that.
 */
namespace Engine.Tests.Canvas;

using R3;
using Xunit;

public sealed class PointerTests : CanvasFixture
{
    /// <summary>
    /// Subscribing is what makes an element a handler of that kind, so a kind left out here climbs
    /// on to its parents.
    /// </summary>
    private void Listen(SceneObject target, params PointerEventKind[] kinds)
    {
        foreach (var kind in kinds)
            PointerEvents.Of(target)[kind].Subscribe(_ => noted.Add($"{target.name} {kind}"));
    }

    [Fact]
    public void EventsClimbToTheFirstThatHandlesThem()
    {
        var panel = Box("Panel", 100, 100, 300, 300);
        var button = Box("Button", 150, 150, 100, 100, panel.transform);
        var label = Box("Label", 160, 160, 80, 20, button.transform);
        Listen(panel.sceneObject, PointerEventKind.Down, PointerEventKind.Up, PointerEventKind.Click, PointerEventKind.Scroll);
        Listen(button.sceneObject, PointerEventKind.Down, PointerEventKind.Up);
        Step();

        // The label is hit but handles nothing. Down and Up stop at the button; Click, which the
        // button doesn't handle, goes on to the panel.
        Tap(170, 165);
        Assert.Equal("Button Down, Button Up, Panel Click", heard);
        Input.feed.Scroll(new(0, 1));
        Step();
        Assert.Equal("Panel Scroll", heard);

        label.takesTouches = false;
        Press(170, 165); // now it hits the button itself, and leaves it before the release
        // Still within the panel. As the panel handles the click for both places, leaving the
        // button doesn't prevent it.
        MoveTo(120, 120);
        Release();
        Assert.Equal("Button Down, Button Up, Panel Click", heard);
    }

    [Fact] // A quick tap can begin and end between two frames.
    public void NoTapIsTooQuick()
    {
        Listen(Box("Button", 0, 0, 100, 100).sceneObject, PointerEventKind.Down, PointerEventKind.Click);
        Step();
        // Both taps are fed before any step, so the input has to be kept and spread over the
        // frames that follow.
        for (var i = 0; i < 2; i++)
        {
            Input.feed.MovePointer(new(50, 50));
            Input.feed.PressPointer();
            Input.feed.ReleasePointer();
        }
        Step(4);
        Assert.Equal("Button Down, Button Click, Button Down, Button Click", heard);
    }

    [Theory]
    [InlineData(9, 0, "Window Down")] // a double click
    [InlineData(9, 50, "Window Down, Behind Down")] // aimed at
    [InlineData(25, 0, "Window Down, Behind Down")]
    public void SecondPressOfADoubleClickMeansWhatWasThereAtTheFirst(int frames, float way, string expected)
    {
        Listen(Box("Behind", 0, 0, 200, 200).sceneObject, PointerEventKind.Down, PointerEventKind.Drag);
        var window = Box("Window", 0, 0, 200, 200).sceneObject;
        Listen(window, PointerEventKind.Down);
        Step();
        Tap(50, 50);
        window.SetActive(false);
        // The tap has used two frames, so the second press comes exactly the given number of
        // frames after the first.
        Step(frames - 2);
        Tap(50 + way, 50);
        Assert.Equal(expected, heard);
    }

    [Fact] // or whoever hurries through a row of windows would wait for ever
    public void WhoPressesOnAndOnReachesWhatHasCome()
    {
        Listen(Box("Behind", 0, 0, 200, 200).sceneObject, PointerEventKind.Down);
        var window = Box("Window", 0, 0, 200, 200).sceneObject;
        Listen(window, PointerEventKind.Down);
        Step();
        Tap(50, 50);
        window.SetActive(false);
        for (var press = 1; press <= 6; press++)
        {
            // With the two steps of a tap, the presses are ten frames apart. One of the six is
            // swallowed as a double click; the others are heard although each follows the last
            // just as closely.
            Step(8);
            Tap(50, 50);
        }
        Assert.Equal("Window Down, Behind Down, Behind Down, Behind Down, Behind Down, Behind Down", heard);
    }

    [Fact] // A list that was flung shows another row by then, and nobody means a row.
    public void QuickFlingsOfAListAllCount()
    {
        var list = Box("List", 100, 0, 300, 700);
        Listen(list.sceneObject, PointerEventKind.BeginDrag);
        var rows = new SceneObject("Rows", new RectTransform(), list.transform).transform;
        for (var row = 0; row < 7; row++)
            Listen(Box($"Row{row}", 100, row * 100, 300, 90, rows).sceneObject, PointerEventKind.Down);
        Step();
        for (var fling = 0; fling < 4; fling++)
        {
            // The press, six moves, the release and twelve more steps make the 20 frames. The rows
            // then lie 120 units higher, so the next press meets something else at the same place,
            // and the list must still begin its drag.
            Press(200, 150);
            for (var way = 1; way <= 6; way++)
                MoveTo(200, 150 + way * 20);
            Release();
            rows.position += new System.Numerics.Vector3(0, 120, 0);
            Step(12); // 20 frames from press to press: three a second
        }
        Assert.Equal(4, noted.Count(static one => one == "List BeginDrag"));
    }

    [Fact]
    public void EnteringReachesAllAboveOnce()
    {
        var panel = Box("Panel", 100, 100, 300, 300);
        var button = Box("Button", 150, 150, 100, 100, panel.transform);
        Listen(panel.sceneObject, PointerEventKind.Enter, PointerEventKind.Exit);
        Listen(button.sceneObject, PointerEventKind.Enter, PointerEventKind.Exit);
        MoveTo(110, 110);
        Assert.Equal("Panel Enter", heard);
        // The button is a child of the panel, so the pointer is still within the panel: no Exit,
        // and no second Enter.
        MoveTo(200, 200);
        Assert.Equal("Button Enter", heard);
        MoveTo(5, 5);
        Assert.Equal("Button Exit, Panel Exit", heard);
    }

    [Fact] // A finger that scrolls a list must not press the button on which it came down.
    public void DraggedListTakesThePressAway()
    {
        var list = Box("List", 100, 100, 300, 300);
        var button = Box("Button", 150, 150, 100, 100, list.transform);
        Listen(list.sceneObject, PointerEventKind.BeginDrag, PointerEventKind.EndDrag);
        Listen(button.sceneObject, PointerEventKind.Down, PointerEventKind.Exit, PointerEventKind.Up, PointerEventKind.Click, PointerEventKind.Enter);
        Press(200, 200);
        // Five units are not yet a drag, so the button keeps its press.
        MoveTo(205, 200);
        Assert.Equal("Button Enter, Button Down", heard);
        // Now the list takes over. The button gets Exit and Up, so that it doesn't stay pressed,
        // but no Click.
        MoveTo(220, 200);
        Assert.Equal("List BeginDrag, Button Exit, Button Up", heard);
        // The pointer is still over the button, which is entered again before the drag ends. The
        // tap that follows therefore brings no further Enter.
        Release();
        Assert.Equal("Button Enter, List EndDrag", heard);
        Tap(200, 200);
        Assert.Equal("Button Down, Button Up, Button Click", heard);
    }

    [Fact]
    public void WhatIsDraggedIsDroppedOnWhatLiesBelow()
    {
        var icon = Box("Icon", 100, 100, 50, 50);
        var cell = Box("Cell", 400, 100, 80, 80);
        Listen(icon.sceneObject, PointerEventKind.BeginDrag, PointerEventKind.Drag, PointerEventKind.EndDrag, PointerEventKind.Click);
        Listen(cell.sceneObject, PointerEventKind.Drop);
        Press(120, 120);
        // One move is enough for both BeginDrag and Drag. The icon stays where it is, as its
        // handlers only take notes, and the cell gets its Drop before the icon's EndDrag.
        MoveTo(430, 130);
        Release();
        Assert.Equal("Icon BeginDrag, Icon Drag, Cell Drop, Icon EndDrag", heard);
    }

    [Fact] // Sorting order first, then the later canvas or element; groups and masks can let touches through.
    public void TheNearestIsTouched()
    {
        var low = Box("Low", 0, 0, 200, 200);
        var high = Box("High", 0, 0, 200, 200);
        var dialog = new SceneObject("Dialog", new RectTransform(), null);
        dialog.Add<Engine.Canvas>().sortingOrder = -1;
        Box("Window", 0, 0, 200, 200, dialog.transform);
        Assert.Equal(["High", "Low", "Window"], Hits());

        dialog.Get<Engine.Canvas>().sortingOrder = 100;
        // Both canvases now have order 100, so the later one, the dialog, comes first. High stays
        // with the order of the main canvas and falls behind Low.
        var lifted = low.sceneObject.Add<Engine.Canvas>();
        (lifted.overridesSorting, lifted.sortingOrder) = (true, 100);
        Assert.Equal(["Window", "Low", "High"], Hits());

        dialog.Add<CanvasGroup>().takesTouches = false;
        high.color = Color.clear; // invisible, but still there
        Assert.Equal(["Low", "High"], Hits());

        var view = Box("View", 100, 100, 50, 50, low.transform);
        view.sceneObject.Add<RectMask>();
        // The row reaches over (20, 20), but its mask begins at (100, 100), so it can't be hit
        // there.
        Box("Row", 0, 0, 120, 120, view.transform);
        Assert.Equal(["Low", "High"], Hits());

        string[] Hits() => [.. events.RaycastAll(new(20, 20)).Select(hit => hit.sceneObject.name)];
    }

    [Fact] // During a change of scene nothing answers, and a press from before doesn't end as a tap after it.
    public void NothingIsHeardWhileTheSystemIsOff()
    {
        Listen(Box("Button", 0, 0, 100, 100).sceneObject, PointerEventKind.Down, PointerEventKind.Click);
        Press(50, 50);
        // The button has heard Down by now. Neither this release nor the whole tap after it may
        // add anything.
        events.isEnabled = false;
        Release();
        Tap(50, 50);
        Assert.Null(EventSystem.current);
        events.isEnabled = true;
        Tap(50, 50); // whoever presses on can't mean what comes with the next scene
        Assert.Equal("Button Down", heard);
        // After this wait a press counts as a new one, and the button hears the whole tap.
        Step(25);
        Tap(50, 50);
        Assert.Equal("Button Down, Button Click", heard);
    }

    [Fact]
    public void OnlyTheFirstFingerCountsWhenAsked()
    {
        Input.isMultiTouchEnabled = false;
        Input.feed.TouchBegan(1, new(10, 10));
        Input.feed.TouchBegan(2, new(500, 500));
        Step();
        Assert.Equal(1, Input.touchCount);
        Input.feed.TouchEnded(1, new(10, 10));
        // The second finger doesn't move up when the first is lifted: it was down while another
        // counted, and stays ignored.
        Input.feed.TouchMoved(2, new(400, 400));
        Step(2);
        Assert.Equal(0, Input.touchCount);
    }
}
