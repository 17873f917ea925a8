namespace Kelvo.UI;

/// <summary>
/// Lets words be read on cloth of any colour: white on what is rather dark, else the dark ink, without an edge. The cloth gets as
/// much darker or lighter as that takes.
/// </summary>
public sealed class Legible : Component
{
    /// <summary>How much lighter one of the two has to be, as <see cref="Contrast"/> counts.</summary>
    public const float LEAST = 4.5f;

    /// <summary>From here on white still looks better than ink, and cloth that is made darker like itself.</summary>
    private const float WHITE_FROM = 3.3f;

    private const float STEP = 0.02f;

    [Authored] private Image m_cloth;
    [Authored] private Graphic[] m_content = [];
    [Authored] private Color m_ink;

    private Color? m_dressed;

    protected override void OnLateUpdate()
    {
        if (m_cloth.color == m_dressed)
            return;
        var (cloth, ink) = Match(m_cloth.color, m_ink);
        m_cloth.color = cloth;
        m_dressed = cloth;
        foreach (var graphic in m_content)
        {
            graphic.color = ink;
            if (graphic is Text text)
                text.edgeColor = text.edgeColor.WithAlpha(ink == Color.white ? 0.5f : 0);
        }
    }

    /// <summary>The cloth that comes closest to a colour, and what can be read on it.</summary>
    public static (Color cloth, Color ink) Match(Color color, Color dark)
    {
        var ink = Contrast(Color.white, color) > WHITE_FROM ? Color.white : dark;
        var (cloth, end) = (color, (ink == Color.white ? Color.black : Color.white).WithAlpha(color.a));
        for (var share = STEP; Contrast(ink, cloth) < LEAST; share += STEP)
            cloth = Color.Lerp(color, end, share);
        return (cloth, ink);
    }

    /// <summary>From 1, the same, to 21, black on white: light as the eye takes it.</summary>
    public static float Contrast(Color one, Color other)
    {
        var (a, b) = (LightOf(one), LightOf(other));
        return (MathF.Max(a, b) + 0.05f) / (MathF.Min(a, b) + 0.05f);
    }

    private static float LightOf(Color color) => 0.2126f * Linear(color.r) + 0.7152f * Linear(color.g) + 0.0722f * Linear(color.b);

    private static float Linear(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
}
