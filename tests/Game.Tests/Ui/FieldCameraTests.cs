/*
 * Puts a FieldCamera far beyond its range and its target far outside the field, runs one step and
 * checks that both are pulled back.
 */
namespace Kelvo.Tests.Ui;

using Xunit;

public sealed class FieldCameraTests : ScreenFixture
{
    [Fact] // As on the map: from afar only the middle can be looked at.
    public void AFieldThatNarrowsIsLeftByNoDistance()
    {
        var (near, far, target) = (new SceneObject("Near"), new SceneObject("Far"), new SceneObject("Target"));
        (near.transform.localScale, far.transform.localScale) = (new(100, 1, 100), new(8, 1, 8));
        target.transform.localPosition = new(500, 0, -500);
        var rig = new SceneObject("Rig").Add<FieldCamera>();
        Author(rig, ("m_cameraRangeFieldMin", near.transform), ("m_cameraRangeFieldMax", far.transform), ("m_target", target));
        rig.distance = 1000;
        Step();
        Assert.Equal(100, rig.distance);
        // The far field is 8 wide around 0, which leaves 8 / 2 = 4 to either side; the near one
        // would allow 50.
        Assert.Equal(new Vector3(4, 0, -4), target.transform.localPosition);
    }
}
