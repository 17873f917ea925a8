namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

/// <summary>
/// Counts how often the left mouse button goes down. The window library only tells how it stands once a frame, so that a click
/// within a slow frame would be lost. Where the system offers no way to count, <see cref="Take"/> says so.
/// </summary>
internal static partial class PressCounter
{
    private const int BUTTON_PRESS = 4;
    private const byte LEFT = 1;
    private const int VK_LBUTTON = 1;

    private static readonly Func<int?> s_take = Install();
    private static unsafe delegate* unmanaged<nint, nint, byte*, int> s_next;
    private static int s_count;

    /// <summary>Presses since the last call.</summary>
    public static int? Take() => s_take();

    private static unsafe Func<int?> Install()
    {
        if (OperatingSystem.IsWindows())
            return static () => (GetAsyncKeyState(VK_LBUTTON) & 1) != 0 ? 1 : 0;
        if (!OperatingSystem.IsLinux())
            return static () => null;
        try
        {
            // The library's own connection to the screen: what it hears passes here first.
            if (glXGetCurrentDisplay() is not 0 and var display)
            {
                s_next = XESetWireToEvent(display, BUTTON_PRESS, &Hear);
                return static () => Interlocked.Exchange(ref s_count, 0);
            }
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            // Then the screen is no X server's.
        }
        return static () => null;
    }

    [UnmanagedCallersOnly]
    private static unsafe int Hear(nint display, nint heard, byte* message)
    {
        if (message[1] == LEFT)
            s_count++;
        return s_next(display, heard, message);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static unsafe partial delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int kind, delegate* unmanaged<nint, nint, byte*, int> hears);

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);
}
