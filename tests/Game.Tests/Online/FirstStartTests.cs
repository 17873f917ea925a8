/*
 * Plays the start of a new game up to the intro, with no server, with a running one, or with one
 * that can't be used. The files, keys and folder belong to the test, so each further Start is the
 * same player coming back, and each game is closed before the next begins. Run writes a server's
 * settings and starts it, and its card leads the game there. The taps follow the order in which
 * the game asks: language, terms, age, news. A question that is not expected would stand in the
 * way of the next tap or of the intro, and so fail the test.
 */
namespace Kelvo.Tests.Online;

using System.Security.Cryptography;
using Server;
using Server.Tests;
using Xunit;

/// <summary>From an empty machine to the opening, tap by tap.</summary>
public sealed class FirstStartTests : IDisposable
{
    /// <summary>
    /// Several questions and messages share these windows, so a path alone doesn't tell which one
    /// is open. Where that matters, the tests wait for the old one to go or for its new text.
    /// </summary>
    private const string YES = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", NO = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/Right";
    private const string CLOSE = "Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right";
    private const string TERMS = "Canvas/Consent/Terms/Window", AGE = "Canvas/Consent/Age/Window";

    private readonly string m_folder = Directory.CreateTempSubdirectory("first").FullName;
    private readonly MemoryFiles m_files = new();
    private readonly MemoryKeyStore m_keys = new();

    /// <summary>
    /// Reads the save of the game that is running now, so after another Start it shows what that
    /// game has loaded.
    /// </summary>
    private static PlayerData player => save.playerData;
    private static int progress => save.flagWork.GetWork(Work.GameStart);

    /// <summary>
    /// The servers and games are closed by their using statements within the test, so their files
    /// are no longer in use here.
    /// </summary>
    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void WithoutANetworkThereIsOnlyTheLanguageToChoose()
    {
        using (var game = Start())
        {
            game.Tap("Canvas/Table/List/Korea");
            game.Tap(NO);
            // The question has to be gone and the controls free again, or the next tap on the list
            // would come too early.
            game.Wait(static () => GeneralDialog.windowInCount == 0 && Controls.holds.Count == 0, "The end of the question");
            Assert.Equal(Language.English, hub.language);
            game.Tap("Canvas/Table/List/Germany");
            // The label proves that the question is already asked in the language just tapped,
            // before that has been confirmed.
            game.Wait(static () => GameHost.Find(YES + "/Face/Label")?.Get<Text>().text == "Ja", "The question in German");
            game.Tap(YES);
            ReadNotice(game);
            Assert.Equal((Language.Germany, 1), (hub.language, progress));
            // The player gets a support number even when no server has been reached.
            Assert.NotEqual("", player.GetSupportID());
            Assert.Empty(game.errors);
        }

        using (var again = Start())
        {
            // The language was saved, so nothing is asked the second time.
            again.WaitForScene(ScenePath.INTRO_INTRO);
            Assert.Equal(Language.Germany, hub.language);
            Assert.Empty(again.errors);
        }

        // A server that comes later still asks whatever it has to.
        using var program = Run(terms: 2);
        using (var elsewhere = Start(program.card))
        {
            elsewhere.Tap(TERMS + "/Buttons/Agree");
            // The check runs each time the condition is tried: agreeing to the terms must not yet
            // count the server as known.
            elsewhere.Wait(static () =>
            {
                Assert.Empty(player.knownServers); // wherever this ends, the next start asks for the age
                return GameHost.Find(AGE) != null;
            }, "The question for the age");
        }
        using (var later = Start(program.card)) // who closed the window instead of an answer
        {
            // The agreement was kept although the game was closed, so this start begins with the
            // age.
            TellAge(later);
            later.Tap(YES);
            later.Tap("Canvas/News/State/Page/Window/Close");
            later.WaitForScene(ScenePath.INTRO_INTRO);
        }
        using var last = Start(program.card); // the lessons are still to come, but this is settled
        last.WaitForScene(ScenePath.INTRO_INTRO);
        Assert.Equal(2, player.termsVersion);
    }

