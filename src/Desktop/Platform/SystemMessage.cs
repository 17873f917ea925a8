namespace Desktop.Platform;

using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>Tells why the game cannot start or go on: on the console, and in a window of the system's own for those who see none.</summary>
internal static partial class SystemMessage
{
    private const uint ERROR_SIGN = 0x10;

    public static void Show(string text)
    {
        var isRead = TryWrite(text);
        if (OperatingSystem.IsWindows())
            _ = MessageBox(0, text, "Pipkin Isle", ERROR_SIGN);
        else if (OperatingSystem.IsMacOS())
            // The text is handed over as a value: nothing in it can become a command.
            Run("/usr/bin/osascript", "-e", "on run texts", "-e", "display alert \"Pipkin Isle\" message (item 1 of texts)", "-e", "end run", text);
        else if (!isRead)
            Run("notify-send", "--app-name=Pipkin Isle", "--", "Pipkin Isle", text);
    }

    /// <summary>Whether somebody sees it. The terminal may have been closed since the start.</summary>
    public static bool TryWrite(string text)
    {
        try
        {
            Console.Error.WriteLine(text);
            return !Console.IsErrorRedirected;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>Nothing happens where there is no such program.</summary>
    internal static void Run(string program, params string[] words)
    {
        try
        {
            Process.Start(new ProcessStartInfo(program, words))?.Dispose();
        }
        catch (Win32Exception)
        {
            // The line on the console or in the log has to do.
        }
    }

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string title, uint style);
}
