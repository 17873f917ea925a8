namespace Bot;

using Engine;
using Kelvo.BaseCamp;
using Kelvo.Cook;
using Kelvo.GameSystem;
using Kelvo.Glimble;
using Kelvo.Item;
using Kelvo.Save;
using Kelvo.Scene;
using Kelvo.Tests;

/// <summary>Cooks, welcomes guests, and gets around between the screens that the camp leads to.</summary>
internal sealed class Camp(Hand hand, Roster roster)
{
    private const string HUD = "Canvas_Common_UI(Clone)/";
    private const string KITCHEN = "Canvas_cook(Clone)/";
    private const string WELCOME = "Canvas_GetByebye(Clone)/Exit";

    private static readonly Dictionary<string, int> s_dishes = [];
    private static readonly HashSet<string> s_odd = [];

    public void Go()
    {
        if (Hand.scene == ScenePath.BASECAMP_BASECAMP)
        {
            hand.WaitUntilFree();
            return;
        }
        if (Hand.scene != ScenePath.WORLDMAP_WORLDMAP)
            hand.PressUntil("Canvas/Exit", static () => Hand.scene is ScenePath.WORLDMAP_WORLDMAP or ScenePath.BASECAMP_BASECAMP, "The way out");
        hand.WaitUntilFree();
        if (Hand.scene == ScenePath.WORLDMAP_WORLDMAP)
            hand.PressUntil(HUD + "Right/Travel", static () => Hand.scene == ScenePath.BASECAMP_BASECAMP, "The camp");
        hand.WaitUntilFree();
    }

    public void GoToMap()
    {
        if (Hand.scene == ScenePath.WORLDMAP_WORLDMAP)
        {
            hand.WaitUntilFree();
            return;
        }
        Go();
        Open("Right/Travel", ScenePath.WORLDMAP_WORLDMAP);
        hand.WaitUntilFree();
    }

    /// <summary>Presses a button of the HUD that leads to another screen.</summary>
    public void Open(string button, string scene)
    {
        hand.WaitUntilFree();
        ShowHud();
        hand.PressUntil(HUD + button, () => Hand.scene == scene, $"Scene {scene}");
        hand.WaitForScene(scene);
        GameHost.Step(40);
    }

    /// <summary>It leaves when nothing is done for a while; the first tap brings it back.</summary>
    private void ShowHud()
    {
        for (var i = 0; i < 5 && GameHost.Find(HUD + "Team") is { } team && team.Get<CanvasGroup>().alpha < 1; i++)
        {
            GameHost.Tap(new(640, 620));
            GameHost.Step(60);
        }
    }

    public void LookAfter()
    {
        Go();
        for (var pot = 0; pot < 4; pot++)
            if (PotIs(pot, BaseCampCookingPot.StateType.FinishCooking))
            {
                MakeRoom();
                Serve(pot);
            }
        Welcome();
        for (var pot = 0; pot < 4; pot++)
            if (PotIs(pot, BaseCampCookingPot.StateType.Blank))
                Cook(pot);
    }

    private static BaseCampCookingPot Pot(int number) => BaseCampPotManager.instance.GetBaseCampCookingPot(number);
    private static bool PotIs(int number, BaseCampCookingPot.StateType state) => Hand.save.cook.IsOpenPot(number) && Pot(number).CurrentStateType == state;

    private void TouchPot(int number, Func<bool> condition, string what)
    {
        for (var i = 0; !condition(); i++)
        {
            if (i > 12)
                throw new TimeoutException($"A tap on pot {number} does not lead to {what}.\n{hand.game.Describe()}");
            hand.WaitUntilFree();
            ShowHud();
            GameHost.Tap(hand.LookAt(() => Hand.Seen(Pot(number), i % 3)));
            for (var wait = 0; wait < 30 && !condition(); wait++)
                GameHost.Step(6);
        }
    }

    private void Serve(int pot)
    {
        var friends = Hand.save.characterStorage.characterDataDictionary;
        var known = friends.Keys.ToHashSet();
        TouchPot(pot, static () => GameHost.Find("Canvas_cook_fix(Clone)/Window/Serve") != null, "its dish");
        hand.WaitUntilFree();
        foreach (var key in friends.Keys.Where(key => !known.Contains(key)))
            Journal.Write($"Joined: {(MonsterNo)Hand.save.characterStorage.GetData(key)!.monsterNo} level {Hand.save.characterStorage.GetData(key)!.level}, first for a dish; {friends.Count} friends");
    }

