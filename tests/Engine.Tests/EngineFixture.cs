namespace Engine.Tests;

/// <summary>A fresh engine, stepped by the test at 50 frames a second.</summary>
public abstract class EngineFixture : IDisposable
{
    protected const float FRAME = 0.02f;

    private readonly Session m_session = Session.Begin();

    protected EngineFixture() => Log.written += Note;

    /// <summary>What the engine has complained about.</summary>
    protected List<string> complaints { get; } = [];

    protected static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
            GameLoop.Step(FRAME);
    }

    private void Note(LogLevel level, string line)
    {
        if (level != LogLevel.Info)
            complaints.Add(line);
    }

    public void Dispose()
    {
        m_session.Dispose();
        GC.SuppressFinalize(this);
    }
}
