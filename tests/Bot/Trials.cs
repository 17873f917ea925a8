namespace Bot;

using Engine;
using Kelvo;
using Kelvo.Battle;
using Kelvo.Battle.Character;
using Kelvo.Battle.UI;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Save;
using Kelvo.Save.WorkSeq;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.Tests;
using Kelvo.Tutorial;
using R3;

/// <summary>Not played, but measured: how often a plain team of a given level wins a stage.</summary>
internal static class Trials
{
    /// <summary>What stones add at a level, as measured in whole games.</summary>
    private static float Stones(double level) => level switch { < 15 => 1.02f, < 25 => 1.1f, < 35 => 1.17f, < 45 => 1.26f, < 55 => 1.35f, < 65 => 1.5f, _ => 1.6f };

    public static void Run(string folder, int num, int[] leads, float rate, DungeonID[] dungeons, int[] wantedStages)
    {
        using var game = new GameHost();
        var hand = new Hand(game);
        game.WaitForScene(ScenePath.TITLE_TITLE);
        game.Wait(static () => Kelvo.UI.CommonUIManager.instance.IsAlive(), "the resources of all scenes");
        var save = Hand.save;
        save.flagWork.SetWork(TutorialProgress.UseWork, (int)TutorialSeq.Finish);
        save.flagWork.SetFlagRange(Flag.Tutorial_0, Flag.Tutorial_33);
        var stages = Expedition.stages;
        var original = stages.m_datas.ToDictionary(static row => row, static row => row.m_enemyRate);
        var choice = new Random(1);
        using var output = new StreamWriter(Path.Combine(folder, "trials.csv"), append: true) { AutoFlush = true };
        foreach (var dungeon in dungeons)
            foreach (var stage in wantedStages)
                foreach (var lead in leads)
                {
                    var row = stages.GetData(dungeon, stage);
                    row.m_enemyRate = (int)(original[row] * rate);
                    var (won, seconds, fallen, lostAt) = (0, 0.0, 0, 0);
                    var (power, hurt) = (0f, new Dictionary<string, double>());
                    for (var round = 0; round < num; round++)
                    {
                        Rng.Seed(1000 * round + lead + stage);
                        MonsterNo[] team = round % 2 == 0 ? [(MonsterNo)89, (MonsterNo)35, (MonsterNo)137] : [(MonsterNo)117, (MonsterNo)6, (MonsterNo)35];
                        for (var slot = 0; slot < 3; slot++)
                        {
                            var member = save.battleData.selectFormationData.memberDatas[slot];
                            if (!member.isEmpty)
                                save.characterStorage.Remove(member.storageIndex);
                            member.storageIndex = save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(new() { monsterNo = team[slot], level = (ushort)Math.Clamp(row.stageLevel + lead, 1, 100) }, GameData.instance.glimbleDataManager)!);
                        }
                        power += Roster.teamPower * Stones(row.stageLevel + lead);
                        save.misc.battery = 50;
                        BattleEntrance.Enter(dungeon, stage);
                        hand.Until(static () => Hand.isSceneReady && BattleManager.instance is { isMainRunning: true }, "The fight", 90);
                        var battle = BattleManager.instance;
                        foreach (var member in battle.formationManager.members)
                        {
                            var (stones, one) = (Stones(row.stageLevel + lead), member.parameter);
                            one.max.attack = one.calc.attack = (int)(one.calc.attack * stones);
                            one.max.hp = one.calc.hp = (int)(one.max.hp * stones);
                        }
                        if (Style.isAuto != save.flagWork.CheckFlag(Flag.Battle_AutoSkill))
                            hand.Press("Hud/Buttons/Orders/Auto");
                        var start = Journal.played;
                        var skills = ((string[])["First", "Second", "Third"]).SelectMany(static member => ((string[])["First", "Second", "Third"]).Select(skill => GameHost.Find($"Hud/Buttons/Members/{member}/{skill}")?.Find<SkillButton>())).OfType<SkillButton>().ToArray();
                        var alive = new bool[3];
                        var life = battle.formationManager.members.ToDictionary(static member => member, static member => member.parameter.calc.hp);
                        foreach (var member in battle.formationManager.members)
                            member.characterComponent.onDamage.Subscribe(damage =>
                            {
                                var lost = life[member] - Math.Max(0, member.parameter.calc.hp);
                                life[member] = member.parameter.calc.hp;
                                var from = battle.enemySpawnObjectManager.enemySpawnObjects.FirstOrDefault(group => group.enemys.Any(enemy => enemy.gameObject.id == damage.attackerInstanceID));
                                var source = $"{(from == null ? "?" : from.isBoss ? "boss" : battle.waveIndex + 1 == battle.enemySpawnObjectManager.waveNum ? "company" : $"wave{battle.waveIndex + 1}")} {damage.skillIndex}";
                                hurt[source] = hurt.GetValueOrDefault(source) + lost;
                            }).AddTo(member.characterComponent);
                        var sense = !Style.hasSense ? null : new Sense(battle, member => skills.Where(skill => skill.sceneObject.transform.IsWithin(GameHost.Find("Hud/Buttons/Members/" + ((string[])["First", "Second", "Third"])[member])!.transform)));
                        for (var turn = 0; !battle.isFinished && (Journal.played - start).TotalSeconds < 600; turn++)
                        {
                            GameHost.Step(6);
                            foreach (var member in battle.formationManager.members)
                            {
                                life[member] = member.parameter.calc.hp;
                                var now = member.characterComponent.isAlive;
                                if (alive[member.formationIndex] && !now)
                                    fallen++;
                                alive[member.formationIndex] = now;
                            }
                            if (turn % 5 == 0 && GameHost.Find("Canvas_window_text(Clone)") != null)
                                GameHost.Tap(new(640, 360));
                            else if (sense != null && battle.isMainRunning)
                                sense.Act();
                            else if (!Style.isAuto && turn % 3 == 0 && battle.isMainRunning && Array.FindAll(skills, static skill => skill.sceneObject.isActiveInHierarchy && skill is { isActive: true, isIconCharge: false, uiAnimator.IsActiveButton: true }) is { Length: > 0 } ready)
                                GameHost.Tap(((RectTransform)ready[choice.Next(ready.Length)].transform).screenRect.center);
                        }
                        seconds += (Journal.played - start).TotalSeconds;
                        if (battle.finishState == BattleManager.FinishState.Clear)
                            won++;
                        else
                            lostAt += battle.waveIndex + 1;
                        save.battleData.battleBreakData.Clear();
                        SceneChanger.instance.Next(ScenePath.WORLDMAP_WORLDMAP);
                        hand.Until(static () => Hand.isSceneReady && Hand.scene == ScenePath.WORLDMAP_WORLDMAP, "The map", 60);
                        GameHost.Step(60);
                    }
                    row.m_enemyRate = original[row];
                    var text = FormattableString.Invariant($"{dungeon},{stage + 1},{row.stageLevel},{lead},{rate}{(Style.name == "" ? "" : " " + Style.name)},{num},{won},{seconds / num:0},{(double)fallen / num:0.0},{(won < num ? (double)lostAt / (num - won) : 0):0.0}");
                    text += FormattableString.Invariant($",{power / num / row.m_enemyPower:0.00} of its power,") + string.Join(" ", hurt.OrderByDescending(static entry => entry.Value).Take(7).Select(entry => $"{entry.Key}:{100 * entry.Value / hurt.Values.Sum():0}%"));
                    output.WriteLine(text);
                    Console.WriteLine(text);
                }
    }
}
