/*
 * Plays the life of a backup through simulated games: one registers a name and posts a copy,
 * another fetches it with the name and key. Each test has its own ServerFixture and may change the
 * files in its folders directly, to act out loss, damage or a failed write. Restarting the server,
 * or starting a second one on the same folders, shows what was really stored. Code 0 is success,
 * 50000 is expected for refused requests and 90000 where a file cannot be read or written.
 */
namespace Server.Tests;

using System.Diagnostics;
using Xunit;

public sealed class BackupTests
{
    /// <summary>
    /// Names of 4 and 16 characters pass, those of 3 and 17 do not. Upper and lower case count as
    /// the same, so "TaKen" collides with the name the first game holds.
    /// </summary>
    [Theory]
    [InlineData("pip1", true)]
    [InlineData("PIP1", true)]
    [InlineData("abcdefgh12345678", true)]
    [InlineData("taken", false)]
    [InlineData("TaKen", false)]
    [InlineData("pip", false)]
    [InlineData("abcdefgh123456789", false)]
    [InlineData("pip/1", false)]
    [InlineData("ピプ12", false)]
    public void ANameIsFreeOrNot(string id, bool expected)
    {
        using var at = new ServerFixture();
        Register(at.CreateGame(), "taken");
        var game = at.CreateGame();
        var reply = game.Ask(2001, "/register-backup", new { m_BackupId = id });
        // A refusal is not an error code here: the key just comes back empty, with length 0
        // instead of 16.
        Assert.Equal((expected, expected ? 16 : 0), (reply.Flag("Registered"), reply.Text("BackupKey").Length));
        Assert.Equal(expected, game.Ask(2002, "/get-backup-summary").Flag("ExistsBackupId"));
    }

    [Fact]
    public void ANameCanChangeUntilThereIsACopy()
    {
        using var at = new ServerFixture();
        var (game, other) = (at.CreateGame(), at.CreateGame());
        Register(game, "pip1");
        // Taking a second name gives up the first, which is why the other game can register pip1
        // below.
        var key = Register(game, "pip2");
        Assert.Equal(key, Register(game, "Pip2"));
        Assert.NotEqual("", Register(other, "pip1")); // free again

        game.Backup("pip2", [1]);
        // From the first copy on, another name is refused, but asking for the own name again still
        // returns the same key.
        Assert.Equal("", Register(game, "pip3"));
        Assert.Equal(key, Register(game, "pip2"));
        var summary = game.Ask(2002, "/get-backup-summary");
        Assert.Equal(("pip2", key, true, at.clock.now.ToUnixTimeMilliseconds()), (summary.Text("BackupId").ToLowerInvariant(), summary.Text("BackupKey"), summary.Flag("ExistsBackupData"), summary.Number("BackupDate")));
    }

