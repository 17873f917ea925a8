using Desktop;
using Desktop.Platform;
using Desktop.Window;
using Engine;

using var session = Session.Begin();
Log.written += static (level, line) =>
{
    try
    {
        Console.WriteLine(level == LogLevel.Info ? line : $"{level}: {line}");
    }
    catch (IOException)
    {
        // The terminal has been closed, or the disk that the lines go to is full: no reason to end a game.
    }
};

if (args.Contains("--help"))
{
    Console.WriteLine(Options.help);
    return 0;
}

Options options;
try
{
    options = Options.Parse(args);
}
catch (ArgumentException error)
{
    SystemMessage.Show(error.Message); // who starts the game by a link, such as one that names a server, sees no console
    Console.Error.WriteLine(Options.help);
    return 2;
}

if (ScreenCheck.FindFault() is { } fault)
{
    SystemMessage.Show(fault);
    return 1;
}
return new Player(options).Run();
