/*
 * Cooks on the kitchen screen by pointer, by single taps and by keys, and compares the slots of
 * the pot with the stock in the save. OpenKitchen has to come before filled is read, since that
 * looks into the cooking menu now shown. Ingredients move by Drag, Carry, TapTwice or a tap on the
 * shelf followed by one on a slot, and a wait lets the screen settle before slots are compared.
 * The last test needs no camp and asks IngredientPlan directly.
 */
namespace Kelvo.Tests.BaseCamp;

using Xunit;

public sealed class KitchenTests
{
    /// <summary>
    /// Built anew at each reading, in the order of the slots. An empty slot compares equal to
    /// default as well as to Ingredient.Invalid.
    /// </summary>
    private static Ingredient[] filled => [.. BaseCampCookingManager.instance.cookingMenu.LeftPotItems.Select(static slot => slot.ItemType)];
    private static BaseCampPotItem ShelfItem(int number) => CampHost.Find($"Canvas_cook(Clone)/Shelf/Item{number}")!.sceneObject.Get<BaseCampPotItem>();

    [Fact]
    public void IngredientsGoIntoThePotAndBack()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.Drag("Shelf/Item1", "Pot/Small/Slot2");
        Assert.Equal([default, default, Ingredient.RedCommon, default, default], filled);

        camp.Drag("Shelf/Item3", "Pot/Small/Slot2"); // takes the place
        camp.TapTwice("Shelf/Item5"); // the first free one
        // Blue has pushed red out of slot 2, and yellow went to slot 0 although slots 0, 1, 3 and
        // 4 were free.
        Assert.Equal([Ingredient.YellowCommon, default, Ingredient.BlueCommon, default, default], filled);

