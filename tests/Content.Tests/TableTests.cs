namespace Content.Tests;

using System.Numerics;
using Engine;

public enum Taste { Sweet = 1, Salty = 2 }

public sealed record Spice(string label, int grams = 5);

public struct Oven
{
    public float heat;
    public Vector3 place;
}

public abstract class Topping
{
    public int layers = 1;
}

public sealed class Cream : Topping
{
    public Color color;
}

public sealed class Dish : DataAsset
{
    public Taste taste;
    public int price = 7;
    public string title = "";
    public short[] sizes = [];
    public Taste[] tastes = [];
    public List<Spice> spices = [];
    public Oven oven;
    public Oven[] ovens = [];
    public Topping? topping;
    public int? limit;

    [ContentCheck]
    private static void PriceIsFair(IReadOnlyList<Dish> dishes, ContentFaults faults)
    {
        foreach (var dish in dishes)
            foreach (var spice in dish.spices)
            {
                if (spice.grams > dish.price)
                    faults.Add(spice, $"{spice.label} is too much for the price. Raise it.");
                faults.NeedAsset<TextAsset>(spice, "bytes_spices", spice.label);
            }
    }
}

public sealed class TableTests
{
    [Fact]
    public void TableIsFilledByName()
    {
        using var content = new ContentFolder(
            ("datas_food/Soup.yaml", """
                # comments come first
                table: Dish
                taste: Salty
                title: "1"
                sizes: [1, -2, 0x10]
                tastes: [Sweet, 2]
                spices: spices.csv
                oven: { heat: 1.5, place: [1, 2, 3] }
                ovens:
                  - place: 4 5 6
                topping: !Cream { color: FF0000 }
                limit: 3
                """),
            ("datas_food/spices.csv", "label,#note,grams\n\"salt, coarse\",rough,3\npepper,,\n"));
        var soup = content.Load<Dish>("datas_food", "Soup")!;

        Assert.Equal("Soup", soup.name);
        Assert.Equal((Taste.Salty, 7, "1", 3), (soup.taste, soup.price, soup.title, soup.limit));
        Assert.Equal([1, -2, 16], soup.sizes);
        Assert.Equal([Taste.Sweet, Taste.Salty], soup.tastes);
        Assert.Equal([new("salt, coarse", 3), new("pepper", 5)], soup.spices);
        Assert.Equal(new Oven { heat = 1.5f, place = new(1, 2, 3) }, soup.oven);
        Assert.Equal(new Vector3(4, 5, 6), soup.ovens[0].place);
        Assert.Equal((1, new Color(1, 0, 0)), (soup.topping!.layers, ((Cream)soup.topping).color));
    }

    [Fact]
    public void AssetNamedInATextHasToExist()
    {
        using var content = new ContentFolder(("datas_food/Soup.yaml", "table: Dish\nspices: [{ label: salt }]"));
        Assert.Empty(content.Compile()); // as long as the whole bundle is missing
        content.Write("bytes_spices/pepper.txt", "hot");
        Assert.Contains("(2,10): error PriceIsFair: There is no TextAsset 'bytes_spices/salt'", Assert.Single(content.Compile()));
        content.Write("bytes_spices/salt.txt", "white");
        Assert.Empty(content.Compile());
    }

    private static readonly Kelvo.Asset<TextAsset> s_named = new("bytes_named/letter");
    private static readonly int s_idle = Crc32.Of("idle");

    [Fact]
    public void WhatCodeNamesHasToExist()
    {
        using var content = new ContentFolder(("bytes_named/envelope.txt", ""), ("animators_hand/Hand.yaml", "table: AnimatorController\nlayers:\n  - states: [{ name: rest }]"));
        var errors = content.Compile();
        Assert.All(errors, static error => Assert.Contains("TableTests.cs(", error));
        Assert.Contains(errors, static error => error.Contains("no Engine.TextAsset 'bytes_named/letter'"));
        Assert.Contains(errors, static error => error.Contains("no state or parameter of an animator 'idle'"));
        content.Write("bytes_named/letter.txt", "");
        content.Write("animators_hand/Hand.yaml", "table: AnimatorController\nlayers:\n  - states: [{ name: idle }]");
        Assert.Empty(content.Compile());
    }

