/*
 * Plays the opening and the lessons as a new player would, by pointer or by keys. The opening is
 * scripted step by step, with Touch, Type and ReadUntil waiting for what must be on the screen
 * before they act. The tests of the lessons loop instead, with Pupil or the Enter key doing what
 * is asked, until TutorialProgress has come far enough. Those loops have a limit of turns and
 * report the progress reached, so a lesson that hangs fails with a hint where it stopped.
 */
namespace Kelvo.Tests.Story;

using Xunit;

public sealed class IntroTests
{
    /// <summary>
    /// In both questions Left is yes and Right is no: Right leads back to the choice or to the
    /// entry of the name, Left goes on.
    /// </summary>
    private const string QUESTION = "Canvas_window_opening_2button(Clone)/Window/Buttons/";
    private const string NAME_QUESTION = "Canvas_windowgeneral_2button(Clone)/Window/Buttons/";
    private const string PROMPT = "SelectGlimbleSequence(Clone)/Prompt";

    [Fact]
    public void ANewPlayerArrivesChoosesAFriendWinsTheFirstBattleAndReachesTheCamp()
    {
        // Files and keys outlive the first host, so the second one at the end starts from what the
        // first has stored.
        var (files, keys) = (new MemoryFiles(), new MemoryKeyStore());
        using var game = new GameHost(files, keys, isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        ReadUntil(game, static () => scenes.currentScene == ScenePath.TITLE_TITLE, "The title");
        game.WaitForTitle();
        GameHost.Step(30);
        GameHost.Tap(Screen.size / 2);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        ReadUntil(game, static () => GameHost.Find(PROMPT) != null, "The choice of a friend");
        // Whoever can't be chosen is far behind those who can: nobody would press them.
        var creatures = Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<GlimbleAnimationComponent>()).ToLookup(static one => one.Find<IntroCharacter>() != null, static one => one.transform.position.Z);
        // Min and Max throw on an empty group, so creatures of both kinds have to be there.
        Assert.True(creatures[false].Min() > creatures[true].Max() + 15);

        // Looking at one is not choosing it.
        Touch(game, 1);
        game.Tap(QUESTION + "Right");
        game.Wait(static () => GameHost.Find(PROMPT) != null, "The choice again");
        // The creature touched before was declined, so later this one alone must be in the
        // storage.
        var wanted = Touch(game, 3);
        game.Tap(QUESTION + "Left");

        // A name of blanks only brings a notice with one button, and then the entry again. Blanks
        // around a name are cut off, so after the no the entry offers Robin without them.
        Type(game, "   ");
        game.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        Type(game, " Robin ");
        game.Tap(NAME_QUESTION + "Right");
        game.Wait(static () => Device.textEntry.current != null, "The line for another name");
        Assert.Equal("Robin", Device.textEntry.current!.text);
        Type(game, "Wren");
        game.Tap(NAME_QUESTION + "Left");
        ReadUntil(game, static () => scenes.currentScene == ScenePath.BATTLE_NORMAL_00, "The first battle");

        var team = save.battleData.selectFormationData.memberDatas;
        Assert.Equal("Wren", save.playerData.GetName());
        // The first friend goes to the middle place; the places on both sides stay empty.
        Assert.Equal((true, false, true), (team[0].isEmpty, team[1].isEmpty, team[2].isEmpty));
        Assert.Same(wanted, save.characterStorage.GetData(team[1].storageIndex));
        Assert.Equal(1, save.characterStorage.GetDataCount());

        // Takes over the game that is in battle already instead of starting one of its own.
        var battle = new BattleHost(game, isInBattle: true);
        battle.ReadGuide();
        battle.ReadGuide();
        // The lesson asks for the skill while time stands still, so the tap waits until both are
        // true.
        game.Wait(static () => TutorialProgress.Equal(TutorialSeq.Seq_0200_Guide_Battle) && GameTime.isStopTimeScale, "The time to use a skill", 120);
        game.Tap("Hud/Buttons/Members/Second/First");
        battle.WaitForEnd();
        battle.SkipResult();
        Assert.Equal(ScenePath.BASECAMP_BASECAMP, scenes.currentScene);
        Assert.Empty(game.errors);
        GameHost.Step(120);
        // Ends the first host before the second one opens the same files and keys. The using calls
        // Dispose again when the method ends, so it has to bear a second call.
        game.Dispose();

        // From here on the game is kept, and the opening is over.
        using var again = new GameHost(files, keys, isNewGame: true);
        again.WaitForScene(ScenePath.TITLE_TITLE);
        Assert.Equal("Wren", save.playerData.GetName());
    }

