namespace Desktop.Platform;

using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine.Platform;

/// <summary>
/// The language of the player's system. It has to be asked for by hand: the game itself runs without cultures, so that
/// numbers look the same everywhere.
/// </summary>
internal static unsafe partial class SystemLocale
{
    private const int LONGEST_NAME = 85;

    public static SystemLanguage FindLanguage() => SystemLanguages.Parse(FindName());

    private static string FindName()
    {
        if (OperatingSystem.IsWindows())
        {
            var name = stackalloc char[LONGEST_NAME];
            return NameOf(GetUserDefaultUILanguage(), name, LONGEST_NAME, 0) > 0 ? new(name) : ""; // the locale only tells how dates look
        }
        if (OperatingSystem.IsMacOS())
            return Ask("/usr/bin/defaults", "read", "-g", "AppleLocale");
        foreach (var variable in new[] { "LC_ALL", "LC_MESSAGES", "LANG" })
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } value)
                return value;
        return "";
    }

    private static string Ask(string program, params string[] words)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(program, words) { RedirectStandardOutput = true })!;
            return process.StandardOutput.ReadToEnd().Trim();
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return "";
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial ushort GetUserDefaultUILanguage();

    [LibraryImport("kernel32.dll", EntryPoint = "LCIDToLocaleName")]
    private static partial int NameOf(uint language, char* name, int length, uint options);
}
