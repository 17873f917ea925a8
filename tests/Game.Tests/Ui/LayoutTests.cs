/*
 * Checks geometry that depends on the size of the screen or the distance of a camera: the
 * rectangles of layout groups, the cells of digits, and the point a field camera looks at. A test
 * builds its objects, sets their m_ fields by name through Author, and calls Step before it
 * measures, since the results appear as frames run. The layout tests also resize the screen in
 * between, so they cover a change during play and not just the first layout.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class LayoutTests : ScreenFixture
{
    /// <summary>
    /// Sizes follow a picture of 1280 by 720. Filling 1280 by 960 scales it to 1706.67 wide, so
    /// 213.33 hangs over on either side. With 120 kept free on the left, Bottom has 1160 of 1280
    /// left, and 720 shrinks by the same 0.90625 to 652.5.
    /// </summary>
    [Theory] // the part of the screen that each group takes, by its lower left and its upper right corner
    [InlineData(1280, 720, ELayoutTarget.CenterFill, 0, 0, 1280, 720)]
    [InlineData(1280, 960, ELayoutTarget.CenterFill, -213.33f, 0, 1493.33f, 960)]
    [InlineData(1600, 720, ELayoutTarget.CenterFill, 0, -90, 1600, 810)]
    [InlineData(1600, 720, ELayoutTarget.CenterFit, 220, 0, 1500, 720)] // the middle of what the notch leaves free
    [InlineData(1600, 720, ELayoutTarget.Left, 120, 0, 1400, 720)]
    [InlineData(1600, 720, ELayoutTarget.Top, 120, 0, 1600, 720)]
    [InlineData(1280, 960, ELayoutTarget.Bottom, 120, 0, 1280, 652.5f)] // a narrow edge has everything on it smaller
    public void GroupKeepsToItsPartOfTheScreen(float width, float height, ELayoutTarget target, float left, float bottom, float right, float top)
    {
        Author(new SceneObject("Layout").Add<LayoutCanvasManager>(), ("m_SafeAreaLeft", 120));
        var group = new SceneObject("Group", canvas.transform);
        Author(group.Add<LayoutCanvasComponent>(), ("m_LayoutTarget", target));
        Step();
        Screen.Resize(width, height); // while the game runs
        Step();
        var area = ((RectTransform)group.transform).screenRect;
        Assert.True(Vector2.Distance(area.min, new(left, bottom)) < 0.1f && Vector2.Distance(area.max, new(right, top)) < 0.1f, $"{area.min} to {area.max}");
    }

    [Fact]
    public void DigitsKeepTheirCellsInAWindowOfAnotherSize()
    {
        var text = new SceneObject("Time", canvas.transform).Add<Text>();
        (text.font, text.fontSize, text.text) = (Bundle.Open("fonts")!.Load<Font>(UITextSetting.NUMBER_FONT), 36, "11111");
        text.sceneObject.Add<UITextSetting>();
        Step(2);
        // The digit 1 is narrow, so the place of the last one shows whether the cells kept their
        // width.
        var last = text.characters[^1].left;
        Screen.Resize(1920, 1080);
        Step(2);
        Assert.Equal(last, text.characters[^1].left, 0.1f);
    }

    /// <summary>
    /// The expected X fits a limit of 20 + 0.3 * distance, where 20 and 50 are half the markers'
    /// sizes: 35 at 50, 50 at 100. At 120 the point still gets 56, while the height is already held
    /// to 100.
    /// </summary>
    [Theory]
    [InlineData(100, 200, 50, 100)]
    [InlineData(50, -200, -35, 50)]
    [InlineData(120, 200, 56, 100)] // what is out of range counts for one frame
    [InlineData(20, 3, 3, 50)]
    public void CameraKeepsItsPointOnTheField(float distance, float pointX, float expectedX, float expectedDistance)
    {
        var rig = new SceneObject("Rig");
        rig.transform.rotation = Rotations.About(Vector3.UnitX, 90); // looks down
        var target = new SceneObject("Target");
        var camera = Author(rig.Add<FieldCamera>(), ("m_target", target), ("m_cameraRangeFieldMin", Marker(40)), ("m_cameraRangeFieldMax", Marker(100)));
        camera.distance = distance;
        target.transform.position = new(pointX, 2, 1);
        Step();
        Assert.True(Vector3.Distance(target.transform.position, new(expectedX, 2, 1)) < 0.01f, $"{target.transform.position}");
        Assert.True(Vector3.Distance(rig.transform.position, new(expectedX, 2 + expectedDistance, 1)) < 0.01f, $"{rig.transform.position}");

        static Transform Marker(float size) => new SceneObject("Marker") { transform = { localScale = new(size) } }.transform;
    }
}
