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

    /// <summary>So many bytes has what an X server tells, and there it names the button.</summary>
    private const int MESSAGE_SIZE = 192, MESSAGE_BUTTON = 84;

    private static readonly bool s_isInstalled = Install();

    private static unsafe delegate* unmanaged<nint, nint, byte*, int> s_next;
    private static unsafe delegate* unmanaged<nint, nint, nint, void> s_nextLeft, s_nextRight;
    private static nint s_nextProcedure;
    private static nint s_display;
    private static (int left, int right, int wheel) s_counted, s_waiting;

    /// <summary>Presses of both buttons since the last call, and how far the wheel was turned up.</summary>
    public static unsafe (int left, int right, float wheel) Take()
    {
        if (!s_isInstalled || s_counted == default)
            return default;
        // What an X server tells is counted as it comes in, which may be a frame before the library hears it: one click would be two.
        s_waiting = default;
        var message = stackalloc byte[MESSAGE_SIZE];
        if (s_display != 0)
            _ = XCheckIfEvent(s_display, message, &Wait, 0);
        var (all, waiting) = (s_counted, s_waiting);
        s_counted = waiting;
        return (all.left - waiting.left, all.right - waiting.right, (all.wheel - waiting.wheel) / (float)WHEEL_STEP);
    }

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
                s_display = display;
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
        Count(message[1], ref s_counted);
        return s_next(display, heard, message);
    }

    /// <summary>Looks at all that the library has not heard yet, and takes nothing away.</summary>
    [UnmanagedCallersOnly]
    private static unsafe int Wait(nint display, byte* message, nint nothing)
    {
        if (*(int*)message == BUTTON_PRESS)
            Count(message[MESSAGE_BUTTON], ref s_waiting);
        return 0;
    }

    private static void Count(byte button, ref (int left, int right, int wheel) counted)
    {
        switch (button)
        {
            case LEFT: counted.left++; break;
            case RIGHT: counted.right++; break;
            case WHEEL_UP: counted.wheel += WHEEL_STEP; break;
            case WHEEL_DOWN: counted.wheel -= WHEEL_STEP; break;
        }
    }

    [UnmanagedCallersOnly]
    private static nint Hear(nint window, uint message, nint first, nint second)
    {
        switch (message)
        {
            case WM_LBUTTONDOWN: s_counted.left++; break;
            case WM_RBUTTONDOWN: s_counted.right++; break;
            case WM_MOUSEWHEEL: s_counted.wheel += (short)(first >> 16); break;
        }
        return CallWindowProcW(s_nextProcedure, window, message, first, second);
    }

    [UnmanagedCallersOnly]
    private static unsafe void HearLeft(nint view, nint name, nint press)
    {
        s_counted.left++;
        s_nextLeft(view, name, press);
    }

    [UnmanagedCallersOnly]
    private static unsafe void HearRight(nint view, nint name, nint press)
    {
        s_counted.right++;
        s_nextRight(view, name, press);
    }

    [LibraryImport("libGL.so.1")]
    private static partial nint glXGetCurrentDisplay();

    [LibraryImport("libX11.so.6")]
    private static unsafe partial delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int kind, delegate* unmanaged<nint, nint, byte*, int> hears);

    [LibraryImport("libX11.so.6")]
    private static unsafe partial int XCheckIfEvent(nint display, byte* found, delegate* unmanaged<nint, byte*, nint, int> isWanted, nint nothing);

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
