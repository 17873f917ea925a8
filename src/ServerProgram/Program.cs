using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Engine.Platform;
using Microsoft.Extensions.Hosting;
using Server;
using Server.Records;
using ServerProgram;

if (args.Contains("--help"))
{
    Console.WriteLine(Options.HELP);
    return 0;
}

try
{
    var options = Options.Parse(args);
    var folder = Path.GetFullPath(options.folder);
    var settings = OperatorSettings.Load(Path.Combine(folder, "settings.json"));
    using var certificate = OwnCertificate.Load(Path.Combine(folder, "certificate.pfx"));
    // Two servers in one folder would overwrite what the other has stored.
    using var hold = new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
    var server = new GameServer(folder, settings, TimeProvider.System);
    server.failed += TellFailure;
    await using var web = WebServer.Create(server, options.port, certificate, new(settings.trustedProxy));
    try
    {
        await web.StartAsync();
    }
    catch (SocketException error)
    {
        throw new IOException($"Port {options.port} cannot be opened: {error.Message}. Many systems keep those below 1024 from ordinary users.", error);
    }

    var port = WebServer.FindPort(web);
    var card = server.card with
    {
        address = options.address ?? $"https://{Dns.GetHostName()}:{port}",
        // Behind a proxy, games see the proxy's certificate.
        certificate = settings.trustedProxy == "" ? certificate.GetCertHashString(HashAlgorithmName.SHA256) : "",
    };
    GiveOut(card, Path.Combine(folder, "server-card.json"));
    Console.WriteLine($"Listening on port {port}. Ctrl+C ends the server.");
    await web.WaitForShutdownAsync();
    return 0;
}
catch (Exception error) when (error is ArgumentException or InvalidDataException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(error.Message);
    return 2;
}

static void TellFailure(Exception error)
{
    try
    {
        Console.Error.WriteLine($"A call could not be answered: {error}");
    }
    catch (IOException)
    {
        // The terminal has been closed, or the disk with the log is full. The game still hears that it did not work.
    }
}

static void GiveOut(ServerCard card, string path)
{
    var text = card.Write();
    if (File.Exists(path) && File.ReadAllBytes(path).AsSpan().SequenceEqual(text))
        return;
    Console.WriteLine(File.Exists(path)
        ? $"The server's address or keys have changed: players need the new {path}."
        : $"Give {path} to the players.");
    WholeFile.Write(path, text);
}
