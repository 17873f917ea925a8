namespace Rehearsal;

using Pictures;

/// <summary>
/// What a frame costs in processor time, all threads together, beside a bare loop of the library. Both take turns, since other work
/// on the machine slows both.
/// </summary>
/// <param name="milliseconds">Of a frame of the game.</param>
/// <param name="share">Against the bare loop.</param>
internal readonly record struct Pace(double milliseconds, double share)
{
    /// <summary>As many as a rich picture has at the least look.</summary>
    private const int TRIANGLES = 48000;

    private const int FRAMES = 5;

    public static Pace Measure(int rounds, Action frame)
    {
        using var bare = new BareLoop(TRIANGLES);
        List<double> ours = [], theirs = [];
        for (var i = 0; i < FRAMES; i++) // makes meshes and shaders
            frame();
        for (var round = 0; round < rounds; round++)
        {
            ours.Add(Time(frame));
            theirs.Add(Time(bare.Frame));
        }
        // The least of several short runs: what others do on the machine only adds to it.
        return new(ours.Min(), ours.Min() / theirs.Min());
    }

    private static double Time(Action frame)
    {
        var start = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < FRAMES; i++)
            frame();
        return (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / FRAMES;
    }
}
