namespace Benchmarks;

/// <summary>A frame of a full scene in which nothing new appears.</summary>
internal static class EngineBenchmark
{
    private sealed class Turner : Component
    {
        private float m_angle;
        protected override void OnUpdate() => m_angle += Time.delta;
    }

    public static void Run()
    {
        using var session = Session.Begin();
        CreateObjects(1000);
        Frames("1,000 active objects with a component");
        CreateSequences(200);
        Frames("... and 200 running sequences");
        CreateAgents(100);
        Frames("... and 100 agents on their way");
        CreateCanvas(500);
        var list = new DrawList();
        Measure.Repeat("... and a canvas with 500 elements, its draw list included", "below 1 ms, 0 bytes", 1000, () =>
        {
            GameLoop.Step(1f / 60);
            list.Clear();
            CanvasSystem.Draw(list);
        });
    }

    private static void Frames(string what) => Measure.Repeat(what, "", 1000, static () => GameLoop.Step(1f / 60));

    private static void CreateObjects(int count)
    {
        for (var i = 0; i < count; i++)
            new SceneObject("object").Add<Turner>();
    }

    private static void CreateSequences(int count)
    {
        for (var i = 0; i < count; i++)
            StepRunner.Start(Wait());

        static async Flow Wait()
        {
            while (true)
                await Step.nextFrame;
        }
    }

    private static void CreateAgents(int count)
    {
        new SceneObject("ground").Add<NavigationArea>().m_outlines = [[new(-100, -75), new(900, -75), new(900, 75), new(-100, 75)]];
        for (var i = 0; i < count; i++)
        {
            var agent = new SceneObject("agent").Add<NavigationAgent>();
            agent.transform.position = new(i % 10 * 3, 0, i / 10 * 3);
            agent.destination = new(890, 0, i / 10 * 3);
        }
    }

    private static void CreateCanvas(int count)
    {
        var canvas = new SceneObject("canvas", new RectTransform(), null);
        canvas.Add<Canvas>();
        for (var i = 0; i < count; i++)
            new SceneObject("element", canvas.transform).Add<Image>();
    }
}
