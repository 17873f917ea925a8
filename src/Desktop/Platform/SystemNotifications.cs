namespace Desktop.Platform;

using Engine;
using Engine.Platform;
using Raylib_cs;

/// <summary>
/// Shows messages through the desktop while the game runs, for a player who is in another window. A desktop program that has
/// ended cannot speak up, so what is due later is dropped with it.
/// </summary>
internal sealed class SystemNotifications : INotifications, IDisposable
{
    private readonly Dictionary<int, (string title, string text, DateTimeOffset time)> m_waiting = [];

    public bool isAllowed => true;

    public void Register(int id, string title, string text, TimeSpan delay) => m_waiting[id] = (title, text, Time.clock + delay);
    public void Unregister(int id) => m_waiting.Remove(id);

    /// <summary>Shows what is due.</summary>
    public void Update()
    {
        foreach (var (id, (title, text, time)) in m_waiting)
        {
            if (time > Time.clock)
                continue;
            m_waiting.Remove(id); // allowed while walking through a dictionary
            Log.Info($"Notice: {title}");
            Show(title, text == title ? "" : text);
        }
    }

    public void Dispose()
    {
        if (OperatingSystem.IsWindows())
            TrayNotice.Remove(Window());
    }

    private static void Show(string title, string text)
    {
        if (OperatingSystem.IsWindows())
            TrayNotice.Show(Window(), title, text == "" ? " " : text); // without a text nothing appears
        else if (OperatingSystem.IsMacOS())
            SystemMessage.Run("/usr/bin/osascript", "-e", "on run texts", "-e", "display notification (item 2 of texts) with title (item 1 of texts)", "-e", "end run", title, text);
        else
            SystemMessage.Run("notify-send", "--app-name=Pipkin Isle", "--", title, text);
    }

    private static unsafe nint Window() => (nint)Raylib.GetWindowHandle();
}
