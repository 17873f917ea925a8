namespace Kelvo.Tests.Core;

using Kelvo.Tests.BaseCamp;
using Xunit;
using static Kelvo.Save.SaveCookingPot;

/// <summary>Situations that once left the player without a way out.</summary>
public sealed class LockoutTests
{
    private const string TRAVEL = "Canvas_Common_UI(Clone)/Right/Travel";

    private static bool isHudFree => GameHost.Find(TRAVEL)!.Get<UIAnimator>().IsActiveButtonBC;

    [Theory, InlineData(10), InlineData(40), InlineData(80)]
    public void EscapeWhileTheCameraLooksAtAFriend(int frames)
    {
        using var camp = new CampHost();
        camp.Tap(Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<BaseCampCharacter>()).First(static one => one.IsMember));
        GameHost.Step(frames);
        CampHost.Press(Key.Escape);
        CampHost.Wait(5);
        Assert.True(CampHost.isFree && isHudFree && GeneralDialog.windowInCount == 0, Controls.Describe());
        CampHost.Press(Key.Escape);
        CampHost.Wait(1);
        Assert.False(isHudFree);
        CampHost.Press(Key.Escape); // no
        CampHost.Wait(1);
        Assert.True(isHudFree, Controls.Describe());
    }

    [Fact]
    public void SceneWaitsForTheAnswerWhetherToQuit()
    {
        using var game = new GameHost(scene: "basecamp");
        game.WaitForScene(ScenePath.BASECAMP_BASECAMP);
        game.Wait(static () => GameQuitManager.instance.CanKick(), "The key");
        GameHost.Press(Key.Escape);
        game.Wait(static () => GeneralDialog.windowInCount == 1, "The question");
        scenes.Next(ScenePath.WORLDMAP_WORLDMAP, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        game.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Right");
        game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
    }

    [Fact]
    public void UpperOfTwoWindowsLeavesTheLowerOne()
    {
        using var camp = new CampHost();
        var (lower, upper) = (GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.OneButtonText), GeneralDialogWindow.CreateDialog(GeneralDialogWindow.WindowType.OneButtonText));
        lower.WindowIn();
        CampHost.Wait(1);
        upper.WindowIn();
        CampHost.Wait(1);
        Assert.False(lower.parts.rightButtonAnim!.IsActiveButtonBC);
        upper.WindowOut(UIAnimator.ButtonType.None);
        CampHost.Wait(1);
        Assert.True(lower.parts.rightButtonAnim!.IsActiveButtonBC);
        Assert.False(isHudFree);
        lower.WindowOut(UIAnimator.ButtonType.None);
        CampHost.Wait(1);
        Assert.True(isHudFree);
    }

    /// <summary>A dish that its screen can't show: the error must not keep the camp.</summary>
    [Fact]
    public void ErrorInAScreenGivesTheCampBack()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        foreach (var guide in Bundle.Open("resident")!.Load<Tutorial.TutorialDataSet>("TutorialDataSet")!.m_datas)
            save.flagWork.SetFlag(guide.viewFlagNo);
        var rarities = hub.cookRarityDataSet;
        rarities.m_datas = [.. rarities.m_datas, null!];
        var dish = save.visitCharacter.GetCookingPot(0);
        dish.SetVisitData(5, 4, 0, 1);
        dish.ChangeState(CookingPotState.Finish);
        scenes.Next(ScenePath.BASECAMP_BASECAMP, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        game.Wait(static () => CampHost.isFree, "The camp");
        var place = EngineCamera.main!.WorldToScreen(BaseCampPotManager.instance.GetBaseCampCookingPot(0).transform.position + System.Numerics.Vector3.UnitY);
        GameHost.Tap(new(place.X, place.Y));
        game.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        Assert.NotEmpty(game.errors);
        game.Wait(() =>
        {
            if (GameHost.Find("Canvas_GetByebye(Clone)/Exit") is { } exit && exit.Get<UIAnimator>().IsActiveButtonBC && Time.frame % 60 == 0)
                game.Tap("Canvas_GetByebye(Clone)/Exit");
            return CampHost.isFree && isHudFree;
        }, "The camp", 90);
        game.Tap(TRAVEL);
        game.WaitForScene(ScenePath.WORLDMAP_WORLDMAP);
    }

    [Fact]
    public void QuestionAskedWhileTheSceneChanges()
    {
        using var camp = new CampHost();
        camp.Tap("Canvas_Common_UI(Clone)/Left/Options");
        GameQuitManager.instance.isActive = true;
        CampHost.Press(Key.Escape);
        camp.Wait(static () => scenes is { isSceneChangeRunning: false, currentScene: ScenePath.OPTION_OPTION }, "The options");
        camp.Tap("Canvas/Exit");
        camp.WaitUntilFree();
    }

    /// <summary>Nobody knows how far such a screen has come: it opens anew, and if that doesn't help, the title does.</summary>
    [Fact]
    public void SceneWhoseSequenceFailsOpensAnew()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        scenes.Next(ScenePath.OPTION_OPTION, FadeType.Alpha, default, new(0, 0, 0), 0.1f);
        foreach (var next in (string[])[ScenePath.OPTION_OPTION, ScenePath.TITLE_TITLE])
        {
            game.WaitForScene(ScenePath.OPTION_OPTION);
            GameHost.Step(120);
            scenes.Run(Fail());
            GameHost.Step(2);
            Assert.True(scenes.isSceneChangeRunning, string.Join("\n", game.errors) + game.Describe());
            game.WaitForScene(next);
        }
        Assert.Equal(2, game.errors.Count);

        for (var i = 0; i < 2; i++)
        {
            game.WaitForScene(ScenePath.TITLE_TITLE);
            GameHost.Step(120);
            scenes.Run(Fail());
            GameHost.Step(2);
        }
        Assert.False(GameLoop.isQuitting); // a title that is seen can be used

        static async Flow Fail()
        {
            using var hold = Controls.Hold(scenes);
            await Step.nextFrame;
            throw new InvalidOperationException("on purpose");
        }
    }

    /// <summary>Before the opening, one state waits for the next: without it the player would look at an empty screen for ever.</summary>
    [Fact]
    public void SceneWhoseStateFailsOpensAnew()
    {
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        GameHost.Step(120);
        var machine = new SceneObject("machine").Add<StateManager>();
        machine.RegisterState(new("A", machine.sceneObject.Add<FailingState>()));
        machine.Run(machine.StartStateMachine("A"));
        GameHost.Step(5);
        Assert.Single(game.errors);
        Assert.True(scenes.isSceneChangeRunning, game.Describe());
        game.WaitForScene(ScenePath.TITLE_TITLE);
    }

    private sealed class FailingState : StateBase
    {
        protected override async Flow OnStartState()
        {
            await Step.nextFrame;
            throw new InvalidOperationException("on purpose");
        }
    }
}
