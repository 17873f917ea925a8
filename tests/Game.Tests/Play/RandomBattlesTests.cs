namespace Kelvo.Battle;

using Engine;
using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.Tests;
using Kelvo.UI;
using Xunit;

/// <summary>A player who touches whatever there is. SEED and COUNT in the environment play more.</summary>
public sealed class RandomBattlesTests
{
    public static TheoryData<int> Seeds()
    {
        var data = new TheoryData<int>();
        var from = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "1");
        for (var i = 0; i < int.Parse(Environment.GetEnvironmentVariable("COUNT") ?? "4"); i++)
            data.Add(from + i);
        return data;
    }

    [Theory]
    [MemberData(nameof(Seeds))]
    public void EveryBattleLeadsBackToTheMap(int seed)
    {
        var random = new Random(seed);
        using var host = new BattleHost(random.Next(3) == 0 ? 3 : 100);
        var save = GameData.instance.savedata;
        save.flagWork.SetFlag(Flag.OpenBattleRetire);
        if (random.Next(2) == 0)
            save.flagWork.SetFlag(Flag.Battle_AutoSkill);
        save.misc.UpdateFsGiftTicket(200);
        var stages = ResourceManager.instance.LoadAssetBundle<StageSettingDataSet>("datas_stage", "StageSettingDataSet")!;
        var dungeon = random.Next(2) == 0 ? DungeonID.grass1 : DungeonID.forest1;
        host.Start(dungeon, random.Next(stages.GetStageLevelList(dungeon).Count));
        host.WaitForFight();
        foreach (var member in host.battle.formationManager.members)
            member.parameter.max.attack = member.parameter.calc.attack *= 8;
        var until = random.Next(3) == 0 ? random.Next(20, 200) : 100000;
        Key[] keys = [Key.Escape, Key.Enter, Key.Left, Key.Right, Key.Up, Key.Down, Key.Backspace, Key.Home];
        var log = new List<string>();
        for (var step = 0; SceneChanger.instance.currentScene != ScenePath.WORLDMAP_WORLDMAP; step++)
        {
            if (step > 6000)
                Assert.Fail($"No way out\n{Controls.Describe()}\n{string.Join("\n", log.TakeLast(30))}\n{host.game.Describe()}");
            if (step == until && host.battle is { isMainRunning: true } battle)
                foreach (var member in battle.formationManager.members)
                    member.characterComponent.ApplyDeath();
            if (random.Next(12) == 0)
            {
                var key = keys[random.Next(keys.Length)];
                log.Add($"{step} {key}");
                Input.feed.KeyDown(key);
                GameHost.Step(3);
                Input.feed.KeyUp(key);
            }
            else if (EventSystem.current is { } system)
            {
                var all = system.FindPressable().Where(static e => UIUtility.IsGUIHit(e.screenRect.center, e.sceneObject)).ToArray();
                if (all.Length > 0)
                {
                    var element = all[random.Next(all.Length)];
                    log.Add($"{step} {element.sceneObject.path}");
                    GameHost.Tap(element.screenRect.center);
                }
            }
            GameHost.Step(random.Next(40));
        }
        host.game.Wait(static () => GameQuitManager.instance.isActive && Engine.Time.scale > 0, "The map", 60);
        Assert.Empty(host.game.errors);
    }
}