    /// <summary>
    /// The number counts from 0 over the roots that hold an IntroCharacter; ElementAt throws if
    /// there are too few. The place is read only after the 90 steps, so the tap goes where the
    /// creature is by then, one unit above its origin.
    /// </summary>
    private static SaveCharacterData Touch(GameHost game, int number)
    {
        var creature = Scenes.AllRoots().Select(static root => root.sceneObject.Find<IntroCharacter>()).OfType<IntroCharacter>().ElementAt(number);
        GameHost.Step(90);
        var place = EngineCamera.main!.WorldToScreen(creature.transform.position + new System.Numerics.Vector3(0, 1, 0));
        GameHost.Tap(new(place.X, place.Y));
        game.Wait(static () => GameHost.Find(QUESTION + "Left") != null, "The question whether it is to come along");
        return creature.characterData;
    }

    private static void Type(GameHost game, string name)
    {
        game.Wait(static () => Device.textEntry.current != null, "The line for the name");
        Device.textEntry.current!.Write(name);
        Device.textEntry.current.Finish();
    }

    /// <summary>
    /// The condition given to Wait also does the tapping, on frames divisible by 30 and only while
    /// the text window exists. Once the window is gone, no stray tap can hit what follows, such as
    /// the choice of a friend.
    /// </summary>
    private static void ReadUntil(GameHost game, Func<bool> condition, string what) => game.Wait(() =>
    {
        if (Engine.Time.frame % 30 == 0 && GameHost.Find("Canvas_window_text(Clone)") != null)
            GameHost.Tap(new(640, 360));
        return condition();
    }, what, 120);

    [Fact]
    public void LessonsLeadANewPlayerThroughAllScenesToTheEnd()
    {
        using var game = new GameHost(isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (turn > 2500)
                throw new TimeoutException($"The lessons end at {TutorialProgress.GetNow()}.\n{game.Describe()}");
            Pupil.DoWhatIsAsked();
        }
        game.Wait(static () => !GameHost.Find("Canvas_Common_UI(Clone)/Left/Options")!.Get<ButtonLook>().isOff, "The options");
        Assert.Empty(game.errors);
    }

