namespace Engine.Tests.Canvas;

using System.Numerics;
using Xunit;

public sealed class LayoutTests : CanvasFixture
{
    [Theory] // Groups hang on their edge, whatever the shape of the window.
    [InlineData(1920, 1080, 1280, 720)]
    [InlineData(2520, 1080, 1680, 720)]
    [InlineData(1024, 768, 1280, 960)]
    [InlineData(3000, 600, 1680, 720)] // wider than the interface gets: it stays in the middle
    public void ElementsHoldOnToTheirEdge(float pixelWidth, float pixelHeight, float width, float height)
    {
        var corner = Box("Corner", 0, 0, 200, 60).rectTransform;
        corner.anchorMin = corner.anchorMax = corner.pivot = Vector2.One;
        corner.anchoredPosition = new(-24, -24);
        var bar = Box("Bar", 0, 0, 0, 50).rectTransform;
        (bar.anchorMin, bar.anchorMax) = (Vector2.Zero, new(1, 0));
        (bar.offsetMin, bar.offsetMax) = (new(24, 10), new(-24, 60));

        Screen.Resize(pixelWidth, pixelHeight);
        AssertRect(new(width - 224, height - 84, 200, 60), corner.screenRect);
        AssertRect(new(24, 10, width - 48, 50), bar.screenRect);
        var middle = Screen.ToWindow(Screen.size / 2);
        Assert.True(Vector2.Distance(new(pixelWidth / 2, pixelHeight / 2), middle) < 0.1f);
        Assert.True(Vector2.Distance(Screen.size / 2, Screen.FromWindow(middle)) < 0.1f);
    }

    [Fact] // Veils and grounds leave no strips at the sides of a very wide window; what stands in it stays where it was.
    public void WhatCoversTheInterfaceCoversTheWindow()
    {
        var veil = Box("Veil", 0, 0, 0, 0);
        veil.rectTransform.Stretch();
        _ = Box("Button", 0, 0, 200, 60);
        Screen.Resize(3000, 600); // 1680 of 3600 units for the interface

        Assert.Equal(["Veil", "Veil"], HitsAt(-900, 30).Concat(HitsAt(2600, 30)));
        Assert.Equal(["Button", "Veil"], HitsAt(300, 30));
        AssertRect(new(0, 0, 1680, 720), veil.rectTransform.screenRect);

        static IEnumerable<string> HitsAt(float x, float y)
        {
            var hits = new List<CanvasHit>();
            CanvasSystem.Raycast(new(x, y), hits);
            return hits.Select(static hit => hit.sceneObject.name);
        }
    }

    [Fact] // Icons are lifted out of their cell, carried and put back by their places on the screen.
    public void AnElementKeepsItsPlaceWhenItChangesItsParent()
    {
        var cell = Box("Cell", 300, 200, 100, 100);
        cell.transform.localScale = new(0.5f);
        var icon = Box("Icon", 310, 210, 40, 40, cell.transform);
        var before = icon.rectTransform.screenRect;

        icon.transform.SetParent(canvas.transform);
        AssertRect(before, icon.rectTransform.screenRect);
        icon.transform.position = new(1000, 600, 0);
        Assert.Equal(new Vector2(1000 - 640, 600 - 360), icon.rectTransform.anchoredPosition);
    }

    [Fact] // Lists are emptied and filled again in one frame; what is about to go no longer counts.
    public void GridCountsOnlyWhatStays()
    {
        var list = Box("List", 100, 100, 320, 400);
        var grid = list.sceneObject.Add<GridLayout>();
        grid.cellSize = new(100, 50);
        grid.spacing = new(10);
        for (var i = 0; i < 5; i++)
            Box("Old", 0, 0, 10, 10, list.transform);
        Step();
        foreach (var old in list.transform.children)
            EngineObject.Destroy(old.sceneObject);

        var cells = Enumerable.Range(0, 4).Select(i => Box($"{i}", 0, 0, 10, 10, list.transform)).ToArray();
        cells[0].sceneObject.SetActive(false);
        AssertRect(new(100, 450, 100, 50), cells[1].rectTransform.screenRect);
        AssertRect(new(320, 450, 100, 50), cells[3].rectTransform.screenRect);

        grid.columnCount = 1;
        AssertRect(new(100, 330, 100, 50), cells[3].rectTransform.screenRect);
        cells[3].transform.SetAsFirstSibling();
        AssertRect(new(100, 450, 100, 50), cells[3].rectTransform.screenRect);
    }

    [Fact] // A pill is as long as what it holds, and its neighbours move over.
    public void RowFollowsTheSizesInside()
    {
        var row = Box("Row", 100, 100, 500, 60);
        var line = row.sceneObject.Add<LineLayout>();
        line.spacing = 12;
        line.alignment = TextAlignment.Left;
        var pill = Box("Pill", 0, 0, 10, 40, row.transform);
        var inner = pill.sceneObject.Add<LineLayout>();
        inner.SetPadding(20, 20, 4, 4);
        pill.sceneObject.Add<FitToContent>();
        var sign = Box("Sign", 0, 0, 30, 30, pill.transform);
        var next = Box("Next", 0, 0, 50, 50, row.transform);
        AssertRect(new(100 + 70 + 12, 105, 50, 50), next.rectTransform.screenRect);

        sign.rectTransform.width = 90;
        AssertRect(new(100, 111, 130, 38), pill.rectTransform.screenRect);
        AssertRect(new(100 + 130 + 12, 105, 50, 50), next.rectTransform.screenRect);
    }

    [Fact] // As the dots of a list's pages do, between its two arrows.
    public void RowFollowsAnElementThatWasNeverLookedAt()
    {
        var sign = Box("Sign", 0, 0, 30, 30);
        var row = Box("Row", 100, 100, 500, 60);
        row.sceneObject.Add<LineLayout>();
        var pill = Box("Pill", 0, 0, 10, 40, row.transform);
        pill.sceneObject.Add<LineLayout>();
        pill.sceneObject.Add<FitToContent>();
        var next = Box("Next", 0, 0, 50, 60, row.transform);
        AssertRect(new(100, 100, 50, 60), next.rectTransform.screenRect);

        SceneObject.Copy(sign.sceneObject, pill.transform);
        AssertRect(new(130, 100, 50, 60), next.rectTransform.screenRect);
    }
}
