namespace KillTest;

using System.Diagnostics;

/// <summary>Starts the game again and again, kills it at any moment, and checks that it finds what it had stored.</summary>
public static class Killer
{
    private const int GAMES = 8; // side by side, each with a save of its own

    public sealed record Report(int kills, int saves, IReadOnlyCollection<string> losses)
    {
        public override string ToString() => $"{kills} kills during {saves} saves, {losses.Count} losses\n{string.Join('\n', losses)}";
    }

    public static Report Kill(int times)
    {
        var saves = 0;
        var losses = new List<string>();
        Parallel.For(0, GAMES, new() { MaxDegreeOfParallelism = GAMES }, game =>
        {
            var folder = Directory.CreateTempSubdirectory("kill").FullName;
            var random = new Random(game);
            var stored = 0;
            for (var i = game; i < times; i += GAMES)
            {
                var lines = PlayAndKill(folder, random);
                foreach (var line in lines)
                {
                    var step = int.TryParse(line.Split(' ')[^1], out var number) ? number : -1;
                    // The save that was interrupted may be there or not.
                    var isSave = line.StartsWith("stored", StringComparison.Ordinal);
                    var isRight = step == stored + 1 || step == stored && !isSave;
                    lock (losses)
                    {
                        saves += isSave ? 1 : 0;
                        if (!isRight)
                            losses.Add($"{folder}: '{line}' after step {stored}");
                    }
                    stored = step;
                }
            }
            if (losses.Count == 0)
                Directory.Delete(folder, recursive: true);
        });
        return new(times, saves, losses);
    }

    private static string[] PlayAndKill(string folder, Random random)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "KillTest.dll");
        using var game = Process.Start(new ProcessStartInfo("dotnet", [program, "play", folder]) { RedirectStandardOutput = true })!;
        // Mostly while it saves; now and then already while it starts, loads or makes its first files.
        var first = random.Next(5) > 0 ? game.StandardOutput.ReadLine() + "\n" : "";
        game.WaitForExit(random.Next(first == "" ? 1000 : 500));
        game.Kill();
        return (first + game.StandardOutput.ReadToEnd()).Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }
}
