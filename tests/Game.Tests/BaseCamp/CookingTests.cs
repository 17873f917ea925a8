/*
 * Checks which dish the ingredients make, how long it takes and what it costs the storage. Most
 * tests go through the helper Cook, which uses the game's own data and the save of the fixture.
 * The test of the times builds tiny data sets instead, so that its sums can be followed by hand.
 */
namespace Kelvo.Cook;

using Xunit;

public class CookingTests
{
    /// <summary>
    /// xUnit creates the class anew for each case, so what one case takes from the storage is not
    /// missing in the next.
    /// </summary>
    private readonly GameFixture m_fixture = new();

    [Theory] // one digit for each ingredient, 0 for Hearth Spark
    [InlineData("11335", 13)] // the first dish of the lessons
    [InlineData("11161", 21)]
    [InlineData("11111", 21)]
    [InlineData("11223", 1)]
    [InlineData("11133", 18)]
    [InlineData("22213", 9)]
    [InlineData("33344", 14)]
    [InlineData("33355", 14)]
    [InlineData("55511", 13)]
    [InlineData("5", 0)]
    [InlineData("99999", 0)]
    [InlineData("11110", 22)]
    public void IngredientsMakeTheirDish(string foods, int recipe) => Assert.Equal(recipe, Cook(foods).recipeID);

    [Fact]
    public void EveryPotBecomesADish()
    {
        var dishes = new HashSet<int>();
        foreach (var foods in Combinations("1234567890", 5))
        {
            var dish = Cook(foods);
            Assert.True(dish.Time >= 1);
            dishes.Add(dish.recipeID);
        }
        Assert.Equal(Enumerable.Range(0, 23), dishes.Order());

        // Goes on from the chosen food itself, not from the one after it, so foods may repeat but
        // each mixture comes up once: 2002 for ten foods in five places.
        static IEnumerable<string> Combinations(string from, int length) => length == 0 ? [""] :
            from.SelectMany((food, index) => Combinations(from[index..], length - 1).Select(rest => food + rest));
    }

    [Fact]
    public void CookingTakesTheIngredientsOfEachPlace()
    {
        var storage = m_fixture.save.itemStorage;
        storage.UpdateNum(Ingredient.RedCommon, 50);
        storage.UpdateNum(Ingredient.BlueCommon, 50);
        var each = m_fixture.game.cookVolumeDataSet.GetData(1)!.itemNum;
        // Two places with red and one with blue, so red is taken twice.
        Cook("113", volume: 1);
        Assert.Equal((50 - 2 * each, 50 - each), (storage.GetNum(Ingredient.RedCommon), storage.GetNum(Ingredient.BlueCommon)));
        Assert.Equal(0, m_fixture.save.cook.lastRecipeID);
    }

    [Fact]
    public void TimesAddUpBeforeTheyAreCut()
    {
        var (recipes, rarities, volumes) = (new CookRecipeDataSet(), new CookRarityDataSet(), new CookVolumeDataSet());
        recipes.m_datas = [Dish(0, rank: 1), Dish(1, rank: 5, price: 40), Dish(2, rank: 5, price: 40)];
        rarities.m_datas = [new() { m_cookTime = 0.5f }, new() { m_no = 1, m_itemPriceAverage = 40, m_cookTime = 1.25f }, new() { m_no = 2, m_itemPriceAverage = 70 }];
        volumes.m_datas = [new() { m_cookTime = 1.25f }];
        var items = new ItemDataSet { m_datas = [new(), new() { m_price = 40 }, new() { m_price = 39 }] };

        var result = new CookCalculator.Result();
        var calculator = new CookCalculator();
        calculator.Initialize(items, recipes, rarities, volumes);
        calculator.Cook(new(), new(), 0, [Ingredient.RedCommon], result); // exactly the price; of two equals the first
        // 0.5 + 1.25 + 1.25 is 3. Cut one by one, the times would give only 0 + 1 + 1 = 2.
        Assert.Equal((1, 1, 3), (result.recipeID, result.rarityID, result.Time));
        calculator.Cook(new(), new(), 0, [Ingredient.RedCommon, Ingredient.RedUnCommon], result);
        // The prices 40 and 39 average 39.5, just below the 40 that the better dish and rarity ask
        // for. The time is 0.5 + 0.5 + 1.25 = 2.25, cut to 2.
        Assert.Equal((0, 0, 2), (result.recipeID, result.rarityID, result.Time));

        static CookRecipeData Dish(int no, int rank, float price = 0) =>
            new() { m_no = no, m_cookRank = rank, m_itemPriceAverage = price, m_itemPoolNumMax = [5, 5], m_cookTime = 0.5f };
    }

    /// <summary>
    /// Turns each digit into the ingredient of that number, and 0 into Legend. The ingredients are
    /// taken from the fixture's save, which a test can look at afterwards.
    /// </summary>
    private CookCalculator.Result Cook(string foods, int volume = 0)
    {
        var game = m_fixture.game;
        var calculator = new CookCalculator();
        calculator.Initialize(game.itemDataSet, game.cookRecipeDataSet, game.cookRarityDataSet, game.cookVolumeDataSet);
        var result = new CookCalculator.Result();
        calculator.Cook(m_fixture.save.cook, m_fixture.save.itemStorage, volume, [.. foods.Select(food => food == '0' ? Ingredient.Legend : (Ingredient)(food - '0'))], result);
        return result;
    }
}
