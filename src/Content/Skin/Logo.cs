/*
 * Draws a logo around an origin in the middle of the line its letters stand on. Sew is the way in:
 * Write turns the word into Letter records in m_letters, Around lays the shared border beneath all
 * of them, and Stuff paints each face and seam on top. Tag adds the ribbon before or after the
 * letters. They stay in m_letters, so a second Sew on the same object would draw the first word
 * again.
 */
namespace Content.Skin;

using SkiaSharp;

/// <summary>The game's name as stuffed letters: fat and soft, each a little askew, with a seam along its edge.</summary>
internal sealed class Logo(Needle needle, SKTypeface face)
{
    /// <summary>
    /// The caller moves the origin to the middle of WIDTH and down to a base line. A tag above the
    /// letters is centred 274 - 193 = 81 below the top edge, one below them at 244 + 66 = 310 of
    /// 364.
    /// </summary>
    public const float WIDTH = 680, HEIGHT = 364, BASE_LINE = 244, BASE_LINE_BELOW_TAG = 274;

    private const string FLAME = "M2 -32 C6 -20 21 -12 21 7 C21 20 11 27 0 27 C-11 27 -21 20 -21 7 C-21 -2 -15 -8 -12 -15 C-9 -10 -7 -9 -4 -10 C-3 -18 -2 -25 2 -32 Z";
    private const string SPROUT = "M0 24 C-4 8 -20 8 -29 -8 C-14 -15 -3 -8 0 3 C2 -12 12 -24 30 -24 C32 -6 20 8 4 8 C3 14 3 18 3 24 Z";

    private static readonly float[] s_lifts = [4, 2, -3, 3, -1, 2], s_turns = [-5, 2, -3, 4, -3, 4];

    private readonly List<Letter> m_letters = [];

    /// <param name="shape">The swollen letter.</param>
    /// <param name="seam">The letter itself.</param>
    private sealed record Letter(SKPath shape, SKPath seam, Cloth cloth);

    public void Sew(string word, string tag, bool isTagFirst)
    {
        Write(word);
        // Above the letters it is tucked in behind them, so that they keep their flame.
        if (isTagFirst)
            Tag(tag, -228, -193);
        // Each layer covers part of the one before, so the order counts. Ink reaches 14 beyond a
        // letter and the light cloth 8.5, which leaves a rim of 5.5. The same width drawn first
        // further down gives the border its thickness.
        Around(12, Palette.night, 18, blur: 11, alpha: 0.38f);
        Around(14, Palette.ink, 9);
        Around(14, Palette.ink, 0);
        Around(8.5f, Palette.FindCloth("cream")!.lip, 5);
        Around(8.5f, Palette.FindColor("chalk")!.Value, 0);
        foreach (var letter in m_letters)
            Stuff(letter);
        if (!isTagFirst)
            Tag(tag, 190, 66);
    }

    /// <summary>Each letter stands a little higher or lower than the last. The dots of an i are pictures.</summary>
    private void Write(string word)
    {
        var isLatin = word[0] < 0x250;
        var coral = Palette.FindCloth("coral")!;
        // Other scripts shrink as the word grows: 3 characters get 164, 4 get 560 / 4 - 12 = 128.
        // The word must not be empty, as its first character is read above.
        var usual = isLatin ? 172f : MathF.Min(164, 560f / word.Length - 12);
        var x = 0f;
        var dots = new List<SKPoint>();
        var outlines = new List<SKPath>();
        for (var i = 0; i < word.Length; i++)
        {
            using var font = new SKFont(face, isLatin && i == 0 ? usual * 1.08f : usual);
            var text = word[i].ToString();
            var (width, lift) = (font.MeasureText(text), s_lifts[i % s_lifts.Length]);
            var path = font.GetTextPath(text, new SKPoint(x, -lift));
            var middle = x + width / 2;
            if (text == "i")
            {
                // Keeps only what is lower than 0.53 of the font size above the letter's foot,
                // which cuts off the dot.
                using var stem = Shapes.Path(p => p.AddRect(new(x - 20, -lift - font.Size * 0.53f, x + width + 20, 40)));
                path = path.Op(stem, SKPathOp.Intersect);
                dots.Add(new(middle, -127));
            }
            path.Transform(SKMatrix.CreateRotationDegrees(isLatin ? s_turns[i % s_turns.Length] : s_turns[i % s_turns.Length] * 0.7f, middle, -font.Size * 0.3f));
            outlines.Add(path);
            x += width + (isLatin ? 12 : 6);
        }
        // Without an i the pictures sit near the two ends of the word; otherwise the first and the
        // last i get them.
        if (dots.Count == 0)
            dots = [new(usual * 0.16f, -usual * 0.98f), new(x - usual * 0.24f, -usual * 0.98f)];

        var shift = SKMatrix.CreateTranslation(-(x - 6) / 2, 0);
        foreach (var path in outlines)
        {
            path.Transform(shift);
            m_letters.Add(new(Grow(path, isLatin ? 10 : usual * 0.03f), path, coral));
        }
        Dot(FLAME, shift.MapPoint(dots[0]), 1.16f, 4, Palette.FindCloth("sun")!);
        Dot(SPROUT, shift.MapPoint(dots[^1]), 1.10f, -6, Cloth.Of(new(0xFF74BE4B)));
    }

