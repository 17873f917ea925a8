namespace Benchmarks;

/// <summary>A screen of 500 elements: at rest, and with 100 of them on the move.</summary>
internal static class CanvasBenchmark
{
    public static void Run()
    {
        using var session = Session.Begin();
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
        var frame = 0;
        Measurement.Print("Canvas of 500 elements, at rest", Step);
        Measurement.Print("Canvas of 500 elements, 50 cells moving", () =>
        {
            frame++;
            for (var i = 0; i < 50; i++)
                cells[i].shift = new(0, frame % 10);
            Step();
        });

        void Step()
        {
            GameLoop.Step(1 / 60f);
            CanvasSystem.Draw(list);
        }
    }
}
