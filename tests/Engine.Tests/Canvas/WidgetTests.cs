/*
 * Plays scroll areas, input fields and dropdowns through simulated pointer, wheel and keys, and
 * checks what the player would find afterwards. Each test builds its widget from boxes, feeds
 * input and lets frames pass before it looks, since fed input takes effect in a step. Heights grow
 * upwards, so a list that scrolls down has its content's upper edge rise.
 */
namespace Engine.Tests.Canvas;

using Engine.Platform;
using R3;
using Xunit;

public sealed class WidgetTests : CanvasFixture
{
    private (ScrollRect area, RectTransform content) List(float height)
    {
        var view = Box("View", 100, 100, 200, 200);
        // The view reaches from 100 to 300, and the content hangs from its upper edge: at a height
        // of 1000 it spans -700 to 300.
        var content = Box("Content", 100, 300 - height, 200, height, view.transform).rectTransform;
        var area = view.sceneObject.Add<ScrollRect>();
        area.content = content;
        Step();
        return (area, content);
    }

    [Fact] // Thrown lists run on while the game's time stands still, and come to rest inside their ends.
    public void ThrownListComesToRest()
    {
        var (area, content) = List(1000);
        Time.scale = 0;
        Press(200, 150);
        for (var y = 160; y <= 250; y += 10)
            MoveTo(200, y);
        var released = content.screenRect.yMax;
        Release();
        Step(10);
        // The content can rise until its lower edge meets the view's at 100, which puts its upper
        // edge at 100 + 1000 = 1100.
        Assert.InRange(content.screenRect.yMax, released + 20, 1100);
        Step(300);
        var rest = content.screenRect;
        Step();
        Assert.Equal(rest, content.screenRect);

        // Six seconds at this speed would carry the list far past the 800 it can travel, so it
        // must be stopped by its end.
        area.velocity = new(0, 5000);
        Step(300);
        Assert.Equal(100, content.screenRect.y, 0.1f);
        Assert.Equal(0, area.normalizedPosition.Y, 0.001f);
    }

    [Theory]
    [InlineData(1000, -2, 420)] // two steps down
    [InlineData(1000, 3, 300)] // there is nothing above
    [InlineData(120, -2, 300)] // all of it is there already
    public void WheelScrolls(float height, float steps, float top)
    {
        var (_, content) = List(height);
        Input.feed.MovePointer(new(200, 250));
        Input.feed.Scroll(new(0, steps));
        Step(60);
        // Two steps of 60 lift the upper edge from 300 to 420.
        Assert.Equal(top, content.screenRect.yMax, 0.5f);
    }

    [Fact]
    public void FieldTakesTheKeysUntilTheEditEnds()
    {
        var box = Box("Name", 100, 100, 200, 40);
        var field = box.sceneObject.Add<InputField>();
        field.textComponent = new SceneObject("Text", box.transform).Add<Text>();
        (field.text, field.characterLimit) = ("Mo", 6);
        var ends = new List<(string, bool)>();
        field.endedEdit.Subscribe(text => ends.Add((text, field.wasCanceled)));
        Step();

        Tap(150, 120);
        Device.clipboard.text = "pkin\n";
        // "Mo" is erased and "Pi" typed; Home and Right put the caret behind the "P", Delete takes
        // the "i", and "ip" makes "Pip".
        Type(Key.Backspace, Key.Backspace, "Pi", Key.Home, Key.Right, Key.Delete, "ip");
        Assert.Equal("Pip", field.text);
        Input.feed.KeyDown(Key.Control);
        Type(Key.V);
        Assert.Equal("Pippki", field.text); // cut at the limit
        // The shown text carries a zero-width space at its end that is not part of the field's own
        // text.
        Assert.Equal("Pippki\u200B", field.textComponent.text);

        Type(Key.Escape);
        Assert.False(Input.GetKeyDown(Key.Escape)); // the screen behind must not close
        Assert.Equal("Mo", field.text);

        Tap(150, 120);
        foreach (var key in (Key[])[Key.L, Key.L, Key.Y]) // fast, and the tap falls into the same frame
        {
            Input.feed.KeyDown(Key.Shift);
            Input.feed.KeyDown(key);
            Input.feed.Type($"{key}");
            Input.feed.KeyUp(key);
            Input.feed.KeyUp(Key.Shift);
        }
        // No frame has passed since the first letter, so the field must take all three before this
        // tap ends the edit. The "x" that follows comes too late.
        Tap(600, 600);
        Type("x");
        Assert.Equal([("Mo", true), ("MoLLY", false)], ends);
        Type(Key.Escape);
        Assert.True(Input.GetKeyDown(Key.Escape));

        Tap(150, 120);
        Type("x", Key.Back);
        Assert.Equal(("MoLLY", true), ends[^1]);

        static void Type(params object[] strokes)
        {
            foreach (var stroke in strokes)
            {
                if (stroke is Key key)
                {
                    Input.feed.KeyDown(key);
                    Input.feed.KeyUp(key);
                }
                else
                    Input.feed.Type((string)stroke);
            }
            // All strokes are fed first, then one frame passes for each.
            Step(strokes.Length);
        }
    }

    [Fact]
    public void DropdownChoosesFromItsList()
    {
        var box = Box("Year", 100, 300, 200, 40);
        var list = Box("List", 100, 100, 200, 200, box.transform);
        list.sceneObject.Add<GridLayout>().cellSize = new(200, 40);
        var item = Box("Item", 0, 0, 200, 40, list.transform);
        var dropdown = box.sceneObject.Add<Dropdown>();
        (dropdown.list, dropdown.item) = (list.sceneObject, item.sceneObject);
        // The item is only the pattern for the rows, so it is hidden like the closed list.
        item.sceneObject.SetActive(false);
        list.sceneObject.SetActive(false);
        dropdown.SetOptions(["-", "2025", "2026"]);
        Step();

        Tap(200, 320);
        Step();
        // Rows are 40 high and start at 300, so the third spans 180 to 220 and has index 2.
        Tap(200, 190); // the third row
        Assert.Equal((2, false, false), (dropdown.value, dropdown.isOpen, list.sceneObject.isActive));

        Tap(200, 320);
        Assert.True(dropdown.isOpen);
        Tap(900, 600);
        Assert.False(dropdown.isOpen);
    }
}
