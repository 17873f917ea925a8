/*
 * Translates the short notation for rectangles into anchors, pivot, position and size. Read first
 * rewrites a plain text as the fields anchor and margin, so both notations take the same way
 * through the loop. Only after all fields are known does it work out the pivot and, on each
 * stretched axis, size and position from the margins; the order of the fields therefore doesn't
 * matter. Wrong values are reported to the build and count as zero, so that reading goes on.
 */
namespace Content.Objects;

using System.Numerics;
using Content.Text;
using Content.Values;

/// <summary>The rectangle of an element, in the measures of the engine's RectTransform.</summary>
internal sealed record RectValue(Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 position, Vector2 size)
{
    /// <summary>
    /// The same as Read gives for a rect without any fields: 100 by 100, centred on the middle of
    /// its parent.
    /// </summary>
    public static readonly RectValue standard = new(new(0.5f), new(0.5f), new(0.5f), default, new(100));
}

/// <summary>
/// Reads "rect: fill", "rect: fill 12" (with a margin), or the fields anchor, pivot, position, size and margin. An anchor is
/// a name or "x y" for a point, "x y x y" for two corners.
/// </summary>
internal static class RectText
{
    /// <summary>
    /// X and Y are the lower left corner, Z and W the upper right one, as shares of the parent; y
    /// grows upwards. Where both corners agree on an axis, the element isn't stretched along it.
    /// </summary>
    private static readonly Dictionary<string, Vector4> s_anchors = new()
    {
        ["center"] = new(0.5f, 0.5f, 0.5f, 0.5f), ["left"] = new(0, 0.5f, 0, 0.5f), ["right"] = new(1, 0.5f, 1, 0.5f),
        ["top"] = new(0.5f, 1, 0.5f, 1), ["top-left"] = new(0, 1, 0, 1), ["top-right"] = new(1, 1, 1, 1),
        ["bottom"] = new(0.5f, 0, 0.5f, 0), ["bottom-left"] = new(0, 0, 0, 0), ["bottom-right"] = new(1, 0, 1, 0),
        ["fill"] = new(0, 0, 1, 1), ["fill-top"] = new(0, 1, 1, 1), ["fill-bottom"] = new(0, 0, 1, 0), ["fill-middle"] = new(0, 0.5f, 1, 0.5f),
        ["fill-left"] = new(0, 0, 0, 1), ["fill-right"] = new(1, 0, 1, 1), ["fill-center"] = new(0.5f, 0, 0.5f, 1),
    };

    public static RectValue Read(ContentBuild build, Node node)
    {
        if (node is TextNode text)
        {
            // "fill 12 8" becomes anchor "fill" and margin " 12 8"; the space in front is dropped
            // when the numbers are split. Without a space the margin is 0.
            var (word, margin) = text.text.IndexOf(' ') is > 0 and var space ? (text.text[..space], text.text[space..]) : (text.text, "0");
            node = new FieldsNode(node.place, [(text with { text = "anchor" }, text with { text = word }), (text with { text = "margin" }, text with { text = margin })]);
        }
        var (anchor, isStretched) = (new Vector4(0.5f), false);
        Vector2? pivot = null, size = null;
        var position = Vector2.Zero;
        var margins = Vector4.Zero;
        foreach (var (key, value) in ((FieldsNode)node).fields)
            switch (key.text)
            {
                case "anchor":
                    anchor = value is TextNode { text: var name } && s_anchors.TryGetValue(name, out var named) ? named
                        : Corners(value) ?? Fault(value, $"This is no anchor. There are {string.Join(", ", s_anchors.Keys)}, 'x y' and 'x y x y'.");
                    isStretched = anchor.X != anchor.Z || anchor.Y != anchor.W;
                    break;
                case "pivot":
                    // Of a named anchor only the lower left corner counts: "top-left" gives 0, 1.
                    pivot = value is TextNode { text: var point } && s_anchors.TryGetValue(point, out var at) ? new(at.X, at.Y) : Pair(value);
                    break;
                case "position": position = Pair(value); break;
                case "size": size = Pair(value); break;
                case "margin":
                    margins = Corners(value) ?? Fault(value, "A margin has 1, 2 (left and right, bottom and top) or 4 numbers (left, bottom, right, top).");
                    break;
                default:
                    build.Error(key.place, "UnknownField", $"A rect has no '{key.text}'. It has anchor, pivot, position, size and margin.");
                    break;
            }

        // A point also holds the element by its own point; a stretched one turns about its middle.
        var pivotPoint = pivot ?? (isStretched ? new(anchor.X == anchor.Z ? anchor.X : 0.5f, anchor.Y == anchor.W ? anchor.Y : 0.5f) : new(anchor.X, anchor.Y));
        var given = size ?? new(100);
        // On a stretched axis the margins replace any size and position given; on the other axis
        // margins have no effect.
        if (anchor.X != anchor.Z)
            (given.X, position.X) = Between(margins.X, margins.Z, pivotPoint.X);
        if (anchor.Y != anchor.W)
            (given.Y, position.Y) = Between(margins.Y, margins.W, pivotPoint.Y);
        return new(new(anchor.X, anchor.Y), new(anchor.Z, anchor.W), pivotPoint, position, given);

        // Size is relative to the stretch between the anchors, hence negative for a margin. With
        // 10 before, 30 after and a pivot of 0.5 it is -40, and the position is 5 - 15 = -10.
        static (float size, float position) Between(float before, float after, float pivot) => (-before - after, before * (1 - pivot) - after * pivot);

        Vector4 Fault(Node where, string message)
        {
            build.Error(where.place, "WrongValue", message);
            return default;
        }

        Vector2 Pair(Node value)
        {
            if (Numbers(value) is [var x, var y])
                return new(x, y);
            Fault(value, "Here belong two numbers, 'x y'.");
            return default;
        }
    }

    /// <summary>
    /// One number goes to all four, two are repeated as x y x y. Any other count gives null, and
    /// the caller reports it in its own words.
    /// </summary>
    private static Vector4? Corners(Node value) => Numbers(value) switch
    {
        [var all] => new(all),
        [var x, var y] => new(x, y, x, y),
        [var left, var bottom, var right, var top] => new(left, bottom, right, top),
        _ => null,
    };

    /// <summary>
    /// Takes a list or a text split at spaces. One unreadable part empties the whole result: "12 x"
    /// gives no numbers rather than one, so it can't pass for a shorter valid form.
    /// </summary>
    private static float[] Numbers(Node value)
    {
        var parts = value is ListNode list ? list.items.Select(item => (item as TextNode)?.text ?? "") : (value as TextNode)?.text.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
        var numbers = parts.Select(part => Scalars.TryRead(part, typeof(float), out var number, out _) ? (float)number! : float.NaN).ToArray();
        return numbers.Any(float.IsNaN) ? [] : numbers;
    }
}
