/*
 * Picks the three who fight, dresses them in stones and trains them, by reading the save and then
 * tapping and dragging on the game's own screens. Read builds a creature's values from the save,
 * and Worth ranks creatures with the help of Affinity. Choose, WearBestStones and Train act on
 * that through the camp's screens and go back to the camp when done. What a tap has changed is
 * read from the save again, and the loops in Choose and Train depend on this to know when to end.
 */
namespace Kelvo.Tests.Play;

/// <summary>Team, stones and training.</summary>
internal sealed class Team(Hand hand, Diary diary)
{
    private static readonly string[] s_places = ["First", "Second", "Third"];

    /// <summary>
    /// Fetched from the save at each use, so it follows every drag. Empty places stay in the array,
    /// and an index here is also the index into s_places.
    /// </summary>
    private static TeamMember[] places => Hand.save.battleData.selectFormationData.memberDatas;

    /// <summary>Their keys in the storage.</summary>
    public static IEnumerable<int> members => places.Where(static member => !member.isEmpty).Select(static member => member.storageIndex);

    public static string text => string.Join(", ", members.Select(Read).Select(static one => $"{one.monsterNo} {one.level}"));
    /// <summary>
    /// Counts stones, since Read has applied them; Worth uses the original values and so judges the
    /// creature alone.
    /// </summary>
    public static int power => members.Select(Read).Sum(static one => one.potential.hp + one.potential.attack);

    /// <summary>What the map shows: with what the place adds to those it favours.</summary>
    public static int GetPower(DungeonID place) => resources.GetAsset<DungeonDataSet>("datas_stage", "DungeonDataSet").GetData((int)place) is { } dungeon
        ? power + HudTeam.CalculateTypeBonus(HudTeam.Load(), dungeon.targetTypes[^1], dungeon.atkRatio, dungeon.hpRatio) : power;

    /// <summary>
    /// Needs at least one member: the average of an empty sequence throws.
    /// </summary>
    public static double level => members.Average(static key => Get(key).level);

    /// <summary>
    /// The key has to be in the storage; callers take it from the team or from the storage's own
    /// dictionary.
    /// </summary>
    public static SaveCharacterData Get(int key) => Hand.save.characterStorage.GetData(key)!;

    private static Parameter Read(int key)
    {
        var tables = hub.glimbleDataManager;
        var creature = new Parameter(new Parameter.Description { characterData = Get(key), glimbleDataManager = tables });
        // Without this the potential values that power adds up would lack the stones worn under
        // this key.
        creature.ApplyPotential(tables.CreatePotentialResult(key));
        return creature;
    }

    /// <summary>Without stones; those whom a place favours count more, and those who are strong against somebody.</summary>
    private static float Worth(int key, DungeonData? place = null, Parameter? foe = null)
    {
        var creature = Read(key);
        // None is left out, or a creature without a second type would match a place's unused
        // entry.
        var isFavoured = place != null && place.targetTypes.Any(type => type != Element.None && (type == creature.type1 || type == creature.type2));
        // With 300 HP, 100 attack and a ratio of 1.2 a favoured creature is worth 480, any other
        // 400.
        var worth = (creature.original.hp + creature.original.attack) * (isFavoured ? place!.m_hpRatio : 1);
        // Whoever hits twice as hard is worth as much as one with 1.4 times the attack and HP.
        return foe == null ? worth : worth * MathF.Sqrt(Affinity(creature, foe) / Affinity(foe, creature));
    }

    /// <summary>
    /// Averages the attacker's two types, each taken against both of the defender's: 2 and 1 give
    /// 1.5.
    /// </summary>
    private static float Affinity(Parameter attacker, Parameter defender)
    {
        var elements = hub.glimbleDataManager.GetTypeAffinityData();
        return (elements.GetPercent(attacker.type1, defender.type1, defender.type2) + elements.GetPercent(attacker.type2, defender.type1, defender.type2)) / 2;
    }

    // ---- Lists

