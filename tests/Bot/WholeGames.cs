namespace Bot;

using System.Text.Json;
using Kelvo.Tests.Play;

/// <summary>Many whole games, each in a process of its own, and what they tell together.</summary>
internal static class WholeGames
{
    public static int Play(Way way, int first, int count, int processes, string? folder)
    {
        folder ??= Directory.CreateTempSubdirectory("games").FullName;
        Directory.CreateDirectory(folder);
        Parallel.For(first, first + count, new() { MaxDegreeOfParallelism = processes }, seed =>
        {
            using var game = Another.Start(["one", $"{way}", $"{seed}", folder]);
            game.WaitForExit();
        });
        return PrintTable(folder);
    }

    public static int PlayOne(Way way, int seed, string folder)
    {
        var file = Path.Combine(folder, $"{way}-{seed}");
        using var log = new StreamWriter(file + ".log") { AutoFlush = true };
        using var game = new Traveller(seed, way, log.WriteLine) { keep = (name, save) => File.WriteAllBytes($"{file}-{name}.save", save) };
        game.Play();
        game.diary.faults.ForEach(log.WriteLine);
        File.WriteAllText(file + ".json", JsonSerializer.Serialize(game.diary));
        return game.diary.faults.Count;
    }

    /// <returns>How many games have not been played to the end without an error.</returns>
    public static int PrintTable(string folder)
    {
        var games = Directory.GetFiles(folder, "*.json").Select(static file => JsonSerializer.Deserialize<Diary>(File.ReadAllText(file))!).OrderBy(static game => game.seed).ToList();
        Console.WriteLine(Table.Write([.. games.Where(static game => game.battles.Count > 0).GroupBy(static game => game.way).OrderBy(static way => way.Key)]));
        var odd = games.FindAll(static game => !game.hasEnded || game.faults.Count > 0);
        foreach (var game in odd)
            Console.WriteLine($"{game.way} {game.seed}: {game.faults.FirstOrDefault("no ending").Split('\n')[0]}");
        return odd.Count;
    }
}
