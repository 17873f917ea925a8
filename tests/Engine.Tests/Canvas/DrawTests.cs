/*
 * Checks the quads and clip areas that the canvas system produces for images, masks and groups,
 * and what a frame allocates. Most tests place elements with Box, call Draw and compare corners,
 * picture coordinates or colours; no step is needed between a change and the next Draw. Area,
 * IsInside and Cross do the geometry for partly filled images, whose quads may be slanted or
 * shrunk to triangles.
 */
namespace Engine.Tests.Canvas;

using System.Numerics;
using R3;
using Xunit;

public sealed class DrawTests : CanvasFixture
{
    private readonly DrawList m_list = new();
    private static readonly Picture s_picture = new("Picture", 100, 100, new byte[40000]);

    /// <summary>
    /// Returns a copy, as the one list is filled anew by each call. Its items stay readable in
    /// m_list until the next.
    /// </summary>
    private Quad[] Draw()
    {
        CanvasSystem.Draw(m_list);
        return m_list.quads.ToArray();
    }

    [Theory] // The part of the area that is covered is the part of the value that is shown.
    [InlineData(ImageFill.Clockwise, 0.125f, 75, 75)]
    [InlineData(ImageFill.Clockwise, 0.625f, 75, 25)]
    [InlineData(ImageFill.CounterClockwise, 0.25f, 25, 75)]
    [InlineData(ImageFill.LeftToRight, 0.3f, 5, 50)]
    [InlineData(ImageFill.TopToBottom, 0.6f, 50, 95)]
    [InlineData(ImageFill.Clockwise, 1, 50, 50)]
    public void FilledImageShowsItsShare(ImageFill fill, float amount, float insideX, float insideY)
    {
        var image = Box("Gauge", 0, 0, 100, 100);
        image.sprite = new("Sprite", s_picture, new(0, 0, 100, 100));
        (image.fill, image.fillAmount) = (fill, amount);
        var quads = Draw();

        // The image covers 100 x 100 units, so a share of 0.125 must cover 1250. The area alone
        // would not show a wrong side or direction, hence the point that follows.
        Assert.Equal(amount * 10000, quads.Sum(Area), 1f);
        Assert.Contains(quads, quad => IsInside(quad, new(insideX, insideY)));
        // Every corner shows the place of the picture that belongs there.
        foreach (var quad in quads)
            Assert.True(Vector2.Distance(quad.uvUpperRight, new Vector2(quad.upperRight.X, 100 - quad.upperRight.Y) / 100) < 0.001f);
    }

    [Fact] // Corners of a stretched piece keep their size, and its shadow lies outside the element.
    public void BordersAreNotStretched()
    {
        var image = Box("Panel", 100, 100, 300, 80);
        // At two pixels per unit the border is 15 units and the overhang 5. The first piece thus
        // runs from 100 - 5 = 95 to 95 + 15 = 110, and shows 30 of 100 pixels. V counts downwards,
        // so the lower edge has 1.
        image.sprite = new("Panel", s_picture, new(0, 0, 100, 100), pixelsPerUnit: 2) { border = new(30), overhang = new(10) };
        var quads = Draw();
        Assert.Equal(9, quads.Length);
        Assert.Equal((new(95, 95), new Vector2(110, 110)), (quads[0].lowerLeft, quads[0].upperRight));
        Assert.Equal((new(0, 1), new Vector2(0.3f, 0.7f)), (quads[0].uvLowerLeft, quads[0].uvUpperRight));
        Assert.Equal((new(390, 170), new Vector2(405, 185)), (quads[8].lowerLeft, quads[8].upperRight));

        image.rectTransform.size = new(23, 80); // so little of the middle is left that the edges meet
        quads = Draw();
        // With the overhang the width is 33, of which the borders take 30. The middle column is
        // dropped, which leaves two columns of three.
        Assert.Equal(6, quads.Length);
        Assert.Equal(quads[0].upperRight.X, quads[1].lowerLeft.X);

        image.rectTransform.size = new(10, 80); // narrower than both borders
        Assert.All(Draw(), quad => Assert.True(quad.lowerLeft.X <= quad.upperRight.X));
    }

    [Fact]
    public void MasksCutAndGroupsFadeAllBelow()
    {
        var view = Box("View", 100, 100, 100, 100);
        view.sceneObject.Add<RectMask>();
        var row = Box("Row", 150, 150, 300, 20, view.transform);
        Box("Outside", 500, 500, 20, 20, row.transform);
        var outer = view.sceneObject.Add<CanvasGroup>();
        outer.alpha = row.sceneObject.Add<CanvasGroup>().alpha = 0.5f;

        // Alphas multiply down the tree: 0.5 for the view, 0.5 x 0.5 for the row and its child.
        // The child outside the mask still has its quad; the clip area is what hides it.
        Assert.Equal([0.5f, 0.25f, 0.25f], Draw().Select(quad => quad.color.a));
        Assert.All(m_list.items.ToArray(), item => Assert.Equal(new Rect(100, 100, 100, 100), item.clip));
        outer.alpha = 0;
        Assert.Empty(Draw());
    }

    [Fact] // A screen on which nothing happens costs nothing, and one where all moves allocates nothing.
    public void FramesAllocateNothing()
    {
        var font = Bundle.Open("fonts_common")!.Load<Font>("Common");
        var boxes = Enumerable.Range(0, 100).Select(i => Box($"{i}", i * 10, i * 5, 50, 50)).ToArray();
        foreach (var box in boxes)
        {
            box.sceneObject.Add<TriggerArea>().stayed.Subscribe(static _ => { });
            var label = new SceneObject("Label", box.transform).Add<Text>();
            (label.font, label.text) = (font, "Level 5");
        }
        // The first round may allocate, for buffers that grow and code that is compiled; the
        // second must not. Whatever is added to the loop in Measure is counted too.
        Measure();
        Assert.Equal(0, Measure());

        long Measure()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < 20; frame++)
            {
                foreach (var box in boxes)
                    box.transform.position += Vector3.UnitX;
                Input.feed.MovePointer(new(frame * 20, frame * 10));
                Step();
                CanvasSystem.Draw(m_list);
            }
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>
    /// Adds the two triangles on either side of a diagonal, so a quad with two equal corners still
    /// gives the right area.
    /// </summary>
    private static float Area(Quad quad) =>
        MathF.Abs(Cross(quad.upperLeft - quad.lowerLeft, quad.upperRight - quad.lowerLeft) + Cross(quad.upperRight - quad.lowerLeft, quad.lowerRight - quad.lowerLeft)) / 2;

    private static bool IsInside(Quad quad, Vector2 point)
    {
        // The corners run clockwise with Y upwards, so an inner point lies to the right of each
        // edge. Zero counts as inside: (75, 75) lies just on the edge of an eighth.
        Vector2[] corners = [quad.lowerLeft, quad.upperLeft, quad.upperRight, quad.lowerRight];
        return Enumerable.Range(0, 4).All(i => Cross(corners[(i + 1) % 4] - corners[i], point - corners[i]) <= 0);
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
