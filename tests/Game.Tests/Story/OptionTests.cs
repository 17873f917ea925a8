namespace Kelvo.Tests.Story;

using Engine.Sound;
using Kelvo.Tests.Roster;
using Xunit;

public sealed class OptionTests : IDisposable
{
    private readonly RosterFixture m_player = new();

    public void Dispose() => m_player.Dispose();

    private static ConfigData config => save.configData;
    private static string Read(string element) => GameHost.Find($"Canvas/Table/Panels/{element}")!.Get<Engine.Text>().text;

    [Fact]
    public void ChoicesHoldAtOnceAndAreStored()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Panels/Player/Music");
        m_player.game.Wait(static () => GameHost.Find("Canvas/Table/Panels/Player/Music/Off") != null, "The switch");
        Assert.True(config is { bgmMute: true, seMute: false });

        m_player.game.Tap("Canvas/Table/Panels/Languages/List/Germany");
        m_player.game.Wait(static () => Read("Languages/Caption/Label") == "Sprache", "German words");
        Assert.Equal(Language.Germany, config.language);
        Assert.Equal("Español", Read("Languages/List/Spain/Face/Label")); // every language keeps its own name
        m_player.game.Wait(static () => save.IsSaveFinished(), "The save");

        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        Assert.Empty(m_player.game.errors);
    }

    [Theory, InlineData("Music"), InlineData("Sounds"), InlineData("Notices")]
    public void ADoubleClickSwitchesOnce(string name)
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        GameHost.Step(30);
        var path = "Canvas/Table/Panels/Player/" + name;
        var isOn = GameHost.Find(path + "/On") != null;
        m_player.game.Tap(path);
        GameHost.Step(12);
        GameHost.Tap(EngineInput.pointerPosition);
        GameHost.Step(30);
        Assert.Equal(!isOn, GameHost.Find(path + "/On") != null);
    }

    [Theory, InlineData("Guide"), InlineData("Backup")]
    public void KeysGoOnWhereThePlayerLeft(string page)
    {
        const string BUTTONS = "Canvas/Table/Panels/Help/List/";
        var pad = Kelvo.Input.InputManager.instance;
        m_player.Visit(ScenePath.OPTION_OPTION);
        GameHost.Step(60);
        GameHost.Press(Key.Down);
        pad.hand.PointAt(GameHost.Find(BUTTONS + page)!);
        GameHost.Press(Key.Enter);
        m_player.game.Wait(static () => scenes is { isSceneChangeRunning: false } && scenes.currentScene != ScenePath.OPTION_OPTION, page);
        GameHost.Step(60);
        GameHost.Press(Key.Escape);
        m_player.game.WaitForScene(ScenePath.OPTION_OPTION);
        GameHost.Step(60);
        Assert.Equal(GameHost.Find(BUTTONS + page), Kelvo.Input.Pressables.FindAt(pad.screenPosition)?.sceneObject);
    }

    [Fact] // They fall silent only after the touch on the switch, which may be over by then.
    public void SoundsThatAreSwitchedOnAgainAtOnceAreHeard()
    {
        const string SOUNDS = "Canvas/Table/Panels/Player/Sounds";
        var ear = new Ear();
        Sounds.output = ear;
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap(SOUNDS);
        Assert.True(config.seMute);
        GameHost.Step(7);
        m_player.game.Tap(SOUNDS);
        Assert.False(config.seMute);
        GameHost.Step(60);
        ear.volume = 0;
        EventID.Play_SE_SYS_TOUCH_1.Post();
        GameHost.Step(2);
        Assert.True(ear.volume > 0);
    }

    private sealed class Ear : ISoundOutput
    {
        public float volume;

        public void Start(int voice, SoundClip clip, in SoundMix mix, float from) => volume = MathF.Max(volume, mix.volume);
        public void Change(int voice, in SoundMix mix) { }
        public void SetPaused(int voice, bool isPaused) { }
        public void Stop(int voice) { }
    }

    [Fact] // In the font of the new language their old names would be empty boxes.
    public void FriendsWithoutANameOfTheirOwnFollowTheLanguage()
    {
        var storage = save.characterStorage;
        var (unnamed, named) = (RosterFixture.Befriend(MonsterNo.Tassleep), RosterFixture.Befriend(MonsterNo.Tassleep));
        storage.GetData(named)!.SetName("Feather");
        m_player.Visit(ScenePath.OPTION_OPTION);
        // Neither may be stored without the other.
        var areStoredTogether = true;
        using var watch = Observable.EveryUpdate(Frames.lateUpdate).Subscribe(_ =>
            areStoredTogether &= save.isHeld || storage.GetData(unnamed)!.GetName() == (config.language == Language.Korea ? "태슬립" : "Tassleep"));
        foreach (var (language, name) in new[] { ("Korea", "태슬립"), ("English", "Tassleep") })
        {
            m_player.game.Tap("Canvas/Table/Panels/Languages/List/" + language);
            m_player.game.Wait(() => storage.GetData(unnamed)!.GetName() == name, name);
        }
        Assert.True(areStoredTogether);
        Assert.Equal("Feather", storage.GetData(named)!.GetName());
        Assert.Empty(m_player.game.errors);
    }

    [Fact]
    public void CreditsAndTheWayOutOfTheGame()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Panels/Help/List/Licences");
        m_player.game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1buttonL(Clone)/Window/Words")?.Get<Engine.Text>().text.Contains("Nunito") == true, "The credits");
        m_player.game.Tap("Canvas_windowgeneral_1buttonL(Clone)/Window/Buttons/Right");
        m_player.game.Wait(static () => GeneralDialog.windowInCount == 0, "The end of the credits");

        m_player.game.Tap("Canvas/Table/Panels/Player/Quit");
        m_player.game.Wait(static () => GameQuitManager.instance.isChecking, "The question");
        Assert.Empty(m_player.game.errors);
    }

    [Fact]
    public void HelpIsThereWithoutAnyAddress()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        foreach (var page in (string[])["Terms", "LegalNotice", "DeleteAccount"])
            Assert.Null(GameHost.Find($"Canvas/Table/Pages/{page}"));
        m_player.game.Tap("Canvas/Table/Panels/Help/List/Support");
        m_player.game.Wait(static () => GameHost.Find("Canvas_windowgeneral_1buttonL(Clone)/Window/Words")?.Get<Engine.Text>().text.Contains(Device.network!.server.folder!) == true, "The folder");
        m_player.game.Tap("Canvas_windowgeneral_1buttonL(Clone)/Window/Buttons/Right");

        m_player.game.Tap("Canvas/Table/Panels/Help/List/Guide");
        m_player.game.WaitForScene(ScenePath.OPTION_TANDORGUIDE);
        m_player.game.Tap("Canvas/Exit");
        m_player.game.WaitForScene(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Panels/Help/List/Backup");
        m_player.game.WaitForScene(ScenePath.OPTION_SP_DATABACKUP);
        Assert.Empty(m_player.game.errors);
    }

    [Fact] // Support asks for the player's number first.
    public void KeysCopyTheNumberAndOpenThePublishersPage()
    {
        const string WINDOW = "Canvas_windowgeneral_support(Clone)";
        save.playerData.SetSupportID("0123456789ABCDEF");
        NetworkDefines.pages.supportEnglish = "https://example.org/help";
        m_player.Visit(ScenePath.OPTION_OPTION);
        m_player.game.Tap("Canvas/Table/Panels/Help/List/Support");
        Answer(WINDOW, Key.Enter, Key.Up, Key.Enter); // the first takes up the keys
        Assert.Equal("0123456789ABCDEF", Device.clipboard.text);
        Answer("Canvas_windowgeneral_1button(Clone)", Key.Enter);
        Answer(WINDOW, Key.Enter);
        m_player.game.Wait(static () => ((MemoryBrowser)Device.browser).opened is ["https://example.org/help"], "The page");
        GameHost.Step(30);
        GameHost.Press(Key.Enter);
        m_player.game.Wait(static () => Controls.holds.Count == 0, "The end of the page");

        void Answer(string window, params Key[] keys)
        {
            m_player.game.Wait(() => GameHost.Find(window)?.Get<GeneralDialog>().IsFinishAnim() == true, window);
            GameHost.Step(20); // it has to be seen first
            Array.ForEach(keys, GameHost.Press);
            m_player.game.Wait(() => GameHost.Find(window) == null, $"The end of {window}");
        }
    }

    [Fact]
    public void NoticesNeedTheSystemOnlyToBeSwitchedOn()
    {
        m_player.Visit(ScenePath.OPTION_OPTION);
        ((MemoryNotifications)Device.notifications).isAllowed = false;
        m_player.game.Tap("Canvas/Table/Panels/Player/Notices");
        m_player.game.Wait(static () => config.PushNotice, "The switch");
        GameHost.Step(30); // it rises again
        m_player.game.Tap("Canvas/Table/Panels/Player/Notices");
        m_player.game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        Assert.True(config.PushNotice);
    }
}
