namespace Desktop.Platform;

using System.ComponentModel;
using System.Diagnostics;
using Engine;
using Engine.Platform;

/// <summary>
/// Shows messages through the desktop while the game runs, for a player who is in another window. A desktop program that has
/// ended cannot speak up, so what is due later is dropped with it.
/// </summary>
internal sealed class SystemNotifications : INotifications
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
            if (OperatingSystem.IsLinux())
                Show("notify-send", "--app-name=Pipkin Isle", "--", title, text == title ? "" : text);
        }
    }

    private static void Show(string program, params string[] words)
    {
        try
        {
            Process.Start(new ProcessStartInfo(program, words))?.Dispose();
        }
        catch (Win32Exception)
        {
            // No such program: the line in the log has to do.
        }
    }
}
