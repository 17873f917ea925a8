namespace Bot;

using Engine;
using Kelvo;
using Kelvo.Battle;
using Kelvo.Battle.UI;
using Kelvo.GameSystem;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Stage;
using Kelvo.Tests;
using Kelvo.Worldmap;

/// <summary>Chooses a stage, fights, and brings home what was found.</summary>
internal sealed class Expedition(Hand hand, Camp camp)
{
    private const string STAGES = "StagePanel/Middle/Stages/Cells/";
    private const string BUTTONS = "Hud/Buttons/Members/";
    private const string WAYS = "Hud/BattlePause/Menu/Ways/";

    private static readonly string[] s_pins =
    [
        "Clover Coast", "Lantern Wood", "Ladle Lagoon", "Crustback Ridge", "Pickle Hollow", "Kite Downs", "Attic Forest", "Kettle Peak", "Hush Caverns", "Midnight Reef", "Cold Hearth", "Driftaway Isles",
    ];

    private static readonly string[] s_buttons = ["First", "Second", "Third"];

    private static readonly Random s_choice = new(7);

    /// <summary>Losses in a row, by stage.</summary>
    public static readonly Dictionary<(DungeonID, int), int> losses = [];

    public readonly record struct Target(DungeonID dungeon, int stage, int level, int power, bool isNew);

    public static StageSettingDataSet stages => ResourceManager.instance.LoadAssetBundle<StageSettingDataSet>("datas_stage", "StageSettingDataSet")!;

    /// <summary>All stages that can be chosen; the newest of a place that is not cleared is new.</summary>
    public static List<Target> GetOpenStages()
    {
        var (all, table) = (new List<Target>(), stages);
        for (var dungeon = DungeonID.grass1; dungeon <= DungeonID.extra1; dungeon++)
        {
            var progress = Hand.save.flagWork.GetWork(Work.Dungeon00_00 + (int)dungeon);
            if (progress < 0)
                continue;
            if (dungeon == DungeonID.extra1)
            {
                // All of them are open; who goes on step by step takes the first without a result.
                var levels = table.GetStageLevelList(dungeon);
                for (var stage = 0; stage < levels.Count; stage++)
                {
                    var isFirst = !Hand.save.battleData.isExistHighScore(stage);
                    all.Add(new(dungeon, stage, levels[stage], table.GetStageDataList(dungeon, levels[stage])[0].m_enemyPower, isFirst));
                    if (isFirst)
                        break;
                }
                continue;
            }
            var count = table.GetStageNum(dungeon);
            var open = progress >= GameProgressDefine.FIRST_CLEAR_VALUE ? count : Math.Clamp(progress, 1, count);
            if (dungeon == DungeonID.special1 && progress >= GameProgressDefine.FIRST_CLEAR_VALUE)
                continue;
            for (var stage = 0; stage < open; stage++)
            {
                var row = table.GetData(dungeon, stage);
                all.Add(new(dungeon, stage, row.stageLevel, row.m_enemyPower, progress < GameProgressDefine.FIRST_CLEAR_VALUE && stage == open - 1));
            }
        }
        return all;
    }

