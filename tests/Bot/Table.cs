namespace Bot;

using System.Text;
using Kelvo.Tests.Play;

/// <summary>How the story plays: a row for each figure, a column for each way of playing.</summary>
internal static class Table
{
    private const int BOSS = 4;

    /// <summary>In the order in which places open.</summary>
    private static readonly DungeonID[][] s_steps =
    [
        [DungeonID.grass1], [DungeonID.forest1, DungeonID.water1], [DungeonID.grass2, DungeonID.mountain1, DungeonID.cave1],
        [DungeonID.water2, DungeonID.forest2, DungeonID.cave2, DungeonID.mountain2], [DungeonID.special1],
    ];

    public static List<DungeonID> order { get; } = [.. s_steps.SelectMany(static step => step)];

    private static readonly (string name, Func<IReadOnlyList<Diary>, string> figure)[] s_rows =
    [
        ("Seeds", static games => $"{games[0].seed}-{games[^1].seed}"),
        ("Games with the first friend in the final team", static games => $"{games.Count(static game => game.battles[^1].team.Contains(game.friendId))} of {games.Count}"),
        ("Places with a changed team, after the first hour", static games => $"{games.Average(static game => CountChanges(game).changed):0.0} of {games.Average(static game => CountChanges(game).places):0.0}"),
        ("Changes of the team after the first hour, for each place", static games => $"{games.Average(static game => (double)CountNewcomers(game) / Math.Max(1, CountChanges(game).places)):0.0}"),
        ("Guests below the team, median by hour", static games => List(games.SelectMany(static game => game.guests).GroupBy(static guest => (int)guest.minute / 60).OrderBy(static hour => hour.Key).Select(static hour => Median(hour.Select(static guest => guest.teamLevel - guest.level))), "0")),
        ("Friends of the team that grow up, by hour", static games => List(Enumerable.Range(0, 4).Select(hour => games.Average(game => game.growths.Count(minute => (int)minute / 60 == hour))), "0.0")),
        ("Second pot first filled, minute", static games => $"{games.Average(static game => game.dishes.Find(static dish => dish.size > 0)?.minute ?? double.NaN):0}"),
        ("Dishes by size of the pot, %", static games => List(Enumerable.Range(0, 4).Select(size => 100 * games.SelectMany(static game => game.dishes).Average(dish => dish.size == size ? 1.0 : 0)), "0")),
        ("Levels that training with four friends gives", static games => $"{games.SelectMany(static game => game.trainings).Select(static training => (double)training.after - training.before).DefaultIfEmpty().Average():0.0}"),
        ("Ordinary stages won at equal power (0.9 to 1.1), %", static games => Share(games, static battle => battle.stage < BOSS && battle.teamPower > 0.9 * battle.power && battle.teamPower < 1.1 * battle.power)),
        ("The same with less power", static games => Share(games, static battle => battle.stage < BOSS && battle.teamPower <= 0.9 * battle.power)),
        ("Ordinary battles lost, %", static games => $"{100 - 100.0 * Ordinary(games).Count(static battle => battle.isWon) / Math.Max(1, Ordinary(games).Count):0} of {Ordinary(games).Count}"),
        ("Tries for a boss, mean / most", static games => Bosses(games) is { Count: > 0 } tries ? $"{tries.Average():0.0} / {tries.Max()}" : ""),
        ("The same by step of the map", static games => List(s_steps.Select(step => Bosses(games, step).DefaultIfEmpty().Average()), "0.0")),
        ("The same by place", static games => List(s_steps.SelectMany(static step => step).Select(place => Bosses(games, place).DefaultIfEmpty().Average()), "0.0")),
        ("Charges from awards for cooking / from others", static games => $"{games.Average(static game => game.chargesOfCooking):0} / {games.Average(static game => game.chargesOfOthers):0}"),
        ("Battery charged for tickets / waited for", static games => $"{games.Average(static game => game.charges):0.0} / {games.Average(static game => game.waits):0.0}"),
        ("Battles", static games => $"{games.Average(static game => game.battles.Count):0}"),
        ("Hours, mean / least / most", static games => $"{games.Average(Hours):0.0} / {games.Min(Hours):0.0} / {games.Max(Hours):0.0}"),
        ("Played to the ending without an error", static games => $"{games.Count(static game => game.hasEnded && game.faults.Count == 0)} of {games.Count}"),
    ];

    public static string Write(IReadOnlyList<IGrouping<Way, Diary>> ways)
    {
        var text = new StringBuilder($"| | {string.Join(" | ", ways.Select(static way => way.Key))} |\n|---|{string.Concat(ways.Select(static _ => "---|"))}\n");
        foreach (var (name, figure) in s_rows)
            text.AppendLine($"| {name} | {string.Join(" | ", ways.Select(way => figure([.. way])))} |");
        return text.ToString();
    }

    private static string List(IEnumerable<double> values, string format) => string.Join(", ", values.Select(value => value.ToString(format)));

    /// <summary>A few come with parcels and are always young.</summary>
    private static double Median(IEnumerable<double> values) => values.Order().ToList() is { Count: > 0 } all ? all[all.Count / 2] : 0;

    private static double Hours(Diary game) => game.battles[^1].minute / 60;

    private static List<Diary.Battle> Ordinary(IReadOnlyList<Diary> games) => [.. games.SelectMany(static game => game.battles).Where(static battle => battle.stage < BOSS)];

    private static string Share(IReadOnlyList<Diary> games, Func<Diary.Battle, bool> isMeant)
    {
        var battles = games.SelectMany(static game => game.battles).Where(isMeant).ToList();
        return $"{100.0 * battles.Count(static battle => battle.isWon) / Math.Max(1, battles.Count):0} of {battles.Count}";
    }

    /// <summary>How many battles each boss took that has fallen.</summary>
    private static List<int> Bosses(IReadOnlyList<Diary> games, params DungeonID[] places) =>
    [
        .. games.SelectMany(static game => game.battles.Where(static battle => battle.stage == BOSS && battle.isNew).GroupBy(static battle => battle.place))
            .Where(boss => boss.Any(static battle => battle.isWon) && (places.Length == 0 || places.Contains(boss.Key))).Select(static boss => boss.Count()),
    ];

    /// <summary>Battles in which somebody took part who had not in the one before.</summary>
    private static int CountNewcomers(Diary game) => game.battles.Zip(game.battles.Skip(1)).Count(static pair => pair.Second.minute > 60 && pair.Second.team.Except(pair.First.team).Any());

    /// <summary>Between the teams that have won the last stage of one place and of the next.</summary>
    private static (int changed, int places) CountChanges(Diary game)
    {
        var wins = game.battles.Where(static battle => battle.stage == BOSS && battle.isNew && battle.isWon).ToList();
        var later = wins.Zip(wins.Skip(1)).Where(static pair => pair.Second.minute > 60).ToList();
        return (later.Count(static pair => pair.Second.team.Except(pair.First.team).Any()), later.Count);
    }
}
