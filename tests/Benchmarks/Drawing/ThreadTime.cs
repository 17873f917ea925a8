namespace Benchmarks.Drawing;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>Milliseconds that the processor has spent on this thread: others that keep the machine busy don't count. Elsewhere than on Linux, time as it passes.</summary>
internal static partial class ThreadTime
{
    private const int THREAD_CLOCK = 3;

    private readonly record struct Moment(long seconds, long nanoseconds);

    public static double now
    {
        get
        {
            if (!OperatingSystem.IsLinux())
                return Stopwatch.GetElapsedTime(0).TotalMilliseconds;
            ReadClock(THREAD_CLOCK, out var moment);
            return moment.seconds * 1e3 + moment.nanoseconds / 1e6;
        }
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment moment);
}
