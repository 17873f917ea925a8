namespace Desktop.Window;

using System.Runtime.InteropServices;

/// <summary>
/// Without a graphics card the driver takes tens of megabytes for every frame and returns them at its end. The C library may
/// hand them back to the system each time, which can double the time of a frame.
/// </summary>
internal static partial class NativeMemory
{
    /// <summary>Has the C library keep what is returned to it. To be called before the window opens.</summary>
    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = SetOption(-1, 1 << 30); // M_TRIM_THRESHOLD
            _ = SetOption(-2, 64 << 20); // M_TOP_PAD
            _ = SetOption(-3, 32 << 20); // M_MMAP_THRESHOLD
        }
        catch (Exception error) when (error is EntryPointNotFoundException or DllNotFoundException)
        {
            // Another C library than glibc, which has no such habit.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
