namespace Bot;

using System.Numerics;
using Engine;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Potential;
using Kelvo.Scene;
using Kelvo.Tests;
using Kelvo.UI;

/// <summary>Team, stones and training.</summary>
internal sealed class Roster(Hand hand)
{
    private static readonly string[] s_places = ["First", "Second", "Third"];

    private static Kelvo.Save.FormationData.MemberData[] team => Hand.save.battleData.selectFormationData.memberDatas;

    public static Parameter Read(int key)
    {
        var game = GameData.instance;
        var creature = new Parameter(new Parameter.Description { characterData = game.savedata.characterStorage.GetData(key)!, glimbleDataManager = game.glimbleDataManager });
        creature.ApplyPotential(game.glimbleDataManager.CreatePotentialResult(key));
        return creature;
    }

    public static int Power(int key) => Read(key) is var creature ? creature.potential.hp + creature.potential.attack : 0;
    public static int OwnPower(int key) => Read(key) is var creature ? creature.original.hp + creature.original.attack : 0;
    public static IEnumerable<int> members => team.Where(static member => !member.isEmpty).Select(static member => member.storageIndex);
    public static string teamText => string.Join(", ", members.Select(static key => Read(key)).Select(static one => $"{one.monsterNo} {one.level} ({one.potential.hp}/{one.potential.attack})"));
    public static int teamPower => members.Sum(Power);
    public static double teamLevel => members.Average(static key => (double)Hand.save.characterStorage.GetData(key)!.level);

    // ---- Lists

