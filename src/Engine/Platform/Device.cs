namespace Engine.Platform;

/// <summary>
/// What the game asks of the machine it runs on. The host of the game puts its own forms here before the first frame;
/// without one everything stays in memory, which is what tests want.
/// </summary>
public static class Device
{
    public static DeviceInfo info { get; set; } = null!;
    public static IPrivateFiles files { get; set; } = null!;
    public static IKeyStore keys { get; set; } = null!;
    public static Preferences preferences { get; set; } = null!;
    public static IClipboard clipboard { get; set; } = null!;
    public static IBrowser browser { get; set; } = null!;
    public static IShareSheet shareSheet { get; set; } = null!;
    public static INotifications notifications { get; set; } = null!;
    public static TextEntry textEntry { get; set; } = null!;

    /// <summary>None: the game plays without a server.</summary>
    public static ServerLink? network { get; set; }

    static Device() => Reset();

    public static void Reset()
    {
        info = new();
        files = new MemoryFiles();
        keys = new MemoryKeyStore();
        preferences = new(files);
        clipboard = new MemoryClipboard();
        browser = new MemoryBrowser();
        shareSheet = new ClipboardShareSheet();
        notifications = new MemoryNotifications();
        textEntry = new();
        network = null;
    }
}
