namespace Desktop.Platform;

using Engine.Platform;
using Kelvo.Network;
using Server;

/// <summary>Puts the desktop's forms of what the game asks of its machine into place.</summary>
internal static class DesktopDevice
{
    private const string NAME = "pipkin-isle";
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(3);

    /// <summary>Where saves and settings lie, unless the player wants them elsewhere.</summary>
    public static string defaultHome => Path.Combine(FindDataHome(), NAME);

    /// <param name="dataFolder">Where the player wants everything that the game stores; null for the places that the system has for it.</param>
    /// <param name="server">The one that keeps copies of the game; null for the one inside the game.</param>
    /// <param name="screenHeight">In pixels.</param>
    public static void Install(string? dataFolder, ServerCard? server, int screenHeight)
    {
        var home = dataFolder ?? defaultHome;
        Device.info = new() { language = SystemLocale.FindLanguage(), name = Environment.MachineName, screenHeight = screenHeight, logFile = Path.Combine(home, LogFile.NAME) };
        Device.files = new FolderFiles(Path.Combine(home, "files"));
        Device.keys = new FileKeyStore(Path.Combine(home, "keys"));
        Device.preferences = new(new FolderFiles(home));
        Device.clipboard = new WindowClipboard();
        Device.browser = new SystemBrowser();
        Device.notifications = new SystemNotifications();

        // Copies lie where players find them, since they may want to carry one to another machine.
        var copies = Path.Combine(dataFolder ?? FindDocuments() ?? home, "Pipkin Isle");
        // What else the server knows belongs to this machine: documents are often shared by several.
        var known = Path.Combine(home, "server");
        Device.network = server == null ? GameServers.Inside(known, copies) : GameServers.Outside(server, known);
    }

    /// <summary>None also where they lie on a network that does not answer.</summary>
    private static string? FindDocuments()
    {
        var search = Task.Run(static () => Environment.GetFolderPath(Environment.SpecialFolder.MyDocuments));
        return search.Wait(s_patience) && search.Result != "" ? search.Result : null;
    }

    private static string FindDataHome()
    {
        var profile = Find(Environment.SpecialFolder.UserProfile);
        if (OperatingSystem.IsWindows())
            return Find(Environment.SpecialFolder.ApplicationData);
        if (OperatingSystem.IsMacOS())
            return Path.Combine(profile, "Library", "Application Support");
        // A relative path there counts as none, says the standard.
        return Environment.GetEnvironmentVariable("XDG_DATA_HOME") is { } home && Path.IsPathRooted(home) ? home : Path.Combine(profile, ".local", "share");

        // Also where it is missing, as on a share that is not mounted: the player then reads that nothing can be stored there.
        static string Find(Environment.SpecialFolder folder) => Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
    }
}
