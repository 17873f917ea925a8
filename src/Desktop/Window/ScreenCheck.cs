namespace Desktop.Window;

using System.Runtime.InteropServices;

/// <summary>Looks for what a window needs before one is opened: the window library ends the process when something is missing.</summary>
internal static partial class ScreenCheck
{
    /// <summary>What is missing and how to get it; null when a window can be opened.</summary>
    public static string? FindFault()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        foreach (var (library, package) in new[] { ("libX11.so.6", "libx11-6"), ("libGL.so.1", "libgl1") })
            if (!NativeLibrary.TryLoad(library, out _))
                return $"The library {library} is missing. On Debian and Ubuntu: sudo apt-get install {package}";

        var name = Environment.GetEnvironmentVariable("DISPLAY");
        if (string.IsNullOrEmpty(name))
            return "There is no screen: DISPLAY is not set. Start the game on a desktop, or on a virtual screen: xvfb-run";
        var display = OpenDisplay(null);
        if (display == 0)
            return $"The screen '{name}' that DISPLAY names cannot be opened.";
        _ = CloseDisplay(display);
        return null;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string? name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);
}