        camp.Drag("Pot/Small/Slot2", "Pot/Small/Slot4"); // a place gives its ingredient back, wherever it is dropped
        CampHost.Wait(1);
        Assert.Null(CampHost.Find("Canvas_cook(Clone)/Pot/Small/Slot2/Off")); // nothing pale is left of it
        camp.Drag("Shelf/Item1", "Book"); // nothing holds it there
        camp.TapTwice("Pot/Small/Slot0");
        // Slot 4 is empty as well, so dropping blue there gave it back to the shelf and didn't
        // move it.
        Assert.Equal(new Ingredient[5], filled);
        // The stock is as it was at the start; laying an ingredient in and taking it out costs
        // nothing.
        Assert.Equal(30, camp.save.itemStorage.GetNum(Ingredient.BlueCommon));
    }

    [Fact]
    public void RingTellsWhereAnIngredientFalls()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        var (left, right) = (CampHost.Find("Canvas_cook(Clone)/Pot/Small/Slot3")!.screenRect.center, CampHost.Find("Canvas_cook(Clone)/Pot/Small/Slot4")!.screenRect.center);
        // At 45 percent of the way the point is still nearer to slot 3. The ring and the fall must
        // agree on it, which the next line checks.
        Assert.Equal(["Slot3"], CampHost.Carry("Shelf/Item1", Vector2.Lerp(left, right, 0.45f)));
        Assert.Equal([default, default, default, Ingredient.RedCommon, default], filled);
    }

    [Fact]
    public void NoIngredientHasToBeDragged()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.Tap("Canvas_cook(Clone)/Shelf/Item3");
        CampHost.Wait(1);
        // One tap chooses the ingredient, and the choice outlasts a placement: both slots below
        // are filled without going back to the shelf.
        Assert.Equal(["Item3"], CampHost.FindRinged("Shelf"));
        foreach (var place in new[] { 3, 1 })
        {
            CampHost.Wait(1);
            camp.Tap($"Canvas_cook(Clone)/Pot/Small/Slot{place}");
        }
        GameHost.Step(9);
        // Two taps on a filled slot empty it. This one follows the tap that filled slot 1 by a few
        // frames and must not be taken for the second of such a pair.
        GameHost.Tap(CampHost.Find("Canvas_cook(Clone)/Pot/Small/Slot1")!.screenRect.center); // in haste
        CampHost.Wait(1);
        Assert.Equal([default, Ingredient.BlueCommon, default, Ingredient.BlueCommon, default], filled);
    }

    [Fact]
    public void ShelfKeepsWhatIsTooLittleForAPlace()
    {
        // Changes the number by -23, which leaves 7 of 30: enough for two places at 3 each, with 1
        // left over, so the third attempt below does nothing.
        using var camp = new CampHost(static save => save.itemStorage.UpdateNum(Ingredient.RedCommon, 7 - 30));
        camp.OpenKitchen();
        for (var i = 0; i < 3; i++)
            camp.TapTwice("Shelf/Item1");
        Assert.Equal([Ingredient.RedCommon, Ingredient.RedCommon, default, default, default], filled); // 3 for each of them
        Assert.False(ShelfItem(1).isEnough);

        camp.Tap("Canvas_cook(Clone)/Pot/Reset");
        CampHost.Wait(1);
        Assert.Equal(new Ingredient[5], filled);
        // The reset gives back the 6 in the pot, so there are 7 again.
        Assert.True(ShelfItem(1).isEnough);
    }

    [Fact]
    public void PotThatIsNotFullStaysOffTheFire()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.TapTwice("Shelf/Item1");
        camp.Tap("Canvas_cook(Clone)/Pot/Start");
        // Starting a pot that isn't full brings up a notice, which has to be closed before Exit
        // can be tapped.
        camp.Tap("Canvas_windowgeneral_1button(Clone)/Window/Buttons/Right");
        CampHost.Wait(1);
        camp.Tap("Canvas_cook(Clone)/Exit");
        camp.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"); // leave all the same
        camp.WaitUntilFree();
        Assert.Equal(BaseCampCookingPot.StateType.Blank, camp.pot.CurrentStateType);
        Assert.Equal(30, camp.save.itemStorage.GetNum(Ingredient.RedCommon));

        // The ingredient left behind in the pot isn't remembered for the next visit.
        camp.OpenKitchen();
        Assert.Equal(new Ingredient[5], filled);
    }

    [Fact]
    public void LargerPotAnswersAgainAfterADish()
    {
        using var camp = new CampHost(static save =>
        {
            // Opens the larger size and a second pot. The first pot is busy after the first dish,
            // so the second visit goes to pot 1.
            save.cook.OpenVolume(1);
            save.cook.OpenPot(1);
        });
        camp.OpenKitchen();
        FillLargerPot(camp);
        camp.Tap("Canvas_cook(Clone)/Pot/Start");
        camp.Tap("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left");
        camp.WaitUntilFree();

        camp.OpenKitchen(1);
        FillLargerPot(camp);
        // After a whole round of cooking, the slots of the larger size have to react again;
        // emptying slot 0 shows that they do.
        camp.TapTwice("Pot/Family/Slot0");
        Assert.Equal(Ingredient.Invalid, filled[0]);
    }

    /// <summary>
    /// Needs an open kitchen that shows the small size. Size comes before Best, so that the best
    /// set is laid into the larger pot.
    /// </summary>
    private static void FillLargerPot(CampHost camp)
    {
        camp.Tap("Canvas_cook(Clone)/Pot/Size");
        CampHost.Wait(1);
        camp.Tap("Canvas_cook(Clone)/Pot/Best");
        camp.Wait(static () => filled.All(static item => item != Ingredient.Invalid), "A full pot");
        CampHost.Wait(1);
    }

    [Fact]
    public void KeysCookWithoutAPointer()
    {
        using var camp = new CampHost();
        // Puts the hand at the pot, so that Space opens it without a tap.
        camp.MoveHandTo(camp.pot.transform.position + Vector3.UnitY);
        CampHost.Press(Key.Space);
        camp.Wait(static () => CampHost.Find("Canvas_cook(Clone)/Shelf/Item1") != null, "The kitchen");
        CampHost.Wait(2);

        CampHost.Steer("Canvas_cook(Clone)/Shelf/Item1");
        // Held down, Space picks the ingredient up; steering then moves it, and letting go drops
        // it on the slot reached. The few frames between let the key be noticed before the
        // steering begins.
        EngineInput.feed.KeyDown(Key.Space);
        GameHost.Step(3);
        CampHost.Steer("Canvas_cook(Clone)/Pot/Small/Slot1");
        EngineInput.feed.KeyUp(Key.Space);
        CampHost.Wait(1);
        Assert.Equal([default, Ingredient.RedCommon, default, default, default], filled);

        CampHost.Steer("Canvas_cook(Clone)/Shelf/Item2");
        EngineInput.feed.KeyDown(Key.Space);
        GameHost.Step(3);
        CampHost.Press(Key.Left);
        EngineInput.feed.KeyUp(Key.Space);
        CampHost.Wait(1);
        // Where the second ingredient lands is left open. It may not push red out of slot 1, and
        // the count of two proves that it landed somewhere.
        Assert.Equal(Ingredient.RedCommon, filled[1]); // the next one goes to a free place
        Assert.Equal(2, filled.Count(static item => item != default));

        CampHost.Steer("Canvas_cook(Clone)/Pot/Best");
        CampHost.Press(Key.Space);
        CampHost.Wait(1);
        CampHost.Steer("Canvas_cook(Clone)/Pot/Start");
        CampHost.Press(Key.Space);
        CampHost.Wait(1);
        CampHost.Steer("Canvas_windowgeneral_2button(Clone)/Window/Buttons/Left"); // nothing says yes by itself
        CampHost.Press(Key.Enter);
        camp.WaitUntilFree();
        Assert.Equal(BaseCampCookingPot.StateType.Cooking, camp.pot.CurrentStateType);
    }

    [Fact]
    public void WhoeverCantWaitForTheBestSetHasItAtOnce()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        camp.Tap("Canvas_cook(Clone)/Pot/Best");
        // Tapped without waiting for the set to be laid in, so twelve frames later the slots must
        // be full all the same.
        GameHost.Tap(CampHost.Find("Canvas_cook(Clone)/Pot/Start")!.screenRect.center);
        GameHost.Step(12);
        Assert.DoesNotContain(Ingredient.Invalid, filled);
    }

    [Fact]
    public void TheBestSetSparesTheFinestIngredients()
    {
        using var camp = new CampHost();
        camp.OpenKitchen();
        // Repeated without emptying the pot, so a finer ingredient may not slip in on a later tap
        // either.
        for (var i = 0; i < 6; i++)
        {
            camp.Tap("Canvas_cook(Clone)/Pot/Best");
            camp.Wait(static () => filled.All(static item => item != Ingredient.Invalid), "A full pot");
            CampHost.Wait(1);
            // Relies on the order of the enum, in which the finest ingredients begin at Rare.
            Assert.DoesNotContain(filled, static item => item >= Ingredient.Rare);
        }
    }

    [Theory] // stored, planned already, wanted, chosen; 3 for each place
    [InlineData("1:6", "", 7, 1)]
    [InlineData("5:9 1:3", "", 5, 5)]
    [InlineData("5:9 1:3", "555", 5, 1)]
    [InlineData("5:8 3:2", "55", 5, 0)]
    [InlineData("9:3 4:3", "", 1, 4)] // the plainest first
    public void BestSetTakesWhatThereIsEnoughOf(string stored, string planned, int wanted, int chosen)
    {
        // Pairs of ingredient and number, parted by blanks: "5:9 1:3" means nine of 5 and three of
        // 1.
        var numbers = stored.Split(' ').Select(static pair => pair.Split(':')).ToDictionary(static pair => (Ingredient)int.Parse(pair[0]), static pair => int.Parse(pair[1]));
        var plan = new IngredientPlan();
        // Each digit fills one slot from the left, so "555" plans ingredient 5 for slots 0 to 2.
        for (var i = 0; i < planned.Length; i++)
            plan.Set(i, (Ingredient)(planned[i] - '0'));
        // What is planned counts as used. With nine of 5 and "555", 9 - 3 * 3 leaves none, so 1 is
        // chosen; with eight and "55", 2 are left, which is too few, and two of 3 don't suffice
        // either, so the answer is 0.
        Assert.Equal((Ingredient)chosen, plan.Choose((Ingredient)wanted, item => numbers.GetValueOrDefault(item), 3));
    }
}
