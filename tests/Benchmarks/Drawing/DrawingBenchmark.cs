namespace Benchmarks.Drawing;

using Desktop.Drawing3D;
using Gallery;
using Kelvo.Tests;
using Rehearsal;

/// <summary>What a picture costs in camp, map and battle: calls of the graphics library, and processor time beside that of a bare loop.</summary>
internal static class DrawingBenchmark
{
    private const int ROUNDS = 16;

    public static void Run()
    {
        using var host = new BattleHost(level: 30, MonsterNo.Grillapir, MonsterNo.Rootunda, MonsterNo.Tassleep);
        using var drawn = new DrawnGame();
        if (GraphicsCalls.canCount)
            GraphicsCalls.Watch();
        Friends.Supply();
        Friends.Invite();
        Visit(ScenePath.BASECAMP_BASECAMP, "camp");
        Visit(ScenePath.WORLDMAP_WORLDMAP, "map");
        host.Start(DungeonID.forest2, 1);
        host.WaitForFight();
        Compare(drawn, "battle");

        void Visit(string scene, string name)
        {
            SceneChanger.instance.Next(scene);
            host.game.WaitForScene(scene);
            Compare(drawn, name);
        }
    }

    private static void Compare(DrawnGame drawn, string place)
    {
        GameHost.Step(120);
        foreach (var quality in Quality.all)
        {
            drawn.scene.quality = quality;
            Print("", quality == Quality.least ? "1.3 times, below 1,000 calls" : quality == Quality.low ? "2 times" : "", static () => { });
            if (!quality.hasPixelLight && place != "battle") // there, it always moves
                Print(" as the camera moves", "", drawn.scene.Forget);

            void Print(string when, string goal, Action prepare)
            {
                var pace = Pace.Measure(ROUNDS, Draw);
                Draw(); // after the bare loop
                var calls = GraphicsCalls.count;
                Draw();
                Measure.Print($"{place}, look '{quality.name}'{when}", $"{pace.milliseconds:0.0} ms of all processors, {pace.share:0.00} times a bare loop, {GraphicsCalls.count - calls} calls", goal);

                void Draw()
                {
                    GameHost.Step();
                    prepare();
                    drawn.Draw();
                }
            }
        }
    }
}
