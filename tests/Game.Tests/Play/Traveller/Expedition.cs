namespace Kelvo.Tests.Play;

/// <summary>Chooses a stage on the map, fights, and brings home what was found.</summary>
internal sealed class Expedition(Hand hand, Camp camp, Diary diary)
{
    private const string STAGES = "StagePanel/Middle/Stages/Cells/Stage";
    private const string WAYS = "Hud/BattlePause/Menu/Ways/";

    /// <summary>By dungeon.</summary>
    private static readonly string[] s_pins =
    [
        "Clover Coast", "Lantern Wood", "Ladle Lagoon", "Crustback Ridge", "Pickle Hollow", "Kite Downs", "Attic Forest", "Kettle Peak", "Hush Caverns", "Midnight Reef", "Cold Hearth", "Driftaway Isles",
    ];

    private readonly Dictionary<(DungeonID, int), int> m_losses = [];

    private readonly Dictionary<(DungeonID, int), Parameter> m_foes = [];
    private readonly HashSet<(DungeonID, int)> m_met = [];

    /// <summary>Called on the map, before a boss is first met.</summary>
    public required Action<Target> arrived { get; init; }

    /// <param name="isNew">Never won before.</param>
    public sealed record Target(DungeonID dungeon, int stage, int level, int power, bool isNew, bool isBoss);

    /// <summary>Defeats since the last victory there.</summary>
    public int GetLosses(Target target) => m_losses.GetValueOrDefault((target.dungeon, target.stage));

    /// <summary>The strongest of those who were left after the last defeat there.</summary>
    public Parameter? GetFoe(Target target) => m_foes.GetValueOrDefault((target.dungeon, target.stage));
    public void Forget(Target target) => m_losses.Remove((target.dungeon, target.stage));

    /// <summary>All stages that can be chosen.</summary>
    public static List<Target> GetOpenStages()
    {
        var (all, table) = (new List<Target>(), resources.GetAsset<StageSettingDataSet>("datas_stage", "StageSettingDataSet"));
        for (var dungeon = DungeonID.grass1; dungeon <= DungeonID.extra1; dungeon++)
        {
            var (progress, isExtra) = (Hand.save.flagWork.GetWork(Work.Dungeon00_00 + (int)dungeon), dungeon == DungeonID.extra1);
            if (progress < 0 || dungeon == DungeonID.special1 && progress >= GameProgressDefine.FIRST_CLEAR_VALUE)
                continue;
            var (levels, isCleared) = (table.GetStageLevelList(dungeon), progress >= GameProgressDefine.FIRST_CLEAR_VALUE);
            var open = isExtra || isCleared ? levels.Count : Math.Clamp(progress, 1, levels.Count);
            for (var stage = 0; stage < open; stage++)
            {
                var isNew = isExtra ? !Hand.save.battleData.isExistHighScore(stage) : !isCleared && stage == open - 1;
                all.Add(new(dungeon, stage, levels[stage], table.GetStageDataList(dungeon, levels[stage])[0].m_enemyPower, isNew, isExtra || stage == levels.Count - 1));
            }
        }
        return all;
    }

    /// <summary>The elements below the name of the place.</summary>
    public static IReadOnlyList<Element> GetFavoured(DungeonID place) =>
        [.. resources.GetAsset<DungeonDataSet>("datas_stage", "DungeonDataSet").GetData((int)place)!.targetTypes.Where(static element => element != Element.None)];

    public void Fight(Target target)
    {
        Charge();
        camp.GoToMap();
        if (target is { isBoss: true, isNew: true } && m_met.Add((target.dungeon, target.stage)))
            arrived(target);
        OpenPlace("Pins/" + s_pins[(int)target.dungeon]);
        for (var tries = 0; Hand.scene != ScenePath.BATTLE_NORMAL_00; tries++)
        {
            if (tries > 40)
                throw new TimeoutException($"The battle {target} does not begin.\n{hand.game.Describe()}");
            // Those that are further than can be seen come closer step by step.
            var cells = Enumerable.Range(1, 9).OrderBy(number => Math.Abs(number - 1 - target.stage)).Select(static number => STAGES + number);
            if (Hand.isSceneReady && Hand.scene == ScenePath.WORLDMAP_WORLDMAP && cells.FirstOrDefault(Hand.IsOpen) is { } cell)
                GameHost.Tap(Hand.Middle(cell));
            GameHost.Step(60);
        }
        RunBattle(target);
    }

    private void OpenPlace(string pin)
    {
        for (var tries = 0; GameHost.Find(STAGES + "1") == null; tries++)
        {
            if (tries > 8)
                throw new TimeoutException($"The place {pin} can't be opened.\n{hand.game.Describe()}");
            GameHost.Tap(hand.LookAt(() => Hand.Middle(pin), pin));
            for (var i = 0; i < 30 && GameHost.Find(STAGES + "1") == null; i++)
                GameHost.Step(6);
        }
        GameHost.Step(60);
    }

