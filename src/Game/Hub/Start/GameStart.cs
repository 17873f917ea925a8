namespace Kelvo;

/// <summary>Where the program hands over to the game.</summary>
public static class GameStart
{
    private sealed class State
    {
        public string? firstScene;
        public Action<SaveData>? prepareSave;
        public bool hasFailed;
    }

    private static State state => Session.Get<State>();

    /// <summary>The path of a scene that opens in place of the title; none in an ordinary game.</summary>
    public static string? firstScene { get => state.firstScene; private set => state.firstScene = value; }

    /// <summary>Fills a new save, so that its game begins further on; none in an ordinary game.</summary>
    public static Action<SaveData>? prepareSave { get => state.prepareSave; private set => state.prepareSave = value; }

    /// <summary>The game ends since it can't show a scene: files of it are missing or damaged.</summary>
    public static bool hasFailed { get => state.hasFailed; private set => state.hasFailed = value; }

    /// <summary>Opens the logo scene, which brings up everything else.</summary>
    /// <param name="scene">The name of a scene to go to at once.</param>
    /// <exception cref="ArgumentException">There is no such scene.</exception>
    /// <exception cref="InvalidDataException">The game's content is missing or damaged.</exception>
    public static void Begin(string? scene = null, Action<SaveData>? prepareSave = null)
    {
        GameStart.prepareSave = prepareSave;
        hasFailed = false;
        firstScene = scene == null ? null : ScenePath.Find(scene) ?? throw new ArgumentException($"There is no scene '{scene}'. There are: {string.Join(", ", ScenePath.names)}.");
        if (Bundle.Open("scenes_logo") == null || Scenes.LoadAsync(ScenePath.LOGO_LOGO) == null)
            throw new InvalidDataException($"The game's content is missing from '{Bundle.folder}'. Build the solution again.");
    }

    internal static void Fail(Exception error)
    {
        Log.Error(error, "The game can show no scene");
        hasFailed = true;
        GameLoop.Quit();
    }
}
