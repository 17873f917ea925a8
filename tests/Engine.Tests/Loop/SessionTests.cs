/*
 * Checks that sessions keep time, background jobs and running flows apart, even when they overlap
 * or one ends while another is current.
 */
namespace Engine.Tests.Loop;

using Xunit;

public sealed class SessionTests
{
    [Fact]
    public void GamesSideBySideKnowNothingOfEachOther()
    {
        using var first = Session.Begin();
        Time.scale = 2;
        var job = Background.Run(static () => Time.scale); // goes on with its own game, whichever begins meanwhile
        using (Session.Begin())
        {
            // The second game starts at normal speed and does not count the first one's job.
            Assert.Equal((1, 0), (Time.scale, Background.pending));
            GameLoop.Step(0.02f);
            GameLoop.Quit();
        }
        Assert.Equal((0, false), (Time.frame, GameLoop.isQuitting));
        Background.WaitForAll();
        GameLoop.Step(0.02f);
        Assert.Equal((true, 2f), (job.isDone, job.result));
    }

    [Fact]
    public void WhatIsUnderWayCleansUpInItsOwnGame()
    {
        var scale = 0f;
        var ending = Session.Begin();
        Time.scale = 2;
        StepRunner.Start(Wait());
        using var next = Session.Begin();
        // Disposing runs the finally block of Wait, which must read its own game's 2 while the
        // current game keeps 1.
        ending.Dispose();
        Assert.Equal((2, 1), (scale, Time.scale));

        async Flow Wait()
        {
            try
            {
                await Step.Seconds(1);
            }
            finally
            {
                scale = Time.scale;
            }
        }
    }
}
