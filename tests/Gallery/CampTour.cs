/*
 * Leads a Tour through the base camp and takes pictures on the way. A public method first shapes
 * the save, mostly with Prepare and Fill, then loads the camp scene, and from there taps, waits
 * and shoots. The save has to be ready before the scene is loaded, and the managers of the scene
 * can be asked for pots and places only afterwards. Calls to the tour take effect one by one,
 * since later arguments and loops look at what earlier calls brought up.
 */
namespace Gallery;

/// <summary>Walks through the camp.</summary>
internal static class CampTour
{
    /// <summary>
    /// The pattern also covers the time before the field manager exists: a null instance gives
    /// false instead of an exception, so a wait can poll this while the scene loads.
    /// </summary>
    private static bool isFree => GameQuitManager.instance.isActive && BaseCampFieldManager.instance is { fieldStateType: BaseCampFieldManager.FieldStateType.Free };

    /// <summary>
    /// Returns only when the camp takes input, plus a short pause. It suits visits where the camp
    /// becomes free by itself; Story and Lesson call Go directly.
    /// </summary>
    private static void Enter(Tour tour)
    {
        tour.Go(ScenePath.BASECAMP_BASECAMP);
        tour.Wait(() => isFree, "The camp");
        tour.Wait(1);
    }

    private static void Prepare()
    {
        Friends.Supply();
        int[] friends = [1, 4, 11, 13, 44, 47, 2, 15, 28, 133, 33];
        // A number for which no data can be created is skipped, so storage may gain fewer than
        // eleven friends.
        foreach (var number in friends)
            if (ParameterCreator.CreateSaveCharacterData(new() { monsterNo = (MonsterNo)number, level = 9 }, hub.glimbleDataManager) is { } friend)
                save.characterStorage.Add(friend);
    }

    /// <summary>
    /// Puts a pot into the middle of cooking by writing to its saved record, so call it before
    /// Enter. Progress counts towards time: 1 of 3 is still cooking, while 2 of 2 is a finished
    /// dish, which Serve and Full rely on.
    /// </summary>
    private static void Fill(int pot, int progress, int time, int recipe = 3, int rarity = 2, int volume = 0)
    {
        var record = save.visitCharacter.GetCookingPot(pot);
        record.ChangeState(SaveCookingPot.CookingPotState.Cooking);
        record.SetVisitData(recipe, rarity, volume, time);
        record.cookingProgress = progress;
    }

    public static void Visit(Tour tour)
    {
        Prepare();
        // The three pots differ in progress, 1 of 3, 2 of 3 and 2 of 2, so one picture holds two
        // that cook and one that is done.
        Fill(0, 1, 3);
        Fill(1, 2, 3, volume: 1);
        Fill(2, 2, 2, volume: 2);
        Enter(tour);
        tour.Shoot("camp");
        tour.Wait(9);
        tour.Shoot("camp-later");
    }

