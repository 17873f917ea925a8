namespace Bot;

using System.Diagnostics;

/// <summary>This program once more, in a process of its own, however this one has been started.</summary>
internal static class Another
{
    public static Process Start(IEnumerable<string> words, bool isHeard = false) =>
        Process.Start(new ProcessStartInfo("dotnet", [typeof(Another).Assembly.Location, .. words]) { RedirectStandardOutput = isHeard })!;
}