    [Fact]
    public void AServerElsewhereHasItsTermsItsAgeQuestionAndItsNews()
    {
        using (var program = Run(terms: 2))
        using (var game = Start(program.card))
        {
            ChooseEnglish(game);
            // Refusing leads to a message and then back to the same terms, which can still be
            // agreed to.
            game.Tap(TERMS + "/Buttons/Disagree");
            Close(game);
            game.Tap(TERMS + "/Buttons/Agree");
            Assert.All(((MemoryBrowser)Device.browser).opened, static page => Assert.Equal("https://example.org/terms#lang_en", page));

            game.Tap(AGE + "/Apply"); // nothing is chosen
            Close(game);
            TellAge(game);
            // Saying no returns to the age window with year and month still chosen, so Apply alone
            // is enough the second time.
            game.Tap(NO);
            game.Tap(AGE + "/Apply");
            game.Tap(YES);

            game.Tap("Canvas/News/State/Page/Window/Close");
            ReadNotice(game);
            Assert.Equal("https://example.org/new", ((MemoryBrowser)Device.browser).opened[^1]);
            // TellAge picks the current year, which makes the player a small child, so the limit
            // has to be set.
            Assert.Equal((2, true), (player.termsVersion, player.coppaLimit));
            Assert.Empty(game.errors);
        }

        // The next start only asks what is new.
        using var later = Run(terms: 3);
        using var again = Start(later.card);
        // The same folder now holds terms of version 3, so it is the known server with newer
        // terms. A message announces them. Neither the age nor the news marked isOnce comes again.
        Close(again);
        again.Tap(TERMS + "/Buttons/Agree");
        again.WaitForScene(ScenePath.INTRO_INTRO);
        Assert.Equal(3, player.termsVersion);
        Assert.Empty(again.errors);
    }

    [Fact]
    public void EachServerIsToldWhatItAsksOnce()
    {
        using (var alone = Start())
        {
            ChooseEnglish(alone);
            ReadNotice(alone);
        }
        using var first = Run(terms: 2);
        // Its version 1 is lower than the 2 agreed to before, yet it has to ask: agreement with
        // one server says nothing about another.
        using var second = Run(terms: 1, "second");
        foreach (var program in new[] { first, second })
            using (var game = Start(program.card))
            {
                game.Tap(TERMS + "/Buttons/Agree");
                TellAge(game);
                game.Tap(YES);
                game.Tap("Canvas/News/State/Page/Window/Close");
                game.WaitForScene(ScenePath.INTRO_INTRO);
            }
        // Going back to the first server after the second must bring no question either, so both
        // have to be remembered side by side.
        foreach (var program in new[] { first, second })
            using (var game = Start(program.card))
                game.WaitForScene(ScenePath.INTRO_INTRO);
    }

    [Fact] // Also players who had begun without it.
    public void AServerWithoutTermsAsksForTheAgeUntilItIsTold()
    {
        using (var alone = Start())
        {
            ChooseEnglish(alone);
            ReadNotice(alone);
        }
        // Version 0 stands for no terms, so the age is the first question.
        using var program = Run(terms: 0);
        // Closed without an answer. The next start has to ask again.
        using (var closed = Start(program.card))
            closed.Wait(static () => GameHost.Find(AGE) != null, "The question for the age");
        using (var told = Start(program.card))
        {
            TellAge(told);
            told.Tap(YES);
            told.Tap("Canvas/News/State/Page/Window/Close");
            told.WaitForScene(ScenePath.INTRO_INTRO);
        }
        using var later = Start(program.card);
        later.WaitForScene(ScenePath.INTRO_INTRO);
    }

    [Fact]
    public void TheAgeCanBeToldByKeys()
    {
        using var program = Run(terms: 2);
        using var game = Start(program.card);
        ChooseEnglish(game);
        game.Tap(TERMS + "/Buttons/Agree");
        // The window is there before it takes input, so the test also waits until the buttons are
        // no longer held.
        game.Wait(static () => GameHost.Find(AGE) != null && !Controls.IsHeld(Held.Buttons), "The question for the age");
        Press(Key.Enter); // takes up the keys
        // Enter opens a list, two steps down pick an entry and Enter takes it. No key moves on
        // between the parts: the choice itself has to lead from year to month, and from there to
        // Apply, which the last Enter presses.
        foreach (var part in new[] { "Year", "Month" })
        {
            Press(Key.Enter);
            Press(Key.Down);
            Press(Key.Down);
            Press(Key.Enter);
            Assert.InRange(GameHost.Find($"{AGE}/{part}")!.Get<Dropdown>().value, 1, 12);
        }
        Press(Key.Enter);
        game.Wait(static () => GameHost.Find(YES) != null, "The question whether this is right");

        static void Press(Key key)
        {
            GameHost.Press(key);
            GameHost.Step(20); // somebody looks where the hand is now
        }
    }

