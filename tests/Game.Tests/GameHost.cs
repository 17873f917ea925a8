namespace Kelvo.Tests;

using System.Text;
using Desktop;

/// <summary>
/// The real game with its real content, without a window, as fast as the machine can. A test taps what a player would tap and
/// waits for what a player would see. Where something never comes, it tells what the game was doing.
/// </summary>
public sealed class GameHost : IDisposable
{
    private const float FRAME = 1f / 60;

    /// <summary>All games of a run share a server, unless they bring their own: it knows them apart.</summary>
    private static readonly string s_serverFolder = CreateServerFolder();

    private readonly Session m_session = Session.Begin();
    private readonly List<string> m_log = [];

    /// <param name="files">What the machine holds from earlier runs; nothing if left out.</param>
    /// <param name="isNewGame">Without a save it begins with the opening, not with a game that has a team already.</param>
    /// <param name="serverFolder">Where the server inside the game keeps its copies.</param>
    /// <param name="scene">The name of a scene that opens in place of the title, with something to show there.</param>
    /// <param name="isFirstStart">Without a save it begins with all that comes before the opening.</param>
    public GameHost(IPrivateFiles? files = null, IKeyStore? keys = null, bool isNewGame = false, string? serverFolder = null, string? scene = null, bool isFirstStart = false)
    {
        Log.written += Note;
        if (files != null)
            Device.files = files;
        if (keys != null)
            Device.keys = keys;
        Device.network = GameServers.Inside(serverFolder ?? s_serverFolder);
        Screen.Resize(1280, 720);
        Rng.Seed(1);
        GameStart.Begin(scene, isFirstStart ? null : isNewGame ? PassFirstSteps : scene == null ? PreparedSave.Fill : PreparedSave.Furnish);
    }

    private static void PassFirstSteps(Kelvo.Save.SaveData save) => save.flagWork.SetWork(Kelvo.Save.Work.GameStart, 1);

    private static string CreateServerFolder()
    {
        var folder = Directory.CreateTempSubdirectory("pipkin-server").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
        return folder;
    }

    /// <summary>For a test that shares the game with others: from now on it speaks of this one.</summary>
    public void Enter() => m_session.Enter();

    /// <summary>What the game has logged as errors so far.</summary>
    public List<string> errors { get; } = [];

    public static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            Background.WaitForAll();
            Time.clock = Time.clock.AddSeconds(FRAME);
            GameLoop.Step(FRAME);
        }
    }

    /// <summary>Steps until the condition holds.</summary>
    /// <exception cref="TimeoutException">It does not within so many seconds of play.</exception>
    public void Wait(Func<bool> condition, string what, float seconds = 30)
    {
        for (var frame = 0; !condition(); frame++)
        {
            if (frame > seconds / FRAME)
                throw new TimeoutException($"{what} did not come within {seconds} s.\n{Describe()}");
            Step();
        }
    }

    /// <summary>Waits until a scene has come and can be used.</summary>
    public void WaitForScene(string path) =>
        Wait(() => Scenes.Find(path) is { isLoaded: true } && scenes is { isSceneChangeRunning: false } && EventSystem.current != null, $"Scene '{path}'");

    /// <summary>Waits until the title asks for a tap.</summary>
    public void WaitForTitle()
    {
        WaitForScene(ScenePath.TITLE_TITLE);
        Wait(static () => Find("Canvas_title(Clone)/TapToStart") != null, "The invitation to tap");
    }

    /// <summary>An object by its names, such as "Canvas_title(Clone)/Migration"; the last one that is active.</summary>
    public static SceneObject? Find(string path)
    {
        var parts = path.Split('/', 2);
        SceneObject? found = null;
        foreach (var root in Scenes.AllRoots())
            if (root.sceneObject.name == parts[0] && (parts.Length == 1 ? root : root.FindChild(parts[1])) is { sceneObject.isActiveInHierarchy: true } match)
                found = match.sceneObject;
        return found;
    }

    /// <summary>Presses and lifts the pointer on an element, once it is there and nothing covers it.</summary>
    public void Tap(string path)
    {
        Wait(() => Find(path) != null, $"'{path}'");
        var element = (RectTransform)Find(path)!.transform;
        if (element.sceneObject.Find<UIAnimator>() is { } button)
            Wait(() => button is { IsActiveButton: true, IsActiveButtonBC: true }, $"'{path}' as a button that answers");
        Wait(() => EventSystem.current?.RaycastAll(element.screenRect.center) is [var nearest, ..] && nearest.sceneObject.transform.IsWithin(element), $"A free way to '{path}' at {element.screenRect.center}");
        Tap(element.screenRect.center);
        if (!Sight.isStray)
            return;
        Step(30); // it had only just come
        Tap(element.screenRect.center);
    }

    public static void Tap(Vector2 position)
    {
        EngineInput.feed.MovePointer(position);
        EngineInput.feed.PressPointer();
        Step(3);
        EngineInput.feed.ReleasePointer();
        Step();
    }

    public static void Press(Key key)
    {
        EngineInput.feed.KeyDown(key);
        Step(3);
        EngineInput.feed.KeyUp(key);
        Step(3);
    }

    /// <summary>Drags what lies at one place of the screen to another.</summary>
    public static void Drag(Vector2 from, Vector2 to)
    {
        EngineInput.feed.MovePointer(from);
        EngineInput.feed.PressPointer();
        Step(3);
        for (var i = 1; i <= 8; i++)
        {
            EngineInput.feed.MovePointer(Vector2.Lerp(from, to, i / 8f));
            Step();
        }
        Step(2);
        EngineInput.feed.ReleasePointer();
        Step(60);
    }

    /// <summary>Scenes, sequences and locks as they are now, and the end of the log.</summary>
    public string Describe()
    {
        var text = new StringBuilder();
        text.AppendLine($"Scenes: {string.Join(", ", Scenes.loaded.Select(static scene => scene.name))}; active: {Scenes.active.name}");
        text.AppendLine($"Event system: {(EventSystem.current == null ? "off" : "on")}; dialogs open: {GeneralDialog.windowInCount}; time scale {Time.scale}; scene change running: {scenes is { isSceneChangeRunning: true }}");
        text.AppendLine(Controls.Describe());
        text.AppendLine("Sequences:");
        foreach (var sequence in StepRunner.running)
            text.AppendLine($"  {sequence}");
        text.AppendLine("Log:");
        foreach (var line in m_log.TakeLast(15))
            text.AppendLine($"  {line}");
        return text.ToString();
    }

    private void Note(LogLevel level, string line)
    {
        m_log.Add(line);
        if (level == LogLevel.Error)
            errors.Add(line);
    }

    public void Dispose()
    {
        m_session.Enter();
        Background.WaitForAll(); // a save still under way would land in the files of the next game
        m_session.Dispose();
    }
}
