namespace Desktop.Window;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Counts how often the mouse buttons go down on the window, and the steps of the wheel. The window library only tells how they stand
/// once a frame, so that a click within a slow frame would be lost. Where the system offers no way to count, all stay at 0.
/// </summary>
internal static partial class PressCounter
{
    private const int BUTTON_PRESS = 4;
    private const byte LEFT = 1, RIGHT = 3, WHEEL_UP = 4, WHEEL_DOWN = 5;

    private const string OBJECTIVE_C = "/usr/lib/libobjc.A.dylib";

    private const int WINDOW_PROCEDURE = -4;
    private const uint WM_LBUTTONDOWN = 0x201, WM_RBUTTONDOWN = 0x204, WM_MOUSEWHEEL = 0x20A;

    /// <summary>As Windows counts: some wheels turn by less.</summary>
    private const int WHEEL_STEP = 120;

    private static readonly Func<(int left, int right, float wheel)> s_take = Install()
        ? static () => (Interlocked.Exchange(ref s_left, 0), Interlocked.Exchange(ref s_right, 0), Interlocked.Exchange(ref s_wheel, 0) / (float)WHEEL_STEP)
        : static () => default;

    private static unsafe delegate* unmanaged<nint, nint, byte*, int> s_next;
    private static unsafe delegate* unmanaged<nint, nint, nint, void> s_nextLeft, s_nextRight;
    private static nint s_nextProcedure;
    private static int s_left, s_right, s_wheel;

    /// <summary>Presses of both buttons since the last call, and how far the wheel was turned up.</summary>
    public static (int left, int right, float wheel) Take() => s_take();

    /// <summary>What the library hears passes here first. The system could tell of presses, too, but also of those on other windows.</summary>
    private static unsafe bool Install()
    {
        if (OperatingSystem.IsWindows())
            return (s_nextProcedure = SetWindowLongPtrW((nint)Raylib.GetWindowHandle(), WINDOW_PROCEDURE, &Hear)) != 0;
        try
        {
            if (OperatingSystem.IsMacOS())
            {
                var view = objc_getClass("GLFWContentView"); // the library's own, which hears of presses
                s_nextLeft = method_setImplementation(class_getInstanceMethod(view, sel_registerName("mouseDown:")), &HearLeft);
                s_nextRight = method_setImplementation(class_getInstanceMethod(view, sel_registerName("rightMouseDown:")), &HearRight);
                return true;
            }
            if (OperatingSystem.IsLinux() && glXGetCurrentDisplay() is not 0 and var display)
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
        switch (message[1])
        {
            case LEFT: s_left++; break;
            case RIGHT: s_right++; break;
            case WHEEL_UP: s_wheel += WHEEL_STEP; break;
            case WHEEL_DOWN: s_wheel -= WHEEL_STEP; break;
        }
        return s_next(display, heard, message);
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint first, nint second)
    {
        switch (message)
        {
            case WM_LBUTTONDOWN: s_left++; break;
            case WM_RBUTTONDOWN: s_right++; break;
            case WM_MOUSEWHEEL: s_wheel += (short)(first >> 16); break;
        }
        return CallWindowProcW(s_nextProcedure, window, message, first, second);
    }

    [UnmanagedCallersOnly]
    private static unsafe void HearLeft(nint view, nint name, nint press)
    {
        s_left++;
        s_nextLeft(view, name, press);
    }

    [UnmanagedCallersOnly]
    private static unsafe void HearRight(nint view, nint name, nint press)
    {
        s_right++;
        s_nextRight(view, name, press);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static unsafe partial delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int kind, delegate* unmanaged<nint, nint, byte*, int> hears);

    [LibraryImport("user32.dll")]
    private static unsafe partial nint SetWindowLongPtrW(nint window, int what, delegate* unmanaged<nint, uint, nint, nint, nint> hears);

    [LibraryImport("user32.dll")]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);

    [LibraryImport(OBJECTIVE_C, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint objc_getClass(string name);

    [LibraryImport(OBJECTIVE_C, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint sel_registerName(string name);

    [LibraryImport(OBJECTIVE_C)]
    private static partial nint class_getInstanceMethod(nint type, nint name);

    [LibraryImport(OBJECTIVE_C)]
    private static unsafe partial delegate* unmanaged<nint, nint, nint, void> method_setImplementation(nint method, delegate* unmanaged<nint, nint, nint, void> hears);
}
