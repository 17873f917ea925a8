/*
 * Checks that GameTime brings back the speed from before a stop, and falls back to 1 when resumed
 * once more.
 */
namespace Kelvo;

using Xunit;

public class GameTimeTests
{
    [Fact]
    public void TimeGoesOnAtTheSpeedItHad()
    {
        using var session = Session.Begin();
        GameTime.timeScale = 2;
        GameTime.StopTimeScale();
        // A second stop must not keep the 0 as the speed to return to.
        GameTime.StopTimeScale();
        Assert.True(GameTime.isStopTimeScale);
        Assert.Equal(0, Time.scale);

        GameTime.ResumeTimeScale();
        Assert.False(GameTime.isStopTimeScale);
        Assert.Equal(2, Time.scale);
        GameTime.ResumeTimeScale(); // nothing to go on from
        Assert.Equal(1, Time.scale);
    }
}
