namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Desktop.Platform;

/// <summary>
/// When the screen goes away under the game, as at a logout, the window library ends the process from inside a call, and the
/// runtime then waits for that call for ever. Ending at once is safe: a save is whole at any moment.
/// </summary>
internal static unsafe partial class ScreenLoss
{
    public static void Watch()
    {
        if (OperatingSystem.IsLinux())
            _ = SetHandler(&End);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int End(nint display)
    {
        _ = SystemMessage.TryWrite("The screen is gone; the game ends.");
        Exit(1);
        return 0;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XSetIOErrorHandler")]
    private static partial nint SetHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void Exit(int code);
}
