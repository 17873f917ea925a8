/*
 * Follows what the server keeps for a player: identity, agreed terms, age, announcements read and
 * gifts received. Each test makes its players through ServerFixture or SmallGame, changes
 * something with one call and looks at the effect with another. Where a fact must last, the server
 * is restarted or a second one is started before the question is asked again. New settings are
 * likewise followed by a restart before they are checked.
 */
namespace Server.Tests;

using Xunit;

/// <summary>What the server tells players and remembers of them.</summary>
public sealed class PlayerTests
{
    [Fact]
    public void EveryServerKnowsAPlayerByTheSameSupportId()
    {
        using var home = new ServerFixture();
        using var away = new ServerFixture(new() { gifts = [new(7, new(1))] });
        var game = home.CreateGame();
        // The id has 16 characters from digits and capitals, without I, L, O and U.
        Assert.Matches("^[0-9A-HJKMNP-TV-Z]{16}$", game.supportId);

        // The first gift is addressed to the id in lower case and in groups of four with spaces
        // between, as a person might pass it on, and must still match. The second is meant for
        // another id and must stay away.
        away.settings = new() { gifts = [new(1, new(1), [string.Join(' ', game.supportId.ToLowerInvariant().Chunk(4).Select(static group => new string(group)))]), new(2, new(1), ["0000000000000000"])] };
        // This server has never registered the player, so the player key alone has to lead to the
        // same support id.
        var same = new SmallGame(away.Restart()) { playerKey = game.playerKey }.Join();
        Assert.Equal([1], same.Ask(5001, "/get-compensation").Numbers("CompensationIds"));
    }

