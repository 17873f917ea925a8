/*
 * Covers the graphic's area with slanted, evenly spaced quads, laid out in the area's coordinates
 * and put through its transform corner by corner.
 */
namespace Kelvo.UI;

/// <summary>Broad, hardly visible stripes of tent canvas, on the grounds of menus.</summary>
public sealed class Awning : Graphic
{
    private const float WIDTH = 110, STEP = 220, LEAN = 0.42f;

    protected override void Draw(DrawList list, Color color)
    {
        var (area, place) = (this.area, this.place);
        var lean = new Vector2(area.height * LEAN, area.height);
        // Starts one lean early, 42 units at height 100, or the slant would leave a bare wedge at
        // the left edge.
        for (var x = area.x - lean.X; x < area.xMax; x += STEP)
        {
            var foot = new Vector2(x, area.y);
            list.Add(null, new(Put(foot), Put(foot + lean), Put(foot + lean + new Vector2(WIDTH, 0)), Put(foot + new Vector2(WIDTH, 0)), default, default, default, default, color));
        }

        Vector2 Put(Vector2 point) => Vector2.Transform(point, place);
    }
}
