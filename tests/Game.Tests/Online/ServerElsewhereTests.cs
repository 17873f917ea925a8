/*
 * Runs the game against the server program in place of the one inside it. The tests cover gifts
 * from its settings, the difference between a wrong server and an unreachable one, and the notice
 * to a player who has not read its terms. Settings are written before RunningServer starts, and a
 * test that changes Device.network does so before GameAwakeSetting.Setup.
 */
namespace Kelvo.Tests.Online;

using Server.Tests;
using Xunit;

/// <summary>With the server program, over HTTPS.</summary>
public sealed class ServerElsewhereTests : IDisposable
{
    private readonly string m_folder = Directory.CreateTempSubdirectory("journey").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void ItsGiftsReachTheGame()
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, "program")).FullName;
        File.WriteAllText(Path.Combine(folder, "settings.json"), """
            {
              "gifts": [{ "id": 7, "item": { "category": 2, "item": 3, "count": 5 } }]
            }
            """);
        using var program = new RunningServer(folder);
        using var at = new ServerFixture(serverFolder: m_folder, card: program.card);
        var received = new List<string>();
        Assert.Equal([7], FindGifts());
        var gifts = at.manager.ApplyCompensationNew([7], item => { received.Add(item); return true; }, static (_, _) => Nothing());
        at.Run(gifts);
        // The result of the flow is its error code, so null means that the gift was applied
        // without one.
        Assert.Null(gifts.result);
        Assert.Equal(["""{"category":2,"item":3,"count":5}"""], received);
        Assert.Empty(FindGifts());

        long[] FindGifts()
        {
            var found = at.manager.GetCompensation();
            at.Run(found);
            Assert.NotNull(found.result.gifts);
            return found.result.gifts;
        }

        // Has nothing to await, so it is finished as soon as it is called.
        static async Flow Nothing()
        {
        }
    }

    [Fact]
    public void AServerThatIsGoneIsNotTakenForAnother()
    {
        using var at = new ServerFixture();
        using (var program = new RunningServer(Directory.CreateDirectory(Path.Combine(m_folder, "program")).FullName))
        {
            // The address is right but the certificate is not the program's own, so a server
            // answers there that the card does not describe.
            Device.network = GameServers.Outside(program.card with { certificate = new('0', 64) }, m_folder);
            GameAwakeSetting.Setup();
            at.Ask<GetLatestTermsApi.Response>(at.manager.RequestLatestTerms);
            Assert.False(Device.network.isRightServer());
        }
        // The program has stopped by now, so this request fails for want of a connection. That
        // must clear the earlier verdict, since silence does not prove a wrong server.
        at.Ask<GetLatestTermsApi.Response>(at.manager.RequestLatestTerms);
        Assert.True(Device.network.isRightServer());
    }

    /// <summary>It could not be reached when the game started, so its terms have not been shown.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoHasNotReadItsTermsIsToldWhereTheyAre(bool isKnownToAnother)
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, "program")).FullName;
        File.WriteAllText(Path.Combine(folder, "settings.json"), """{ "terms": { "version": 2, "url": "https://example.org/terms" } }""");
        using var program = new RunningServer(folder);
        using var at = new ServerFixture();
        // Registers with the fixture's own server, before the network is replaced, so having an
        // account there must not hide that these terms are unread.
        if (isKnownToAnother)
            at.Register();
        Device.network = GameServers.Outside(program.card, m_folder);
        GameAwakeSetting.Setup();
        ServerFixture.AddManager();
        StepRunner.Start(SupportNotice.Show());
        at.game.Wait(static () => GeneralDialog.windowInCount > 0, "The reason");
        Assert.Equal(Words.Option_TermsUnread.text, GameHost.Find("Canvas_windowgeneral_1button(Clone)")!.GetInChildren<Text>().text);
    }
}
