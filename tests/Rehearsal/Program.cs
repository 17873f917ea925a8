using Rehearsal;

if (args.Length == 0)
{
    Console.WriteLine(Rehearser.HELP);
    return 1;
}
var size = args.FirstOrDefault(static word => word.StartsWith("size=", StringComparison.Ordinal))?[5..].Split('x') ?? ["1280", "720"];
using var rehearser = new Rehearser(int.Parse(size[0]), int.Parse(size[1]), isNewGame: args.Contains("new"));
foreach (var word in args)
    rehearser.Do(word);
return 0;
