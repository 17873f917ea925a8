namespace Engine.Platform;

/// <summary>
/// What the game asks of the machine it runs on. The host of the game puts its own forms here before the first frame;
/// without one everything stays in memory, which is what tests want.
/// </summary>
public static class Device
{
    private sealed class State
    {
        public DeviceInfo info = new();
        public IPrivateFiles files = new MemoryFiles();
        public IKeyStore keys = new MemoryKeyStore();
        public Preferences preferences;
        public IClipboard clipboard = new MemoryClipboard();
        public IBrowser browser = new MemoryBrowser();
        public INotifications notifications = new MemoryNotifications();
        public TextEntry textEntry = new();
        public ServerLink? network;

        public State() => preferences = new(files);
    }

    private static State state => Session.Get<State>();

    public static DeviceInfo info { get => state.info; set => state.info = value; }
    public static IPrivateFiles files { get => state.files; set => state.files = value; }
    public static IKeyStore keys { get => state.keys; set => state.keys = value; }
    public static Preferences preferences { get => state.preferences; set => state.preferences = value; }
    public static IClipboard clipboard { get => state.clipboard; set => state.clipboard = value; }
    public static IBrowser browser { get => state.browser; set => state.browser = value; }
    public static INotifications notifications { get => state.notifications; set => state.notifications = value; }
    public static TextEntry textEntry { get => state.textEntry; set => state.textEntry = value; }

    /// <summary>None: the game plays without a server.</summary>
    public static ServerLink? network { get => state.network; set => state.network = value; }
}