    [Fact] // And no friend comes twice.
    public void LessonsGoOnAfterErrors()
    {
        using var game = new GameHost(isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        scenes.OpenAnew();
        Learn(static () => save.characterStorage.GetDataCount() > 0);
        scenes.OpenAnew();
        // The scene change has to be over as well, so that opening anew does not fall into the
        // middle of it.
        Learn(static () => scenes is { currentScene: ScenePath.BATTLE_NORMAL_00, isSceneChangeRunning: false });
        Assert.Equal(1, save.characterStorage.GetDataCount());
        // From the battle on, opening anew leads to the title, and the lessons have to go on from
        // there with the same single friend.
        scenes.OpenAnew();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        Learn(static () => TutorialProgress.Equal(TutorialSeq.Seq_1600_Guide_Worldmap));
        scenes.OpenAnew();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        Learn(static () => TutorialProgress.Equal(TutorialSeq.Seq_2300_Guide_BaseCamp));
        Assert.Equal(1, save.characterStorage.GetDataCount());
        scenes.OpenAnew();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        Learn(static () => TutorialProgress.Equal(TutorialSeq.Seq_2600_Howto_BaseCamp));
        Assert.Empty(game.errors);

        void Learn(Func<bool> isEnough)
        {
            // The goal is checked before each turn, so one that is already met takes no turn.
            for (var turn = 0; !isEnough(); turn++)
            {
                Assert.True(turn < 600, $"{TutorialProgress.GetNow()}\n{game.Describe()}");
                Pupil.DoWhatIsAsked();
            }
        }
    }

    [Fact]
    public void KeysGoOnFromTheFriendWhoWasLookedAtLast()
    {
        using var game = new GameHost(isNewGame: true);
        // Enter turns the pages until the prompt is there. The round that finds it presses Left
        // instead and ends the loop, which gives the keys a friend to start from.
        for (var isInStory = true; isInStory; GameHost.Step(30))
        {
            isInStory = GameHost.Find(PROMPT) == null;
            if (isInStory && scenes is { isSceneChangeRunning: false, currentScene: ScenePath.INTRO_INTRO })
                Assert.False(Pressables.hasAnything, "The hand is shown, though nobody answers yet");
            GameHost.Press(isInStory ? Key.Enter : Key.Left);
        }
        // Without an arrow, Enter answers no and leads back to the choice. If both questions read
        // the same, the second Enter has reached the same friend again.
        Assert.Equal(LookCloser(Key.None), LookCloser(Key.None));

        LookCloser(Key.Left); // yes
        game.Wait(static () => Device.textEntry.current != null, "The line for the name");
        SceneObject.Copy(Bundle.Open("prefabs_textentry")!.Load<Template>("TextEntry")!);
        GameHost.Step(30);
        Assert.Equal(0, InputCursor.instance.transform.FindChild("Cursor")!.localScale.X); // it would still point at the friend

        string LookCloser(Key way)
        {
            GameHost.Press(Key.Enter);
            game.Wait(static () => GeneralDialog.answering != null, "The question whether it is to come along");
            GameHost.Step(30);
            // Read before the answer, since the window closes with it.
            var question = GameHost.Find("Canvas_window_opening_2button(Clone)")!.GetInChildren<Text>().text;
            GameHost.Press(way);
            GameHost.Press(Key.Enter);
            GameHost.Step(120);
            return question;
        }
    }

    [Theory]
    [InlineData(true, 36)]
    [InlineData(false, 36)] // Enter alone chooses and puts down
    [InlineData(false, 480)] // whoever reads for long meanwhile
    public void LessonsLeadTheHandOfTheKeys(bool isCarrying, int rest)
    {
        const int IMPATIENT = 20;
        // Counts the turns in the intro with a window open. The first 20 press Enter alone; from
        // the 21st on Left comes first, which means yes. Had Enter alone said yes, the intro would
        // have been over before the count passed 20, and the assertion at the end would fail.
        var questions = 0;
        using var game = new GameHost(isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (turn > 2500)
                throw new TimeoutException($"The lessons end at {TutorialProgress.GetNow()}.\n{game.Describe()}");
            if (Device.textEntry.current is { } line)
            {
                line.Write("Wren");
                line.Finish();
            }
            // Enter alone chooses neither a friend nor a name: yes lies an arrow away.
            if (scenes.currentScene == ScenePath.INTRO_INTRO && GeneralDialog.windowInCount > 0 && questions++ >= IMPATIENT)
                GameHost.Press(Key.Left);
            EngineInput.feed.KeyDown(Key.Enter);
            GameHost.Step(4);
            // Looked up while Enter is still down, because letting go may put the thing down and
            // take the marker away. The result is needed again for the rest after the release.
            var isToBeCarried = GameHost.Find("Canvas_guide_marker_swipe(Clone)/Marker") != null;
            if (isToBeCarried && isCarrying)
            {
                GameHost.Press(Key.Left); // any arrow carries a thing where the lesson wants it
                GameHost.Step(30);
            }
            EngineInput.feed.KeyUp(Key.Enter);
            // Only turns with something to carry take the rest given by the row, up to 480 steps;
            // the others go on after 36.
            GameHost.Step(isToBeCarried ? rest : 36);
        }
        Assert.True(questions > IMPATIENT, "Enter alone has chosen");
        Assert.Empty(game.errors);
    }
}
