/*
 * Holds whole conversations between the game's network manager and the server of a ServerFixture,
 * one fixture to a test. Ask passes a request method its callback and returns the response, or
 * null if the request was not made. Run carries a flow to its end. Register has to come before
 * requests that need a known player.
 */
namespace Kelvo.Tests.Online;

using Xunit;

public sealed class ConversationTests
{
    [Fact]
    public void TheWaitIsToldInTheLanguageThatWasJustChosen()
    {
        using var at = new ServerFixture();
        // Two rounds in one game, so that a window which kept the words of the first language
        // would fail in the second.
        foreach (var (language, words) in new[] { (Language.English, "Connecting"), (Language.Germany, "Verbinde") })
        {
            at.Run(MessageManager.instance.SetLanguageCoroutine(language));
            at.manager.CreateConnectingDialog();
            at.Run(at.manager.StartConnectingDialog());
            at.game.Wait(static () => GeneralDialog.windowInCount == 1, "The window");
            Assert.Contains(Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<GeneralDialog>()).Single(static dialog => dialog.windowType == GeneralDialogWindow.WindowType.NowConnecting)
                .sceneObject.FindAll<Text>(), text => text.text.Contains(words, StringComparison.Ordinal));
            // Ends this round's window, so that the next round can again wait for a count of one.
            at.Run(at.manager.FinishConnectingDialog());
        }
    }

    /// <summary>A game may lie open for weeks, or its clock be set on: it is still the same run.</summary>
    [Fact]
    public void AGameThatRunsForWeeksIsStillKnown()
    {
        using var at = new ServerFixture();
        at.Register();
        Assert.Equal(ResponseCode.SUCCESS, at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!.GetResponseCode());
        // Nothing is registered anew after the jump: the second request has to succeed with what
        // the first one used.
        Engine.Time.clock = Engine.Time.clock.AddDays(40);
        Assert.Equal(ResponseCode.SUCCESS, at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!.GetResponseCode());
    }

    [Fact]
    public void NewPlayerIsRegisteredAndKnownAgain()
    {
        using var at = new ServerFixture();
        Assert.Null(at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)); // nobody asks for whom no server knows
        at.Register();
        Assert.Equal((16, true), (at.manager.m_SupportID.Length, at.manager.m_PlayerKey != ""));

        var time = at.Ask<GetCurrentServerTimeApi.Response>(at.manager.GetCurrentServerTime)!;
        Assert.Equal(ResponseCode.SUCCESS, time.GetResponseCode());
        // The server's time may not lie ahead of the game's clock, nor more than a minute behind
        // it.
        Assert.InRange(Engine.Time.clock - DateTimeOffset.FromUnixTimeMilliseconds(time.m_ServerTime), TimeSpan.Zero, TimeSpan.FromMinutes(1));

        Assert.Empty(at.Ask<GetAnnouncementsApi.Response>(at.manager.RequestAnnouncements)!.m_Announcements!);
        Assert.False(at.Ask<CheckStatusUpdateApi.Response>(at.manager.RequestCheckStatusUpdate)!.m_ExistsNewTerms);
        Assert.False(at.Ask<CheckCoppaLocationApi.Response>(at.manager.RequestLocationCOPPA)!.m_IsCoppaLocation);
        Assert.Equal("ZZ", at.manager.m_Location);
        // This request takes a value besides the callback, so a lambda fits it to Ask.
        Assert.False(at.Ask<RegisterCoppaSettingApi.Response>(callback => at.manager.RequestRegisterCOPPASettings(0, callback))!.m_NeedCoppaLimit);
        // Also catches errors that were logged without spoiling a response.
        Assert.Empty(at.game.errors);
    }
}