    /// <summary>The battery is empty, and there are no tickets to charge it.</summary>
    public static bool IsStuck() => Hand.save.misc.isBatteryEmpty && Hand.save.misc.fsGiftTicketNum < hub.miscData.battery.giftTicketNum;

    /// <summary>A full battery for tickets, or some hours of something else.</summary>
    private void Charge()
    {
        var misc = Hand.save.misc;
        if (!misc.isBatteryEmpty)
            return;
        if (misc.fsGiftTicketNum >= hub.miscData.battery.giftTicketNum)
        {
            camp.GoToMap();
            hand.Press("Canvas_Common_UI(Clone)/Supplies/Battery");
            hand.Press("Canvas_window_FS_buy(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.WaitUntilFree();
            diary.charges++;
            return;
        }
        for (var i = 0; i < 40 && !misc.isBatteryFull; i++)
        {
            Engine.Time.clock = Engine.Time.clock.AddMinutes(15);
            GameHost.Step(90);
            hand.Dismiss();
        }
        diary.waits++;
    }

    public void RunBattle(Target target)
    {
        const int LONGEST = 1200 * 60;
        // One that was left after the last blow is over at once.
        hand.Until(static () => BattleManager.instance is { isMainRunning: true } or { isFinished: true }, "The fight", 90);
        var battle = BattleManager.instance;
        var (start, minute, level, power, team) = (Engine.Time.frame, Hand.minute, Team.level, Team.power, Team.members.Select(static key => Team.Get(key).id).ToArray());
        diary.Look(Team.members.Select(Team.Get), minute);
        // Whoever lets the team fight alone takes over where it has failed twice, like any player.
        var isAlone = diary.way == Way.Auto && diary.battles.Count(before => !before.isWon && (before.place, before.stage) == (target.dungeon, target.stage)) < 2;
        if (isAlone != Hand.save.flagWork.CheckFlag(Flag.Battle_AutoSkill))
            hand.Press("Hud/Buttons/Orders/Auto");
        var sense = isAlone ? null : new Sense(battle, stepsBack: diary.way != Way.Still);
        for (var turn = 0; !battle.isFinished; turn++)
        {
            if (Engine.Time.frame - start > LONGEST)
                throw new TimeoutException($"The battle {target} does not end.\n{hand.game.Describe()}");
            GameHost.Step(6);
            if (turn % 5 == 0)
                hand.Dismiss();
            else if (battle.isMainRunning)
                sense?.Act();
        }
        var (isWon, seconds) = (battle.finishState == BattleManager.FinishState.Clear, (int)(Engine.Time.frame - start) / 60);
        if (!isWon && battle.enemySpawnObjectManager.GetAliveEnemys(EnemySpawnObjectManager.SearchOption.All).Select(static enemy => enemy.Get<CharacterComponent>().parameter).MaxBy(static enemy => enemy.max.hp) is { } foe)
            m_foes[(target.dungeon, target.stage)] = foe;
        LeaveBattle(isWon);
        diary.Look(Team.members.Select(Team.Get), Hand.minute);
        m_losses[(target.dungeon, target.stage)] = isWon ? 0 : GetLosses(target) + 1;
        diary.battles.Add(new(minute, target.dungeon, target.stage, target.level, target.power, target.isNew, isWon, seconds, level, power, team, sense?.steps ?? 0));
        hand.Tell($"{(isWon ? "Won" : "Lost")} {target.dungeon} {target.stage + 1}{(target.isNew ? " (new)" : "")} in {seconds} s; level {target.level} power {target.power} against {level:0} and {power}: {Team.text}");
    }

    private void LeaveBattle(bool isWon)
    {
        const int LONGEST = 240 * 60, TICKETS = 40;
        for (var start = Engine.Time.frame; Hand.scene == ScenePath.BATTLE_NORMAL_00;)
        {
            if (Engine.Time.frame - start > LONGEST)
                throw new TimeoutException($"The results don't end.\n{hand.game.Describe()}");
            GameHost.Step(30);
            if (!Hand.isSceneReady)
                continue;
            if (Hand.Answers("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"))
                GameHost.Tap(Hand.Middle("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"));
            else if (!isWon && Hand.Answers(WAYS + "Forgo"))
                hand.Press(WAYS + (Hand.save.misc.fsGiftTicketNum >= TICKETS && Hand.Answers(WAYS + "Collect") ? "Collect" : "Forgo"), dismisses: false);
            else if (!hand.Dismiss())
                GameHost.Tap(Screen.size / 2);
        }
    }
}
