namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Counts how often the left mouse button goes down on the window. The window library only tells how it stands once a frame, so that
/// a click within a slow frame would be lost. Where the system offers no way to count, <see cref="Take"/> says so.
/// </summary>
internal static partial class PressCounter
{
    private const int BUTTON_PRESS = 4;
    private const byte LEFT = 1;

    private const int WINDOW_PROCEDURE = -4;
    private const uint WM_LBUTTONDOWN = 0x201;

    private static readonly Func<int?> s_take = Install() ? static () => Interlocked.Exchange(ref s_count, 0) : static () => null;
    private static unsafe delegate* unmanaged<nint, nint, byte*, int> s_next;
    private static nint s_nextProcedure;
    private static int s_count;

    /// <summary>Presses since the last call.</summary>
    public static int? Take() => s_take();

    /// <summary>What the library hears passes here first. The system could tell of presses, too, but also of those on other windows.</summary>
    private static unsafe bool Install()
    {
        if (OperatingSystem.IsWindows())
            return (s_nextProcedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WINDOW_PROCEDURE, &Hear)) != 0;
        if (!OperatingSystem.IsLinux())
            return false;
        try
        {
            if (glXGetCurrentDisplay() is not 0 and var display)
            {
                s_next = XESetWireToEvent(display, BUTTON_PRESS, &Hear);
                return true;
            }
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            // Then the screen is no X server's.
        }
        return false;
    }

    [UnmanagedCallersOnly]
    private static unsafe int Hear(nint display, nint heard, byte* message)
    {
        if (message[1] == LEFT)
            s_count++;
        return s_next(display, heard, message);
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint first, nint second)
    {
        if (message == WM_LBUTTONDOWN)
            s_count++;
        return CallWindowProcW(s_nextProcedure, window, message, first, second);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static unsafe partial delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int kind, delegate* unmanaged<nint, nint, byte*, int> hears);

    [LibraryImport("user32.dll")]
    private static unsafe partial nint SetWindowLongPtrW(nint window, int what, delegate* unmanaged<nint, uint, nint, nint, nint> hears);

    [LibraryImport("user32.dll")]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);
}
