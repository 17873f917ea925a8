namespace Desktop.Window;

using System.Runtime.InteropServices;

/// <summary>Looks for what the game needs before a window is opened: the window library and .NET end the process when something is missing.</summary>
internal static partial class ScreenCheck
{
    /// <summary>What is missing and how to get it; null when a window can be opened.</summary>
    public static string? FindFault()
    {
        if (!OperatingSystem.IsLinux())
            return null;
        (string, string?, string)[] needed = [("libX11.so.6", null, "libx11-6"), ("libGL.so.1", null, "libgl1"), ("libssl.so.3", "libssl.so.1.1", "libssl3")];
        foreach (var (library, older, package) in needed)
            if (!NativeLibrary.TryLoad(library, out _) && (older == null || !NativeLibrary.TryLoad(older, out _)))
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
