/*
 * Checks which requests the server accepts at all: path, size, key, game version, damage and the
 * number of calls from one address. Some tests hand raw bytes to at.server.Answer and look at the
 * HTTP status or the body; others go through SmallGame, which packs the request and reads the code
 * from the reply. The two levels differ, as a refusal such as 50000 still comes in an ordinary
 * reply. Tests about time move at.clock instead of waiting.
 */
namespace Server.Tests;

using System.Text;
using Xunit;

/// <summary>Who gets an answer, and which code the others get.</summary>
public sealed class CallTests
{
    private const string TIME = "/get-current-server-time";

    /// <summary>
    /// An ordinary call may have 16384 bytes and a backup 1048576; one byte more gives 413. The
    /// zero-filled bodies are no valid requests, yet 200 is right, because only the status is
    /// looked at.
    /// </summary>
    [Theory]
    [InlineData("/prd/kelvo/get-current-server-time", 200)]
    [InlineData("/prd/kelvo/get-the-moon", 404)]
    [InlineData("/get-current-server-time", 404)]
    [InlineData("/prd/kelvo/get-current-server-time", 200, 16 * 1024)]
    [InlineData("/prd/kelvo/get-current-server-time", 413, 16 * 1024 + 1)]
    [InlineData("/prd/kelvo/post-backup-data", 200, 1024 * 1024)]
    [InlineData("/prd/kelvo/post-backup-data", 413, 1024 * 1024 + 1)]
    public void OnlyCallsOfASensibleSizeAreRead(string path, int expected, int length = 10)
    {
        using var at = new ServerFixture();
        Assert.Equal(expected, at.server.Answer(path, new byte[length], "").status);
    }