    /// <summary>A full battery for tickets, or some hours of something else.</summary>
    private void Charge()
    {
        var misc = Hand.save.misc;
        if (!misc.isBatteryEmpty)
            return;
        if (misc.fsGiftTicketNum >= GameData.instance.miscData.battery.giftTicketNum)
        {
            camp.GoToMap();
            hand.Press("Canvas_Common_UI(Clone)/Supplies/Battery");
            hand.Press("Canvas_window_FS_buy(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.WaitUntilFree();
            Journal.Write($"Charged the battery for tickets: {misc.fsGiftTicketNum} left, battery {misc.battery}");
            return;
        }
        for (var i = 0; i < 40 && !misc.isBatteryFull; i++)
        {
            Engine.Time.clock = Engine.Time.clock.AddMinutes(15);
            Journal.away += TimeSpan.FromMinutes(15);
            GameHost.Step(90);
            hand.Dismiss();
        }
        Journal.Write($"Waited until the battery was full: {misc.battery}");
    }

    public bool Fight(Target target)
    {
        var start = Journal.played;
        Charge();
        camp.GoToMap();
        var pin = "Pins/" + s_pins[(int)target.dungeon];
        for (var tries = 0; GameHost.Find(STAGES + "Stage1") == null; tries++)
        {
            if (tries > 8)
                throw new TimeoutException($"The place {pin} can't be opened.\n{hand.game.Describe()}");
            var place = hand.LookAt(() => Hand.Middle(pin));
            GameHost.Tap(Hand.IsOpen(pin) ? Hand.Middle(pin) : place);
            for (var i = 0; i < 30 && GameHost.Find(STAGES + "Stage1") == null; i++)
                GameHost.Step(6);
        }
        GameHost.Step(60);
        var cell = $"{STAGES}Stage{target.stage + 1}";
        var battle = GameData.instance.battleData;
        for (var tries = 0; Hand.scene != ScenePath.BATTLE_NORMAL_00; tries++)
        {
            if (tries > 40)
                throw new TimeoutException($"The battle {target} does not begin.\n{hand.game.Describe()}");
            if (Hand.isSceneReady && Hand.scene == ScenePath.WORLDMAP_WORLDMAP)
            {
                if (Hand.Answers("Canvas_window_extend_2button(Clone)/Window/Buttons/Left"))
                {
                    // More room if there are tickets for it, else old stones go.
                    var buys = Hand.save.misc.fsGiftTicketNum >= 30 && s_choice.Next(2) == 0 && !Hand.save.potentialStorage.IsDataCapacityMax();
                    Journal.Write($"The storage of stones is full ({Hand.save.potentialStorage.GetDataCount()}); the player chooses {(buys ? "more room" : "to recycle")}");
                    hand.Press("Canvas_window_extend_2button(Clone)/Window/Buttons/" + (buys ? "Right" : "Left"), dismisses: false);
                    if (buys)
                    {
                        hand.WaitForScene(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
                        camp.BuyRoom("Stones");
                    }
                    else
                    {
                        hand.WaitForScene(ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
                        hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones");
                        GameHost.Step(30);
                        new Roster(hand).Recycle(force: true);
                    }
                    return Fight(target);
                }
                if (Hand.IsOpen(cell))
                    GameHost.Tap(Hand.Middle(cell));
                else // further than can be seen: closer step by step
                    foreach (var step in Enumerable.Range(1, 9).OrderBy(step => Math.Abs(step - 1 - target.stage)))
                        if (Hand.IsOpen($"{STAGES}Stage{step}"))
                        {
                            GameHost.Tap(Hand.Middle($"{STAGES}Stage{step}"));
                            break;
                        }
            }
            GameHost.Step(60);
        }
        m_way = (Journal.played - start).TotalSeconds;
        return RunBattle(target);
    }

    private double m_way;

    /// <summary>From the loading screen until the next scene.</summary>
    public bool RunBattle(Target target)
    {
        var load = Journal.played;
        hand.Until(static () => BattleManager.instance is { isMainRunning: true }, "The fight", 90);
        var battle = BattleManager.instance;
        var loading = (Journal.played - load).TotalSeconds;
        var (start, level, power, items, stones) = (Journal.played, Roster.teamLevel, Roster.teamPower, Hand.save.itemStorage.GetTotalNum(), Hand.save.potentialStorage.GetDataCount());
        var skills = ((string[])["First", "Second", "Third"]).SelectMany(static member => ((string[])["First", "Second", "Third"]).Select(skill => GameHost.Find($"{BUTTONS}{member}/{skill}")?.Find<SkillButton>())).OfType<SkillButton>().ToArray();
        var (used, next, fallen) = (0, 0, 0);
        if (Style.isAuto != Hand.save.flagWork.CheckFlag(Flag.Battle_AutoSkill))
            hand.Press("Hud/Buttons/Orders/Auto");
        var sense = !Style.hasSense ? null : new Sense(battle, static member => s_buttons.Select(skill => GameHost.Find($"{BUTTONS}{s_buttons[member]}/{skill}")?.Find<SkillButton>()).OfType<SkillButton>());
        var alive = battle.formationManager.members.Select(static member => member.characterComponent.isAlive).ToArray();
        while (!battle.isFinished)
        {
            if ((Journal.played - start).TotalSeconds > 1200)
                throw new TimeoutException($"The battle {target} does not end.\n{Tell(battle)}\n{hand.game.Describe()}");
            GameHost.Step(6);
            if (Style.isQuitter && battle.isMainRunning && s_choice.Next(2500) == 0)
                throw new QuitException();
            for (var i = 0; i < alive.Length; i++)
            {
                var now = battle.formationManager.members[i].characterComponent.isAlive;
                if (alive[i] && !now)
                    fallen++;
                alive[i] = now;
            }
            if (++next % 5 == 0 && GameHost.Find("Canvas_window_text(Clone)") != null)
                GameHost.Tap(new(640, 360));
            else if (next % 5 == 2 && GameHost.Find("Canvas_windowgeneral_asobikata(Clone)") != null)
                hand.Dismiss();
            else if (sense != null && battle.isMainRunning)
                used += sense.Act() ? 1 : 0;
            else if (!Style.isAuto && next % 3 == 0 && battle.isMainRunning)
            {
                var ready = Array.FindAll(skills, static skill => skill.sceneObject.isActiveInHierarchy && skill is { isActive: true, isIconCharge: false, uiAnimator.IsActiveButton: true });
                if (ready.Length > 0)
                {
                    GameHost.Tap(((RectTransform)ready[s_choice.Next(ready.Length)].transform).screenRect.center);
                    used++;
                }
            }
        }
        var (won, seconds, wave) = (battle.finishState == BattleManager.FinishState.Clear, (Journal.played - start).TotalSeconds, battle.waveIndex);
        var isTimeUp = battle.isTimeUp;
        var ownPower = Roster.members.Sum(Roster.OwnPower);
        var end = Journal.played;
        LeaveBattle(won);
        var results = (Journal.played - end).TotalSeconds;
        losses[(target.dungeon, target.stage)] = won ? 0 : losses.GetValueOrDefault((target.dungeon, target.stage)) + 1;
        Journal.Write($"{(won ? "WON" : isTimeUp ? "TIME UP" : "LOST")} {target.dungeon} {target.stage + 1}{(target.isNew ? " (new)" : "")} level {target.level} power {target.power} in {seconds:0} s, wave {wave + 1}, {used} skills, {sense?.steps ?? 0} steps back, {fallen} fell; team {level:0.0} power {power} (own {ownPower}) -> {Roster.teamText}; +{Hand.save.itemStorage.GetTotalNum() - items} ingredients +{Hand.save.potentialStorage.GetDataCount() - stones} stones; {Camp.Stock()}");
        Journal.WriteBattle(FormattableString.Invariant($"{target.dungeon},{target.stage + 1},{target.level},{target.power},{(target.isNew ? 1 : 0)},{(won ? 1 : 0)},{seconds:0},{wave + 1},{fallen},{level:0.0},{power},{Journal.played.TotalMinutes:0.0},{Journal.away.TotalHours:0.0},{used},{ownPower},{m_way:0},{loading:0},{results:0},{Hand.save.misc.fsGiftTicketNum}"));
        return won;
    }

    private static string Tell(BattleManager battle) => string.Join('\n', battle.enemySpawnObjectManager.enemySpawnObjects.SelectMany(static group => group.enemys.Select(enemy =>
        $"{group.monsterNo} of wave with boss {group.isBoss}: {enemy.gameObject.transform.position}"))) + $"\nTeam at {battle.formationManager.transform.position}, wave {battle.waveIndex}";

    private void LeaveBattle(bool won)
    {
        var start = Journal.played;
        while (Hand.scene == ScenePath.BATTLE_NORMAL_00)
        {
            if ((Journal.played - start).TotalSeconds > 240)
                throw new TimeoutException($"The results don't end.\n{hand.game.Describe()}");
            GameHost.Step(30);
            if (!Hand.isSceneReady)
                continue;
            if (Hand.Answers("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"))
                GameHost.Tap(Hand.Middle("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"));
            else if (!won && Hand.Answers(WAYS + "Forgo"))
            {
                var collects = Hand.save.misc.fsGiftTicketNum >= 40 && Hand.Answers(WAYS + "Collect");
                hand.Press(WAYS + (collects ? "Collect" : "Forgo"), dismisses: false);
                GameHost.Step(30);
            }
            else if (!hand.Dismiss())
                GameHost.Tap(Screen.size / 2);
        }
    }
}
