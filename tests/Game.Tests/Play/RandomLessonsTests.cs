namespace Kelvo.Tests.Play;

using System.Numerics;
using Engine;
using Engine.Platform;
using Kelvo.GameSystem;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Tests.Story;
using Kelvo.Tutorial;
using Kelvo.UI;
using Xunit;

public sealed class RandomLessonsTests
{
    public static TheoryData<int> Seeds()
    {
        var data = new TheoryData<int>();
        var from = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "1");
        var n = int.Parse(Environment.GetEnvironmentVariable("COUNT") ?? "1");
        for (var i = 0; i < n; i++)
            data.Add(from + i);
        return data;
    }

    [Theory]
    [MemberData(nameof(Seeds))]
    public void LessonsEndWhateverElseIsTouched(int seed)
    {
        var random = new Random(seed);
        var noise = int.Parse(Environment.GetEnvironmentVariable("NOISE") ?? "30");
        using var game = new GameHost(isNewGame: true);
        Rng.Seed(seed);
        game.WaitForScene(ScenePath.INTRO_INTRO);
        var log = new List<string>();
        var (seq, since) = (TutorialProgress.GetNow(), 0);
        for (var turn = 0; !TutorialProgress.IsFinished(); turn++)
        {
            if (GameLoop.isQuitting)
            {
                return;
            }
            if (TutorialProgress.GetNow() != seq)
            {
                (seq, since) = (TutorialProgress.GetNow(), turn);
                log.Add($"--- {seq}");
            }
            if (turn - since > 900)
            {
                Assert.Fail($"Stuck at {seq}.\n{string.Join("\n", log.TakeLast(60))}\n{game.Describe()}\n{Look()}");
            }
            if (game.errors.Count > 0)
                Assert.Fail($"Errors at {seq}:\n{string.Join("\n", game.errors)}\n{string.Join("\n", log.TakeLast(30))}\n{game.Describe()}");
            if (GameQuitManager.instance is { isChecking: true } && GameHost.Find("Canvas_windowgeneral_asobikata(Clone)") == null)
            {
                Type(Key.Escape);
                GameHost.Step(60);
                continue;
            }
            if (turn - since >= 150 && turn % 10 == 0 && GameHost.Find("Hud/BattlePause/Menu/Ways/Exit") != null)
            {
                Type(Key.Escape);
                GameHost.Step(60);
                continue;
            }
            if (seq == TutorialSeq.Seq_0900_Guide_CustomMonster && turn - since is 400 or 420 or 440)
            {
                log.Add("page back");
                GameHost.Tap(((RectTransform)GameHost.Find("Canvas/Table/Stones/List/Turn/Back")!.transform).screenRect.center);
                GameHost.Step(60);
                continue;
            }
            // Noise only in the first while of a step: later the pupil is left alone, so that a stop is a real dead end.
            if (turn - since < 150 && random.Next(100) < noise)
                Disturb(random, log);
            else
                Pupil.DoWhatIsAsked(game);
        }
    }

    private static string Look()
    {
        var text = new System.Text.StringBuilder();
        foreach (var root in Scenes.AllRoots())
            if (root.sceneObject.name.Contains("guide_marker"))
                text.AppendLine($"marker {root.sceneObject.isActiveInHierarchy} at {(root.sceneObject.transform.FindChild("Marker") is RectTransform m ? m.screenRect.center : default)} hits {string.Join(" | ", EventSystem.current!.RaycastAll(((RectTransform)root.sceneObject.transform.FindChild("Marker")!).screenRect.center).Select(static h => h.sceneObject.path))}");
        foreach (var element in EventSystem.current?.FindPressable() ?? [])
            text.AppendLine($"{element.screenRect.center} {element.sceneObject.path} {(element.sceneObject.Find<UIAnimator>() is { } b ? $"{b.IsActive} {b.IsActiveButton} {b.IsActiveButtonBC}" : "-")}");
        return text.ToString();
    }

    private static void Disturb(Random random, List<string> log)
    {
        switch (random.Next(6))
        {
            case 0:
                log.Add($"Escape (quit active {GameQuitManager.instance.isActive}, change {SceneChanger.instance.isSceneChangeRunning}, scene {SceneChanger.instance.currentScene?.Split('/')[^1]}, frame {Engine.Time.frame}, seqs {string.Join(";", StepRunner.running.Select(static r => r.name).Where(static n => !n.StartsWith("BaseCampCharacter")))})");
                Type(Key.Escape);
                log.Add($"   -> asking {GameQuitManager.instance.isChecking}");
                break;
            case 1:
                var place = new Vector2(random.Next(1280), random.Next(TutorialProgress.GetNow() < TutorialSeq.Seq_0200_Guide_Battle ? 200 : 0, 720));
                log.Add($"at {place}");
                GameHost.Tap(place);
                break;
            default:
                if (EventSystem.current is not { } system || Device.textEntry.current != null)
                    return;
                var all = system.FindPressable().Where(static e => e.screenRect.area < Screen.width * Screen.height * 0.9f && UIUtility.IsGUIHit(e.screenRect.center, e.sceneObject) && e.sceneObject.name is not ("Quit" or "Migration") && !(TutorialProgress.GetNow() < TutorialSeq.Seq_0200_Guide_Battle && e.sceneObject.path.Contains("Members/"))).ToArray();
                if (all.Length == 0)
                    return;
                var element = all[random.Next(all.Length)];
                log.Add($"tap {element.sceneObject.path}");
                GameHost.Tap(element.screenRect.center);
                break;
        }
        GameHost.Step(random.Next(30));
    }

    private static void Type(Key key)
    {
        Engine.Input.feed.KeyDown(key);
        GameHost.Step(3);
        Engine.Input.feed.KeyUp(key);
        GameHost.Step(3);
    }
}
