namespace Benchmarks.Drawing;

using System.Runtime;
using Desktop.Drawing3D;
using Kelvo.Tests;
using Rehearsal;

/// <summary>
/// The first battle after the start, frame by frame, as a player sees it: none may take so long that the picture stands still.
/// `smooth all` names each of those that do.
/// </summary>
internal static class SmoothBenchmark
{
    private const int SECONDS = 40;
    private const double LONG = 16;

    /// <param name="compiling">A part of the logic that a published game does not have: it is compiled ahead.</param>
    private readonly record struct Frame(int number, double logic, double compiling, double drawing)
    {
        public double all => logic - compiling + drawing;
    }

    public static void Run()
    {
        using var host = new BattleHost(level: 30, MonsterNo.Grillapir, MonsterNo.Rootunda, MonsterNo.Tassleep);
        using var drawn = new DrawnGame();
        drawn.scene.quality = Quality.least;
        GameData.instance.savedata.flagWork.SetFlag(Flag.Battle_AutoSkill);
        SceneChanger.instance.Cover(FadeType.Alpha, Color.white, fadeInTime: 1);
        BattleEntrance.Enter(DungeonID.forest2, 1);
        var frames = new List<Frame>();
        for (var number = 0; frames.Count < SECONDS * 60 && BattleManager.instance is not { isFinished: true }; number++)
        {
            Background.WaitForAll();
            var (start, compiled) = (ThreadTime.now, JitInfo.GetCompilationTime(currentThread: true));
            GameLoop.Step(1 / 60f);
            var (middle, compiling) = (ThreadTime.now, (JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds);
            if (FadeManager.instance.isCovered)
                drawn.scene.Prepare();
            drawn.Draw();
            if (BattleManager.instance is { isMainRunning: true })
                frames.Add(new(number, middle - start, compiling, ThreadTime.now - middle));
        }

        var late = frames.FindAll(static frame => frame.all > LONG);
        if (Environment.GetCommandLineArgs()[^1] == "all")
            late.ForEach(static frame => Console.WriteLine($"  frame {frame.number}: logic {frame.logic:0.0} ms with {frame.compiling:0.0} of compiling, drawing {frame.drawing:0.0} ms"));
        Measure.Print($"the first battle: frames above {LONG} ms of the game thread", $"{late.Count} of {frames.Count}, worst logic {frames.Max(static frame => frame.logic - frame.compiling):0.0} ms, worst drawing {frames.Max(static frame => frame.drawing):0.0} ms", "none");
    }
}
