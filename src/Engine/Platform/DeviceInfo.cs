namespace Engine.Platform;

using System.Reflection;

/// <summary>What can be told about the machine and the build.</summary>
public sealed record DeviceInfo
{
    public string platform { get; init; } = OperatingSystem.IsWindows() ? "windows" : OperatingSystem.IsMacOS() ? "macos" : "linux";
    public string model { get; init; } = "desktop";
    public string name { get; init; } = "player";
    public SystemLanguage language { get; init; } = SystemLanguage.English;

    /// <summary>Of the whole screen, in pixels.</summary>
    public int screenHeight { get; init; } = 720;

    /// <summary>Of the game, as the player sees it.</summary>
    public string version { get; init; } = typeof(DeviceInfo).Assembly.GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>The version and the commit that it was built from, for whoever helps a player.</summary>
    public string build { get; init; } = NameBuild();

    /// <summary>Full path of what the game has logged; empty where it keeps no log.</summary>
    public string logFile { get; init; } = "";

    private static string NameBuild()
    {
        var name = typeof(DeviceInfo).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "";
        return name.Split('+') is [var version, { Length: > 7 } commit] ? $"{version}+{commit[..7]}" : name;
    }
}
