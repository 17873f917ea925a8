namespace Kelvo.Tests.Title;

using Xunit;

public sealed class TitleTests
{
    [Fact] // The ending leads back here, hours after the start.
    public void ThereAreAlwaysCloudsInTheSky()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        for (var second = 0f; second < 1800; second += Time.LONGEST_DELTA)
            GameLoop.Step(Time.LONGEST_DELTA);
        Assert.True(GameHost.Find("Isle")!.transform.children.Count(static thing => thing.position.Z > 100 && MathF.Abs(thing.position.X) < 100) >= 4);
    }
}
