namespace Bot;

using System.Diagnostics;
using Kelvo.Tests.Play;

/// <summary>Goes on from what whole games of the same way have kept: so a changed number shows within minutes what it does.</summary>
internal static class KeptGames
{
    /// <summary>Each boss against the teams that have met it, as they first came to it.</summary>
    public static int FightBosses(Way way, string folder, int repeats, int processes)
    {
        var fights = Share(["boss", $"{way}", $"{repeats}"], Find(way, folder, static place => place != "end"), processes).ConvertAll(static line => line.Split(' '));
        foreach (var place in fights.GroupBy(static fight => Enum.Parse<DungeonID>(fight[0])).OrderBy(static place => Table.order.IndexOf(place.Key)))
            Console.WriteLine($"{place.Key,-9} {100.0 * place.Count(static fight => fight[1] == "True") / place.Count(),3:0} % of {place.Count(),-3} won, {place.Average(static fight => int.Parse(fight[2])),3:0} s, {place.Average(static fight => double.Parse(fight[3])):0.00} times the power on the map");
        return 0;
    }

    public static int FightBoss(Way way, int repeats, string[] saves)
    {
        foreach (var save in saves)
            for (var repeat = 1; repeat <= repeats; repeat++)
            {
                using var game = new Traveller(repeat, way, static _ => { }, File.ReadAllBytes(save));
                var fight = game.FightBoss(Enum.Parse<DungeonID>(PlaceOf(save)));
                Console.WriteLine($"{fight.place} {fight.isWon} {fight.seconds} {(double)fight.teamPower / fight.power:0.00}");
            }
        return 0;
    }

    /// <summary>The Driftaway Isles, for some hours after the ending.</summary>
    public static int PlayIsles(Way way, string folder, double hours, int processes)
    {
        var saves = Find(way, folder, static place => place == "end");
        var lines = Share(["isle", $"{way}", $"{hours}"], saves, processes);
        var won = lines.FindAll(static line => char.IsAsciiDigit(line[0])).ConvertAll(static line => Array.ConvertAll(line.Split(' '), double.Parse));
        foreach (var isle in won.GroupBy(static isle => isle[0]).OrderBy(static isle => isle.Key))
            Console.WriteLine($"level {isle.Key,3}: won in {isle.Count()} of {saves.Count} games after {isle.Average(static game => game[1]):0.0} tries (most {isle.Max(static game => game[1])}), {isle.Average(static game => game[2]):0} s, at level {isle.Average(static game => game[3]):0} with a power of {isle.Average(static game => game[4]):0}, {isle.Average(static game => game[5]):0.0} hours after the ending");
        lines.FindAll(static line => !char.IsAsciiDigit(line[0])).ForEach(Console.WriteLine);
        return 0;
    }

    public static int PlayIsle(Way way, double hours, string[] saves)
    {
        foreach (var save in saves)
        {
            using var log = new StreamWriter(Path.ChangeExtension(save, $"{way}.log")) { AutoFlush = true };
            using var game = new Traveller(1, way, log.WriteLine, File.ReadAllBytes(save));
            game.PlayIsles(hours);
            foreach (var isle in game.diary.battles.Where(static battle => battle is { place: DungeonID.extra1, isNew: true }).GroupBy(static battle => battle.level))
                if (isle.FirstOrDefault(static battle => battle.isWon) is { } victory)
                    Console.WriteLine($"{isle.Key} {isle.Count()} {victory.seconds} {victory.teamLevel:0} {victory.teamPower} {victory.minute / 60:0.00}");
            foreach (var fault in game.diary.faults.Take(1))
                Console.WriteLine($"{Path.GetFileName(save)}: {fault.Split('\n')[0]}");
        }
        return 0;
    }

    /// <summary>The file "Sense-501-grass1.save" was kept at that place.</summary>
    private static string PlaceOf(string save) => Path.GetFileNameWithoutExtension(save).Split('-')[^1];

    private static List<string> Find(Way way, string folder, Func<string, bool> isMeant) => [.. Directory.GetFiles(folder, $"{(way == Way.Still ? Way.Sense : way)}-*.save").Where(save => isMeant(PlaceOf(save))).Order()];

    /// <returns>The lines that all processes together have written.</returns>
    private static List<string> Share(string[] order, List<string> saves, int processes)
    {
        var running = Enumerable.Range(0, processes).Select(process =>
            Another.Start([.. order, .. saves.Where((_, i) => i % processes == process)], isHeard: true)).ToList();
        var written = Task.WhenAll(running.Select(static process => process.StandardOutput.ReadToEndAsync())).Result;
        return [.. written.SelectMany(static text => text.Split('\n', StringSplitOptions.RemoveEmptyEntries))];
    }
}
