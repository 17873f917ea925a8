/*
 * Finds buttons whose looks and behaviour disagree, by playing the game and examining the screen.
 * FindLively lists what a click at its centre would reach and what is neither switched off nor
 * pale; FindDeaf picks from it the buttons that don't answer just now. Watch and the test of the
 * lessons count how long each one stays deaf, as a short while is allowed.
 * WhateverLooksAliveAnswersAClick goes further and clicks on what is lively, with Answers
 * comparing the screen before and after.
 */
namespace Kelvo.Tests.Play;

using Kelvo.Battle;
using Kelvo.Tests.BaseCamp;
using Kelvo.Tests.Story;
using Xunit;

/// <summary>What looks as if it could be pressed does something when it is, and what keeps quiet looks so.</summary>
public sealed class LivelinessTests
{
    /// <summary>Frames for which a button may keep quiet and look alive.</summary>
    private const int BLINK = 18;

    /// <summary>Turns of the pupil, each a third of a second or more: so long stages may be seen that are still closed.</summary>
    private const int GLANCE = 4;

    /// <summary>Fills the screen: what catches taps beside windows.</summary>
    private const float VEIL = 0.4f;

    /// <summary>Places without anybody or anything, and a creature that nobody has met.</summary>
    private static readonly string[] s_empty = ["/board_place", "/Plan/", "Canvas/Table/Second", "/Team/Second", "/Book/Creature"];

    [Fact]
    public void NothingKeepsQuietInTheLessonsAndLooksAlive()
    {
        using var game = new GameHost(isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        var (faults, deaf) = (new SortedSet<string>(), new Dictionary<SceneObject, int>());
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            // A pupil who gets stuck fails here with a description of the game instead of playing
            // for ever.
            Assert.True(turn < 1500, game.Describe());
            Pupil.DoWhatIsAsked();
            // The lambda still sees the old dictionary while the new one is built, so a button
            // that is deaf now gets its old count plus one, and one that isn't drops out. Deaf in
            // turns 1, 2 and 4 gives the counts 1, 2 and 1.
            deaf = FindDeaf().ToDictionary(static element => element, element => deaf.GetValueOrDefault(element) + 1);
            faults.UnionWith(deaf.Where(static pair => pair.Value > GLANCE).Select(static pair => $"{TutorialProgress.GetNow()} {pair.Key.path}"));
        }
        Assert.Empty(faults);
    }

