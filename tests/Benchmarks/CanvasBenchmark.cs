namespace Benchmarks;

using System.Diagnostics;
using Engine;

/// <summary>A screen of 500 elements: at rest, and with 100 of them on the move.</summary>
internal static class CanvasBenchmark
{
    private const int FRAMES = 2000;

    public static void Run()
    {
        GameLoop.Reset();
        var font = Bundle.Open("fonts_common")!.Load<Font>("Common");
        var canvas = new SceneObject("Canvas", new RectTransform(), null);
        canvas.Add<Canvas>();
        var events = new SceneObject("Events");
        events.Add<EventSystem>();
        events.Add<PointerModule>();
        var cells = new RectTransform[250];
        for (var i = 0; i < cells.Length; i++)
        {
            var cell = new SceneObject("Cell", canvas.transform).Add<Image>();
            cells[i] = cell.rectTransform;
            cells[i].anchoredPosition = new(i % 25 * 50 - 600, i / 25 * 70 - 320);
            var label = new SceneObject("Label", cell.transform).Add<Text>();
            (label.font, label.text) = (font, $"Level {i}");
        }

        var list = new DrawList();
        Print("canvas of 500 elements, at rest", static _ => { });
        Print("canvas of 500 elements, 50 cells moving", frame =>
        {
            for (var i = 0; i < 50; i++)
                cells[i].shift = new(0, frame % 10);
        });
        GameLoop.Reset();

        void Print(string what, Action<int> change)
        {
            Frames(100);
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            Frames(FRAMES);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds / FRAMES;
            Console.WriteLine(FormattableString.Invariant($"{what,-44} {time,8:0.0000} ms {(GC.GetAllocatedBytesForCurrentThread() - bytes) / FRAMES,8} bytes a frame"));

            void Frames(int count)
            {
                for (var frame = 0; frame < count; frame++)
                {
                    change(frame);
                    GameLoop.Step(1 / 60f);
                    CanvasSystem.Draw(list);
                }
            }
        }
    }
}
