using System.Collections.Concurrent;
using Soak;

// dotnet run --project tests/Soak -- 60 70 30: lets 70 honest and 30 hostile clients at a server of their own for an hour. In the
// first half it is killed at random moments, in the second it is left alone, so that one sees whether its memory grows.
if (args is not [var minutes, var honest, var hostile])
{
    Console.Error.WriteLine("Usage: Soak MINUTES HONEST HOSTILE");
    return 2;
}

var folder = Directory.CreateTempSubdirectory("soak").FullName;
var (time, faults) = (TimeSpan.FromMinutes(double.Parse(minutes)), new ConcurrentQueue<string>());
using var host = new KilledServer(folder);
using var end = new CancellationTokenSource(time);
var clients = new List<Thread>();
for (var i = 0; i < int.Parse(honest); i++)
    clients.Add(Begin(new Player(host, i).Live));
for (var i = 0; i < int.Parse(hostile); i++)
    clients.Add(Begin(new Vandal(host, i).Live));

var (start, random) = (TimeProvider.System.GetTimestamp(), new Random(1));
var (nextKill, nextLine) = (TimeSpan.FromSeconds(30), TimeSpan.Zero);
for (var now = TimeSpan.Zero; !end.IsCancellationRequested; now = TimeProvider.System.GetElapsedTime(start))
{
    if (now >= nextLine)
    {
        Console.WriteLine($"{now:hh\\:mm\\:ss} {host}; {Player.count}; {Vandal.count}; {faults.Count} faults");
        nextLine += TimeSpan.FromMinutes(1);
    }
    if (now >= nextKill && now < time / 2)
    {
        host.KillAndStart();
        nextKill = now + TimeSpan.FromSeconds(random.Next(5, 100));
    }
    Thread.Sleep(200);
}
clients.ForEach(static client => client.Join());
Console.WriteLine($"{host}; {Player.count}; {Vandal.count}; {faults.Count} faults. The server's log and files: {folder}");
foreach (var fault in faults)
    Console.WriteLine($"==== {fault}");
return faults.IsEmpty ? 0 : 1;

Thread Begin(Action<Action<string>, CancellationToken> live)
{
    var thread = new Thread(() =>
    {
        try
        {
            live(faults.Enqueue, end.Token);
        }
        catch (Exception error)
        {
            faults.Enqueue(error.ToString());
        }
    });
    thread.Start();
    return thread;
}
