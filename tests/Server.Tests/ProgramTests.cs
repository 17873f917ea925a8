/*
 * Starts the built server as a process of its own on a temporary folder, and calls the
 * certificate, doorway and sender helpers of ServerProgram directly. A RunningServer holds the
 * process, and a SmallGame speaks to it through Post and checks each reply. What outlives a
 * process has to lie in m_folder, so a second start there shows what was really kept. Where the
 * folder or the port is already taken, the program has to end with exit code 2.
 */
namespace Server.Tests;

using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Xunit;

public sealed class ProgramTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new object for each test case, so no case finds the files of another.
    /// </summary>
    private readonly string m_folder = Directory.CreateTempSubdirectory("server-program").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void GamesMeetTheSameServerAfterItWasKilled()
    {
        ServerCard card;
        SmallGame old;
        string key;
        using (var program = new RunningServer(m_folder))
        {
            card = program.card;
            old = new SmallGame(program.card, program.Post).Register();
            Assert.Equal(0, old.Backup("pip1", new byte[512 * 1024]).code);
            key = old.backupKey;
        }
        using (var program = new RunningServer(m_folder))
        {
            // Port 0 lets the system choose, so the address may change with each start and is
            // levelled on both sides. The rest of the card has to stay, or games that hold the old
            // one could not believe the new process.
            Assert.Equal((card with { address = "" }).Write(), (program.card with { address = "" }).Write());
            var other = new SmallGame(program.card, program.Post).Register();
            Assert.Equal(new byte[512 * 1024], other.StartTransfer("pip1", key).binary);
            Assert.Equal(0, other.CompleteTransfer("pip1", key));
        }
    }

    [Fact]
    public void ASecondServerLeavesTheFolderToTheFirst()
    {
        using var program = new RunningServer(m_folder);
        using var second = Process.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, "PipkinIsleServer.dll"), "--data", m_folder, "--port", "0"]);
        // The wait has a limit, so a second server that keeps running is killed and fails the
        // check below instead of holding up the run.
        second.WaitForExit(TimeSpan.FromSeconds(60));
        second.Kill();
        Assert.Equal(2, second.ExitCode);
    }

    [Fact] // The user that a service has for itself often owns nothing yet.
    public void WhatIsKeptLiesInTheSameFolderWhereverTheServerIsStarted()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Elsewhere the system makes that folder.");
        // With IPv4 and IPv6 both taken on this port the program has to give up, but late enough
        // to have made the certificate that shows which folder it chose.
        using var busy = new TcpListener(IPAddress.IPv6Any, 0) { Server = { DualMode = true } };
        busy.Start();
        var port = ((IPEndPoint)busy.LocalEndpoint).Port;
        // A null value takes the variable out of the environment, so HOME has to lead to the
        // folder. A relative path would leave its traces in the working directory.
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "PipkinIsleServer.dll"), "--port", $"{port}"])
        {
            WorkingDirectory = Directory.CreateDirectory(Path.Combine(m_folder, "elsewhere")).FullName,
            Environment = { ["HOME"] = m_folder, ["XDG_DATA_HOME"] = null },
        };
        using var program = Process.Start(start)!;
        program.WaitForExit(TimeSpan.FromSeconds(60));
        program.Kill();
        Assert.Equal(2, program.ExitCode);
        Assert.True(File.Exists(Path.Combine(m_folder, ".local", "share", "pipkin-isle-server", "certificate.pfx")));
        Assert.Empty(Directory.GetFileSystemEntries(start.WorkingDirectory));
    }

    [Fact] // With another one the server would be a stranger to every game.
    public void ACertificateIsNeverReplacedByItself()
    {
        var path = Path.Combine(m_folder, "certificate.pfx");
        using var made = ServerProgram.OwnCertificate.Load(path);
        using var again = ServerProgram.OwnCertificate.Load(path);
        Assert.Equal(made.Thumbprint, again.Thumbprint);
        // A damaged file has to be reported and left alone: its length stays 300.
        File.WriteAllBytes(path, File.ReadAllBytes(path)[..300]);
        Assert.Throws<InvalidDataException>(() => ServerProgram.OwnCertificate.Load(path));
        Assert.Equal(300, new FileInfo(path).Length);
        // RawData is the public certificate without its private key, so the file written next is
        // well formed but of no use to a server.
        using var open = X509CertificateLoader.LoadCertificate(made.RawData);
        File.WriteAllBytes(path, open.Export(X509ContentType.Pkcs12));
        Assert.Throws<InvalidDataException>(() => ServerProgram.OwnCertificate.Load(path));
    }

    [Fact]
    public void AFullDiskIsToldAlsoWhereItHoldsTheLog()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Nothing there is always full.");
        // Writing to /dev/full fails for want of space, so the server can neither store the
        // blocked player below nor log why, and still has to answer.
        using var program = new RunningServer(m_folder, log: "/dev/full");
        var game = new SmallGame(program.card, program.Post).Register();
        using (new BlockedFile(Path.Combine(m_folder, "players", $"{game.supportId}.json")))
            Assert.Equal(90000, game.Ask(2001, "/register-backup", new { m_BackupId = "pip1" }).code);
    }

    [Fact]
    public void NobodyTakesUpTheRoomOfOthers()
    {
        Assert.SkipWhen(OperatingSystem.IsMacOS(), "It has a single address of its own.");
        using var program = new RunningServer(m_folder);
        var idle = new List<Socket>();
        try
        {
            for (var i = 0; i < 210; i++) // more than the server takes in all
                idle.Add(Connect(program.card, $"127.0.0.{2 + i % 5}"));
            new SmallGame(program.card, program.Post).Register();
        }
        finally
        {
            idle.ForEach(static socket => socket.Dispose());
        }

        static Socket Connect(ServerCard card, string sender)
        {
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            socket.Bind(new IPEndPoint(IPAddress.Parse(sender), 0));
            socket.Connect(IPAddress.Loopback, new Uri(card.address).Port);
            return socket;
        }
    }

    [Fact]
    public void OnceItIsFullWhoeverHasMostPlacesGivesUpTheOldest()
    {
        var (doorway, left) = (new ServerProgram.Doorway(places: 4), "");
        IDisposable Enter(string sender, int number) => doorway.Enter(sender, () => left += $"{sender}{number} ");
        Enter("a", 1);
        Enter("a", 2);
        Enter("b", 1);
        // a1, a2, b1 and a3 fill the four places, so for c1 the sender a, with three, loses a1.
        using (Enter("a", 3))
            Enter("c", 1);
        Assert.Equal("a1 ", left);
        Enter("c", 2);
        Assert.Equal("a1 ", left); // a3 has gone by itself
        // Inside are a2, b1, c1 and c2, so c has the most and loses c1.
        Enter("d", 1);
        Assert.Equal("a1 c1 ", left);
    }

    /// <summary>Anybody can write the header; only the operator's proxy is believed.</summary>
    [Theory]
    [InlineData("10.0.0.9", "1.2.3.4, 5.6.7.8", "5.6.7.8")]
    [InlineData("::ffff:10.0.0.9", "5.6.7.8", "5.6.7.8")]
    [InlineData("10.0.0.9", "nobody", "10.0.0.9")]
    [InlineData("10.0.0.9", null, "10.0.0.9")]
    [InlineData("10.0.0.7", "5.6.7.8", "10.0.0.7")]
    [InlineData("2001:db8:1:2:3:4:5:6", null, "20010DB800010002")] // one household
    public void LimitsHitTheSender(string connection, string? header, string expected) =>
        Assert.Equal(expected, new ServerProgram.Sender("10.0.0.9").Find(IPAddress.Parse(connection), header));
}
