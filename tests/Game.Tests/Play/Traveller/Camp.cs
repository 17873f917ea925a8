namespace Kelvo.Tests.Play;

/// <summary>Cooks, welcomes guests, and gets around between the screens that the camp leads to.</summary>
internal sealed class Camp(Hand hand, Team team, Diary diary)
{
    private const string HUD = "Canvas_Common_UI(Clone)/";
    private const string KITCHEN = "Canvas_cook(Clone)/";
    private const string WELCOME = "Canvas_GetByebye(Clone)/Exit";

    /// <summary>How often each has been cooked.</summary>
    private readonly Dictionary<int, int> m_dishes = [];

    /// <summary>Elements that would help where the team has lost.</summary>
    public IReadOnlyList<Element> helpful { get; set; } = [];

    /// <summary>A dish for them is on the fire.</summary>
    public bool expectsHelp => Enumerable.Range(0, 4).Select(Hand.save.visitCharacter.GetCookingPot)
        .Any(pot => pot.state == SaveCookingPot.CookingPotState.Cooking && IsHelpful(hub.cookRecipeDataSet.GetRecipe(pot.recipeID)));

    public bool IsHelpful(SaveCharacterData friend) =>
        hub.glimbleDataManager.GetSpecies((Glimble.MonsterNo)friend.monsterNo) is var species && (helpful.Contains(species.type1) || helpful.Contains(species.type2));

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
            Note(Team.Get(key));
    }

    private void Welcome()
    {
        for (var tries = 0; BaseCampFieldManager.instance.creatures.FirstOrDefault(static creature => !creature.IsMember) is { } guest; tries++)
        {
            if (tries > 30)
                throw new TimeoutException($"{guest.Parameter.monsterNo} can't be welcomed at {guest.transform.position}, seen at {Hand.Seen(guest)}.\n{hand.game.Describe()}");
            MakeRoom();
            hand.WaitUntilFree();
            ShowHud();
            guest = BaseCampFieldManager.instance.creatures.First(static creature => !creature.IsMember);
            GameHost.Tap(hand.LookAt(() => Hand.Seen(guest)));
            for (var wait = 0; wait < 40 && GameHost.Find(WELCOME) == null; wait++)
                GameHost.Step(6);
            if (GameHost.Find(WELCOME) == null)
                continue;
            Note(guest.SaveCharacterData);
            hand.WaitUntilFree();
        }
    }

    private void Note(SaveCharacterData guest)
    {
        diary.guests.Add(new(Hand.minute, guest.level, Team.level));
        hand.Tell($"Joined: {(Glimble.MonsterNo)guest.monsterNo} {guest.level}; the team has {Team.level:0}");
    }

    /// <summary>Before the last bed is taken, some help another to grow.</summary>
    private void MakeRoom()
    {
        const int FREE = 3;
        if (Hand.save.characterStorage.GetDataCount() < Hand.save.characterStorage.CurrentDataCapacity - FREE)
            return;
        team.Train(this);
        Go();
    }

    // ---- Cooking

    private void Cook(int pot)
    {
        if (Choose() is not var (volume, foods, dish))
            return;
        TouchPot(pot, () => !PotIs(pot, BaseCampCookingPot.StateType.Blank), "the kitchen");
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
        diary.dishes.Add(new(Hand.minute, volume));
        hand.Tell($"Cooks dish {dish} in pot size {volume}; {Enumerable.Range(1, 10).Sum(static food => Hand.save.itemStorage.GetNum((Ingredient)food))} ingredients are left");
    }

    private bool IsHelpful(CookRecipeData dish) => dish.glimType == GlimType.Type && helpful.Contains((Element)dish.glimTypeValue);

    /// <summary>
    /// The pot whose guests will be most like the team, or a smaller one while nothing else cooks; then the dish for a helpful element, which
    /// the window after the defeat has named, the finest, or one that was not cooked often. For help a smaller pot will do, unless its guests are
    /// far too young. Greed wants the largest pot that can be paid.
    /// </summary>
    private (int volume, List<Ingredient> foods, int dish)? Choose()
    {
        const int GROWTH = 2; // levels that the team gains until the dish is done
        const int HELPFUL = 30;
        const double NEAR = 0.7;
        var (hub, save) = (GameData.instance, Hand.save);
        var isGreedy = diary.way == Way.Greedy;
        var wanted = Enumerable.Range(0, hub.cookVolumeDataSet.GetDataCount()).Where(save.cook.IsOpenVolume)
            .MinBy(volume => isGreedy ? -volume : Math.Abs((hub.cookVolumeDataSet.GetData(volume)!.glimLevelMin + hub.cookVolumeDataSet.GetData(volume)!.glimLevelMax) / 2 - Team.level - GROWTH));
        var cooks = Enumerable.Range(0, 4).Any(static pot => PotIs(pot, BaseCampCookingPot.StateType.Cooking));
        (int volume, List<Ingredient> foods, int dish)? choice = null;
        for (var volume = wanted; volume >= 0; volume--)
        {
            var isForHelpOnly = choice != null || cooks && !isGreedy && volume < wanted;
            if (isForHelpOnly && (helpful.Count == 0 || hub.cookVolumeDataSet.GetData(volume)!.glimLevelMax < NEAR * Team.level))
                break;
            var num = hub.cookVolumeDataSet.GetData(volume)!.itemNum;
            (float score, List<Ingredient> foods, CookRecipeData dish)? best = null;
            foreach (var foods in Combine([], 1, num))
            {
                var average = foods.Average(food => (float)hub.itemDataSet.GetData(food)!.price);
                var recipe = hub.cookRecipeDataSet.GetCookedRecipeData(average, hub.itemDataSet, foods);
                var score = (IsHelpful(recipe) ? HELPFUL : 0) + 10 * hub.cookRarityDataSet.GetRarityFromRankAverage(average) + recipe.cookRank / 10f - 4 * m_dishes.GetValueOrDefault(recipe.no) - average / 100;
                if (best is not { } known || score > known.score)
                    best = (score, foods, recipe);
            }
            if (best is not { } found || isForHelpOnly && !IsHelpful(found.dish))
                continue;
            choice = (volume, found.foods, found.dish.no);
            if (IsHelpful(found.dish))
                break;
        }
        if (choice is { } chosen)
            m_dishes[chosen.dish] = m_dishes.GetValueOrDefault(chosen.dish) + 1;
        return choice;

        IEnumerable<List<Ingredient>> Combine(List<Ingredient> taken, int first, int num)
        {
            if (taken.Count == 5)
                return [taken];
            return Enumerable.Range(first, 11 - first)
                .Where(item => save.itemStorage.GetNum((Ingredient)item) >= num * (1 + taken.Count(food => (int)food == item)))
                .SelectMany(item => Combine([.. taken, (Ingredient)item], item, num));
        }
    }
}