    private static CellMonster? Shown(int key)
    {
        var list = GameHost.Find("Canvas/Table/Friends/List")!.Get<UIPageScroll>();
        return Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).FirstOrDefault(cell => cell.CellParam.storageIndex == key && list.IsShowPageItem(cell.CellParam.pageItemIndex));
    }

    private Vector2? Cell(int key)
    {
        var list = GameHost.Find("Canvas/Table/Friends/List")!.Get<UIPageScroll>();
        for (var turn = 0; turn <= 2 * list.pageCount; turn++)
        {
            if (Shown(key) is { } cell)
                return ((RectTransform)cell.transform).screenRect.center;
            hand.Press("Canvas/Table/Friends/List/Turn/" + (turn < list.pageCount ? "On" : "Back"));
            GameHost.Step(40);
        }
        Journal.Write($"Friend {key} of {Hand.save.characterStorage.GetDataCount()} is on none of {list.pageCount} pages; now {list.currentPageIndex}; cells {string.Join(' ', Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).Select(static cell => $"{cell.CellParam.pageItemIndex}:{cell.CellParam.storageIndex}"))}");
        return null;
    }

    // ---- Team

    /// <summary>The strongest three, by what they are without stones.</summary>
    /// <param name="place">Those whom a place favours count half as much again.</param>
    public void ChooseTeam(Camp camp, Kelvo.Stage.DungeonData? place = null)
    {
        int OwnPower(int key) => (int)(Roster.OwnPower(key) * (place != null && IsFavoured(Read(key), place) ? place.m_hpRatio : 1));
        var storage = Hand.save.characterStorage;
        var best = storage.characterDataDictionary.Keys.Where(static key => !Style.isLoyal || !(Hand.save.characterStorage.GetData(key)!.monsterNo is 89 or 6 or 35 or 117 or 137)).OrderByDescending(OwnPower).Take(3).ToList();
        if (best.All(members.Contains) || members.Count() == 3 && best.Sum(OwnPower) < 1.05 * members.Sum(OwnPower))
            return;
        camp.Go();
        camp.Open("Team/Edit", ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The team");
        var before = teamText;
        for (var tries = 0; tries < 6 && best.Where(key => !members.Contains(key)).ToList() is [var key, ..]; tries++)
        {
            var slot = Array.FindIndex(team, static member => member.isEmpty);
            if (slot < 0)
                slot = Array.FindIndex(team, member => member.storageIndex == members.Where(one => !best.Contains(one)).MinBy(OwnPower));
            if (Cell(key) is not { } cell)
                throw new TimeoutException($"Friend {key} is not in the list of the team.");
            Hand.Drag(cell, Hand.Middle("Canvas/Table/" + s_places[slot]));
            GameHost.Step(60);
        }
        Journal.Write($"Team: {before} -> {teamText}");
        camp.Go();
    }

    public static bool IsFavoured(Parameter creature, Kelvo.Stage.DungeonData place) => place.targetTypes.Any(type => type != Kelvo.Glimble.Type.None && (type == creature.type1 || type == creature.type2));

    // ---- Stones

    public void WearBestStones(Camp camp)
    {
        var before = teamPower;
        for (var place = 0; place < 3; place++)
        {
            if (team[place].isEmpty)
                continue;
            camp.Go();
            camp.Open("Team/" + s_places[place], ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
            hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones");
            GameHost.Step(30);
            foreach (var button in (string[])["Off", "Best"])
            {
                hand.Press("Canvas/Table/Stones/Wear/" + button);
                hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones", 60);
                GameHost.Step(20);
            }
            if (place == 0 || IsFull(10))
                Recycle();
        }
        Journal.Write($"Stones: power {before} -> {teamPower}; {Hand.save.potentialStorage.GetDataCount()} of {Hand.save.potentialStorage.CurrentDataCapacity} stones");
        camp.Go();
    }

    private static bool IsFull(int free) => Hand.save.potentialStorage.GetDataCount() > Hand.save.potentialStorage.CurrentDataCapacity - free;

    /// <summary>The lowest stones that nobody wears become ingredients.</summary>
    public void Recycle(bool force = false)
    {
        if (!force && (!IsFull(20) || Style.isHoarder))
            return;
        const string STONES = "Canvas/Table/Stones/";
        var (stones, unpack, commands) = (Hand.save.potentialStorage, new CreatePotentialExecutor(), new PotentialCommandManager());
        var chosen = stones.potentialDatas.Where(stone => !stones.IsAttachCharacter((int)stone.Key))
            .OrderBy(stone => unpack.CreatePotentialCommandsExecutor(commands, stone.Value.stoneData).header!.rank).Take(15).Select(static stone => (int)stone.Key).ToHashSet();
        if (chosen.Count == 0)
            return;
        hand.Press(STONES + "Recycle");
        GameHost.Step(60);
        var list = GameHost.Find(STONES + "List")?.Get<UIPageScroll>() ?? Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<UIPageScroll>()).First();
        var turn = Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<UIPageScroll>()).First().transform.FindChild("Turn/On")!;
        for (var page = 0; page < list.pageCount; page++)
        {
            foreach (var cell in Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<Kelvo.CustomMonster.CellStone>()).ToList())
                if (chosen.Contains(cell.CellParam.stoneStorageID) && list.IsShowPageItem(cell.PageItemIndex))
                {
                    GameHost.Tap(((RectTransform)cell.transform).screenRect.center);
                    GameHost.Step(6);
                }
            GameHost.Tap(((RectTransform)turn).screenRect.center);
            GameHost.Step(50);
        }
        var (before, items) = (stones.GetDataCount(), Hand.save.itemStorage.GetTotalNum());
        hand.Press(STONES + "Recycle");
        GameHost.Step(40);
        if (Hand.Answers("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"))
        {
            hand.Press("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers(STONES + "Ticked/Back"), "The end of recycling");
        }
        hand.Press(STONES + "Ticked/Back");
        hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones", 60);
        Journal.Write($"Recycled {before - stones.GetDataCount()} stones into {Hand.save.itemStorage.GetTotalNum() - items} ingredients");
    }

    // ---- Training

    /// <summary>Those who are weakest help the team member of the lowest level.</summary>
    public void Train(Camp camp, bool isThere = false)
    {
        const string PLAN = "Canvas/Table/Plan/";
        if (!isThere)
        {
            camp.Go();
            camp.Open("Team/Edit", ScenePath.CUSTOMTEAM_CUSTOMTEAM);
            hand.PressUntil("Canvas/Table/Training", static () => Hand.scene == ScenePath.SPECIALTRAINING_SPECIALTRAINING, "The training");
        }
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The training");
        GameHost.Step(40);
        for (var round = 0; round < 4; round++)
        {
            var storage = Hand.save.characterStorage;
            var helpers = storage.characterDataDictionary.Keys.Where(static key => !members.Contains(key)).OrderBy(OwnPower).SkipLast(6).Take(4).ToList();
            if (helpers.Count < 4)
                break;
            var trainee = members.Where(static key => Hand.save.characterStorage.GetData(key)!.level < 100).DefaultIfEmpty(-1).MinBy(static key => key < 0 ? 0 : Hand.save.characterStorage.GetData(key)!.level);
            if (trainee < 0)
                break;
            var before = storage.GetData(trainee)!;
            var text = $"{(MonsterNo)before.monsterNo} {before.level}";
            foreach (var (key, place) in helpers.Prepend(trainee).Zip((string[])["Trainee", "First", "Second", "Third", "Fourth"]))
            {
                if (GameHost.Find(PLAN + place)!.Get<CellTeam>().CellParam.storageIndex == key)
                    continue;
                Hand.Drag(Cell(key) ?? throw new TimeoutException($"Friend {key} is not in the list of the training."), Hand.Middle(PLAN + place));
                GameHost.Step(60);
            }
            hand.Press(PLAN + "Begin");
            hand.Press("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers("Canvas/Exit") && GameHost.Find("Canvas_glimble_team_status(Clone)") == null && GameHost.Find("Canvas_window_Tokkun_nobutton(Clone)") == null, "The end of the training", 120, tapsBeside: true);
            GameHost.Step(30);
            Journal.Write($"Training: {text} -> {(MonsterNo)storage.GetData(trainee)!.monsterNo} {storage.GetData(trainee)!.level}; {storage.GetDataCount()} friends");
        }
        camp.Go();
    }
}
