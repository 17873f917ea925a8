namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Desktop.Platform;
using Engine;
using Raylib_cs;

/// <summary>
/// Where there is no OpenGL 3.3, as on many remote desktops and virtual machines, the window library goes on without a window and
/// crashes. It complains first: then the game ends with a message. Otherwise it names the graphics card, which the log keeps.
/// </summary>
internal static unsafe class OpeningCheck
{
    private const string CARD = "Renderer: ";

    /// <summary>No OpenGL at all, too old a version, no form of picture that fits, and whatever else keeps the window from opening.</summary>
    private static readonly string[] s_ends = ["65542", "65543", "65545", "Failed to initialize"];

    public static void Listen()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Info);
        Raylib.SetTraceLogCallback(&Hear);
    }

    public static void Stop()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(null);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        var line = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (line.Contains(CARD))
            Log.Info($"Graphics card: {line[(line.IndexOf(CARD, StringComparison.Ordinal) + CARD.Length)..]}");
        if (level < (int)TraceLogLevel.Warning)
            return;
        Log.Warning(line);
        if (!s_ends.Any(line.Contains))
            return;
        SystemMessage.Show("The game needs OpenGL 3.3, which this computer does not offer. Update the driver of its graphics card. Remote desktops and virtual machines often lack it.");
        Environment.Exit(1);
    }
}
