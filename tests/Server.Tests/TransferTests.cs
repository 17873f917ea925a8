/*
 * Follows a game from one device to another: the owner stores a backup, another device starts the
 * transfer with id and key and receives the image, and its completion makes it the present device.
 * ServerFixture supplies the server, a clock that tests move by hand, and a restart that keeps
 * just what is on disk. Several SmallGames play the devices, and Time shows whom the server still
 * accepts. The tests also cover limits of time, copied files and writes that fail.
 */
namespace Server.Tests;

using Server.Backups;
using Xunit;

public sealed class TransferTests
{
    /// <summary>
    /// Codes of the replies: MOVED goes to a device whose game now lives elsewhere, RUNNING to
    /// changes during a transfer, and OVER to a completion that fits no running transfer.
    /// </summary>
    private const int MOVED = 1, RUNNING = 3, OVER = 4;

    private static readonly byte[] s_image = [1, 2, 3];

    [Fact]
    public void GameGoesOnElsewhereAndComesBack()
    {
        using var at = new ServerFixture();
        var (old, other) = (at.CreateGame(), at.CreateGame());
        Assert.Equal(at.clock.now.ToUnixTimeMilliseconds(), old.Backup("Pip1", s_image).Number("BackupDate"));
        var key = old.backupKey;

        // Neither the id nor the key depends on upper or lower case.
        Assert.Equal(s_image, other.StartTransfer("pIP1", key.ToLowerInvariant()).binary); // typed by hand
        // Starting alone takes nothing from the old device; completing does.
        Assert.Equal(0, Time(old));
        Assert.Equal(0, other.CompleteTransfer("Pip1", key));
        // A repeated completion has to succeed again, since a game whose reply got lost cannot
        // know that it is done.
        Assert.Equal(0, other.CompleteTransfer("Pip1", key)); // the first reply got lost

        // The save tells the new device whose game it is. The old one only learns that it has gone.
        other.playerKey = old.playerKey;
        Assert.Equal(0, Time(other.Join()));
        Assert.Equal(MOVED, Time(old.Join()));
        Assert.Equal(MOVED, old.Backup("Pip1", [4]).code);

        // The key stays valid after the move, and without hoursBetweenTransfers the way back is
        // open at once.
        Assert.Equal(s_image, old.StartTransfer("Pip1", key).binary);
        Assert.Equal(0, old.CompleteTransfer("Pip1", key));
        Assert.Equal((0, MOVED), (Time(old), Time(other)));
    }

    /// <summary>
    /// Letters that look like digits count as those: o, O and 0 open 0, while i, l and 1 open 1.
    /// </summary>
    [Fact]
    public void AKeyOpensAsItLooksOnPaper() => Assert.True(BackupKey.Opens("oO0il1ABCDEFGHJK", "000111ABCDEFGHJK"));

