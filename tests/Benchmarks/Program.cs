using Benchmarks;
using Benchmarks.Save;

// What the goals for speed ask for. Run it with -c Release; the numbers are for people, no test relies on them.
SaveBenchmarks.Run();
CanvasBenchmark.Run();
return 0;
