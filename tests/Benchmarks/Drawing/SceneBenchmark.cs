namespace Benchmarks.Drawing;

using System.Runtime;
using Desktop.Drawing3D;
using Kelvo.Tests;
using Rehearsal;

/// <summary>
/// How long the player sees nothing of the game between two scenes: what the game thread does meanwhile, first and second time.
/// A published game is compiled ahead. The time for that runs on while others keep the machine busy.
/// </summary>
internal static class SceneBenchmark
{
    public static void Run()
    {
        using var host = new BattleHost(level: 30, MonsterNo.Grillapir, MonsterNo.Rootunda, MonsterNo.Tassleep);
        using var drawn = new DrawnGame();
        drawn.scene.quality = Quality.least;
        drawn.Draw(); // whoever taps has seen the title
        foreach (var time in (ReadOnlySpan<string>)["the first time", "again"])
        {
            Change($"from a tap to the camp, {time}", static () => SceneChanger.instance.Next(ScenePath.BASECAMP_BASECAMP));
            Change($"from a tap to the map, {time}", static () => SceneChanger.instance.Next(ScenePath.WORLDMAP_WORLDMAP));
            Change($"from a tap to a battle, {time}", static () => BattleEntrance.Enter(DungeonID.forest2, 1));
        }

        void Change(string what, Action next)
        {
            var (work, compiling) = (0.0, JitInfo.GetCompilationTime(currentThread: true));
            SceneChanger.instance.Cover(FadeType.Alpha, Color.white, fadeInTime: .2f);
            next();
            do
            {
                Background.WaitForAll();
                var start = ThreadTime.now;
                GameLoop.Step(1 / 60f);
                if (FadeManager.instance.isCovered)
                    drawn.scene.Prepare();
                drawn.Draw();
                work += ThreadTime.now - start;
            } while (SceneChanger.instance.isSceneChangeRunning || FadeManager.instance.isCovered);
            compiling = JitInfo.GetCompilationTime(currentThread: true) - compiling;
            Measure.Print(what, $"{work / 1000:0.00} s of the game thread, {compiling.TotalSeconds:0.00} s of compiling", "below 0.5 s");
        }
    }
}
