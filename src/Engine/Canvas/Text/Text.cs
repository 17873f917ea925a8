namespace Engine;

using System.Numerics;

/// <summary>
/// A text in the rectangle of its element. It breaks lines as its language does, and shrinks to fit where asked. Its size is
/// known without a window.
/// </summary>
public sealed class Text : Graphic
{
    private const float NARROWEST = 0.7f;

    /// <summary>In a small window small texts grow up to this size, so that they take this many pixels.</summary>
    private const float MOST_GROWN = 15.2f, LEAST_PIXELS = 12;

    [Authored] private string m_text = "";
    [Authored] private Font? m_font;
    [Authored] private float m_fontSize = 18;
    [Authored] private TextAlignment m_alignment = TextAlignment.Center;
    [Authored] private bool m_isWrapping;
    [Authored] private bool m_isAutoSizing;
    [Authored] private float m_minFontSize;
    [Authored] private float m_maxFontSize;
    [Authored] private float m_narrowsBelow;
    [Authored] private float m_lineHeight = 1.32f;
    [Authored] private Color m_edgeColor;
    [Authored] private float m_edgeWidth;
    [Authored] private float m_edgeDrop;

    private Letter[] m_letters = [];
    private TextCharacter[] m_characters = [];
    private Vector2[] m_pens = [];
    private int m_count;
    private readonly List<Line> m_lines = [];
    private bool m_isShaped;
    private bool m_isPlaced;
    private int m_layout;
    private Rect m_placedIn;

    /// <summary>The least size in which a text can be read in the window.</summary>
    private float m_leastSize;
    private float m_shownFontSize;
    private float m_narrowing = 1;

    public Text() => takesTouches = false;

    public string text { get => m_text; set => SetLetters(ref m_text, value); }
    public Font? font { get => m_font; set => SetLetters(ref m_font, value); }

    /// <summary>Height of an em, before a text that is too long shrinks.</summary>
    public float fontSize { get => m_fontSize; set => SetPlaces(ref m_fontSize, value); }

    public TextAlignment alignment { get => m_alignment; set => SetPlaces(ref m_alignment, value); }

    /// <summary>Whether lines that are too long are broken. Line feeds always break.</summary>
    public bool isWrapping { get => m_isWrapping; set => SetPlaces(ref m_isWrapping, value); }

    /// <summary>Has the text shrink until it fits, from <see cref="maxFontSize"/> down to <see cref="minFontSize"/>.</summary>
    public bool isAutoSizing { get => m_isAutoSizing; set => SetPlaces(ref m_isAutoSizing, value); }
    public float minFontSize { get => m_minFontSize; set => SetPlaces(ref m_minFontSize, value); }

    /// <summary>0 stands for <see cref="fontSize"/>.</summary>
    public float maxFontSize { get => m_maxFontSize; set => SetPlaces(ref m_maxFontSize, value); }

    /// <summary>A text that would have to shrink below this size gets narrower first: small letters are harder to read than narrow ones.</summary>
    public float narrowsBelow { get => m_narrowsBelow; set => SetPlaces(ref m_narrowsBelow, value); }

    /// <summary>From line to line, in em.</summary>
    public float lineHeight { get => m_lineHeight; set => SetPlaces(ref m_lineHeight, value); }

    /// <summary>The size in which it is set after shrinking.</summary>
    public float shownFontSize { get { Place(); return m_shownFontSize; } }

    /// <summary>The rim around each letter, in canvas units.</summary>
    public float edgeWidth { get => m_edgeWidth; set => Set(ref m_edgeWidth, value); }
    public Color edgeColor { get => m_edgeColor; set => Set(ref m_edgeColor, value); }

    /// <summary>How much lower a second rim lies, on which the letters stand.</summary>
    public float edgeDrop { get => m_edgeDrop; set => Set(ref m_edgeDrop, value); }

    /// <summary>The characters in the order of the text, as they are laid out now.</summary>
    public ReadOnlySpan<TextCharacter> characters { get { Place(); return m_characters.AsSpan(0, m_count); } }

    public int lineCount { get { Place(); return m_lines.Count; } }

    /// <summary>The room that the whole text takes in its full size when it is as wide as it likes.</summary>
    public Vector2 preferredSize => Measure(float.PositiveInfinity);

