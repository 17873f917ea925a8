namespace Content.Tests;

using Engine;

public sealed class IncrementalTests
{
    [Fact]
    public void OnlyWhatHasChangedIsCompiled()
    {
        using var content = new ContentFolder(
            ("datas_food/Soup.yaml", "table: Dish\nspices: spices.csv"),
            ("datas_food/spices.csv", "label,grams\nsalt,1\n"),
            ("datas_food/Cake.yaml", "table: Dish"),
            ("prefabs_lamps/Lamp.yaml", "template:\ntag: old"),
            ("prefabs_lamps/Row.yaml", "template:\nchildren: { One: { include: prefabs_lamps/Lamp } }"));
        Assert.Empty(content.Compile());
        Assert.Empty(content.Compile());
        Assert.Equal(0, content.ranSteps);

        content.Write("datas_food/spices.csv", "label,grams\nsalt,2\n");
        Assert.Empty(content.Compile());
        Assert.Equal(1, content.ranSteps);
        Assert.Equal(2, content.Load<Dish>("datas_food", "Soup")!.spices[0].grams);

        content.Write("prefabs_lamps/Lamp.yaml", "template:\ntag: new");
        Assert.Equal("new", content.Load<Template>("prefabs_lamps", "Row")!.prototype.transform.Child(0).sceneObject.tag);

        // What was there before is taken from the store again.
        content.Write("prefabs_lamps/Lamp.yaml", "template:\ntag: old");
        Assert.Empty(content.Compile());
        Assert.Equal(0, content.ranSteps);
    }

    [Fact]
    public void WhatIsDeletedLeavesTheBundles()
    {
        using var content = new ContentFolder(("datas_food/Soup.yaml", "table: Dish"), ("datas_food/Cake.yaml", "table: Dish"), ("datas_old/Pie.yaml", "table: Dish"));
        content.Open("datas_old").Close(destroyLoaded: true);
        content.Delete("datas_old/Pie.yaml");
        content.Delete("datas_food/Cake.yaml");

        var food = content.Open("datas_food");
        Assert.Equal(["Soup"], food.assetNames);
        Assert.Null(Bundle.Open(food.path.Replace("datas_food", "datas_old")));
    }

    [Fact]
    public void FaultStaysUntilItIsMended()
    {
        using var content = new ContentFolder(("datas_food/Soup.yaml", "table: Dish\nspices: [{ label: salt, grams: 8 }]"), ("datas_food/Cake.yaml", "table: Dish\nprice: x"));
        Assert.Contains("WrongValue", Assert.Single(content.Compile()));
        Assert.Contains("WrongValue", Assert.Single(content.Compile()));
        content.Write("datas_food/Cake.yaml", "table: Dish\nprice: 1");
        Assert.Contains("PriceIsFair", Assert.Single(content.Compile()));
        Assert.Contains("PriceIsFair", Assert.Single(content.Compile()));
        content.Write("datas_food/Soup.yaml", "table: Dish\nspices: [{ label: salt, grams: 7 }]");
        Assert.Empty(content.Compile());
    }

    [Fact]
    public void StoreForgetsWhatNobodyUses()
    {
        using var content = new ContentFolder(("datas_food/Soup.yaml", "table: Dish"), ("datas_food/Cake.yaml", "table: Dish\nprice: 1"));
        Assert.Empty(content.Compile());
        content.AgeStore(days: 20);
        content.Delete("datas_food/Cake.yaml");
        Assert.Empty(content.Compile());
        content.Write("datas_food/Pie.yaml", "table: Dish\nprice: 2"); // Only who adds something clears up.
        Assert.Empty(content.Compile());
        Assert.Equal(1, content.ranSteps);

        content.Write("datas_food/Cake.yaml", "table: Dish\nprice: 1");
        Assert.Empty(content.Compile());
        Assert.Equal(1, content.ranSteps);
    }
}
