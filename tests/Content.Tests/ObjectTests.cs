namespace Content.Tests;

using System.Numerics;
using Engine;

public abstract class Widget : Component
{
    [Authored] private int m_sound = 1;
    public int sound => m_sound;
}

public sealed class PaperLamp : Widget
{
    [Authored] public Color color = Color.white;
    [Authored] public SceneObject? target;
    [Authored] public PaperLamp?[] others = [];
    [Authored] public Transform? place;
    [Authored] public PaperLamp? spare;
    [Authored] public Dish? dish;
    [Authored] public Template? window;
}

public sealed class Switch : Component
{
    [Authored] public PaperLamp lamp = null!;
}

public sealed class ObjectTests
{
    [Fact]
    public void TemplateIsBuiltWithItsReferences()
    {
        using var content = new ContentFolder(
            ("prefabs_lamps/Lamp.yaml", """
                template:
                active: false
                layer: 5
                position: 1 2 3
                rotation: 0 90 0
                scale: 2
                PaperLamp: { m_sound: 7, color: FF0000, target: Foot/Bulb, place: ., others: [Foot] }
                children:
                  Foot:
                    PaperLamp: { isEnabled: false, target: Lamp, spare: !template Lamp:Foot }
                    children:
                      Bulb:
                  Bulb#1:
                  Bulb#2: { PaperLamp: { dish: datas_food/Soup, spare: !template prefabs_street/Street:Corner, window: prefabs_street/Street } }
                """),
            ("prefabs_street/Street.yaml", """
                template: Road
                children:
                  Corner: { PaperLamp: { m_sound: 3, spare: !template prefabs_lamps/Lamp } }
                """),
            ("datas_food/Soup.yaml", "table: Dish\nprice: 12"));

        var template = content.Load<Template>("prefabs_lamps", "Lamp")!;
        var root = template.prototype;
        var lamp = root.Get<PaperLamp>();
        var foot = root.transform.FindChild("Foot")!.sceneObject.Get<PaperLamp>();
        var last = root.transform.Child(2).sceneObject.Get<PaperLamp>();

        Assert.Equal(("Lamp", false, 5), (root.name, root.isActive, root.layer));
        Assert.Equal((new Vector3(1, 2, 3), new Vector3(2)), (root.transform.localPosition, root.transform.localScale));
        Assert.Equal(1, root.transform.forward.X, 5);
        Assert.Equal((7, new Color(1, 0, 0)), (lamp.sound, lamp.color));
        Assert.Equal("Lamp/Foot/Bulb", lamp.target!.path);
        Assert.Same(root.transform, lamp.place);
        Assert.Equal([foot], lamp.others);
        Assert.False(foot.isEnabled);
        Assert.Same(root, foot.target);
        Assert.Same(foot, foot.spare);
        Assert.Equal(("Bulb", 12, 3), (last.sceneObject.name, last.dish!.price, last.spare!.sound));
        Assert.Same(lamp, last.spare.spare); // The other template refers back to this one.
        Assert.Equal("Road", last.window!.prototype.name);

        var manifest = content.Load<BundleManifest>("Linux", BundleManifest.NAME)!;
        Assert.Equal(["datas_food", "prefabs_street"], manifest.GetAllDependencies("prefabs_lamps"));
        Assert.Equal(["datas_food"], manifest.GetAllDependencies("prefabs_street"));
    }

    [Fact]
    public void IncludedPieceIsChangedWhereItDiffers()
    {
        using var content = new ContentFolder(
            ("prefabs_lamps/Lamp.yaml", "template:\nlayer: 5\nPaperLamp: { m_sound: 7, color: FF0000 }\nchildren:\n  Foot: { tag: foot }\n  Bulb: { tag: bulb }"),
            ("prefabs_lamps/Row.yaml", """
                template: Row
                children:
                  First: { include: prefabs_lamps/Lamp, PaperLamp: { sound: 8 }, children: { Foot: ~, Bulb: { layer: 2 }, Shade: {} } }
                  Second: { include: prefabs_lamps/Lamp }
                """));
        var row = content.Load<Template>("prefabs_lamps", "Row")!.prototype;
        var (first, second) = (row.transform.Child(0), row.transform.Child(1));

        Assert.Equal((8, new Color(1, 0, 0), 5), (first.sceneObject.Get<PaperLamp>().sound, first.sceneObject.Get<PaperLamp>().color, first.sceneObject.layer));
        Assert.Equal(["Bulb", "Shade"], first.children.Select(child => child.sceneObject.name));
        Assert.Equal(("bulb", 2), (first.Child(0).sceneObject.tag, first.Child(0).sceneObject.layer));
        Assert.Equal((7, 2), (second.sceneObject.Get<PaperLamp>().sound, second.childCount));
    }