    /// <summary>Another number each time the text has been laid out anew.</summary>
    public int layout { get { Place(); return m_layout; } }

    /// <summary>Moves one character sideways. It stays there until the <see cref="layout"/> is another one.</summary>
    /// <param name="left">Where the left edge of its ink goes, as seen from the element's pivot.</param>
    public void MoveCharacter(int index, float left)
    {
        Place();
        ref var character = ref m_characters[index];
        var way = left - character.left;
        character = character with { left = left, right = character.right + way };
        m_pens[index].X += way / m_narrowing;
        CanvasSystem.OnLookChanged();
    }

    /// <summary>The middle of the gap before the character that stands at a place of the string.</summary>
    internal Vector2 CaretAt(int index)
    {
        Place();
        var letter = 0;
        while (letter < m_count - 1 && m_letters[letter].index < index)
            letter++;
        if (m_count == 0)
            return m_placedIn.center;
        return new(m_pens[letter].X * m_narrowing, m_pens[letter].Y + (m_font?.capHeight ?? 0) * m_shownFontSize / 2);
    }

    /// <summary>The room that the text takes at a width, in its full size or the little smaller one that saves a line.</summary>
    public Vector2 Measure(float width)
    {
        Shape();
        if (m_count == 0)
            return default;
        var size = fullSize;
        m_isPlaced = false; // the lines are shared with the layout
        var isWrapping = m_isWrapping && !(m_isAutoSizing && TextFitter.StaysUnbroken(letters, width, size));
        LineBreaker.Break(letters, isWrapping ? width / size : float.PositiveInfinity, isCentered, m_lines);
        var widest = 0f;
        foreach (var line in m_lines)
            widest = MathF.Max(widest, LineBreaker.Width(letters, line.start, line.end));
        return new(MathF.Min(widest * size, m_isWrapping ? width : float.PositiveInfinity), m_lines.Count * m_lineHeight * size);
    }

    protected internal override void Draw(DrawList list, Color color)
    {
        Place();
        var style = new TextStyle(null!, m_shownFontSize, color, m_edgeColor.WithAlpha(m_edgeColor.a * color.a), m_edgeWidth, m_edgeDrop);
        if (m_edgeWidth <= 0)
        {
            DrawLetters(list, style);
            return;
        }
        // First all rims, then all letters: where two faces meet, the rim of one must not cover the other.
        DrawLetters(list, style with { color = Color.clear });
        DrawLetters(list, style with { edgeWidth = 0 });
    }

    private void DrawLetters(DrawList list, TextStyle style)
    {
        var narrowed = m_narrowing < 1 ? Matrix3x2.CreateScale(m_narrowing, 1) * place : place;
        for (var i = 0; i < m_count; i++)
        {
            if (!m_characters[i].isVisible)
                continue;
            ref readonly var letter = ref m_letters[i];
            if (letter.face != style.face)
                style = style with { face = letter.face! };
            list.Add(style, letter.isSoftHyphen ? '-' : letter.codepoint, m_pens[i], narrowed);
        }
    }

    private ReadOnlySpan<Letter> letters => m_letters.AsSpan(0, m_count);
    private bool isCentered => m_alignment is TextAlignment.Top or TextAlignment.Center or TextAlignment.Bottom;
    private float fullSize => MathF.Max(m_isAutoSizing && m_maxFontSize > 0 ? m_maxFontSize : m_fontSize, leastSize);
    private static float leastSize => MathF.Min(LEAST_PIXELS / Screen.pixelsPerUnit, MOST_GROWN);

    private void Shape()
    {
        if (m_isShaped)
            return;
        m_isShaped = true;
        m_isPlaced = false;
        m_count = TextShaper.Shape(m_text, m_font.IsAlive() ? m_font : null, ref m_letters);
        if (m_characters.Length < m_count)
        {
            m_characters = new TextCharacter[m_letters.Length];
            m_pens = new Vector2[m_letters.Length];
        }
    }

