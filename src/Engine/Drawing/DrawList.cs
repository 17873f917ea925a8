namespace Engine;

using System.Numerics;
using System.Runtime.InteropServices;

/// <summary>
/// Everything that the canvases show in one frame, from back to front: quads and characters in canvas units, origin at the
/// lower left. Its lists keep their room, so a frame that shows no more than the last one allocates nothing.
/// </summary>
public sealed class DrawList
{
    private readonly List<DrawItem> m_items = [];
    private readonly List<Quad> m_quads = [];
    private readonly List<PlacedGlyph> m_glyphs = [];
    private readonly List<TextStyle> m_styles = [];

    /// <summary>What is added from now on shows only inside; null shows everywhere.</summary>
    public Rect? clip { get; set; }

    public ReadOnlySpan<DrawItem> items => CollectionsMarshal.AsSpan(m_items);
    public ReadOnlySpan<Quad> quads => CollectionsMarshal.AsSpan(m_quads);
    public ReadOnlySpan<PlacedGlyph> glyphs => CollectionsMarshal.AsSpan(m_glyphs);
    public ReadOnlySpan<TextStyle> styles => CollectionsMarshal.AsSpan(m_styles);

    /// <summary>Another number each time that it is filled anew.</summary>
    public int edition { get; private set; }

    public void Clear()
    {
        edition++;
        m_items.Clear();
        m_quads.Clear();
        m_glyphs.Clear();
        m_styles.Clear();
        clip = null;
    }

    /// <summary>Without a texture the quad is filled with its colour.</summary>
    public void Add(Texture? texture, in Quad quad)
    {
        m_quads.Add(quad);
        var last = m_items.Count - 1;
        if (last >= 0 && !m_items[last].isText && m_items[last].texture == texture && m_items[last].clip == clip)
            m_items[last] = m_items[last] with { count = m_items[last].count + 1 };
        else
            m_items.Add(new(texture, -1, m_quads.Count - 1, 1, clip));
    }

    /// <summary>
    /// <paramref name="pen"/> is the left end of the character on the base line, and <paramref name="place"/> takes it to the
    /// canvas. The edges of characters that follow each other in one style all lie below their faces.
    /// </summary>
    public void Add(in TextStyle style, int codepoint, Vector2 pen, in Matrix3x2 place)
    {
        m_glyphs.Add(new(codepoint, pen, place));
        var last = m_items.Count - 1;
        if (last >= 0 && m_items[last].isText && m_styles[m_items[last].style] == style && m_items[last].clip == clip)
        {
            m_items[last] = m_items[last] with { count = m_items[last].count + 1 };
            return;
        }
        m_styles.Add(style);
        m_items.Add(new(null, m_styles.Count - 1, m_glyphs.Count - 1, 1, clip));
    }
}

/// <summary>Quads of one texture or characters of one style that follow each other.</summary>
/// <param name="style">Place in <see cref="DrawList.styles"/>, -1 for quads.</param>
/// <param name="first">Place in <see cref="DrawList.glyphs"/> or <see cref="DrawList.quads"/>.</param>
public readonly record struct DrawItem(Texture? texture, int style, int first, int count, Rect? clip)
{
    public bool isText => style >= 0;
}

/// <summary>
/// A picture or a part of one. Corners go round from the lower left over the upper left; u and v run from 0 to 1 over the
/// texture, v downwards.
/// </summary>
public readonly record struct Quad(
    Vector2 lowerLeft, Vector2 upperLeft, Vector2 upperRight, Vector2 lowerRight,
    Vector2 uvLowerLeft, Vector2 uvUpperLeft, Vector2 uvUpperRight, Vector2 uvLowerRight, Color color);

public readonly record struct PlacedGlyph(int codepoint, Vector2 pen, Matrix3x2 place);

/// <param name="size">Height of an em in canvas units.</param>
/// <param name="edgeWidth">Of the rim around each character; 0 for none.</param>
/// <param name="drop">How much lower a second rim lies.</param>
public readonly record struct TextStyle(FontFace face, float size, Color color, Color edgeColor = default, float edgeWidth = 0, float drop = 0);