    /// <summary>What the new device is told, and whether it gets the image.</summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("NotFoundError", 0, "pip2")]
    [InlineData("NotFoundError", 0, "../pip1")]
    [InlineData("NotFoundError", 0, "pip1", false)]
    [InlineData("BackupVerError", 0, "pip1", true, 1)]
    [InlineData("OtherProcessError", 9)]
    [InlineData("", 11)] // the other one has given up
    [InlineData("MigrationLimitError", 60, "pip1", true, 2, true)]
    [InlineData("", 24 * 60, "pip1", true, 2, true)]
    public void ATransferStartsOrSaysWhyNot(string error, int minutesAfterAnother, string id = "pip1", bool isKeyRight = true, int version = 2, bool hasOtherMoved = false)
    {
        // The rows give the limits. A transfer begun by another device still blocks after 9
        // minutes and no longer after 11. One that was completed bars the next for 24 hours: 60
        // minutes are too few, and exactly 24 * 60 are enough.
        using var at = new ServerFixture(new() { hoursBetweenTransfers = 24 });
        var (owner, another, game) = (at.CreateGame(), at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        var key = owner.backupKey;
        if (minutesAfterAnother > 0)
            another.StartTransfer("pip1", key);
        if (hasOtherMoved)
            another.CompleteTransfer("pip1", key);
        at.clock.now += TimeSpan.FromMinutes(minutesAfterAnother);

        var reply = game.StartTransfer(id, isKeyRight ? key : "0123456789ABCDEF", version);
        Assert.Equal(0, reply.code);
        // A refusal still has the code 0 and is told by a flag. Filtering all four names shows
        // that no second flag is set along with the expected one.
        Assert.Equal(error == "" ? [] : [error], new[] { "NotFoundError", "BackupVerError", "MigrationLimitError", "OtherProcessError" }.Where(reply.Flag));
        Assert.Equal(error == "" ? s_image : null, reply.binary);
        // A successful start locks the owner's backup until the transfer ends, so RUNNING is
        // expected there.
        if (minutesAfterAnother == 0)
            Assert.Equal(error == "" ? RUNNING : 0, owner.Backup("pip1", s_image).code); // who is refused holds up nobody
    }

    [Fact]
    public void ThePresentDeviceCanFetchItsGameAgainAtOnce()
    {
        using var at = new ServerFixture(new() { hoursBetweenTransfers = 24 });
        var (owner, other) = (at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        var key = owner.backupKey;
        // Two rounds in a row, because the first must not set off the 24 hours for the second.
        for (var i = 0; i < 2; i++)
        {
            Assert.Equal(s_image, owner.StartTransfer("pip1", key).binary);
            Assert.Equal(0, owner.CompleteTransfer("pip1", key));
        }
        // It has not moved by that, so it may still do so.
        Assert.Equal(s_image, other.StartTransfer("pip1", key).binary);
        Assert.Equal(0, other.CompleteTransfer("pip1", key));
        // The game has now moved to the other device, so the former owner has to wait, while the
        // new one may fetch it again.
        Assert.True(owner.StartTransfer("pip1", key).Flag("MigrationLimitError"));
        Assert.Equal(s_image, other.StartTransfer("pip1", key).binary);
    }

    /// <summary>
    /// After 9 minutes the completion still counts, after 11 it does not. A wrong id, a wrong key
    /// or a transfer that a different device began ends in OVER even without delay.
    /// </summary>
    [Theory]
    [InlineData(0, 9)]
    [InlineData(OVER, 11)]
    [InlineData(OVER, 0, "pip2")]
    [InlineData(OVER, 0, "pip1", false)]
    [InlineData(OVER, 0, "pip1", true, false)]
    public void ATransferHasToEndInTime(int expected, int minutes, string id = "pip1", bool isKeyRight = true, bool hasStarted = true)
    {
        using var at = new ServerFixture();
        var (owner, another, game) = (at.CreateGame(), at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        var key = owner.backupKey;
        (hasStarted ? game : another).StartTransfer("pip1", key);
        at.clock.now += TimeSpan.FromMinutes(minutes);
        // The running transfer and its time have to come from the disk, or the completion after 9
        // minutes would fail.
        at.Restart();

        Assert.Equal(expected, game.CompleteTransfer(id, isKeyRight ? key : "0123456789ABCDEF"));
        // A failed completion must leave the game with its owner.
        Assert.Equal(expected == 0 ? MOVED : 0, Time(owner));
    }

    [Fact]
    public void NothingChangesWhileAGameIsOnItsWay()
    {
        using var at = new ServerFixture(new() { gifts = [new(7, new(1))] });
        var (owner, other) = (at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        other.StartTransfer("pip1", owner.backupKey);
        int Confirm() => owner.Ask(5004, "/post-compensation-apply-complete", new { m_CompensationId = 7, m_IsComplete = true }).code;

        // Both steps of a backup are asked singly, since Backup would stop at the first refusal
        // and never try the second.
        Assert.Equal(RUNNING, owner.Ask(2001, "/register-backup", new { m_BackupId = "pip1" }).code);
        Assert.Equal(RUNNING, owner.Ask(2003, "/post-backup-data", new { m_BackupAppVer = 2 }, [9]).code);
        // The gift is held back too, but the owner is not shut out, and plain questions are still
        // answered.
        Assert.Equal((RUNNING, 0), (Confirm(), Time(owner)));

        // After exactly ten minutes the abandoned transfer no longer holds anything up.
        at.clock.now += TimeSpan.FromMinutes(10);
        Assert.Equal((0, 0), (owner.Backup("pip1", [9]).code, Confirm()));
    }

    /// <summary>One file is all that a player carries along.</summary>
    [Fact]
    public void TheFileAloneCarriesAGameToAnotherServer()
    {
        using var home = new ServerFixture(new() { terms = new(3, "https://example.org"), gifts = [new(7, new(1)), new(8, new(1))] });
        using var away = new ServerFixture(home.settings);
        var (old, other) = (home.CreateGame(), away.CreateGame());
        old.Ask(1101, "/update-agree-terms", new { m_AgreeTermsVersion = 3 });
        // Gift 7 arrives before the backup and so is noted in the copied file. Gift 8 arrives
        // after it, and the other server has to offer it again.
        Receive(old, 7);
        old.Backup("Pip1", s_image);
        Receive(old, 8); // behind the copy, so it comes again

        Directory.CreateDirectory(away.backups);
        // The file name has the id in lower case, although the game gave it as Pip1.
        File.Copy(Path.Combine(home.backups, "backup-pip1.json"), Path.Combine(away.backups, "backup-pip1.json"));
        Assert.Equal(s_image, other.StartTransfer("Pip1", old.backupKey).binary);
        Assert.Equal(0, other.CompleteTransfer("Pip1", old.backupKey));

        other.playerKey = old.playerKey;
        other.Join();
        Assert.Equal([8], other.Ask(5001, "/get-compensation").Numbers("CompensationIds"));
        // The agreement to version 3 was given at home, so it too has to come out of the file.
        Assert.False(other.Ask(1102, "/check-status-update").Flag("ExistsNewTerms"));
        Assert.Equal(old.backupKey, other.backupKey);
        Assert.Equal(0, other.Backup("Pip1", [4]).code);
    }

    [Fact]
    public void KilledBetweenTwoFilesATransferEndsWhenTheGameAsksAgain()
    {
        using var at = new ServerFixture();
        var (owner, other) = (at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        var key = owner.backupKey;
        other.StartTransfer("pip1", key);

        // The completion fails at the backup's file, and the restart forgets what was held in
        // memory. The same call must then carry through what was left half done.
        using (new BlockedFile(Path.Combine(at.backups, "backup-pip1.json")))
            Assert.Equal(90000, other.CompleteTransfer("pip1", key));
        at.Restart();
        Assert.Equal(0, other.CompleteTransfer("pip1", key));
        Assert.Equal(MOVED, Time(owner));
    }

    /// <summary>A player may need long to make room on a full disk. The save then stays as it is, and so must what the server knows of it.</summary>
    [Fact]
    public void AGameThatIsFetchedAgainTooLateKeepsItsGifts()
    {
        using var at = new ServerFixture(new() { gifts = [new(7, new(1))] });
        var (old, game) = (at.CreateGame(), at.CreateGame());
        old.Backup("pip1", s_image);
        var key = old.backupKey;
        game.StartTransfer("pip1", key);
        Assert.Equal(0, game.CompleteTransfer("pip1", key));
        game.playerKey = old.playerKey;
        // This gift is younger than the image, so going back to the copy would make the server
        // forget it while the save still has it.
        Receive(game.Join(), 7);

        game.StartTransfer("pip1", key);
        at.clock.now += TimeSpan.FromMinutes(11);
        // Unlike a repeated completion, this one follows a new start, so the earlier success must
        // not answer for it.
        Assert.Equal(OVER, game.CompleteTransfer("pip1", key));
    }

    [Fact]
    public void WhatCannotBeWrittenDownDoesNotBegin()
    {
        using var at = new ServerFixture();
        var (owner, other) = (at.CreateGame(), at.CreateGame());
        owner.Backup("pip1", s_image);
        // A start that lived in memory alone would be lost with a restart, so the game is refused
        // with 90000 when it cannot be stored.
        using (new BlockedFile(Path.Combine(at.backups, "backup-pip1.json")))
            Assert.Equal(90000, other.StartTransfer("pip1", owner.backupKey).code);
    }

    /// <summary>
    /// Asks something that changes nothing, for its code: 0 for the present device, MOVED for one
    /// that has lost the game.
    /// </summary>
    private static int Time(SmallGame game) => game.Ask(6002, "/get-current-server-time").code;

    private static void Receive(SmallGame game, long gift) => game.Ask(5004, "/post-compensation-apply-complete", new { m_CompensationId = gift, m_IsComplete = true });
}