    /// <summary>
    /// The bounds are exact: 524288 bytes are stored, 524289 are refused, and so are an empty image
    /// and one from a player without a registered name.
    /// </summary>
    [Theory]
    [InlineData(50000, 0)]
    [InlineData(0, 512 * 1024)]
    [InlineData(50000, 512 * 1024 + 1)]
    [InlineData(50000, 10, false)]
    public void CopiesHaveANameAndALimit(int expected, int length, bool hasName = true)
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        if (hasName)
            Register(game, "pip1");
        var image = new byte[length];
        // The fixed seed gives the same bytes on each run.
        new Random(1).NextBytes(image);
        Assert.Equal(expected, game.Ask(2003, "/post-backup-data", new { m_BackupAppVer = 2 }, image).code);
        // A new game has to get the very same bytes with nothing but the name and key.
        if (expected == 0)
            Assert.Equal(image, at.CreateGame().StartTransfer("pip1", game.backupKey).binary);
    }

    [Fact]
    public void KilledBetweenTwoFilesANameStaysWithItsPlayer()
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        // The player's file cannot be replaced while this block lasts, so the registration stops
        // halfway and must report 90000. Leaving the block before the restart makes the retry
        // possible.
        using (new BlockedFile(Path.Combine(at.players, $"{game.supportId}.json")))
            Assert.Equal(90000, game.Ask(2001, "/register-backup", new { m_BackupId = "pip1" }).code);
        at.Restart();
        // The half-finished registration must neither lock out its own player nor leave the name
        // open to another one.
        Assert.NotEqual("", Register(game, "pip1"));
        Assert.Equal("", Register(at.CreateGame(), "pip1"));
    }

    /// <summary>Players move their file to another folder, damage it on the way or put somebody's beside it.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("{ \"id\": \"pip1\"")]
    [InlineData("{}")]
    public void WithoutItsFileABackupBeginsAgainUnderTheSameKey(string? damage)
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        game.Backup("pip1", [1]);
        var key = game.backupKey;
        var file = Path.Combine(at.backups, "backup-pip1.json");
        // Null stands for a file that is gone; the other rows leave JSON that is cut off or has no
        // content.
        if (damage == null)
            File.Delete(file);
        else
            File.WriteAllText(file, damage);

        Assert.True(at.CreateGame().StartTransfer("pip1", key).Flag("NotFoundError"));
        Assert.False(game.Ask(2002, "/get-backup-summary").Flag("ExistsBackupData"));
        // The game posts without registering again, so the server must still know name and key
        // from somewhere other than the backup file.
        Assert.Equal(0, game.Ask(2003, "/post-backup-data", new { m_BackupAppVer = 2 }, [2]).code);
        Assert.Equal([2], at.CreateGame().StartTransfer("pip1", key).binary);
        // A damaged file must be kept, unchanged, beside the new one. When the file was deleted,
        // damage is null and no such file may appear.
        Assert.Equal(damage, File.Exists(file + ".damaged") ? File.ReadAllText(file + ".damaged") : null);
    }

    /// <summary>On a network that is gone, a look at a file may never end. Here a pipe stands for that, which nobody writes to.</summary>
    [Fact]
    public async Task WhileTheFolderHangsEverythingButBackupsWorks()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There are no such files.");
        using var at = new ServerFixture(new() { gifts = [new(7, new(1))] });
        var home = Path.Combine(at.folder, "documents");
        // Each call makes a new server on the same two folders, so the second one has to read from
        // disk what the first one stored.
        GameServer Start() => new(Path.Combine(at.folder, "apart"), at.settings, at.clock, home);
        var game = new SmallGame(Start()).Register();
        game.Backup("pip1", [1]);
        var file = Path.Combine(home, "backups", "backup-pip1.json");
        File.Delete(file);
        // Opening a pipe for reading blocks until somebody opens it for writing, so a server that
        // looks at this file gets stuck there.
        Process.Start("mkfifo", [file])!.WaitForExit();

        // The calls wait for their replies, so they run on another thread; otherwise a hanging
        // server would hang the test too. Join is among them and must get through as well.
        var answers = Task.Run(() =>
        {
            var again = new SmallGame(Start()) { device = game.device, playerKey = game.playerKey }.Join();
            return (again.Ask(2002, "/get-backup-summary").code, again.Ask(5002, "/start-compensation-apply").code, again.Ask(5004, "/post-compensation-apply-complete", new { m_CompensationId = 7, m_IsComplete = false }).code);
        });
        await Task.WhenAny(answers, Task.Delay(TimeSpan.FromSeconds(30)));
        // This must be read before the pipe is written to, since the write frees a stuck reader
        // and would make a late answer look like one in time.
        var hasAnswered = answers.IsCompleted;
        await File.WriteAllTextAsync(file, "{}"); // whoever still waits there goes on
        Assert.True(hasAnswered);
        // Only the summary, which needs the backup, reports a failure; both gift calls succeed.
        Assert.Equal((90000, 0, 0), await answers);
    }

    [Fact]
    public void AFileFromSomewhereCannotLeadOutOfTheFolder()
    {
        using var at = new ServerFixture();
        var owner = at.CreateGame();
        owner.Backup("pip1", [1]);
        var key = owner.backupKey;
        var file = Path.Combine(at.backups, "backup-pip1.json");
        var text = File.ReadAllText(file);
        // Makes sure that the replacement below finds its text. If the file were written
        // differently, Replace would change nothing and the test would prove nothing.
        Assert.Contains("\"backupId\": \"pip1\"", text);
        File.WriteAllText(file, text.Replace("\"backupId\": \"pip1\"", "\"backupId\": \"../x\""));
        Assert.True(at.CreateGame().StartTransfer("pip1", key).Flag("NotFoundError"));
    }

    [Fact]
    public void WhateverHappensToAFileTheServerGoesOn()
    {
        using var at = new ServerFixture();
        var (owner, other) = (at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", [1, 2, 3]);
        var key = owner.backupKey;
        other.StartTransfer("pip1", key);
        var file = Path.Combine(at.backups, "backup-pip1.json");
        var whole = File.ReadAllBytes(file);
        var (random, failures, transfers) = (new Random(1), new List<Exception>(), 0);
        at.server.failed += failures.Add;
        for (var i = 0; i < 300; i++)
        {
            // Each round starts from the whole file, and every tenth one also cuts it at a random
            // length, possibly down to nothing.
            var damaged = whole[..(i % 10 == 0 ? random.Next(whole.Length) : whole.Length)];
            // Next(3) gives 0 to 2 and the loop counts down through zero, so 1 to 3 bytes are
            // overwritten. Odd rounds stay below 128, within ASCII, while even ones use the full
            // range of a byte.
            for (var damage = random.Next(3); damage >= 0 && damaged.Length > 0; damage--)
                damaged[random.Next(damaged.Length)] = (byte)random.Next(i % 2 == 0 ? 256 : 128);
            File.WriteAllBytes(file, damaged);
            transfers += other.StartTransfer("pip1", key).binary == null ? 0 : 1;
            other.CompleteTransfer("pip1", key);
            owner.Ask(2002, "/get-backup-summary");
        }
        Assert.Empty(failures);
        // At least one transfer must succeed and at least one must be refused, which shows that
        // the rounds reached both outcomes.
        Assert.InRange(transfers, 1, 299);
    }

    /// <summary>
    /// Returns the backup key, or an empty string when the server refuses the name.
    /// </summary>
    private static string Register(SmallGame game, string id) => game.Ask(2001, "/register-backup", new { m_BackupId = id }).Text("BackupKey");
}