    [Fact]
    public void AnimatorLeadsOnlyToWhatItHas()
    {
        using var content = new ContentFolder(("animators_ui/Button.yaml", """
            table: AnimatorController
            parameters: [{ name: press }]
            layers:
              - name: main
                states:
                  - { name: idle, transitions: [{ to: pressed, conditions: [{ parameter: press }] }] }
                  - { name: pressed, motion: !UiClip { length: 0.1, tracks: [{ property: Scale, keys: [{ time: 0, value: 1 }, { time: 0.1, value: 0.97 }] }] } }
            """));
        var controller = content.Load<AnimatorController>("animators_ui", "Button")!;
        Assert.Equal(0.97f, Assert.IsType<UiClip>(controller.layers[0].states[1].motion).tracks[0].keys[1].value);

        content.Write("animators_ui/Button.yaml", "table: AnimatorController\nlayers:\n  - states: [{ name: idle, transitions: [{ to: pressed, conditions: [{ parameter: press }] }] }]");
        Assert.Equal(2, content.Compile().Count(error => error.Contains("error AnimatorFits")));
    }

    private sealed class SoupOfAllSpices : DerivedContent
    {
        public override void Build(ContentBuild build) =>
            build.AddTable("datas_food", "Soup", new Dish { price = 9, spices = [.. build.Rows<Spice>("datas_food/spices.csv")], limit = 2 });
    }

    [Fact]
    public void TableIsWorkedOutByCode()
    {
        using var content = new ContentFolder(("datas_food/spices.csv", "label,grams\nsalt,3\npepper,\n")) { derived = [new SoupOfAllSpices()] };
        var soup = content.Load<Dish>("datas_food", "Soup")!;
        Assert.Equal((9, 2), (soup.price, soup.limit));
        Assert.Equal([new("salt", 3), new("pepper", 5)], soup.spices);

        content.Write("datas_food/spices.csv", "label,grams\nsalt,10\n");
        Assert.Contains("spices.csv(2,1): error PriceIsFair: salt", Assert.Single(content.Compile()));
    }

    [Theory]
    [InlineData("table: Dish\nprise: 3", "(2,1): error UnknownField")]
    [InlineData("table: Dihs", "(1,8): error UnknownType")]
    [InlineData("table: Dish\nprice: 3.5", "(2,8): error WrongValue")]
    [InlineData("table: Dish\nprice: 99999999999", "(2,8): error WrongValue")]
    [InlineData("table: Dish\ntaste: 3", "(2,8): error WrongValue")]
    [InlineData("table: Dish\noven: { heat: 1e400 }", "(2,15): error WrongValue")]
    [InlineData("table: Dish\noven: { heat: 1", "error Syntax")]
    [InlineData("table: Dish\noven:\n\theat: 1", "(3,1): error Syntax")]
    [InlineData("table: Dish\nprice:\t3\noven:\n  heat: 1\n  \tplace: 1 2 3", "(5,3): error Syntax")]
    [InlineData("table: Dish\nprice: 1\nprice: 2", "(3,1): error Twice")]
    [InlineData("table: Dish\ntopping: {}", "(2,10): error UnknownType")]
    [InlineData("table: Dish\nspices: none.csv", "(2,9): error MissingFile")]
    [InlineData("table: Dish\nspices:\n  - { label: salt, grams: 8 }", "(3,5): error PriceIsFair")]
    [InlineData("tabel: Dish", "error UnknownKind")]
    public void FaultIsNamedWithItsPlace(string text, string expected)
    {
        using var content = new ContentFolder(("datas_food/Soup.yaml", text));
        Assert.Contains(expected, Assert.Single(content.Compile()));
    }
}
