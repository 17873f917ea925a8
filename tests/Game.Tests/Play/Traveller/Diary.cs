namespace Bot;

using System.Globalization;
using Kelvo.GameSystem;

/// <summary>The log of a run. Time of play counts every frame, waiting time only what the player spends elsewhere.</summary>
internal static class Journal
{
    private static StreamWriter s_text = null!, s_battles = null!;
    private static long s_frames, s_lastFrame;
    public static TimeSpan away;
    public static int seed;
    public static readonly System.Diagnostics.Stopwatch watch = System.Diagnostics.Stopwatch.StartNew();

    public static void Open(string folder)
    {
        Directory.CreateDirectory(folder);
        s_text = new(Path.Combine(folder, "log.txt"), append: true) { AutoFlush = true };
        s_battles = new(Path.Combine(folder, "battles.csv"), append: true) { AutoFlush = true };
        var clock = Path.Combine(folder, "clock.txt");
        if (File.Exists(clock) && File.ReadAllText(clock).Split(' ') is [var frames, var ticks])
            (s_frames, away) = (long.Parse(frames, CultureInfo.InvariantCulture), new(long.Parse(ticks, CultureInfo.InvariantCulture)));
        s_clock = clock;
    }

    private static string s_clock = "";

    /// <summary>Frames start from 0 whenever the game is started again.</summary>
    public static TimeSpan played
    {
        get
        {
            long now = Engine.Time.frame;
            s_frames += now >= s_lastFrame ? now - s_lastFrame : now;
            s_lastFrame = now;
            return TimeSpan.FromSeconds(s_frames / 60.0);
        }
    }

    public static void Write(string line)
    {
        var time = played;
        line = $"[{(int)time.TotalHours}:{time.Minutes:00}:{time.Seconds:00} +{away.TotalHours:0.0}h away, {watch.Elapsed.TotalMinutes:0.0} min] {line}";
        s_text.WriteLine(line);
        Console.WriteLine(line);
        File.WriteAllText(s_clock, $"{s_frames} {away.Ticks}");
    }

    public static void WriteBattle(string line) => s_battles.WriteLine(line);
}