    private static CellMonster? Shown(int key)
    {
        var list = GameHost.Find("Canvas/Table/Friends/List")!.Get<UIPageScroll>();
        // A cell may exist while its page is out of view, where a tap would miss it. Null tells
        // Cell to turn the page.
        return Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<CellMonster>()).FirstOrDefault(cell => cell.CellParam.storageIndex == key && list.IsShowPageItem(cell.CellParam.pageItemIndex));
    }

    /// <summary>
    /// Finds the friend whatever page the list stands on: first forward by as many turns as there
    /// are pages, then back. With three pages that is three turns on, then back, and seven looks in
    /// all before it gives up.
    /// </summary>
    private Vector2 Cell(int key)
    {
        var list = GameHost.Find("Canvas/Table/Friends/List")!.Get<UIPageScroll>();
        for (var turn = 0; turn <= 2 * list.pageCount; turn++)
        {
            if (Shown(key) is { } cell)
                return ((RectTransform)cell.transform).screenRect.center;
            hand.Press("Canvas/Table/Friends/List/Turn/" + (turn < list.pageCount ? "On" : "Back"));
            GameHost.Step(40);
        }
        throw new TimeoutException($"Friend {key} is on none of {list.pageCount} pages.\n{hand.game.Describe()}");
    }

    // ---- Who goes along

    /// <summary>The strongest three, unless they are hardly better than those who go along already.</summary>
    /// <param name="foe">Who has beaten the team there.</param>
    /// <returns>Whether somebody is new.</returns>
    public bool Choose(Camp camp, DungeonID? target = null, Parameter? foe = null)
    {
        // A full team worth 1000 stays if the best three reach only 1040, and changes if they
        // reach 1060; this saves needless swaps. Each defeat there takes 5% off those who took
        // part, so two leave about 90%.
        const float BETTER = 1.05f, AFTER_DEFEAT = 0.95f;
        // Greed learns from the second defeat on.
        var isGreedy = diary.way == Way.Greedy && diary.CountDefeats(target) < 2;
        // Chance captures both variables, so clearing them here also changes the ranking below.
        if (isGreedy)
            (target, foe) = (null, null);
        var place = target is { } dungeon ? resources.GetAsset<DungeonDataSet>("datas_stage", "DungeonDataSet").GetData((int)dungeon) : null;
        var best = Hand.save.characterStorage.characterDataDictionary.Keys.OrderByDescending(Chance).Take(3).ToList();
        // The margin holds only for a full team; with an empty place any newcomer is reason
        // enough. Nothing has been tapped yet, so returning here leaves the game as it was.
        if (best.All(members.Contains) || members.Count() == 3 && best.Sum(Chance) < (isGreedy ? 1 : BETTER) * members.Sum(Chance))
            return false;
        // What those wear who stay behind is for the others.
        for (var i = 0; i < 3; i++)
            if (!places[i].isEmpty && !best.Contains(places[i].storageIndex))
            {
                // Has to come before the drags: the stones are opened by place, which reaches only
                // whoever stands there now.
                OpenStones(camp, i);
                TapStones("Off");
            }
        camp.Go();
        camp.Open("Team/Edit", ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The team");
        var before = text;
        // Looks at the team anew each time, so a drag that did not take is tried again. Three
        // drags are enough if all succeed; six is the limit.
        for (var tries = 0; tries < 6 && best.Where(key => !members.Contains(key)).ToList() is [var key, ..]; tries++)
        {
            // An empty place is filled first; otherwise the least promising member who is not
            // among the best gives way. There is one, because the best are three at most and one
            // of them is still outside the full team.
            var slot = Array.FindIndex(places, static member => member.isEmpty);
            if (slot < 0)
                slot = Array.FindIndex(places, member => member.storageIndex == members.Where(one => !best.Contains(one)).MinBy(Chance));
            GameHost.Drag(Cell(key), Hand.Middle("Canvas/Table/" + s_places[slot]));
        }
        hand.Tell($"Team: {before} -> {text}");
        camp.Go();
        return true;

        // Who has lost there gives way to others in time.
        float Chance(int key) => Worth(key, place, foe) * MathF.Pow(AFTER_DEFEAT, diary.battles.Count(battle => !battle.isWon && battle.place == target && battle.team.Contains(Get(key).id)));
    }

    // ---- Stones

    public void WearBestStones(Camp camp)
    {
        for (var place = 0; place < 3; place++)
        {
            if (places[place].isEmpty)
                continue;
            OpenStones(camp, place);
            TapStones("Off");
            // Must come before recycling: Recycle spares only stones that are attached, and
            // between Off and Best this member's own are not.
            TapStones("Best");
            if (HasManyStones())
                Recycle();
        }
        camp.Go();
    }

    private void OpenStones(Camp camp, int place)
    {
        camp.Go();
        camp.Open("Team/" + s_places[place], ScenePath.CUSTOMMONSTER_CUSTOMMONSTER);
        hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones");
        GameHost.Step(30);
    }

    private void TapStones(string button)
    {
        hand.Press("Canvas/Table/Stones/Wear/" + button);
        // The Off button answering again is the sign that the screen has settled, whichever button
        // was tapped.
        hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones", 60);
        GameHost.Step(20);
    }

    /// <summary>The storage may be full after the next battle.</summary>
    public static bool HasManyStones() => Hand.save.potentialStorage.GetDataCount() > Hand.save.potentialStorage.CurrentDataCapacity - 20;

    /// <summary>The lowest stones that nobody wears become ingredients.</summary>
    private void Recycle()
    {
        const string STONES = "Canvas/Table/Stones/";
        var stones = Hand.save.potentialStorage;
        // Takes up to 15 unattached stones, lowest rank first, and remembers their storage keys,
        // by which the cells are recognised later.
        var chosen = stones.potentialDatas.Where(stone => !stones.IsAttachCharacter((int)stone.Key))
            .OrderBy(stone => CreatePotentialExecutor.CreatePotentialCommandsExecutor(stone.Value.stoneData).header!.rank).Take(15).Select(static stone => (int)stone.Key).ToHashSet();
        // With every stone worn there would be nothing to tick.
        if (chosen.Count == 0)
            return;
        hand.Press(STONES + "Wear/Recycle");
        GameHost.Step(60);
        var list = GameHost.Find(STONES + "List")?.Get<UIPageScroll>() ?? Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<UIPageScroll>()).First();
        var turn = Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<UIPageScroll>()).First().transform.FindChild("Turn/On")!;
        for (var page = 0; page < list.pageCount; page++)
        {
            // Searched again on each page, as turning may change what the cells show; the page
            // check keeps taps off cells out of view.
            foreach (var cell in Scenes.active.roots.SelectMany(static root => root.sceneObject.FindAll<Kelvo.CustomMonster.CellStone>()).ToList())
                if (chosen.Contains(cell.CellParam.stoneStorageID) && list.IsShowPageItem(cell.PageItemIndex))
                {
                    GameHost.Tap(((RectTransform)cell.transform).screenRect.center);
                    GameHost.Step(6);
                }
            GameHost.Tap(((RectTransform)turn).screenRect.center);
            GameHost.Step(50);
        }
        hand.Press(STONES + "Ticked/Recycle");
        GameHost.Step(40);
        // The question does not always come, so it is answered only when a window is open.
        if (GeneralDialog.windowInCount > 0)
        {
            hand.Press("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers(STONES + "Count/Leave/Back"), "The end of recycling");
        }
        hand.Press(STONES + "Count/Leave/Back");
        // Back to the state in which TapStones leaves the screen, so that WearBestStones can go on
        // to the next place.
        hand.Until(static () => Hand.Answers("Canvas/Table/Stones/Wear/Off"), "The stones", 60);
    }

    // ---- Training

    /// <summary>
    /// The weakest help whoever in the team has the lowest level; those who would be strong where it has lost come last. Six stay in reserve.
    /// </summary>
    public void Train(Camp camp)
    {
        const int HELPERS = 4, RESERVE = 6;
        const string PLAN = "Canvas/Table/Plan/";
        var storage = Hand.save.characterStorage;
        // A team of three needs 13 friends: itself, six in reserve and four helpers. Checked
        // before any screen is opened, and again before each training, since both the number and
        // the levels can change.
        if (storage.GetDataCount() < members.Count() + RESERVE + HELPERS || members.Min(static key => Get(key).level) == CreatureLimits.LevelMax)
            return;
        camp.Go();
        camp.Open("Team/Edit", ScenePath.CUSTOMTEAM_CUSTOMTEAM);
        hand.PressUntil("Canvas/Table/Training", static () => Hand.scene == ScenePath.SPECIALTRAINING_SPECIALTRAINING, "The training");
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The training");
        GameHost.Step(40);
        while (storage.GetDataCount() >= members.Count() + RESERVE + HELPERS && members.Min(static key => Get(key).level) < CreatureLimits.LevelMax)
        {
            var trainee = members.MinBy(static key => Get(key).level);
            // False sorts before true, so those the camp calls helpful are taken last; within each
            // group the least worth goes first.
            var helpers = storage.characterDataDictionary.Keys.Where(static key => !members.Contains(key))
                .OrderBy(key => camp.IsHelpful(Get(key))).ThenBy(static key => Worth(key)).Take(HELPERS).ToList();
            // Kept as a number now, because the save shows the new level afterwards.
            var before = Get(trainee).level;
            // Pairs the trainee with the first place and the helpers with the other four. Whoever
            // is already in the right place is not dragged again.
            foreach (var (key, place) in helpers.Prepend(trainee).Zip((string[])["Trainee", "First", "Second", "Third", "Fourth"]))
                if (GameHost.Find(PLAN + place)!.Get<CellTeam>().CellParam.storageIndex != key)
                    GameHost.Drag(Cell(key), Hand.Middle(PLAN + place));
            hand.Press(PLAN + "Begin");
            hand.Press("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            // Exit alone is not enough: both result windows must be gone too, or the next drag
            // could land on them.
            hand.Until(static () => Hand.Answers("Canvas/Exit") && GameHost.Find("Canvas_glimble_team_status(Clone)") == null && GameHost.Find("Canvas_window_Tokkun_nobutton(Clone)") == null, "The end of the training", 120, tapsBeside: true);
            GameHost.Step(30);
            diary.Look([Get(trainee)], Hand.minute);
            diary.trainings.Add(new(Hand.minute, before, Get(trainee).level));
            hand.Tell($"Training: {(MonsterNo)Get(trainee).monsterNo} {before} -> {Get(trainee).level}; {storage.GetDataCount()} friends");
        }
        camp.Go();
    }
}