    [Theory]
    [InlineData("fill", 0, 0, 1280, 720)]
    [InlineData("fill 10", 10, 10, 1260, 700)]
    [InlineData("{ size: 200 100 }", 540, 310, 200, 100)]
    [InlineData("{ anchor: top-right, size: 200 100, position: -10 -20 }", 1070, 600, 200, 100)]
    [InlineData("{ anchor: fill-bottom, size: 0 50, margin: 30 0 10 0, position: 0 5 }", 30, 5, 1240, 50)]
    [InlineData("{ anchor: 0 0.5 0.5 1, pivot: top-left, margin: 10 20 }", 10, 380, 620, 320)]
    public void RectanglesStandWhereTheyAreSaidTo(string rect, float x, float y, float width, float height)
    {
        using var content = new ContentFolder(("prefabs_ui/Page.yaml", $"template:\nrect: fill\nCanvas:\nchildren: {{ Box: {{ rect: {rect} }} }}"));
        var page = SceneObject.Copy(content.Load<Template>("prefabs_ui", "Page")!);
        Assert.Equal(new Rect(x, y, width, height), ((RectTransform)page.transform.Child(0)).screenRect);
    }

    [Fact]
    public void SceneIsKnownWhileItsBundleIsOpen()
    {
        using var content = new ContentFolder(("scenes_street/Street.yaml", "scene: Scene/Street\nRoad: { PaperLamp: { target: Tree } }\nTree:"));
        var bundle = content.Open("scenes_street");
        var load = Scenes.LoadAsync("Scene/Street")!;
        for (var frame = 0; frame < 2; frame++)
        {
            Background.WaitForAll();
            GameLoop.Step(0.02f);
        }

        Assert.True(load.isDone);
        Assert.Same(load.scene.roots[1].sceneObject, load.scene.roots[0].sceneObject.Get<PaperLamp>().target);
        bundle.Close(destroyLoaded: false);
        Assert.Null(Scenes.LoadAsync("Scene/Street"));
    }

    [Theory]
    [InlineData("Switch:", "(2,1): error MissingField: Switch does not work without 'lamp' (PaperLamp)")]
    [InlineData("Switch: { lamp: ~ }", "(2,1): error MissingField")]
    [InlineData("PaperLamp: { sound: 1, m_sound: 2 }", "(2,24): error Twice")]
    [InlineData("PaperLamb:", "(2,1): error UnknownComponent")]
    [InlineData("colour: FF0000", "(2,1): error UnknownField")]
    [InlineData("PaperLamp: { target: Tree }", "(2,22): error UnknownPath: 'Tree' leads to no object")]
    [InlineData("PaperLamp: { spare: Foot }\nchildren: { Foot: }", "(2,21): error UnknownPath: 'Lamp/Foot' has no PaperLamp. These have one: Lamp.")]
    [InlineData("PaperLamp: { dish: datas_food/Soap }", "(2,20): error UnknownAsset: There is no Dish 'datas_food/Soap'. The bundle has Soup.")]
    [InlineData("PaperLamp: { dish: Lamp }", "(2,20): error UnknownAsset: There is no Dish 'prefabs_lamps/Lamp'. That one is a Template.")]
    [InlineData("PaperLamp: { spare: !template Lamp:Foot }", "(2,21): error UnknownPath: Template 'Lamp' has no PaperLamp at 'Foot'. There is one at the root.")]
    [InlineData("include: prefabs_lamps/Lamp", "(2,10): error Circle")]
    public void FaultIsNamedWithItsPlace(string text, string expected)
    {
        using var content = new ContentFolder(("prefabs_lamps/Lamp.yaml", $"template:\n{text}"), ("datas_food/Soup.yaml", "table: Dish"));
        Assert.Contains("Lamp.yaml" + expected, Assert.Single(content.Compile()));
    }
}