    [Fact]
    public void WhatLayWithTheBackupsIsTakenAlong()
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        game.Backup("pip1", [1]);
        // Each Join starts a new server that keeps its own data in "apart" and is also given the
        // old folder.
        SmallGame Join() => new SmallGame(new GameServer(Path.Combine(at.folder, "apart"), at.settings, at.clock, at.folder)) { device = game.device, playerKey = game.playerKey }.Join();
        var key = game.backupKey;
        Assert.Equal(key, Join().backupKey);
        // With the old player files gone, the second Join can succeed only if the first one copied
        // the player over.
        Directory.Delete(at.players, recursive: true);
        Assert.Equal(key, Join().backupKey);
    }

    /// <summary>A game that misses the reply asks again; it must not become two players.</summary>
    [Fact]
    public void RegisteringTwiceMakesOnePlayer()
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        // The same device id must lead to the same player key, while a new device id below must
        // lead to another.
        var again = game.AskEarly(1003, "/register-player", new { m_DeviceUUID = game.device, m_AgreedTermsVersion = 0 });
        Assert.Equal(game.playerKey, again.Text("PlayerKey"));
        Assert.NotEqual(game.playerKey, game.AskEarly(1003, "/register-player", new { m_DeviceUUID = Guid.NewGuid().ToString("N") }).Text("PlayerKey"));
    }

    /// <summary>
    /// One key is too short, and the other would climb out of its folder if it were used as a file
    /// name.
    /// </summary>
    [Theory]
    [InlineData("short")]
    [InlineData("../../../../../../../../../../../../../../x1")]
    public void AKeyThatNoServerMakesIsRefused(string key)
    {
        using var at = new ServerFixture();
        var game = at.CreateGame();
        Assert.Equal(50000, game.AskEarly(2, "/request-api-key", new { m_PlayerKey = key, m_DeviceUUID = game.device }).code);
    }

    [Fact]
    public void NewTermsAreAskedForOnce()
    {
        using var at = new ServerFixture(new() { terms = new(3, "https://example.org/3") });
        var (game, late) = (at.CreateGame(), new SmallGame(at.server).Register(terms: 3));
        bool IsAsked(SmallGame player) => player.Ask(1102, "/check-status-update").Flag("ExistsNewTerms");
        Assert.Equal((true, false), (IsAsked(game), IsAsked(late)));

        // Agreeing to version 99 may count only for the current version 3. Were 99 itself stored,
        // the player would not be asked about version 4 after the restart.
        game.Ask(1101, "/update-agree-terms", new { m_AgreeTermsVersion = 99 });
        Assert.False(IsAsked(game));
        at.settings = at.settings with { terms = new(4, "https://example.org/4") };
        at.Restart();
        Assert.True(IsAsked(game));
        Assert.Equal((4, "https://example.org/4"), (game.Ask(7001, "/get-latest-terms-2").Number("TermsVersion"), game.AskEarly(1001, "/get-latest-terms", new { }).Text("TermsURL")));
    }

    /// <summary>
    /// The clock stands in May 2027, so someone born in May 2014 already counts as 13 and someone
    /// born in June 2014 is still limited for a month.
    /// </summary>
    [Theory]
    [InlineData(201405, false)] // 13 this month
    [InlineData(201406, true)]
    [InlineData(198510, false)]
    public void ChildrenAreLimitedUntilTheyAre13(int birth, bool expected)
    {
        using var at = new ServerFixture(new() { ageQuestionCountries = ["FR"], country = "FR" });
        var game = at.CreateGame();
        Assert.Equal((true, false, true), (IsAsked("FR"), IsAsked("JP"), IsAsked("ZZ"))); // who does not know where they are is where the server is
        Directory.CreateDirectory(at.players);
        // An answer that could not be stored must be reported and must not count as the first one,
        // or the next call could not set the birth month.
        using (new BlockedFile(Path.Combine(at.players, $"{game.supportId}.json")))
            Assert.Equal(90000, Tell(birth).code); // forgotten, it would make anybody grown-up
        Assert.Equal(expected, Answer(birth));
        // A birth in 1900 would lift the limit, so an unchanged result shows that a later answer
        // is ignored.
        Assert.Equal(expected, Answer(190001)); // the first answer stands
        // One month on, the player born in June 2014 turns 13 and the limit ends without a new
        // answer.
        at.clock.now = at.clock.now.AddMonths(1);
        // The game fetches a new temporary key before it joins again, as a month has passed on the
        // clock.
        game.FetchTemporaryKey();
        game.Join();
        Assert.False(game.Ask(1102, "/check-status-update").Flag("NeedCoppaLimit"));

        bool IsAsked(string country) => game.AskEarly(1002, "/check-coppa-location", new { m_CheckLocation = country }).Flag("IsCoppaLocation");
        bool Answer(int month) => Tell(month).Flag("NeedCoppaLimit");
        SmallGame.Reply Tell(int month) => game.Ask(1004, "/register-coppa-setting", new { m_BirthYYYYMM = month, m_ClientYYYYMM = 202705, m_RegisterLocation = "FR", m_RegisterLocationCoppa = true });
    }

    [Fact]
    public void AnnouncementsReachThoseTheyAreFor()
    {
        using var at = new ServerFixture(new()
        {
            announcements =
            [
                new(1, "https://example.org/1"),
                new(2, "https://example.org/2") { isOnce = true, priority = 5, createdAt = DateTimeOffset.UnixEpoch.AddSeconds(1) },
                new(3, "https://example.org/3") { countries = ["JP"] },
                new(4, "https://example.org/4") { languages = ["fr", "de"] },
            ],
        });
        var game = at.CreateGame();
        SmallGame.Reply Read(string country, int language) => game.Ask(8001, "/get-announcements", new { m_Location = country, m_Language = language });
        // Takes the ids in the order of the reply, so the comparisons below check the order too.
        long[] Ids(SmallGame.Reply reply) => [.. reply.fields["m_Announcements"]!.AsArray().Select(static one => (long)one!["m_Id"]!)];

        // The exact JSON matters, names and order included. The time is in milliseconds, so one
        // second after the epoch becomes 1000.
        Assert.Equal("""{"m_Id":2,"m_URL":"https://example.org/2","m_IsOnce":true,"m_Priority":5,"m_CreatedAt":1000}""", Read("ZZ", 2).fields["m_Announcements"]![1]!.ToJsonString());
        // Number 5 stands for a language that the fourth announcement names, while 1 and 2 do not.
        // An empty country with language -1 gets only the announcements without any condition.
        Assert.Equal([1, 2, 4], Ids(Read("ZZ", 5)));
        Assert.Equal([1, 2, 3], Ids(Read("JP", 1)));
        Assert.Equal([1, 2], Ids(Read("", -1)));
        // Having been read removes only announcements marked isOnce: 1 stays and 2 goes. The
        // unknown id 77 must do no harm.
        game.Ask(8002, "/post-checked-announcements", new { m_CheckedIds = new long[] { 1, 2, 77 } });
        Assert.Equal([1], Ids(Read("ZZ", 2)));
    }

    [Fact]
    public void AGiftWaitsUntilItLiesInTheSave()
    {
        using var at = new ServerFixture(new() { gifts = [new(7, new(2, 3, 5))] });
        var game = at.CreateGame();
        // This id is fetched once and used for all later steps, even after the restart.
        var apply = game.Ask(5002, "/start-compensation-apply").Number("CompensationApplyId");
        SmallGame.Reply Confirm(bool isComplete) => game.Ask(5004, "/post-compensation-apply-complete", new { m_CompensationApplyId = apply, m_CompensationId = 7, m_IsComplete = isComplete });
        SmallGame.Reply Grant(long id) => game.Ask(5003, "/register-compensation-apply", new { m_CompensationApplyId = apply, m_CompensationId = id });
        long[] Waiting() => game.Ask(5001, "/get-compensation").Numbers("CompensationIds");

        // Granting does not use up the gift, so asking twice gives the same item. An unknown gift
        // also reports success, but with an empty item.
        Assert.Equal((true, """{"category":2,"item":3,"count":5}"""), (Grant(7).Flag("Success"), Grant(7).Text("Item")));
        Assert.Equal((true, ""), (Grant(8).Flag("Success"), Grant(8).Text("Item")));
        // Only a confirmation with true takes the gift off the list. With false it goes on
        // waiting, so a game that failed to save can try again.
        Confirm(false);
        Assert.Equal([7], Waiting());
        Confirm(true);
        at.Restart();
        Assert.Empty(Waiting());
        // A repeated confirmation must still name the item, although the gift no longer waits.
        Assert.Equal("""{"category":2,"item":3,"count":5}""", Confirm(true).Text("Item")); // the first reply got lost
    }
}