    [Theory]
    [InlineData("worldmap", "basecamp")]
    [InlineData("basecamp", "worldmap"), InlineData("basecamp", "customteam"), InlineData("basecamp", "custommonster"), InlineData("basecamp", "specialtraining"), InlineData("basecamp", "customcharm")]
    [InlineData("basecamp", "customstone"), InlineData("basecamp", "friendlyshop"), InlineData("basecamp", "achievement"), InlineData("basecamp", "option"), InlineData("basecamp", "tandorguide")]
    [InlineData("basecamp", "sp_databackup"), InlineData("basecamp", "migrationbackup")]
    public void WhoeverArrivesSeesWhatAnswers(string from, string to)
    {
        using var game = new GameHost(scene: from);
        game.Wait(static () => GameQuitManager.instance is { isActive: true }, "The player's turn");
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_70); // the guides have been read
        (save.battleData.aroundCount, hub.battleData.challengeStageCount) = (2, 0); // a gauge has to grow first
        scenes.Next(ScenePath.Find(to)!, FadeType.Wipe);
        // The watch begins with the change of scene, so its 300 frames cover the scene that leaves
        // as well as the one that comes.
        Assert.Empty(Watch(300));
        Assert.Equal(ScenePath.Find(to), scenes.currentScene);
    }

    [Fact]
    public void WhileStonesFlyTheButtonsArePale()
    {
        using var game = new GameHost(scene: "custommonster");
        game.Tap("Canvas/Table/Stones/Wear/Best");
        // Without this the watch could pass for the wrong reason, with buttons that were not held
        // at all.
        Assert.True(Controls.IsHeld(Held.Buttons));
        Assert.Empty(Watch(120));
    }

    [Fact]
    public void ButtonsOfTheCampArePaleUntilTheKitchenHasGone()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.Tap("Canvas_cook(Clone)/Exit");
        Assert.Empty(Watch(120));
        Assert.True(CampHost.isFree);
    }

    [Fact]
    public void TheWaysOutOfAPausedFightComeWhenTheyAnswer()
    {
        using var host = new BattleHost();
        host.Start(DungeonID.tutorial1, 0);
        host.WaitForFight();
        for (var item = Ingredient.RedCommon; item <= Ingredient.Legend; item++)
            hub.battleData.dropStore.AddItem(item, 1);
        host.game.Tap("Hud/Buttons/Pause");
        Assert.Empty(Watch(120));
        // An exit that stayed pale would satisfy the watch, so it also has to answer in the end.
        Assert.True(GameHost.Find("Hud/BattlePause/Menu/Ways/Exit")!.Get<UIAnimator>().isAnswering);
    }

    [Theory]
    [InlineData("basecamp"), InlineData("worldmap"), InlineData("customteam"), InlineData("custommonster"), InlineData("specialtraining"), InlineData("customcharm"), InlineData("customstone")]
    [InlineData("friendlyshop"), InlineData("achievement"), InlineData("option"), InlineData("tandorguide"), InlineData("sp_databackup"), InlineData("migrationbackup")]
    public void WhateverLooksAliveAnswersAClick(string scene)
    {
        const int TRIES = 2, MOST_OF_A_KIND = 4;
        var (tries, answers) = (new Dictionary<(string path, Vector2 place), int>(), new HashSet<object>());
        // A click may leave the scene, and then a fresh game goes on with what is left; tries and
        // answers outlive the games. isNew turns true after each click, so the loop ends with a
        // game in which nothing was clicked.
        for (var isNew = true; isNew;)
        {
            using var game = new GameHost(scene: scene);
            game.Wait(static () => hub is { savedata.flagWork: not null } && save.characterStorage.GetDataCount() > 4, "The save");
            save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_70); // the guides have been read
            save.battleData.selectFormationData.memberDatas[1].Clear();
            game.WaitForScene(ScenePath.Find(scene)!);
            GameHost.Step(150);
            for (isNew = false; scenes.currentScene == ScenePath.Find(scene) && !scenes.isSceneChangeRunning; isNew = true)
            {
                // Each place gets two tries and each path four places: of nine rows with one path,
                // four are clicked. The fewest tries go first, and among equals the exits last,
                // since they leave the scene.
                var next = FindLively().Select(static element => (element, key: (element.sceneObject.path, element.screenRect.center)))
                    .Where(one => tries.GetValueOrDefault(one.key) < TRIES && tries.Keys.Count(key => key.path == one.key.path && key != one.key) < MOST_OF_A_KIND)
                    .OrderBy(one => tries.GetValueOrDefault(one.key)).ThenBy(static one => one.key.path.Contains("/Exit")).FirstOrDefault();
                if (next.element == null)
                    break;
                tries[next.key] = tries.GetValueOrDefault(next.key) + 1;
                if (Answers(next.element))
                    answers.UnionWith([next.key.path, next.key.center]);
                if (GameQuitManager.instance.isChecking)
                    GameHost.Press(Key.Escape);
                GameHost.Step(30);
            }
            Assert.Empty(game.errors);
        }
        // If nothing had been clicked, the list of dead places would be empty, too, and the test
        // would pass.
        Assert.NotEmpty(answers);
        // A place is dead only if neither its path nor its centre has answered: one answering row
        // speaks for the others with its path, and one element for another at the same centre.
        var dead = tries.Keys.Where(key => !answers.Contains(key.path) && !answers.Contains(key.place) && !s_empty.Any(key.path.Contains)).ToList();
        Assert.Empty(dead);
    }

    [Theory] // whoever knows the way goes there while the cloth still leaves
    [InlineData("customteam", "Canvas/Exit"), InlineData("specialtraining", "Canvas/Exit"), InlineData("friendlyshop", "Canvas/Exit"), InlineData("option", "Canvas/Exit"), InlineData("sp_databackup", "Canvas/Exit")]
    [InlineData("achievement", "Canvas_Achievement(Clone)/Exit")]
    public void TheNextSceneAnswersAsSoonAsItIsSeen(string scene, string button)
    {
        // Hides the constant of the class, which is 18.
        const int BLINK = 25;
        using var game = new GameHost();
        game.WaitForTitle();
        hub.titleLogoController.Destroy();
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_70);
        hub.exitSceneGameData.Push(ScenePath.BASECAMP_BASECAMP);
        scenes.Next(ScenePath.Find(scene)!, FadeType.Wipe);
        // The cloth must have come before its leaving can be waited for; before it comes the
        // screen isn't covered either, and the second wait would end at once.
        game.Wait(static () => FadeManager.instance.isCovered, "The cloth");
        game.Wait(static () => !FadeManager.instance.isCovered, "The scene");
        GameHost.Step(BLINK);
        Assert.True(EventSystem.current != null && GameHost.Find(button)!.Get<UIAnimator>().isAnswering);
        game.Tap(button);
        game.Wait(static () => scenes.isSceneChangeRunning, "The way back", 1);
    }

    /// <summary>What a click would reach, and neither grey nor pale tells that it does nothing.</summary>
    private static List<RectTransform> FindLively() => events.FindPressable().FindAll(static element =>
        element.screenRect is var area && area.area < VEIL * Screen.width * Screen.height && Screen.area.Contains(area.center) &&
        events.RaycastAll(area.center) is [var nearest, ..] && nearest.sceneObject.transform.IsWithin(element) && !Toddler.EndsProgram(element) &&
        element.sceneObject.Find<ButtonLook>() is var look && look is not { isOff: true } && !IsPale(look?.face.transform ?? element));

    /// <summary>Also while it is switched off.</summary>
    private static EventSystem events => GameHost.Find("EventSystem(Clone)")!.Get<EventSystem>();

    /// <summary>Or well on its way to that.</summary>
    private static bool IsPale(Engine.Transform? element) =>
        element != null && (element.sceneObject.Find<CanvasGroup>() is { } group && group.alpha * group.strength < (1 + UIAnimator.PALE) / 2 || IsPale(element.parent));

    /// <summary>
    /// A button is deaf if there is no current EventSystem, if it isn't answering or if
    /// ExecuteButtonInterrupt returns true. FindLively gets the EventSystem by its path, so it
    /// still lists buttons while there is no current one, and then they all count as deaf.
    /// </summary>
    private static IEnumerable<SceneObject> FindDeaf() => FindLively().Select(static element => element.sceneObject)
        .Where(static element => element.Find<UIAnimator>() is { } button && (EventSystem.current == null || !button.isAnswering || button.ExecuteButtonInterrupt()));

    /// <summary>Buttons that look alive for longer than a blink and keep quiet, and for how many frames.</summary>
    private static SortedDictionary<string, int> Watch(int frames)
    {
        var (faults, deaf) = (new SortedDictionary<string, int>(), new Dictionary<SceneObject, int>());
        for (var frame = 0; frame < frames; frame++)
        {
            GameHost.Step();
            deaf = FindDeaf().ToDictionary(static element => element, element => deaf.GetValueOrDefault(element) + 1);
            // Reported from the 19th frame in a row on. Later frames overwrite the number, so a
            // button that is deaf for 30 frames ends with 30.
            foreach (var (button, length) in deaf)
                if (length > BLINK)
                    faults[button.path] = length;
        }
        return faults;
    }

    /// <summary>Whether a click changes anything that doesn't change by itself. That the element sinks is no answer.</summary>
    private static bool Answers(RectTransform element)
    {
        var place = element.screenRect.center;
        // The pointer rests there for ten frames before the first look, so that what changes under
        // it isn't taken for an answer to the click.
        EngineInput.feed.MovePointer(place);
        GameHost.Step(10);
        var (before, restless) = (Look(), new HashSet<object>());
        // Forty frames without a click show what changes by itself; whatever is seen changing here
        // can't count as an answer later.
        for (var i = 0; i < 4; i++)
            restless.UnionWith(Changes());
        GameHost.Tap(place);
        for (var i = 0; i < 5; i++)
            if (Changes().Any(change => !restless.Contains(change)) || scenes.isSceneChangeRunning)
                return true;
        return false;

        List<object> Changes()
        {
            GameHost.Step(10);
            var now = Look();
            // Leaves the entries that are in only one of the two looks: what is new, what has
            // gone, and what has changed, with its old and its new entry. The comparison is with
            // the look before the click, not with the last one.
            now.SymmetricExceptWith(before);
            return [.. now.Select(static one => one.what)];
        }

        // Centres are divided by 8 and rounded, so a move from 104 to 106 stays at 13 and goes
        // unnoticed, while 112 gives 14. Graphics within the clicked element get no place, so its
        // sinking doesn't count, but their text, sprite and colour do.
        HashSet<(object what, object? look, Color color, Vector2 place)> Look() =>
        [
            (typeof(GeneralDialog), GeneralDialog.windowInCount, default, default),
            .. Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<Graphic>()).Where(static graphic => !graphic.sceneObject.path.Contains("CancelBackground")).Select(graphic =>
                ((object)graphic, graphic is Text text ? text.text : (object?)(graphic as Image)?.sprite, graphic.color, graphic.transform.IsWithin(element) ? default : Vector2.Round(graphic.rectTransform.screenRect.center / 8))),
        ];
    }
}
