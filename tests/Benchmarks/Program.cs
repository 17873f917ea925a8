using Benchmarks;
using Benchmarks.Drawing;
using Benchmarks.Save;

// Prints how long things take on this machine. Goals stand beside; nothing is asserted, since machines differ.
// `dotnet run -c Release --project tests/Benchmarks [name]` runs all of them, or those whose name begins so.
(string name, Action run)[] all =
[
    ("start", StartBenchmark.Run),
    ("engine", EngineBenchmark.Run),
    ("canvas", CanvasBenchmark.Run),
    ("save", SaveBenchmarks.Run),
    ("fight", FightBenchmark.Run),
    ("battle", BattleBenchmark.Run),
    ("drawing", DrawingBenchmark.Run),
    ("smooth", SmoothBenchmark.Run),
    ("scenes", SceneBenchmark.Run),
    ("readable", ReadabilityBenchmark.Run),
];
foreach (var (name, run) in all)
    if (args.Length == 0 || name.StartsWith(args[0], StringComparison.OrdinalIgnoreCase))
        run();
