namespace Engine;

using System.Numerics;

/// <summary>
/// A text in the rectangle of its element. It breaks lines as its language does, and shrinks to fit where asked. Its size is
/// known without a window.
/// </summary>
public sealed class Text : Graphic
{
    [Authored] private string m_text = "";
    [Authored] private Font? m_font;
    [Authored] private float m_fontSize = 18;
    [Authored] private TextAlignment m_alignment = TextAlignment.Center;
    [Authored] private bool m_isWrapping;
    [Authored] private bool m_isAutoSizing;
    [Authored] private float m_minFontSize;
    [Authored] private float m_maxFontSize;
    [Authored] private float m_lineHeight = 1.32f;
    [Authored] private Color m_edgeColor;
    [Authored] private float m_edgeWidth;
    [Authored] private float m_edgeDrop;

    public Text() => takesTouches = false;

    public string text { get => m_text; set => SetText(ref m_text, value); }
    public Font? font { get => m_font; set => SetText(ref m_font, value); }

    /// <summary>Height of an em, before a text that is too long shrinks.</summary>
    public float fontSize { get => m_fontSize; set => SetText(ref m_fontSize, value); }

    public TextAlignment alignment { get => m_alignment; set => SetText(ref m_alignment, value); }

    /// <summary>Whether lines that are too long are broken. Line feeds always break.</summary>
    public bool isWrapping { get => m_isWrapping; set => SetText(ref m_isWrapping, value); }

    /// <summary>Has the text shrink until it fits, from <see cref="maxFontSize"/> down to <see cref="minFontSize"/>.</summary>
    public bool isAutoSizing { get => m_isAutoSizing; set => SetText(ref m_isAutoSizing, value); }
    public float minFontSize { get => m_minFontSize; set => SetText(ref m_minFontSize, value); }

    /// <summary>0 stands for <see cref="fontSize"/>.</summary>
    public float maxFontSize { get => m_maxFontSize; set => SetText(ref m_maxFontSize, value); }

    /// <summary>From line to line, in em.</summary>
    public float lineHeight { get => m_lineHeight; set => SetText(ref m_lineHeight, value); }

    /// <summary>The size in which it is set after shrinking.</summary>
    public float shownFontSize => m_fontSize;

    /// <summary>The rim around each letter, in canvas units.</summary>
    public float edgeWidth { get => m_edgeWidth; set => Set(ref m_edgeWidth, value); }
    public Color edgeColor { get => m_edgeColor; set => Set(ref m_edgeColor, value); }

    /// <summary>How much lower a second rim lies, on which the letters stand.</summary>
    public float edgeDrop { get => m_edgeDrop; set => Set(ref m_edgeDrop, value); }

    /// <summary>The characters in the order of the text, as they are laid out now.</summary>
    public ReadOnlySpan<TextCharacter> characters => default;

    public int lineCount => 0;

    /// <summary>The room that the whole text takes in its full size when it is as wide as it likes.</summary>
    public Vector2 preferredSize => Measure(float.PositiveInfinity);

    /// <summary>Moves one character sideways. It stays there until the text is laid out anew.</summary>
    /// <param name="left">Where the left edge of its ink goes, as seen from the element's pivot.</param>
    public void MoveCharacter(int index, float left) { }

    /// <summary>The room that the text takes in its full size at a width.</summary>
    public Vector2 Measure(float width) => default;

    protected internal override void Draw(DrawList list, Color color) { }

    private void SetText<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        CanvasSystem.OnLookChanged();
    }
}

/// <summary>One character of a text in its place, as seen from the pivot of its element.</summary>
/// <param name="index">Where it stands in the string.</param>
/// <param name="isVisible">False for white space and for what a font lacks.</param>
/// <param name="left">The left edge of its ink.</param>
public readonly record struct TextCharacter(int index, int codepoint, bool isVisible, int line, float left, float right);