    /// <summary>
    /// Both rows use the same path, so the second is refused only because its call number does not
    /// belong to it.
    /// </summary>
    [Theory]
    [InlineData(0, 6002)]
    [InlineData(50000, 6001)] // another call
    public void AKeyLastsAsLongAsItsGameRuns(int expected, int call)
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        // The key has to outlive both a long time and a restart of the server.
        at.clock.now += TimeSpan.FromDays(400);
        at.Restart();
        Assert.Equal(expected, game.Ask(call, TIME).code);
    }

    [Fact]
    public void AKeyServesOnlyForWhatItWasGiven()
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        // The two ways of asking are not interchangeable: the time call is refused through
        // AskEarly, and the early terms call is refused through Ask, though each is answered the
        // other way round.
        Assert.Equal(50000, game.AskEarly(6002, TIME, new { }).code);
        Assert.Equal(50000, game.Ask(1001, "/get-latest-terms").code);
    }

    /// <summary>
    /// Versions are compared part by part as numbers, so 1.10 is newer than 1.2.0, and a missing
    /// part counts as zero. An empty version is too old for any minimum set here, while an empty
    /// minimum lets even "?" through.
    /// </summary>
    [Theory]
    [InlineData("1.2", "1.1.9", 5)]
    [InlineData("1.2", "1.2.0", 0)]
    [InlineData("1.2.0", "1.10", 0)]
    [InlineData("1.2", "", 5)]
    [InlineData("", "?", 0)]
    public void OldGamesAreToldBeforeAnythingElse(string minimum, string version, int expected)
    {
        using var at = new ServerFixture(new() { minimumGameVersion = minimum });
        var game = new SmallGame(at.server) { version = version };
        // The three bytes are no usable key, so a game that passes the version check still ends
        // with 50000. Getting 5 instead proves that the version is looked at first.
        Assert.Equal(expected == 0 ? 50000 : expected, game.Send(6002, TIME, game.Pack(6002, [1, 2, 3], null, new { }, null), []).code);
    }

    /// <summary>Whoever tries what others have hidden for the server learns nothing from its replies.</summary>
    [Fact]
    public void AFirstKeyThatCannotBeOpenedIsAnsweredLikeAnyOther()
    {
        using var at = new ServerFixture();
        var game = new SmallGame(at.server);
        // Two blocks of full length with extreme values and one that is far too short must all get
        // the code for success.
        foreach (var hidden in new[] { new byte[256], [.. Enumerable.Repeat((byte)255, 256)], [1, 2, 3] })
        {
            var reply = at.server.Answer("/prd/kelvo/request-temp-key", game.Pack(1, hidden, null, new { }, null), "");
            Assert.Contains("\"a\":\"0\"", Encoding.UTF8.GetString(reply.body));
        }
    }

    /// <summary>Whatever comes in, the server answers and goes on.</summary>
    [Fact]
    public void DamagedRequestsAreRefused()
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        var failures = 0;
        at.server.failed += _ => failures++;
        var whole = game.PackOwn(2003, new { m_BackupAppVer = 2 }, [1, 2, 3]);
        var random = new Random(1);
        for (var i = 0; i < 2000; i++)
        {
            // Every fourth request is cut at a random length, and then 1 to 3 bytes are
            // overwritten. An empty one is left alone, as it has no index to write to.
            var request = whole[..(i % 4 == 0 ? random.Next(whole.Length) : whole.Length)];
            for (var damage = random.Next(3); damage >= 0 && request.Length > 0; damage--)
                request[random.Next(request.Length)] = (byte)random.Next(256);
            var reply = at.server.Answer("/prd/kelvo/post-backup-data", request, "");
            Assert.Contains("\"a\":\"50000\"", Encoding.UTF8.GetString(reply.body));
        }
        // Refusing bad input must not count as a failure of the server, so the event may not fire
        // even once.
        Assert.Equal(0, failures);
    }

    [Fact]
    public void WhereNothingCanBeWrittenOnlyWhatMustLastFails()
    {
        using var at = new ServerFixture(new() { gifts = [new(7, new(1))], terms = new(1, "https://example.org") });
        // A plain file stands where the data folder needs a directory, so nothing can be created
        // below it, whatever rights the test runs with.
        var file = Path.Combine(at.folder, "file");
        File.WriteAllText(file, "");
        var game = new SmallGame(new GameServer(Path.Combine(file, "data"), at.settings, at.clock)).Register(terms: 1);

        // Agreeing to terms and listing gifts work without the disk. Confirming a gift and
        // registering a backup name must report 90000 rather than promise something that would be
        // forgotten.
        Assert.Equal(0, game.Ask(1101, "/update-agree-terms", new { m_AgreeTermsVersion = 1 }).code);
        Assert.Equal(0, game.Ask(5001, "/get-compensation").code);
        Assert.Equal(90000, game.Ask(5004, "/post-compensation-apply-complete", new { m_CompensationId = 7, m_IsComplete = true }).code);
        Assert.Equal(90000, game.Ask(2001, "/register-backup", new { m_BackupId = "pip1" }).code);
    }

    [Fact]
    public void OneAddressCannotFillTheDisk()
    {
        using var at = new ServerFixture();
        var status = 0;
        Assert.Throws<HttpRequestException>(() =>
        {
            for (var player = 0; player < 40; player++)
            {
                at.clock.now += TimeSpan.FromMinutes(1);
                // A status other than 200 is kept in status and then thrown, which ends the loop
                // at the first refusal. The clock moves only a minute per player, so all 40 would
                // fall within one hour.
                new SmallGame(at.server.card, (path, body) => at.server.Answer(path, body, "10.0.0.1") is var reply && (status = reply.status) == 200 ? reply : throw new HttpRequestException())
                    .Register().Backup($"pip{player}", [1]);
            }
        });
        Assert.Equal(429, status);
        // Counts what was written before the refusal: enough for the server to have worked, but
        // well short of what 40 players with backups would leave.
        Assert.InRange(Directory.GetFiles(at.folder, "*.json", SearchOption.AllDirectories).Length, 20, 31); // with that of the server
    }

    [Fact]
    public void OneAddressCannotGuessForLong()
    {
        using var at = new ServerFixture();
        var owner = at.CreateGame();
        owner.Backup("pip1", [1]);
        // Gives a game whose calls all come from the given address, so that two players can be
        // told apart by address alone.
        SmallGame From(string address) => new SmallGame(at.server.card, (path, body) => at.server.Answer(path, body, address)).Register();
        var guesser = From("10.0.0.1");
        for (var i = 0; i < 20; i++)
            Assert.True(guesser.StartTransfer("pip1", "0000000000000000").Flag("NotFoundError"));

        // After 20 wrong guesses even the right key gets 90000 and no data; otherwise the guesser
        // could simply go on. Other calls from that address and transfers from another one still
        // work, and after an hour the block is over.
        var reply = guesser.StartTransfer("pip1", owner.backupKey);
        Assert.Equal((90000, null), (reply.code, reply.binary));
        Assert.Equal(0, guesser.Ask(6002, TIME).code);
        Assert.Equal([1], From("10.0.0.2").StartTransfer("pip1", owner.backupKey).binary);
        at.clock.now += TimeSpan.FromHours(1);
        Assert.Equal([1], guesser.StartTransfer("pip1", owner.backupKey).binary);
    }
}
