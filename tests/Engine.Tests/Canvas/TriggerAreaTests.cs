namespace Engine.Tests.Canvas;

using R3;
using Xunit;

public sealed class TriggerAreaTests : CanvasFixture
{
    [Fact] // The place on which an icon is dropped is the one that reported last.
    public void TheAreaThatIsCoveredMostReportsLast()
    {
        var icon = Box("Icon", 100, 100, 60, 60).sceneObject.Add<TriggerArea>();
        var left = Box("Left", 80, 100, 40, 60).sceneObject.Add<TriggerArea>();
        var right = Box("Right", 120, 100, 80, 60).sceneObject.Add<TriggerArea>();
        var heard = new List<string>();
        icon.entered.Subscribe(other => heard.Add($"enters {other.name}"));
        icon.stayed.Subscribe(other => heard.Add($"in {other.name}"));
        icon.exited.Subscribe(other => heard.Add($"leaves {other.name}"));

        Assert.Equal("enters Left, enters Right, in Left, in Right", Next());
        icon.transform.position -= new System.Numerics.Vector3(40, 0, 0);
        Assert.Equal("leaves Right, in Left", Next());

        // A place that is switched off under the icon is left too; one that is destroyed is not reported as if it were there.
        left.sceneObject.SetActive(false);
        Assert.Equal("leaves Left", Next());
        left.sceneObject.SetActive(true);
        Assert.Equal("enters Left, in Left", Next());
        EngineObject.Destroy(left.sceneObject);
        Step();
        heard.Clear();
        Assert.Equal("leaves ", Next()[..7]);
        Assert.Equal("", Next());

        string Next()
        {
            Step();
            var all = string.Join(", ", heard);
            heard.Clear();
            return all;
        }
    }
}
