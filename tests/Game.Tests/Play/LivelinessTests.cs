namespace Kelvo.Tests.Play;

using Kelvo.Tests.Story;
using Xunit;

/// <summary>What keeps quiet looks so.</summary>
public sealed class LivelinessTests
{
    /// <summary>Turns of the pupil, each a third of a second or more.</summary>
    private const int BLINK = 3;

    /// <summary>Fills the screen: what catches taps beside windows.</summary>
    private const float VEIL = 0.4f;

    [Fact]
    public void NothingKeepsQuietInTheLessonsAndLooksAlive()
    {
        using var game = new GameHost(isNewGame: true);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        var (faults, deaf) = (new SortedSet<string>(), new Dictionary<SceneObject, int>());
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            Assert.True(turn < 1500, game.Describe());
            Pupil.DoWhatIsAsked();
            deaf = FindLively().Select(static element => element.sceneObject).Where(static element => element.Find<UIAnimator>() is { } button && (!button.isAnswering || button.ExecuteButtonInterrupt()))
                .ToDictionary(static element => element, element => deaf.GetValueOrDefault(element) + 1);
            faults.UnionWith(deaf.Where(static pair => pair.Value > BLINK).Select(static pair => $"{TutorialProgress.GetNow()} {pair.Key.path}"));
        }
        Assert.Empty(faults);
    }

    /// <summary>What a click would reach, and neither grey nor pale tells that it does nothing.</summary>
    private static List<RectTransform> FindLively() => (EventSystem.current?.FindPressable() ?? []).FindAll(static element =>
        element.screenRect.area < VEIL * Screen.width * Screen.height && UIUtility.IsGUIHit(element.screenRect.center, element.sceneObject) && !Toddler.EndsProgram(element) &&
        element.sceneObject.Find<ButtonLook>() is not { isOff: true } && !IsPale(element));

    private static bool IsPale(Engine.Transform? element) => element != null && (element.sceneObject.Find<CanvasGroup>() is { alpha: <= UIAnimator.PALE } || IsPale(element.parent));
}
