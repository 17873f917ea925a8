namespace Benchmarks;

using System.Diagnostics;

/// <summary>Takes the time of one thing, many times over.</summary>
internal static class Measurement
{
    private const int RUNS = 200;

    /// <summary>Prints how long it takes, usually and at worst, and what it allocates. The first runs do not count.</summary>
    public static void Print(string what, Action work)
    {
        // What runs often is compiled anew, a little later and in two rounds.
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < 0.5;)
            work();

        var times = new double[RUNS];
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < RUNS; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Print(what, times, (GC.GetAllocatedBytesForCurrentThread() - allocated) / RUNS);
    }

    public static void Print(string what, double[] times, long allocated)
    {
        Array.Sort(times);
        Console.WriteLine($"{what,-52} {times[times.Length / 2],8:0.000} ms {times[^1],8:0.000} ms at worst {allocated,9:#,0} bytes");
    }
}
