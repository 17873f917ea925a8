using Bot;
using Kelvo.Tests.Play;

const string USAGE = """
    Plays the game without a window, by taps and drags alone.

    Bot auto|sense|still|greedy FIRST COUNT [PROCESSES [FOLDER]]
        Whole games with the seeds from FIRST on, and a table of how the story plays. Auto lets the team fight alone until
        it has lost twice somewhere, sense uses skills as a good player would, still does the same without steps back, greedy
        always fills the largest pot, takes the strongest along and leaves the awards alone. FOLDER keeps a log and a diary of each game.
    Bot bosses WAY FOLDER [TIMES [PROCESSES]]
        Fights each boss again with the teams that came to it in the games of that folder.
    Bot isles WAY FOLDER [HOURS [PROCESSES]]
        Plays the games of that folder on after the ending, and tells how the Driftaway Isles go.
    Bot table FOLDER
        The table once more, a column for each way of playing.
    Bot killed WAY FIRST COUNT MINUTES RESTARTS
        Games that are killed at any moment, so many times each, and started again. Tells what was lost. With 0 minutes
        they end with the lessons.
    Bot random lessons|anywhere|battles FIRST COUNT [PROCESSES]
        Games in the hands of a toddler. Tells which ended without a way out or with an error.
    """;

switch (args)
{
    case ["random", var kind, var first, var count, .. var rest]:
        return RandomGames.Run(kind, int.Parse(first), int.Parse(count), Number(rest, 0));
    case ["killed", var way, var first, var count, var minutes, var restarts]:
        var faults = Enumerable.Range(int.Parse(first), int.Parse(count)).SelectMany(seed => Interruptions.Try(seed, ParseWay(way), double.Parse(minutes), int.Parse(restarts), Console.WriteLine)).ToList();
        faults.ForEach(static fault => Console.WriteLine($"==== {fault}"));
        return faults.Count;
    case ["table", var folder]:
        return WholeGames.PrintTable(folder);
    case ["bosses", var way, var folder, .. var rest]:
        return KeptGames.FightBosses(ParseWay(way), folder, Number(rest, 0), Number(rest, 1));
    case ["boss", var way, var times, .. var saves]:
        return KeptGames.FightBoss(ParseWay(way), int.Parse(times), saves);
    case ["isles", var way, var folder, .. var rest]:
        return KeptGames.PlayIsles(ParseWay(way), folder, Number(rest, 0), Number(rest, 1));
    case ["isle", var way, var hours, .. var saves]:
        return KeptGames.PlayIsle(ParseWay(way), int.Parse(hours), saves);
    case ["one", var way, var seed, var folder]:
        return WholeGames.PlayOne(ParseWay(way), int.Parse(seed), folder);
    case [var way, var first, var count, .. var rest] when Enum.TryParse<Way>(way, ignoreCase: true, out var chosen):
        return WholeGames.Play(chosen, int.Parse(first), int.Parse(count), Number(rest, 0), rest.Length > 1 ? rest[1] : null);
    default:
        Console.Error.WriteLine(USAGE);
        return 2;
}

static Way ParseWay(string word) => Enum.Parse<Way>(word, ignoreCase: true);

// One, unless somebody says more.
static int Number(string[] words, int place) => words.Length > place ? int.Parse(words[place]) : 1;
