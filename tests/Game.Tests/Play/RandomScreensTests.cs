namespace Kelvo.Tests.Play;

using System.Numerics;
using System.Text;
using Engine;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Input;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.UI;
using Kelvo.Fade;
using Xunit;

public sealed class RandomScreensTests
{
    public static TheoryData<int> Seeds()
    {
        var data = new TheoryData<int>();
        var from = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "1");
        var n = int.Parse(Environment.GetEnvironmentVariable("COUNT") ?? "3");
        for (var i = 0; i < n; i++)
            data.Add(from + i);
        return data;
    }

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Play(int seed)
    {
        var steps = int.Parse(Environment.GetEnvironmentVariable("STEPS") ?? "400");
        var fast = Environment.GetEnvironmentVariable("FAST") == "1";
        var drags = Environment.GetEnvironmentVariable("DRAG") == "1";
        var useKeys = Environment.GetEnvironmentVariable("KEYS") != "0";
        var start = Environment.GetEnvironmentVariable("START") == "map" ? ScenePath.WORLDMAP_WORLDMAP : ScenePath.BASECAMP_BASECAMP;
        using var game = new GameHost();
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => GameHost.Find("Canvas_title(Clone)/TapToStart") != null, "The invitation to tap");
        GameData.instance.titleLogoController.Destroy();
        var save = GameData.instance.savedata;
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33);
        save.misc.UpdateFsGiftTicket(200);
        Stones(25);
        for (var i = 0; i < 12; i++)
            save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(new InitialSpec { monsterNo = (MonsterNo)(3 + 5 * i), level = (ushort)(5 + i), rareRandom = InitialSpec.RareColorFalse }, GameData.instance.glimbleDataManager)!);
        for (var i = 0; i < 3; i++)
        {
            var spec = new InitialSpec { monsterNo = (MonsterNo)(7 + 9 * i), level = 30, rareRandom = InitialSpec.RareColorFalse };
            save.battleData.selectFormationData.memberDatas[i].storageIndex = save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(spec, GameData.instance.glimbleDataManager)!);
        }
        SceneChanger.instance.Next(start, Kelvo.Fade.Type.Alpha, AlphaFade.OUT_START_WHITE, AlphaFade.OUT_END_WHITE, 0.1f);
        game.WaitForScene(start);
        GameHost.Step(120);

        var random = new Random(seed);
        var log = new List<string>();
        var last = "";
        Key[] keys = [Key.Escape, Key.Enter, Key.Left, Key.Right, Key.Up, Key.Down, Key.Backspace];
        for (var step = 0; step < steps; step++)
        {
            if (GameLoop.isQuitting)
            {
                return;
            }
            var choice = random.Next(10);
            if (choice < 3 && drags && EventSystem.current is { } hearing)
            {
                var all = hearing.FindPressable().Where(static e => e.screenRect.area < Screen.width * Screen.height * 0.3f && UIUtility.IsGUIHit(e.screenRect.center, e.sceneObject) && !e.sceneObject.path.Contains("Skills/board_place")).ToArray();
                if (all.Length > 1)
                {
                    var (from, to) = (all[random.Next(all.Length)], all[random.Next(all.Length)]);
                    if (GameQuitManager.instance is { isChecking: true } && from == to)
                        continue;
                    log.Add($"{step} drag {from.sceneObject.path} to {to.sceneObject.path}");
                    Drag(from.screenRect.center, random.Next(4) == 0 ? new(random.Next(1280), random.Next(720)) : to.screenRect.center, random);
                }
            }
            else if (choice < 7 && EventSystem.current is { } system)
            {
                var all = system.FindPressable().Where(static e => e.screenRect.area < Screen.width * Screen.height * 0.9f).ToArray();
                all = [.. all.Where(static e => UIUtility.IsGUIHit(e.screenRect.center, e.sceneObject) && !e.sceneObject.path.Contains("Skills/board_place"))];
                if (all.Length > 0)
                {
                    var element = all[random.Next(all.Length)];
                    if ((GameQuitManager.instance is { isChecking: true } && element.sceneObject.path.EndsWith("Left") || element.sceneObject.name is "Quit"))
                        log.Add("quit question");
                    else
                    {
                        log.Add($"{step} tap {element.sceneObject.path} in {SceneChanger.instance.currentScene?.Split('/')[^1]}");
                        GameHost.Tap(element.screenRect.center);
                    }
                }
            }
            else if (choice == 7 || !useKeys)
            {
                var place = new Vector2(random.Next(1280), random.Next(720));
                log.Add($"{step} at {place}");
                GameHost.Tap(place);
            }
            else
            {
                var key = keys[random.Next(keys.Length)];
                log.Add($"{step} key {key}");
                Engine.Input.feed.KeyDown(key);
                GameHost.Step(3);
                Engine.Input.feed.KeyUp(key);
                GameHost.Step(2);
            }
            var rest = random.Next(4) == 0 ? 90 : random.Next(fast ? 3 : 20);
            var traced = int.Parse(Environment.GetEnvironmentVariable("TRACE") ?? "-1");
            if (traced >= 0 && step >= traced - 6 && step <= traced)
            {
                var previous = "";
                for (var i = 0; i < rest; i++)
                {
                    GameHost.Step();
                    var now = $"left {CommonUIManager.instance.sceneObject.FindAll<CanvasGroup>(true)[0].alpha:0.0} window {GeneralDialog.windowInCount} veil {TapBackgroundManager.instance.IsRunning()} {string.Join(";", StepRunner.running.Select(static r => r.ToString()).Where(static n => !n.StartsWith("BaseCampCharacter")))}";
                    if (now != previous)
                        log.Add($"      f{Engine.Time.frame} {previous = now}");
                }
            }
            else
                GameHost.Step(rest);
            if (GameHost.Find("Canvas/Exit") is { } exit && exit.Get<UIAnimator>() is { } exitButton)
                log[^1] += $" [exit {exitButton.IsActiveButtonBC}, {GeneralDialog.windowInCount}, {string.Join(";", StepRunner.running.Select(static r => r.name))}]";
            if (GameHost.Find("Canvas_Common_UI(Clone)/Right/Travel") is { } way && way.Get<UIAnimator>() is { } wayButton && log.Count > 0)
                log[^1] += $" [f{Engine.Time.frame} hud {wayButton.IsActiveButtonBC}, {GeneralDialog.windowInCount}, quit {GameQuitManager.instance.isActive} {GameQuitManager.instance.isChecking}, {string.Join(";", StepRunner.running.Select(static r => r.name).Where(static n => !n.StartsWith("BaseCampCharacter")))}]";
            if (game.errors.Count > 0)
                Assert.Fail($"Errors after step {step}:\n{string.Join("\n", game.errors)}\n--\n{string.Join("\n", log.TakeLast(12))}\n{game.Describe()}");
            if (step % 40 == 39)
                CheckAlive(game, log, random);
            if (SceneChanger.instance.currentScene != last)
                last = SceneChanger.instance.currentScene!;
        }
        GoHome(game, log);
    }

    private static void Stones(int count)
    {
        const int LEVEL = 30;
        var (stones, commands) = (GameData.instance.potentialDataManager, new Kelvo.Potential.PotentialCommandManager());
        stones.Initialize(LEVEL, isTutorial: false);
        for (var found = 0; found < count; found++)
        {
            var kind = found % 4 == 3 ? Kelvo.Potential.PotentialType.SkillLink : Kelvo.Potential.PotentialType.Passive;
            stones.stoneCreator.Create(out var stone, out _, out _, out _, out _, LEVEL, kind, isRareDrop: false, stones, commands.factory);
            if (stone != null)
                GameData.instance.savedata.potentialStorage.AddData(stone);
        }
    }

    private static void Drag(Vector2 from, Vector2 to, Random random)
    {
        Engine.Input.feed.MovePointer(from);
        Engine.Input.feed.PressPointer();
        GameHost.Step(random.Next(1, 50));
        var steps = random.Next(2, 15);
        for (var i = 1; i <= steps; i++)
        {
            Engine.Input.feed.MovePointer(Vector2.Lerp(from, to, (float)i / steps));
            GameHost.Step();
        }
        GameHost.Step(random.Next(6));
        Engine.Input.feed.ReleasePointer();
        GameHost.Step();
    }

    /// <summary>Escape leads back to camp or map from everywhere, and there the HUD answers.</summary>
    private static void GoHome(GameHost game, List<string> log)
    {
        for (var turn = 0; turn < 40; turn++)
        {
            var scene = SceneChanger.instance.currentScene ?? "";
            if (GameLoop.isQuitting || scene.Contains("Battle") || scene.Contains("Title") || scene.Contains("Intro"))
                return;
            if ((scene.Contains("BaseCamp") || scene.Contains("Worldmap")) && GameQuitManager.instance is { isActive: true, isChecking: false } && GeneralDialog.windowInCount == 0
                && GameHost.Find("Canvas_Common_UI(Clone)/Right/Travel") is { } travel && travel.Get<UIAnimator>() is { IsActive: true, IsActiveButton: true, IsActiveButtonBC: true }
                && UIUtility.IsGUIHit(((RectTransform)travel.transform).screenRect.center, travel))
                return;
            if (turn % 4 == 3)
                GameHost.Tap(new(5, 500));
            else
            {
                Engine.Input.feed.KeyDown(Key.Escape);
                GameHost.Step(3);
                Engine.Input.feed.KeyUp(Key.Escape);
            }
            GameHost.Step(150);
        }
        var text = new StringBuilder();
        foreach (var element in EventSystem.current?.FindPressable() ?? [])
            text.AppendLine($"{element.sceneObject.path} {(element.sceneObject.Find<UIAnimator>() is { } b ? $"{b.IsActive} {b.IsActiveButton} {b.IsActiveButtonBC}" : "-")}");
        Assert.Fail($"No way home:\n{string.Join("\n", log.TakeLast(400))}\n{game.Describe()}\nquit active {GameQuitManager.instance.isActive}\n{text}");
    }


    /// <summary>Something must answer within some seconds, whatever has been done.</summary>
    private static void CheckAlive(GameHost game, List<string> log, Random random)
    {
        for (var frame = 0; frame < 60 * 40; frame++)
        {
            if (GameLoop.isQuitting)
                return;
            if (SceneChanger.instance.currentScene?.Contains("Battle") == true)
                return;
            if (EventSystem.current is { } system && SceneChanger.instance is { isSceneChangeRunning: false })
            {
                foreach (var element in system.FindPressable())
                    if (element.sceneObject.Find<UIAnimator>() is { IsActiveButton: true, IsActiveButtonBC: true, IsActive: true } && UIUtility.IsGUIHit(element.screenRect.center, element.sceneObject))
                        return;
            }
            GameHost.Step();
        }
        var text = new StringBuilder();
        foreach (var root in Scenes.AllRoots())
            foreach (var canvas in root.sceneObject.FindAll<Canvas>(true))
                text.AppendLine($"canvas {canvas.sceneObject.path} active {canvas.sceneObject.isActiveInHierarchy} enabled {canvas.isEnabled}");
        foreach (var group in CommonUIManager.instance.sceneObject.FindAll<CanvasGroup>(true))
            text.AppendLine($"group {group.sceneObject.path} {group.sceneObject.isActiveInHierarchy} alpha {group.alpha}");
        text.AppendLine($"field {Kelvo.BaseCamp.BaseCampFieldManager.instance?.fieldStateType}");
        foreach (var element in EventSystem.current?.FindPressable() ?? [])
            text.AppendLine($"{element.sceneObject.path} {(element.sceneObject.Find<UIAnimator>() is { } b ? $"{b.IsActive} {b.IsActiveButton} {b.IsActiveButtonBC}" : "-")}");
        Assert.Fail($"Nothing answers:\n{string.Join("\n", log.TakeLast(400))}\n{game.Describe()}\n{text}");
    }
}