    private void Welcome()
    {
        for (var tries = 0; BaseCampFieldManager.instance.creatures.Any(static creature => !creature.IsMember); tries++)
        {
            MakeRoom();
            if (!Hand.save.characterStorage.IsEmptyExist() && !Style.isHoarder || tries > 30)
            {
                var left = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
                var seen = Hand.Seen(left);
                var (origin, direction) = Camera.main!.ScreenRay(seen);
                Journal.Write($"{BaseCampFieldManager.instance.creatures.Count(static creature => !creature.IsMember)} guests are left outside: {left.BaseCampCharaType} {left.Parameter.monsterNo} at {left.transform.position}, seen at {seen}, can be tapped {Kelvo.UI.UIUtility.Can3DTap(seen)}, a tap there hits {(Physics.Raycast(origin, direction, 1000, Physics.ALL_LAYERS, out var hit) ? hit.collider.sceneObject.name + " at " + hit.collider.transform.position : "nothing")}; room {Hand.save.characterStorage.GetDataCount()} of {Hand.save.characterStorage.CurrentDataCapacity}");
                return;
            }
            hand.WaitUntilFree();
            ShowHud();
            var guest = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
            GameHost.Tap(hand.LookAt(() => Hand.Seen(guest)));
            for (var wait = 0; wait < 40 && GameHost.Find(WELCOME) == null; wait++)
                GameHost.Step(6);
            if (!Hand.save.characterStorage.IsEmptyExist() && GameHost.Find(WELCOME) != null)
            {
                hand.Until(static () => Hand.Answers("Canvas_window_extend_2button(Clone)/Window/Buttons/Left"), "The question where to make room", dismisses: false);
                var buys = Hand.save.misc.fsGiftTicketNum >= 30 && tries % 2 == 0 && !Hand.save.characterStorage.IsDataCapacityMax();
                Journal.Write($"No bed is free ({Hand.save.characterStorage.GetDataCount()}); the player chooses {(buys ? "more beds" : "training")}");
                hand.Press("Canvas_window_extend_2button(Clone)/Window/Buttons/" + (buys ? "Right" : "Left"), dismisses: false);
                if (buys)
                {
                    hand.WaitForScene(ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
                    BuyRoom("Beds");
                }
                else
                {
                    hand.WaitForScene(ScenePath.SPECIALTRAINING_SPECIALTRAINING);
                    roster.Train(this, isThere: true);
                }
                Go();
                continue;
            }
            if (GameHost.Find(WELCOME) != null)
            {
                var data = guest.SaveCharacterData;
                Journal.Write($"Joined: {(MonsterNo)data.monsterNo} level {data.level}{(data.isRare ? " in its rare colour" : "")}; {Hand.save.characterStorage.GetDataCount()} friends");
                hand.WaitUntilFree();
            }
        }
    }

    /// <summary>Before the last bed is taken, somebody helps another to grow, or there are more beds.</summary>
    private void MakeRoom()
    {
        var storage = Hand.save.characterStorage;
        if (storage.GetDataCount() < storage.CurrentDataCapacity - (Style.isHoarder ? -1 : 3))
            return;
        roster.Train(this);
        Go();
    }

    // ---- Cooking

    private void Cook(int pot)
    {
        if (Choose() is not var (volume, foods, dish))
            return;
        TouchPot(pot, static () => GameHost.Find(KITCHEN + "Exit") != null, "the kitchen");
        hand.Until(static () => Hand.Answers(KITCHEN + "Pot/Start"), "The kitchen");
        GameHost.Step(60);
        for (var i = 0; i < volume; i++)
        {
            hand.Press(KITCHEN + "Pot/Size");
            GameHost.Step(60);
        }
        foreach (var food in foods)
        {
            var place = Hand.Middle($"{KITCHEN}Shelf/Item{(int)food}");
            GameHost.Tap(place);
            GameHost.Tap(place);
            GameHost.Step(45);
        }
        hand.Press(KITCHEN + "Pot/Start");
        hand.Press("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left", dismisses: false);
        hand.WaitUntilFree();
        if (!PotIs(pot, BaseCampCookingPot.StateType.Cooking))
            throw new TimeoutException($"Pot {pot} does not cook.\n{hand.game.Describe()}");
        var record = Hand.save.visitCharacter.GetCookingPot(pot);
        Journal.Write($"Cooks dish {record.recipeID} (rarity {record.rarityID}, pot size {volume}) for {record.cookTime} battles; {Stock()}");
    }

    public static string Stock() => $"ingredients {string.Join(' ', Enumerable.Range(1, 10).Select(static item => Hand.save.itemStorage.GetNum((Item)item)))}, tickets {Hand.save.misc.fsGiftTicketNum}, battery {Hand.save.misc.battery}";

    /// <summary>The largest pot that can be filled, then the finest dish, then one that was not cooked often.</summary>
    private static (int volume, List<Item> foods, int dish)? Choose()
    {
        var (hub, save) = (GameData.instance, Hand.save);
        for (var volume = hub.cookVolumeDataSet.GetDataCount() - 1; volume >= 0; volume--)
        {
            if (!save.cook.IsOpenVolume(volume))
                continue;
            var num = hub.cookVolumeDataSet.GetData(volume)!.itemNum;
            (float score, List<Item> foods, int dish)? best = null;
            foreach (var foods in Combine([], 1, num))
            {
                var average = foods.Average(food => (float)hub.itemDataSet.GetData(food)!.price);
                var recipe = hub.cookRecipeDataSet.GetCookedRecipeData(average, hub.itemDataSet, foods);
                var score = 10 * hub.cookRarityDataSet.GetRarityFromRankAverage(average) + recipe.cookRank / 10f - 4 * s_dishes.GetValueOrDefault($"{recipe.no}") - average / 100;
                if (best is not { } known || score > known.score)
                    best = (score, foods, recipe.no);
            }
            if (best is { } chosen)
            {
                s_dishes[$"{chosen.dish}"] = s_dishes.GetValueOrDefault($"{chosen.dish}") + 1;
                return (volume, chosen.foods, chosen.dish);
            }
        }
        return null;

        IEnumerable<List<Item>> Combine(List<Item> taken, int first, int num)
        {
            if (taken.Count == 5)
                return [taken];
            return Enumerable.Range(first, 11 - first)
                .Where(item => save.itemStorage.GetNum((Item)item) >= num * (1 + taken.Count(food => (int)food == item)))
                .SelectMany(item => Combine([.. taken, (Item)item], item, num));
        }
    }

    // ---- Shop and awards

    public void Shop()
    {
        if (!Hand.save.flagWork.CheckFlag(Flag.OpenFriendryShop))
            return;
        Go();
        var before = Hand.save.misc.fsGiftTicketNum;
        Open("Supplies/Tickets", ScenePath.FRIENDLYSHOP_FRIENDLYSHOP);
        const string COLLECT = "Canvas/Table/Panel/Tickets/Collect";
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);
        GameHost.Step(30);
        if (Hand.Answers(COLLECT))
        {
            hand.Press(COLLECT);
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);
        }
        // Room first.
        var (friends, stones) = (Hand.save.characterStorage, Hand.save.potentialStorage);
        if (!Style.isHoarder && Hand.save.misc.fsGiftTicketNum >= 60 && (friends.GetDataCount() > friends.CurrentDataCapacity - 8 || stones.GetDataCount() > stones.CurrentDataCapacity - 15))
            BuyRoom(stones.GetDataCount() > stones.CurrentDataCapacity - 15 ? "Stones" : "Beds");
        BuyGoods();
        Journal.Write($"Shop: tickets {before} -> {Hand.save.misc.fsGiftTicketNum}, room for {friends.CurrentDataCapacity} friends, {stones.CurrentDataCapacity} stones");
        Go();
    }

    /// <summary>The dearest that is seen and leaves something for the battery.</summary>
    private void BuyGoods()
    {
        const string ROWS = "Canvas/Table/Panel/Goods/List/View/Content/";
        if (Hand.save.misc.fsGiftTicketNum < 250)
            return;
        hand.Press("Canvas/Table/GoodsTab");
        GameHost.Step(60);
        hand.Until(static () => Hand.Answers(ROWS + "0"), "The goods");
        for (var num = 0; num < 3 && Hand.save.misc.fsGiftTicketNum >= 250; num++)
        {
            var row = Enumerable.Range(0, 30).Where(static row => Hand.Answers(ROWS + row)).Select(static row => (row, entry: GameHost.Find(ROWS + row)!.Get<Kelvo.FriendlyShop.FriendlyShopGoodsButton>().entry))
                .Where(static offer => offer.entry.price > 0 && !Hand.save.goods.HasGoods(offer.entry.goodsID)).OrderByDescending(static offer => offer.entry.price).Select(static offer => offer.row).FirstOrDefault(-1);
            if (row < 0)
                break;
            var before = Hand.save.misc.fsGiftTicketNum;
            hand.Press(ROWS + row);
            hand.Press("Canvas_window_FS_buy_art(Clone)/Window/Buttons/Left", dismisses: false);
            GameHost.Step(60);
            hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);
            Journal.Write($"Bought goods for {before - Hand.save.misc.fsGiftTicketNum} tickets");
        }
    }

    /// <summary>Puts up what stands nowhere yet, as long as there are places.</summary>
    public void PutUpGoods()
    {
        const string MENU = "Canvas_goods_Menu(Clone)";
        Go();
        var (placed, all) = (Hand.save.goods, GameData.instance.goodsDataSet);
        var wanted = placed.GetHasGoodIDs().Select(id => all.datas.First(goods => goods.id == id)).Where(static goods => goods.category <= Kelvo.Goods.Category.SizeS && BaseCampGoodsManager.instance.BaseCampGoodsList.All(place => place.GoodsData?.id != goods.id)
            && BaseCampGoodsManager.instance.BaseCampGoodsList.Any(place => place.Category == goods.category && place.GoodsData == null)).ToList();
        if (wanted.Count == 0)
            return;
        ShowHud();
        hand.PressUntil("BaseCampGoodsManager/Window/Goods", static () => GameHost.Find(MENU + "/Exit") != null, "The goods");
        for (var i = 0; i < 12; i++)
            if (!hand.Dismiss())
                GameHost.Step(20);
        var num = 0;
        foreach (var goods in wanted)
        {
            var place = BaseCampGoodsManager.instance.BaseCampGoodsList.FirstOrDefault(place => place.Category == goods.category && place.GoodsData == null);
            var cell = Scenes.AllRoots().Select(static root => root.sceneObject).SelectMany(static root => root.FindAll<BaseCampGoodsCell>()).FirstOrDefault(cell => cell.GoodsData?.id == goods.id && cell.sceneObject.isActiveInHierarchy);
            if (place == null || cell == null)
                continue;
            var middle = ((RectTransform)cell.transform).screenRect.center;
            if (EventSystem.current?.RaycastAll(middle) is not [var nearest, ..] || !nearest.sceneObject.transform.IsWithin(cell.transform))
                continue; // further down in the list
            GameHost.Tap(middle);
            GameHost.Step(180);
            if (BaseCampGoodsManager.instance.CurrentGoodsStateType == BaseCampGoodsManager.GoodsStateType.Menu)
                Journal.Write($"The tap on {goods.id} in the list at {middle} has done nothing; dialogs {Kelvo.UI.GeneralDialog.windowInCount}, guide {GameHost.Find("Canvas_windowgeneral_asobikata(Clone)") != null}, field {BaseCampFieldManager.instance.fieldStateType}, time scale {Engine.Time.scale}, button {cell.Find<Kelvo.UI.UIAnimator>()?.IsActiveButton}/{cell.Find<Kelvo.UI.UIAnimator>()?.IsActiveButtonBC}");
            for (var tries = 0; tries < 4 && place.GoodsData == null; tries++)
            {
                GameHost.Tap(hand.LookAt(() => Hand.Seen(place, tries % 2)));
                GameHost.Step(240);
            }
            if (place.GoodsData == null)
                Journal.Write($"Goods {goods.id} ({goods.category}) can't be put up at {place.transform.position}, seen at {Hand.Seen(place)}; state {BaseCampGoodsManager.instance.CurrentGoodsStateType}");
            else
                num++;
        }
        for (var i = 0; i < 3 && GameHost.Find(MENU + "/Exit") != null; i++)
        {
            hand.Press(MENU + "/Exit");
            GameHost.Step(150);
        }
        hand.WaitUntilFree();
        Journal.Write($"Put up {num} of {wanted.Count} goods; {BaseCampGoodsManager.instance.GetPlacementGoodsNum()} places are taken");
    }

    public void BuyRoom(string kind)
    {
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);
        hand.Press("Canvas/Table/RoomTab");
        GameHost.Step(60);
        hand.Press("Canvas/Table/Panel/Room/" + kind);
        hand.Press("Canvas_window_FS_buy_art(Clone)/Window/Buttons/Left", dismisses: false);
        GameHost.Step(60);
        hand.Until(static () => Hand.Answers("Canvas/Exit"), "The shop", tapsBeside: true);
    }

    public void CollectAwards()
    {
        var (awards, flags) = (GameData.instance.achievementDataSet, Hand.save.flagWork);
        if (!flags.CheckFlag(Flag.OpenAchievement) || !awards.CanReceiveAny(flags))
            return;
        Go();
        var before = Stock();
        Open("Left/Awards", ScenePath.ACHIEVEMENT_ACHIEVEMENT);
        hand.Until(static () => Hand.Answers("Canvas_Achievement(Clone)/Exit"), "The awards");
        var num = 0;
        foreach (var (tab, panel, canReceive) in new (string, string, Func<bool>)[] { ("JourneyTab", "Journey", () => awards.CanReceiveAnyMain(flags)), ("ChallengesTab", "Challenges", () => awards.CanReceiveAnyChallenge(flags)) })
        {
            if (!canReceive())
                continue;
            hand.Press($"Canvas_Achievement(Clone)/Table/{tab}");
            GameHost.Step(60);
            for (var i = 0; i < 12 && canReceive(); i++)
            {
                var row = $"Canvas_Achievement(Clone)/Table/Panel/{panel}/List/View/Content/";
                for (var wait = 0; wait < 10 && !Hand.Answers(row + "0"); wait++)
                    GameHost.Step(10);
                var first = panel == "Journey" ? awards.keyDatas[0] : awards.challengeDatas[0];
                var place = Enumerable.Range(0, 10).FirstOrDefault(place => Hand.Answers(row + place) && (panel == "Journey" ? awards.keyDatas : awards.challengeDatas)[place].CanReceive(flags), -1);
                if (place != 0 && s_odd.Add($"{first.id}"))
                    Journal.Write($"ODD: the first award {first.id} (counter {first.GetTotal(flags)}, goal {first.GetGoalRaw(flags)}, level {first.GetLevel(flags)}, can receive {first.CanReceive(flags)}, opened {first.IsOpened(flags)}) does not answer; next that does: {place}");
                if (place < 0)
                    break;
                hand.Press(row + place);
                GameHost.Step(60);
                if (!Hand.Answers("Canvas_Receive(Clone)/Window/Receive"))
                {
                    Journal.Write("An award can't be received.");
                    hand.Press("Canvas_Receive(Clone)/Window/Close");
                    GameHost.Step(60);
                    break;
                }
                hand.Press("Canvas_Receive(Clone)/Window/Receive");
                num++;
                GameHost.Step(60);
                hand.Until(() => Hand.Answers("Canvas_Achievement(Clone)/Exit") && GameHost.Find("Canvas_Receive(Clone)/Window") is var window && !Hand.Answers("Canvas_Receive(Clone)/Window/Close"), "The list of awards", tapsBeside: true);
                GameHost.Step(30);
            }
        }
        hand.PressUntil("Canvas_Achievement(Clone)/Exit", static () => Hand.scene is ScenePath.BASECAMP_BASECAMP or ScenePath.WORLDMAP_WORLDMAP, "The camp");
        hand.WaitUntilFree();
        Journal.Write($"{num} awards: {before} -> {Stock()}");
    }
}
