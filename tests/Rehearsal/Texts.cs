/*
 * Check goes through the active, non-blank texts under all scene roots, lets FindFault name the
 * first fault that applies, and writes a console line with size, wording and path. The finished
 * line is itself the key in s_told. As it contains the caller's where, the same fault is told
 * again under another where.
 */
namespace Rehearsal;

using Engine;

/// <summary>Finds texts that leave their place or can hardly be read.</summary>
internal static class Texts
{
    private const float LEAST_SIZE = 11.5f, MOST_OVERHANG = 4;

    private static readonly HashSet<string> s_told = [];

    /// <summary>Tells each text once, however often it is seen.</summary>
    public static void Check(string where)
    {
        foreach (var text in Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<Text>()))
            if (text.sceneObject.isActiveInHierarchy && !string.IsNullOrWhiteSpace(text.text) && FindFault(text) is { } fault)
            {
                var (scale, full) = (text.transform.lossyScale.Y, text.isAutoSizing && text.maxFontSize > 0 ? text.maxFontSize : text.fontSize);
                var line = $"TEXT {where} | {fault} | {text.shownFontSize * scale:0.0} of {full * scale:0.0} | {text.text.Replace('\n', '/')} | {PathOf(text.transform)}";
                if (s_told.Add(line))
                    Console.WriteLine(line);
            }
    }

    private static string? FindFault(Text text)
    {
        var (area, size) = (text.rectTransform.rect, text.shownFontSize);
        var (left, right) = (float.MaxValue, float.MinValue);
        foreach (var letter in text.characters)
            if (letter.isVisible)
                (left, right) = (MathF.Min(left, letter.left), MathF.Max(right, letter.right));
        // The worse of the two sides counts. Without a visible letter the start values make both
        // sides hugely negative, so such a text is not called wide.
        var wide = MathF.Max(area.x - left, right - area.x - area.width);
        // Line height is taken as a multiple of the font size: 2 lines of 1.2 at size 20 in an
        // area 40 high stand out by 8, which is still under the limit of 9.
        var high = text.lineCount * text.lineHeight * size - area.height;
        return wide > MOST_OVERHANG ? $"wide by {wide:0}"
            : high > size * 0.45f ? $"high by {high:0} ({text.lineCount} lines)"
            : size * text.transform.lossyScale.Y < LEAST_SIZE ? "tiny"
            : null;
    }

    private static string PathOf(Transform element) => element.parent is { } parent ? $"{PathOf(parent)}/{element.sceneObject.name}" : element.sceneObject.name;
}