    public static void Cook(Tour tour)
    {
        Prepare();
        Enter(tour);
        // Pot 0 was not filled, so the tap opens the cooking menu and not a dish.
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(0));
        tour.Wait(2);
        tour.Shoot("menu");
        tour.Tap("Canvas_cook(Clone)/Pot/Best");
        tour.Wait(2);
        tour.Shoot("menu-filled");
        tour.Tap("Canvas_cook(Clone)/Pot/Start");
        tour.Wait(1);
        tour.Shoot("menu-question");
        tour.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        // Cooking takes the camp out of its free state; its return marks the end, however long the
        // scene plays.
        tour.Wait(() => isFree, "The end of cooking");
        tour.Wait(1);
        tour.Shoot("cooking");
    }

    public static void Serve(Tour tour)
    {
        Prepare();
        // Progress equals time here, so the tap on pot 2 below leads to the window with the Serve
        // button.
        Fill(2, 2, 2, recipe: 4, rarity: 2, volume: 2);
        Enter(tour);
        tour.Shoot("dish-ready");
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(2));
        tour.Wait(3);
        tour.Shoot("dish");
        tour.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        tour.Wait(0.6f);
        tour.Shoot("steam-begins");
        // Ten pictures 0.4 apart after a first pause of 0.6 follow the arrival up to about 4.6
        // after the tap, without having to know when the guest appears.
        for (var i = 0; i < 10; i++)
        {
            tour.Wait(0.4f);
            tour.Shoot($"arrival{i}");
        }
        // The length of the arrival isn't fixed here, so the tour waits for the window itself.
        tour.Wait(() => Tour.Find("Canvas_GetByebye(Clone)/Window") != null, "The welcome");
        tour.Wait(2);
        tour.Shoot("welcome");
        tour.Wait(2);
        tour.Shoot("welcome-later");
        tour.Tap("Canvas_GetByebye(Clone)/Exit");
        tour.Wait(() => isFree, "The camp");
        tour.Wait(0.5f);
        tour.Shoot("after-welcome");
    }

    public static void Goods(Tour tour)
    {
        Prepare();
        Enter(tour);
        tour.Tap("BaseCampGoodsManager/Window/Goods");
        tour.Wait(3);
        tour.Shoot("goods");
        tour.Tap("Canvas_goods_Menu(Clone)/List/Goods/View/Content/0");
        tour.Wait(2);
        tour.Shoot("goods-chosen");
        // SelectGoodsData is set only by the tap on the list above, so this can't move further up.
        // First throws if the camp has no place of the chosen category.
        var place = BaseCampGoodsManager.instance.BaseCampGoodsList.First(one => one.Category == BaseCampGoodsManager.instance.SelectGoodsData!.category);
        tour.TapOnField(place);
        tour.Wait(4);
        tour.Shoot("goods-placed");
        tour.Tap("Canvas_goods_Menu(Clone)/Turn/Button");
        tour.Wait(3);
        tour.Shoot("goods-turned");
        tour.Tap("Canvas_goods_Menu(Clone)/Exit");
        tour.Wait(2);
        // Exit is tapped twice, and only then does the tour wait for the free camp.
        tour.Tap("Canvas_goods_Menu(Clone)/Exit");
        tour.Wait(() => isFree, "The camp");
        tour.Wait(1);
        tour.Shoot("after-goods");
    }

    /// <summary>The kitchen with every pot, an unknown dish and the windows that stand in the way.</summary>
    public static void Pots(Tour tour)
    {
        Prepare();
        // Opens volumes 0 to 3 before the scene loads, so that the Size button has other pots to
        // change to.
        for (var volume = 0; volume < 4; volume++)
            save.cook.OpenVolume(volume);
        Fill(1, 1, 3);
        Enter(tour);
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(0));
        tour.Wait(2);
        // The menu opens with one pot, and three taps on Size show the others, giving pot1 to
        // pot3.
        for (var size = 1; size < 4; size++)
        {
            tour.Tap("Canvas_cook(Clone)/Pot/Size");
            tour.Wait(1.5f);
            tour.Shoot($"pot{size}");
        }
        tour.Tap("Canvas_cook(Clone)/Exit");
        tour.Wait(() => isFree, "The camp");
        tour.Wait(1);
        // Pot 1 stands at 1 of 3, so this tap meets a pot that is still cooking, unlike pot 0
        // above.
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(1));
        tour.Wait(2);
        tour.Shoot("hurry");
    }

    /// <summary>A guest for whom there is no bed.</summary>
    public static void Full(Tour tour)
    {
        Prepare();
        // Ends only because each Add takes a place. It has to come after Prepare, whose friends
        // need room too, and before Enter.
        while (save.characterStorage.IsEmptyExist())
            save.characterStorage.Add(ParameterCreator.CreateSaveCharacterData(new() { monsterNo = (MonsterNo)17, level = 3 }, hub.glimbleDataManager)!);
        Fill(0, 2, 2);
        Enter(tour);
        tour.Shoot("crowd");
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(0));
        tour.Tap("Canvas_cook_fix(Clone)/Window/Serve");
        // Either window ends the wait, the question or the welcome, so the picture shows whichever
        // the game brings up for a full storage.
        tour.Wait(() => Tour.Find("Canvas_windowgeneral_2button(Clone)/Window") != null || Tour.Find("Canvas_GetByebye(Clone)/Window") != null, "The welcome");
        tour.Wait(3);
        tour.Shoot("full");
    }

    /// <summary>The story before the first way to the map.</summary>
    public static void Story(Tour tour)
    {
        save.flagWork.SetWork(Work.TutorialSeq, (int)TutorialSeq.Seq_1100_Story_BaseCamp);
        save.SaveStop();
        // This makes isFree false, and Enter would wait for it; the story is therefore given a
        // fixed time instead.
        GameQuitManager.instance.isActive = false;
        tour.Go(ScenePath.BASECAMP_BASECAMP);
        tour.Wait(4);
        tour.Shoot("story");
    }

    /// <summary>The first lesson in cooking.</summary>
    public static void Lesson(Tour tour)
    {
        // Gives 20 of each ingredient from RedCommon up to, but without, Max, so the lesson has
        // something to cook with.
        for (var item = Ingredient.RedCommon; item < Ingredient.Max; item++)
            save.itemStorage.UpdateNum(item, 20);
        save.flagWork.SetWork(Work.TutorialSeq, (int)TutorialSeq.Seq_2000_Dialog_BaseCamp);
        save.SaveStop();
        GameQuitManager.instance.isActive = false;
        tour.Go(ScenePath.BASECAMP_BASECAMP);
        tour.Wait(4);
        tour.Shoot("lesson-begins");
        tour.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        // isActive was switched off above, so this wait ends only after the game has switched it
        // on again.
        tour.Wait(() => isFree, "The camp");
        tour.Wait(1);
        tour.Shoot("lesson-pot");
        tour.TapOnField(BaseCampPotManager.instance.GetBaseCampCookingPot(0));
        tour.Wait(4);
        tour.Shoot("lesson-guide");
        // Turns the pages of the guide until the button for the next one is gone, whatever their
        // number; then the guide can be closed.
        while (Tour.Find("Canvas_windowgeneral_asobikata(Clone)/Window/Body/Right") != null)
            tour.Tap("Canvas_windowgeneral_asobikata(Clone)/Window/Body/Right");
        tour.Tap("Canvas_windowgeneral_asobikata(Clone)/Window/Buttons/Close");
        tour.Wait(1.6f);
        tour.Shoot("lesson-drag");
        var (from, to) = (Tour.Find("Canvas_cook(Clone)/Shelf/Item1")!.screenRect.center, Tour.Find("Canvas_cook(Clone)/Pot/Small/Slot0")!.screenRect.center);
        // Stops at 70 % of the way and keeps the pointer down: from x 100 to x 200 it would rest
        // at 170. The picture therefore catches the item while it is carried.
        tour.Drag(from, System.Numerics.Vector2.Lerp(from, to, 0.7f), lifts: false);
        tour.Wait(0.3f);
        tour.Shoot("lesson-drop");
    }
}
