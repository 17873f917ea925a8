using Bot;
using Kelvo.Tests.Play;

const string USAGE = """
    Plays the game without a window, by taps and drags alone.

    Bot auto|sense|still FIRST COUNT [PROCESSES [FOLDER]]
        Whole games with the seeds from FIRST on, and a table of how the story plays. Auto lets the team fight alone, sense uses
        skills as a good player would, still does the same without steps back. FOLDER keeps a log and a diary of each game.
    Bot table FOLDER
        The table once more, a column for each way of playing.
    Bot random lessons|anywhere FIRST COUNT [PROCESSES]
        Games in the hands of a toddler. Tells which ended without a way out or with an error.
    """;

switch (args)
{
    case ["random", var kind, var first, var count, .. var rest]:
        return RandomGames.Run(kind, int.Parse(first), int.Parse(count), rest is [var processes] ? int.Parse(processes) : 1);
    case ["table", var folder]:
        return WholeGames.PrintTable(folder);
    case ["one", var way, var seed, var folder]:
        return WholeGames.PlayOne(Enum.Parse<Way>(way, ignoreCase: true), int.Parse(seed), folder);
    case [var way, var first, var count, .. var rest] when Enum.TryParse<Way>(way, ignoreCase: true, out var chosen):
        return WholeGames.Play(chosen, int.Parse(first), int.Parse(count), rest.Length > 0 ? int.Parse(rest[0]) : 1, rest.Length > 1 ? rest[1] : null);
    default:
        Console.Error.WriteLine(USAGE);
        return 2;
}
