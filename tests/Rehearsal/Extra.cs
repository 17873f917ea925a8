namespace Rehearsal;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Item;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Tests;
using Kelvo.Tests.Story;
using Kelvo.Tutorial;
using Kelvo.UI;

internal static class Extra
{
    public static void Rich(int far)
    {
        var save = GameData.instance.savedata;
        Gallery.Friends.Supply();
        Gallery.Friends.Invite();
        for (var number = 1; number <= 151; number++)
        {
            if (number % 5 != 0) save.glimbleMemory.SetWinFlag(number);
            if (number % 3 != 0) save.glimbleMemory.AddScoutCount(number);
            if (number % 7 == 0) save.glimbleMemory.SetScoutRareFlag(number);
        }
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        if (far > 0)
            for (var dungeon = 0; dungeon < far; dungeon++)
                save.flagWork.SetWork(Work.Dungeon00_00 + dungeon, dungeon == far - 1 ? 3 : 100);
    }

    /// <summary>Plays as a beginner would and takes a picture before every turn.</summary>
    public static void Pupil(int turns, string prefix, Action<string> draw)
    {
        var last = "";
        for (var turn = 0; turn < turns && !TutorialProgress.IsFinished(); turn++)
        {
            var now = $"{TutorialProgress.GetNow()}|{SceneChanger.instance.currentScene}|{string.Join(',', Scenes.AllRoots().Where(static r => r.sceneObject.isActiveInHierarchy).Select(static r => r.sceneObject.name + string.Concat(r.sceneObject.FindAll<Text>().Select(static t => t.text))))}";
            if (now != last && SceneChanger.instance is { isSceneChangeRunning: false })
            {
                draw($"{prefix}-{turn:D4}.png");
                Console.WriteLine($"{turn} {TutorialProgress.GetNow()} {SceneChanger.instance.currentScene}");
                last = now;
            }
            Kelvo.Tests.Story.Pupil.DoWhatIsAsked(s_game!);
        }
    }

    public static GameHost? s_game;
}

internal static class Fights
{
    private static int s_all, s_white;

    /// <summary>place,stage,prefix,seconds between pictures,strength</summary>
    public static void Play(string value, GameHost game, Action<string> draw)
    {
        var part = value.Split(',');
        var (place, stage, prefix, every, strength) = (Enum.Parse<Kelvo.Stage.DungeonID>(part[0]), int.Parse(part[1]), part[2], float.Parse(part[3], System.Globalization.CultureInfo.InvariantCulture), int.Parse(part[4]));
        var save = GameData.instance.savedata;
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        game.Wait(static () => CommonUIManager.instance.IsAlive(), "the resources of all scenes");
        BattleEntrance.Enter(place, stage, Kelvo.Battle.Data.Option.NotDead);
        game.WaitForScene(ScenePath.BATTLE_NORMAL_00);
        game.Wait(static () => Kelvo.Battle.BattleManager.instance is { isMainRunning: true }, "The fight");
        foreach (var member in Kelvo.Battle.BattleManager.instance.formationManager.members)
            if (member?.parameter != null)
                member.parameter.max.attack = member.parameter.calc.attack *= strength;
        var number = 0;
        var frames = (int)(every * 60);
        for (var frame = 0; !Kelvo.Battle.BattleManager.instance.isFinished && frame < 300 * 60; frame++)
        {
            if (frame % frames == 0)
                draw($"{prefix}-{number++:D3}.png");
            GameHost.Step();
            if (Kelvo.Battle.BattleManager.instance is { isFinished: false } b && GameHost.Find("Hud") != null)
                foreach (var boss in b.enemySpawnObjectManager.GetAliveEnemys(Kelvo.Battle.EnemySpawnObjectManager.SearchOption.OnlyBoss))
                {
                    if (Kelvo.Battle.BattleManager.instance.battleCamera.isChangeTargetRunning || boss.FindInChildren<ModelRenderer>() is not { } skin) continue;
                    var c = boss.Get<Kelvo.Battle.Character.CharacterComponent>();
                    if (c.parameter.calc.hp >= c.parameter.max.hp) continue;
                    s_all++;
                    if (skin.skin.tint.a > .4f) s_white++;
                }
            if (frame % 60 == 59 && GameHost.Find("Canvas_window_text(Clone)") != null)
            {
                draw($"{prefix}-{number++:D3}-story.png");
                GameHost.Tap(new(640, 360));
            }
        }
        Console.WriteLine($"WHITE {part[0]} {s_white} of {s_all} frames");
        draw($"{prefix}-{number++:D3}-over.png");
        for (var taps = 0; taps < 40 && SceneChanger.instance.currentScene == ScenePath.BATTLE_NORMAL_00; taps++)
        {
            GameHost.Step(75);
            draw($"{prefix}-{number++:D3}-result.png");
            GameHost.Tap(new(640, 360));
        }
    }
}

internal static class Texts
{
    private static readonly HashSet<string> s_told = [];

    /// <summary>Texts that leave their place, or are smaller than 12 units on the screen.</summary>
    public static void Check(string where)
    {
        foreach (var root in Scenes.AllRoots().Where(static r => r.sceneObject.isActiveInHierarchy))
            foreach (var text in root.sceneObject.FindAll<Text>())
            {
                if (!text.sceneObject.isActiveInHierarchy || string.IsNullOrWhiteSpace(text.text))
                    continue;
                var area = text.rectTransform.rect;
                var scale = text.transform.lossyScale.Y;
                var size = text.shownFontSize;
                float left = float.MaxValue, right = float.MinValue;
                foreach (var c in text.characters)
                    if (c.isVisible) { left = MathF.Min(left, c.left); right = MathF.Max(right, c.right); }
                var height = text.lineCount * text.lineHeight * size;
                var wide = MathF.Max(area.x - left, right - area.x - area.width);
                var high = height - area.height;
                var full = text.isAutoSizing && text.maxFontSize > 0 ? text.maxFontSize : text.fontSize;
                var why = wide > 4 ? $"wide by {wide:0}" : high > size * .45f ? $"high by {high:0} ({text.lineCount} lines)" : size * scale < 11.5f ? "tiny" : "";
                if (why == "")
                    continue;
                var name = text.sceneObject.name;
                for (var p = text.transform.parent; p != null; p = p.parent) name = p.sceneObject.name + "/" + name;
                var line = $"TEXT {where} | {why} | {size * scale:0.0} of {full * scale:0.0} | {text.text.Replace('\n', '/')} | {name}";
                if (s_told.Add(line)) Console.WriteLine(line);
            }
    }
}
