using Rehearsal;

if (args.Length == 0)
{
    Console.WriteLine(Rehearser.HELP);
    return 1;
}
var size = args.FirstOrDefault(static word => word.StartsWith("size=", StringComparison.Ordinal))?[5..].Split('x') ?? ["1280", "720"];
using var rehearser = new Rehearser(int.Parse(size[0]), int.Parse(size[1]), isNewGame: args.Contains("new"), args.FirstOrDefault(static word => word.StartsWith("save=", StringComparison.Ordinal))?[5..]);
foreach (var word in args)
    if (word == "-")
        PlayAsTold(rehearser);
    else
        rehearser.Do(word);
return 0;

// A word that can't be done is told, and the game goes on.
static void PlayAsTold(Rehearser rehearser)
{
    while (Console.ReadLine() is { } word)
        try
        {
            rehearser.Do(word);
            Console.WriteLine($"done: {word}");
        }
        catch (Exception fault) when (fault is TimeoutException or ArgumentException or FormatException)
        {
            Console.WriteLine(fault.Message);
        }
}
