namespace Kelvo.GameSystem;

/// <summary>The whole game as it stands after its start, with the real tables and a new save.</summary>
internal sealed class GameFixture : IDisposable
{
    private readonly Session m_session = Session.Begin();

    /// <param name="prepare">Puts another machine under the game.</param>
    public GameFixture(Action? prepare = null)
    {
        prepare?.Invoke();
        new SceneObject("ResourceManager").Add<ResourceManager>();
        new SceneObject("MessageManager").Add<MessageManager>();
        new SceneObject("SoundManager").Add<SoundManager>();
        game = new SceneObject("GameData").Add<GameData>();
        Run(game.Initialize());
        save.serializeData.Format();
    }

    public void Dispose()
    {
        m_session.Enter();
        Background.WaitForAll(); // what it still writes would land in the files of the next game
        m_session.Dispose();
    }

    public GameData game { get; }
    public SaveData save => game.savedata;

    public void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        for (var frame = 0; !sequence.isDone; frame++)
        {
            if (frame == 1000)
                throw new TimeoutException($"{sequence} goes on and on.");
            Background.WaitForAll();
            GameLoop.Step(1 / 60f);
        }
        if (sequence.error != null)
            throw sequence.error;
    }

    /// <summary>One frame, with that much time on the device's clock since the last one.</summary>
    public void Pass(TimeSpan time)
    {
        Engine.Time.clock += time;
        GameLoop.Step(1 / 60f);
    }
}
