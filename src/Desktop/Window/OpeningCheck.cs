namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Desktop.Platform;
using Raylib_cs;

/// <summary>The window library goes on without a window and crashes where there is no OpenGL 3.3. It complains first: then the game ends with a message.</summary>
internal static unsafe class OpeningCheck
{
    public static void Listen() => Raylib.SetTraceLogCallback(&Hear);
    public static void Stop() => Raylib.SetTraceLogCallback(null);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* arguments)
    {
        var line = Logging.GetLogMessage((nint)text, (nint)arguments);
        if (!line.Contains("65542") && !line.Contains("65543"))
            return;
        Engine.Log.Error(line);
        SystemMessage.Show("This computer has no OpenGL 3.3. Update the driver of the graphics card.");
        Environment.Exit(1);
    }
}
