namespace Kelvo.Tests.Story;

using Kelvo.Config;
using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Tests.Roster;
using Kelvo.UI;
using Xunit;

public sealed class OptionTests : IDisposable
{
    private readonly RosterFixture m_player = new();

    public void Dispose() => m_player.Dispose();

    private static ConfigData config => GameData.instance.savedata.configData;
    private static string Read(string element) => GameHost.Find($"Canvas/Table/{element}")!.Get<Engine.Text>().text;

    [Fact]
    public void ChoicesHoldAtOnceAndAreStored()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Player/Music");
        m_player.game.Wait(static () => GameHost.Find("Canvas/Table/Player/Music/Off") != null, "The switch");
        Assert.True(config is { bgmMute: true, seMute: false });

        m_player.game.Tap("Canvas/Table/Languages/List/Germany");
        m_player.game.Wait(static () => Read("Languages/Caption/Label") == "Sprache", "German words");
        Assert.Equal(Language.Germany, config.language);
        Assert.Equal("Español", Read("Languages/List/Spain/Face/Label")); // every language keeps its own name
        m_player.game.Wait(static () => GameData.instance.savedata.IsSaveFinished(), "The save");

        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.Empty(m_player.game.errors);
    }

    [Fact]
    public void CreditsAndTheWayOutOfTheGame()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Player/Licences");
        m_player.game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1buttonL(Clone)/Window/Words")?.Get<Engine.Text>().text.Contains("Nunito") == true, "The credits");
        m_player.game.Tap("Canvas_windowgeneral_1buttonL(Clone)/Window/Buttons/Right");
        m_player.game.Wait(static () => GeneralDialog.windowInCount == 0, "The end of the credits");

        m_player.game.Tap("Canvas/Table/Player/Quit");
        m_player.game.Wait(static () => GameQuitManager.instance.isChecking, "The question");
        Assert.Empty(m_player.game.errors);
    }
}