    [Fact] // Nobody is kept from playing, and nothing is left out for good.
    public void AServerThatIsAwayAsksAtTheNextStart()
    {
        using var program = Run(terms: 2);
        using (var game = Start(program.card with { address = "https://localhost:9" }))
        {
            ChooseEnglish(game);
            // Three requests fail one after the other, each with a message, and after the third
            // the game goes on.
            for (var attempt = 0; attempt < 3; attempt++)
                Close(game);
            game.WaitForScene(ScenePath.INTRO_INTRO);
        }
        using var again = Start(program.card);
        // Agreeing has to work without a browser that can open the page.
        Device.browser = new Ui.WebviewTests.NoBrowser(); // the player reads the page elsewhere
        again.Tap(TERMS + "/Buttons/Agree");
        again.Wait(static () => GameHost.Find(AGE) != null, "The question for the age");

        // Gone once more, it still knows the player by the same number, and what they have agreed to.
        var number = player.GetSupportID();
        // The server disappears while the question for the age is open, after the terms were
        // agreed to.
        Device.network = GameServers.Outside(program.card with { address = "https://localhost:9" }, m_folder);
        TellAge(again);
        again.Tap(YES);
        for (var attempt = 0; attempt < 3; attempt++)
            Close(again);
        again.WaitForScene(ScenePath.INTRO_INTRO);
        // The server must not count as known after the failures, so that the next start asks
        // again.
        Assert.Equal((number, 0), (player.GetSupportID(), player.knownServers.Count));
    }

    [Theory] // Trying again would not help, so the player hears it once and plays without the server.
    [InlineData(true)]
    [InlineData(false)] // behind a proxy, or with its old certificate
    public void ACardOfAnotherServerIsNamed(bool hasOtherCertificate)
    {
        using var program = Run(terms: 2);
        using var keys = RSA.Create(2048);
        // One row exchanges the certificate, the other the key's modulus. All else on the card
        // fits the running server, so each mismatch has to be noticed by itself.
        var card = hasOtherCertificate ? program.card with { certificate = new('0', 64) } : program.card with { modulus = keys.ExportParameters(false).Modulus! };
        using (var game = Start(card))
        {
            ChooseEnglish(game);
            // One message and then the intro, unlike the three for a server that is away.
            ReadReason(game);
            game.WaitForScene(ScenePath.INTRO_INTRO);
        }
        using var again = Start(card);
        // The reason is told at each start for as long as the card is wrong.
        ReadReason(again);
        again.WaitForScene(ScenePath.INTRO_INTRO);

        static void ReadReason(GameHost game)
        {
            game.Wait(static () => GameHost.Find(CLOSE) != null, "The reason");
            // The first part of the path is the window itself. Its text has to name the file that
            // the player must look at.
            Assert.Contains(GameHost.Find(CLOSE.Split('/')[0])!.FindAll<Text>(), static text => text.text.Contains("server-card.json", StringComparison.Ordinal));
            Close(game);
        }
    }

    private GameHost Start(ServerCard? card = null)
    {
        // The link is replaced as soon as the game exists and before a test lets it go on. Without
        // a card the game keeps what GameHost gave it.
        var game = new GameHost(m_files, m_keys, isFirstStart: true, serverFolder: m_folder);
        if (card != null)
            Device.network = GameServers.Outside(card, m_folder);
        return game;
    }

    private static void ChooseEnglish(GameHost game)
    {
        game.Tap("Canvas/Table/List/English");
        game.Tap(YES);
    }

    private static void TellAge(GameHost game)
    {
        // The entries are found by their names: the current year, then month 1. Apply opens the
        // question whether this is right, which the caller has to answer.
        game.Tap(AGE + "/Year");
        game.Tap($"{AGE}/Year/List/View/Content/{Engine.Time.localClock.Year}");
        game.Tap(AGE + "/Month");
        game.Tap(AGE + "/Month/List/View/Content/1");
        game.Tap(AGE + "/Apply");
    }

    private static void Close(GameHost game)
    {
        game.Tap(CLOSE);
        var window = GameHost.Find(CLOSE)!;
        // The next message may have the same path, so this waits for the very object that was
        // tapped and not for the path to be empty.
        game.Wait(() => !window.IsAlive(), "The end of the message");
    }

    private static void ReadNotice(GameHost game)
    {
        // This notice has no button: a tap anywhere closes it, but only after it has finished
        // coming in. While it is not there yet, the comparison with true makes null count as not
        // ready.
        game.Wait(static () => GameHost.Find("Canvas_caution_nobutton(Clone)")?.Get<GeneralDialog>().IsFinishAnim() == true, "The notice");
        GameHost.Tap(new(640, 360));
        game.WaitForScene(ScenePath.INTRO_INTRO);
    }

    /// <summary>
    /// Starts a server from a folder of its own name. The settings have to be written before the
    /// server is made from that folder, and using a name again gives the same server new settings.
    /// ZZ is the country that the test server reports for the player, so the question for the age
    /// applies.
    /// </summary>
    private RunningServer Run(int terms, string name = "program")
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, name)).FullName;
        // With two dollar signs single braces are plain JSON, and only double ones insert a value.
        File.WriteAllText(Path.Combine(folder, "settings.json"), $$"""
            {
              "terms": { "version": {{terms}}, "url": "{{(terms == 0 ? "" : "https://example.org/terms")}}" },
              "ageQuestionCountries": ["ZZ"],
              "announcements": [{ "id": 5, "url": "https://example.org/new", "isOnce": true }]
            }
            """);
        return new(folder);
    }
}
