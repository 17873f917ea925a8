namespace Kelvo.Tests.Online;

using Server;

/// <summary>
/// A machine whose disk is kept as it was after each single write, of the game and of the server inside it. A game that starts from
/// such a state has been killed at that moment. Whatever window opens is closed again.
/// </summary>
internal sealed class KilledMachine(ServerSettings? settings = null) : IPrivateFiles, IDisposable
{
    private readonly MemoryKeyStore m_keys = new();
    private readonly string m_serverFolder = Directory.CreateTempSubdirectory("killed").FullName;
    private Dictionary<string, byte[]> m_files = [];
    private GameFixture? m_game;
    private bool m_isWatched;

    /// <summary>All files by their names; those of the server begin with a slash.</summary>
    public List<Dictionary<string, byte[]>> states { get; } = [];

    /// <summary>Brings up the game anew, with its save if there is one, as a player that has learnt everything.</summary>
    public void Start(bool watched)
    {
        m_isWatched = false;
        m_game?.Dispose();
        var server = new GameServer(m_serverFolder, settings ?? new(), TimeProvider.System);
        m_game = new(() =>
        {
            Device.files = this;
            Device.keys = m_keys;
            Device.network = new(new ServerConnection(() => server), () => new(server.card.address, server.card.modulus, server.card.exponent, server.card.hashKey, m_serverFolder));
        });
        GameAwakeSetting.Setup();
        new SceneObject("UIAnimatorManagerAccessor").Add<UIAnimatorManagerAccessor>().Initialize();
        SceneObject.Copy(Bundle.Open("prefabs_sp_addition")!.Load<Template>("WebRequestManager")!);
        if (save.IsSaveDataExists())
        {
            m_game.Run(save.LoadCoroutine());
            if (save.result.IsFailed() && !save.Recovery())
                throw new InvalidOperationException("The save is lost.");
        }
        save.flagWork.SetWork(Work.TutorialSeq, (int)Kelvo.Save.WorkSeq.TutorialSeq.Finish);
        m_isWatched = watched;
    }

    public SaveData save => m_game!.save;

    public void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        for (var frame = 0; !sequence.isDone; frame++)
        {
            if (frame == 3000)
                throw new TimeoutException($"{sequence} goes on and on.");
            GameLoop.Step(1 / 60f);
            Background.WaitForAll();
            Keep();
            foreach (var root in Scenes.AllRoots())
                if (root.sceneObject is { isActive: true } window && window.Find<GeneralDialog>() is { } dialog && dialog.IsFinishAnim())
                    dialog.WindowOut(UIAnimator.ButtonType.Decide);
        }
        if (sequence.error != null)
            throw sequence.error;
    }

    /// <summary>Only what the server keeps is left.</summary>
    public void Forget() => m_files = [];

    public void Restore(Dictionary<string, byte[]> state)
    {
        m_files = state.Where(static file => file.Key[0] != '/').ToDictionary();
        Directory.Delete(m_serverFolder, recursive: true);
        foreach (var (name, content) in state.Where(static file => file.Key[0] == '/'))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(m_serverFolder + name)!);
            File.WriteAllBytes(m_serverFolder + name, content);
        }
    }

    private void Keep()
    {
        if (!m_isWatched)
            return;
        var state = new Dictionary<string, byte[]>(m_files);
        foreach (var file in Directory.GetFiles(m_serverFolder, "*", SearchOption.AllDirectories))
            state[file[m_serverFolder.Length..].Replace('\\', '/')] = File.ReadAllBytes(file);
        if (states.Count == 0 || !IsSame(states[^1], state))
            states.Add(state);
    }

    private static bool IsSame(Dictionary<string, byte[]> one, Dictionary<string, byte[]> other) =>
        one.Count == other.Count && one.All(file => other.TryGetValue(file.Key, out var content) && content.AsSpan().SequenceEqual(file.Value));

    public void Dispose()
    {
        m_game?.Dispose();
        Directory.Delete(m_serverFolder, recursive: true);
    }

    // ---- The private files of the game

    public string folder => "memory";
    public long freeBytes => long.MaxValue;
    public bool Exists(string name) => m_files.ContainsKey(Path.GetFileName(name));
    public byte[] Read(string name) => (byte[])m_files[Path.GetFileName(name)].Clone();
    public void Copy(string from, string to) => Write(to, Read(from));
    public void Delete(string name) => m_files.Remove(Path.GetFileName(name));

    public void Write(string name, ReadOnlySpan<byte> content)
    {
        m_files[Path.GetFileName(name)] = content.ToArray();
        Keep();
    }
}
