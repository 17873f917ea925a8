namespace Benchmarks;

using System.Diagnostics;
using Desktop;

/// <summary>From the start of the program to a title that can be tapped, without a window.</summary>
internal static class StartBenchmark
{
    public static void Run()
    {
        var start = Stopwatch.GetTimestamp();
        using var session = Session.Begin();
        GameStart.Begin(prepareSave: PreparedSave.Fill);
        var frames = 0;
        while (Scenes.Find(ScenePath.TITLE_TITLE) is not { isLoaded: true } || SceneChanger.instance.isSceneChangeRunning)
        {
            Background.WaitForAll();
            GameLoop.Step(1f / 60);
            frames++;
        }
        Measure.Print("Start to title", $"{Stopwatch.GetElapsedTime(start).TotalSeconds:0.00} s of work, {frames} frames ({frames / 60f:0.0} s of play)", "below 2 s");
    }
}
