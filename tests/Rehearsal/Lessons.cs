namespace Rehearsal;

using Kelvo.Tests;
using Kelvo.Tests.Story;

/// <summary>A new game as a beginner plays it, who does whatever is asked.</summary>
internal static class Lessons
{
    private const int PATIENCE = 200;

    /// <summary>Takes a picture of whatever is new on the screen.</summary>
    public static void Play(GameHost game, int turns, string prefix, Action<string> draw)
    {
        var last = "";
        for (var turn = 0; turn < turns && !TutorialProgress.IsFinished(); turn++)
        {
            // In a battle numbers run all the time: only its results and what waits for the player are new there.
            var isWorthIt = scenes is { isSceneChangeRunning: false } && (scenes.currentScene != ScenePath.BATTLE_NORMAL_00 ||
                BattleManager.instance is { isFinished: true } || GeneralDialog.windowInCount > 0 || GameHost.Find("Canvas_guide_marker(Clone)/Marker") != null);
            if (isWorthIt && Describe() is var now && now != last)
            {
                draw($"{prefix}-{turn:D4}.png");
                Gallery.Texts.Check($"{turn}");
                Console.WriteLine($"{turn} {TutorialProgress.GetNow()} {scenes.currentScene}");
                last = now;
            }
            Pupil.DoWhatIsAsked();
        }
    }

    /// <summary>Until nothing is asked any more.</summary>
    public static void Finish(GameHost game)
    {
        for (var turn = 0; turn < PATIENCE && !(GameQuitManager.instance.isActive && EventSystem.current != null && GeneralDialog.windowInCount == 0); turn++)
            Pupil.DoWhatIsAsked();
    }

    private static string Describe() => string.Join(',', Scenes.AllRoots().Select(static root => root.sceneObject).Where(static root => root.isActiveInHierarchy)
        .Select(static root => root.name + string.Concat(root.FindAll<Text>().Select(static text => text.text))).Prepend($"{TutorialProgress.GetNow()}"));
}