    /// <summary>Gives every letter its place, unless they all still have it.</summary>
    private void Place()
    {
        Shape();
        var area = rectTransform.rect;
        var least = leastSize;
        if (m_isPlaced && area == m_placedIn && least == m_leastSize)
            return;
        m_isPlaced = true;
        m_layout++;
        (m_placedIn, m_leastSize) = (area, least);

        var isWrapping = m_isWrapping;
        m_shownFontSize = m_isAutoSizing ? TextFitter.Fit(letters, area.size, fullSize, m_minFontSize, m_lineHeight, ref isWrapping) : fullSize;
        m_narrowing = 1;
        var narrowsBelow = MathF.Min(MathF.Max(m_narrowsBelow, least), fullSize);
        if (m_isAutoSizing && m_shownFontSize < narrowsBelow)
            Narrow(narrowsBelow, ref area, ref isWrapping);
        LineBreaker.Break(letters, isWrapping ? area.width / m_shownFontSize : float.PositiveInfinity, isCentered, m_lines);

        var share = m_alignment.Share();
        var step = m_lineHeight * m_shownFontSize;
        var capitals = (m_font?.capHeight ?? 0) * m_shownFontSize;
        // The capitals of the first line stand in the middle of its height.
        var baseline = area.yMax - (area.height - m_lines.Count * step) * share.Y - (step + capitals) / 2;
        for (var i = 0; i < m_lines.Count; i++)
            PlaceLine(i, area, share.X, baseline - i * step);
    }

    /// <summary>Lays the text out in a wider area, which is drawn as wide as there is room.</summary>
    private void Narrow(float narrowsBelow, ref Rect area, ref bool isWrapping)
    {
        var narrowing = MathF.Max(NARROWEST, m_shownFontSize / narrowsBelow * 0.99f);
        var (wide, wraps) = (new Rect(area.x / narrowing, area.y, area.width / narrowing, area.height), m_isWrapping);
        var size = TextFitter.Fit(letters, wide.size, narrowsBelow, m_minFontSize, m_lineHeight, ref wraps);
        if (size > m_shownFontSize)
            (m_shownFontSize, m_narrowing, area, isWrapping) = (size, narrowing, wide, wraps);
    }

    private void PlaceLine(int number, Rect area, float share, float baseline)
    {
        var line = m_lines[number];
        var size = m_shownFontSize;
        var (blankLeft, blankRight) = BlankEnds(line);
        var width = LineBreaker.Width(letters, line.start, line.end) - blankLeft - blankRight;
        var isHyphenated = line.end > line.start && line.end < m_count && m_letters[line.end - 1].isSoftHyphen;
        if (isHyphenated)
            width += m_letters[line.end - 1].inkRight;

        var x = area.x + (area.width - width * size) * share - blankLeft * size;
        for (var i = line.start; i < line.end; i++)
        {
            ref readonly var letter = ref m_letters[i];
            var isVisible = letter.face != null && (!letter.isSoftHyphen || isHyphenated && i == line.end - 1);
            m_pens[i] = new(x, baseline);
            m_characters[i] = new(letter.index, letter.codepoint, isVisible, number, (x + letter.inkLeft * size) * m_narrowing, (x + letter.inkRight * size) * m_narrowing);
            x += letter.advance * size;
        }
    }

    /// <summary>Wide signs are blank on one side; at the ends of a line that side doesn't count.</summary>
    private (float left, float right) BlankEnds(Line line)
    {
        if (line.end == line.start)
            return default;
        ref readonly var first = ref m_letters[line.start];
        var end = line.end;
        while (end > line.start + 1 && m_letters[end - 1].isSpace)
            end--;
        ref readonly var last = ref m_letters[end - 1];
        return (first.face != null && Script.IsWideSign(first.codepoint) ? first.inkLeft : 0,
            last.face != null && Script.IsWideSign(last.codepoint) ? last.advance - last.inkRight : 0);
    }

    private void SetLetters<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        m_isShaped = false;
        SetPlaces(ref field, value);
    }

    private void SetPlaces<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        m_isPlaced = false;
        CanvasSystem.OnLookChanged();
        if (sceneObject?.Find<FitToContent>() != null)
            rectTransform.InvalidateSize();
    }
}

/// <summary>One character of a text in its place, as seen from the pivot of its element.</summary>
/// <param name="index">Where it stands in the string.</param>
/// <param name="isVisible">False for white space and for hyphens that are not needed.</param>
/// <param name="left">The left edge of its ink.</param>
public readonly record struct TextCharacter(int index, int codepoint, bool isVisible, int line, float left, float right);
