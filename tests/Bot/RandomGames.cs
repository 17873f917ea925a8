namespace Bot;

using System.Diagnostics;
using Kelvo.Tests.Play;

/// <summary>Many random games, one after the other or shared out among processes.</summary>
internal static class RandomGames
{
    /// <returns>How many went wrong.</returns>
    public static int Run(string kind, int first, int count, int processes)
    {
        if (processes > 1)
            return Share(kind, first, count, processes);
        var failures = 0;
        for (var seed = first; seed < first + count; seed++)
            try
            {
                switch (kind)
                {
                    case "lessons": RandomGame.PlayLessons(seed); break;
                    case "battles": RandomBattle.Play(seed); break;
                    default: RandomGame.PlayAnywhere(seed); break;
                }
            }
            catch (Exception stop) when (stop is not OutOfMemoryException)
            {
                failures++;
                Console.WriteLine($"==== {kind} {seed}: {(stop is InvalidOperationException ? stop.Message : stop)}");
            }
        Console.WriteLine($"{kind} {first} to {first + count - 1}: {failures} of {count} went wrong.");
        if (RandomGame.seen.Count > 0)
            Console.WriteLine($"Things done: {string.Join(", ", RandomGame.seen.Select(static scene => $"{scene.Key} {scene.Value}"))}");
        return failures;
    }

    private static int Share(string kind, int first, int count, int processes)
    {
        var running = new List<Process>();
        for (var i = 0; i < processes; i++)
        {
            var (from, to) = (first + count * i / processes, first + count * (i + 1) / processes);
            running.Add(Another.Start(["random", kind, $"{from}", $"{to - from}"]));
        }
        return running.Sum(static process =>
        {
            process.WaitForExit();
            return process.ExitCode;
        });
    }
}
