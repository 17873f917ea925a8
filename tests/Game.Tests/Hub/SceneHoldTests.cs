namespace Kelvo.Tests.Core;

using Kelvo.Tests.BaseCamp;
using Xunit;

public sealed class SceneHoldTests
{
    /// <summary>Not even one whose owner stays.</summary>
    [Fact]
    public void HoldDoesNotOutliveItsScene()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        GameHost.Step(120);
        var isFirst = true;
        using var fault = scenes.OnSceneChange.Subscribe(_ =>
        {
            if (isFirst)
                StepRunner.Start(Hold());
            isFirst = false;
        });
        scenes.Next(ScenePath.BASECAMP_BASECAMP, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.DoesNotContain(Controls.holds, static hold => hold.ToString().Contains("for ever"));
        Assert.Equal(1, Time.scale);

        static async Flow Hold()
        {
            Controls.Hold(scenes, Held.Player | Held.Time, "for ever");
        }
    }
}
