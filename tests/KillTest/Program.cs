using KillTest;

// dotnet run --project tests/KillTest -- 1000: kills a game that saves so many times and looks each time what is left.
if (args is ["play", var folder])
{
    Player.PlayUntilKilled(folder);
    return 0;
}
var kills = args.Length > 0 ? int.Parse(args[0]) : 100;
var report = Killer.Kill(kills);
Console.WriteLine(report);
return report.losses.Count == 0 ? 0 : 1;
