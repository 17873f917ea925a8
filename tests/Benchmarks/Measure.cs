namespace Benchmarks;

using System.Diagnostics;

/// <summary>Times something that is done again and again, and counts the bytes that it allocates.</summary>
internal static class Measure
{
    public static void Repeat(string what, string goal, int times, Action action)
    {
        for (var i = 0; i < times / 4 + 1; i++)
            action();
        GC.Collect();
        var samples = new double[times];
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < times; i++)
        {
            var start = Stopwatch.GetTimestamp();
            action();
            samples[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(samples);
        Print(what, $"{samples[times / 2]:0.000} ms (95 of 100 below {samples[times * 95 / 100]:0.000}), {(double)bytes / times:0} bytes", goal);
    }

    public static void Print(string what, string result, string goal) => Console.WriteLine($"{what,-58} {result,-62} goal: {goal}");
}