    private void Dot(string picture, SKPoint at, float scale, float turn, Cloth cloth)
    {
        // Scaled and turned around its own origin first; moved earlier, it would swing away from
        // its place.
        var path = SKPath.ParseSvgPathData(picture);
        path.Transform(SKMatrix.CreateScale(scale, scale));
        path.Transform(SKMatrix.CreateRotationDegrees(turn));
        path.Transform(SKMatrix.CreateTranslation(at.X, at.Y));
        m_letters.Add(new(Grow(path, 5), path, cloth));
    }

    private static SKPath Grow(SKPath path, float by)
    {
        // The line is centred on the outline, so half of its width lies outside. The given path
        // stays unchanged and serves as the seam, inside the new edge.
        using var line = Needle.Line(Palette.ink, by * 2);
        using var edge = Shapes.Path(grown => line.GetFillPath(path, grown));
        return path.Op(edge, SKPathOp.Union);
    }

    /// <summary>One layer of the border under all letters at once, without their holes.</summary>
    private void Around(float grow, SKColor color, float down, float blur = 0, float alpha = 1)
    {
        using var paint = Needle.Line(color, grow * 2, alpha);
        paint.Style = SKPaintStyle.StrokeAndFill;
        if (blur > 0)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        needle.canvas.Save();
        needle.canvas.Translate(0, down);
        foreach (var letter in m_letters)
        {
            // Each contour is filled on its own, so the inner one of an o is painted over instead
            // of cutting a hole.
            using var measure = new SKPathMeasure(letter.shape, true);
            do
            {
                using var part = Shapes.Part(measure);
                needle.canvas.DrawPath(part, paint);
            }
            while (measure.NextContour());
        }
        needle.canvas.Restore();
    }

    private void Stuff(Letter letter)
    {
        var (shape, seam, cloth) = letter;
        needle.canvas.Save();
        // The clip keeps the blurred lines inside the letter: the dark one, moved up, shows along
        // lower edges, the white one, moved down, along upper edges.
        needle.canvas.ClipPath(shape, SKClipOperation.Intersect, true);
        using (var paint = Needle.Fill(shape.Bounds, cloth.top, cloth.bottom))
            needle.canvas.DrawPath(shape, paint);
        Edge(-3, cloth.lip, 0.55f, 7, 3.2f);
        Edge(3.2f, Palette.white, 0.80f, 2.6f, 0.9f);
        needle.canvas.Restore();
        needle.Stitch(seam, Palette.Shade(cloth.bottom, 0.42f), 8, 7);

        void Edge(float down, SKColor color, float alpha, float width, float blur)
        {
            using var paint = Needle.Line(color, width, alpha);
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
            needle.canvas.Save();
            needle.canvas.Translate(0, down);
            needle.canvas.DrawPath(shape, paint);
            needle.canvas.Restore();
        }
    }

    /// <summary>The rest of the name, on cloth with pinked ends.</summary>
    private void Tag(string text, float x, float y)
    {
        using var font = new SKFont(face, 50);
        // Leaves 42 on either side of the text, but is at least 150 wide.
        var width = MathF.Max(150, font.MeasureText(text) + 84);
        needle.canvas.Save();
        needle.canvas.RotateDegrees(-3, x, y);
        needle.Ribbon(Needle.Box(x - width / 2, y - 36, width, 72), Palette.FindCloth("sun")!);
        using var ink = Needle.Fill(Palette.FindColor("sun-ink")!.Value);
        needle.canvas.DrawText(text, x, y + 17, SKTextAlign.Center, font, ink);
        needle.canvas.Restore();
    }
}
