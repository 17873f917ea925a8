namespace Gallery;

/// <summary>Finds texts that leave their place or can hardly be read.</summary>
internal static class Texts
{
    private const float LEAST_SIZE = 13.95f, LEAST_PIXELS = 11.95f, MOST_OVERHANG = 4;

    /// <summary>Names of which any other may stand in the same place.</summary>
    private static readonly DataPath[] s_names = [DataPath.MONSNAME, DataPath.SKILLNAME, DataPath.DUNGEON_NAME, DataPath.TYPENAME, DataPath.ITEM_NAME, DataPath.BASE_OBJECT, DataPath.COUNT_TITLE,
        DataPath.COUNT_KEY_TITLE, DataPath.COOK_RECIPE_NAME, DataPath.P_STONE_NAME, DataPath.P_STONE_EFFECT_NAME, DataPath.P_STONE_ADD_EFFECT_NAME, DataPath.CONDITION_NAME, DataPath.FORMATION_NAME,
        DataPath.FORMATION_DESC, DataPath.SEIKAKU, DataPath.TOKUSEI, DataPath.SKILLINFO, DataPath.ITEM_DESC, DataPath.BASE_OBJECT_DESC, DataPath.COOK_RECIPE_DESC, DataPath.ZKN_TYPE,
        DataPath.TIPS_TITLE, DataPath.TIPS_TEXT, DataPath.HOWTOPLAY, DataPath.COUNT_DESC, DataPath.COUNT_KEY_DESC, DataPath.P_STONE_EFFECT_DESC];

    private static readonly HashSet<string> s_told = [];

    /// <summary>Tells each text once, however often it is seen. Where a name stands, all others are tried, too.</summary>
    public static void Check(string where)
    {
        foreach (var text in Scenes.AllRoots().SelectMany(static root => root.sceneObject.FindAll<Text>()))
            if (text.sceneObject.isActiveInHierarchy && !string.IsNullOrWhiteSpace(text.text))
            {
                var shown = text.text;
                foreach (var other in OthersLike(shown))
                {
                    text.text = other;
                    Tell(where, text);
                }
                text.text = shown;
                Tell(where, text);
            }
    }

    private static IEnumerable<string> OthersLike(string name)
    {
        foreach (var file in s_names)
        {
            var all = NamesIn(file).ToList();
            // What is called the same more than once is a value, and its name a caption that stays.
            if (all.Count(other => other == name) == 1)
                return all.Select(static other => other.Replace("<0>", LongestElement(), StringComparison.Ordinal))
                    .Where(static other => !string.IsNullOrWhiteSpace(other) && !other.Contains('<', StringComparison.Ordinal));
        }
        return [];
    }

    private static string LongestElement() => NamesIn(DataPath.TYPENAME).MaxBy(static name => name.Length)!;

    private static IEnumerable<string> NamesIn(DataPath file) =>
        Enumerable.Range(0, messages.LoadData(file)!.numStrings).Select(number => messages.GetMessage(file, (Label)number));

    private static void Tell(string where, Text text)
    {
        if (FindFault(text) is not { } fault)
            return;
        var (scale, full) = (text.transform.lossyScale.Y, text.isAutoSizing && text.maxFontSize > 0 ? text.maxFontSize : text.fontSize);
        var line = $"TEXT {where} | {fault} | {text.shownFontSize * scale:0.0} of {full * scale:0.0} | {text.text.Replace('\n', '/')} | {PathOf(text.transform)}";
        if (s_told.Add(line))
            Console.WriteLine(line);
    }

    private static string? FindFault(Text text)
    {
        var (area, size) = (text.rectTransform.rect, text.shownFontSize);
        var (left, right) = (float.MaxValue, float.MinValue);
        foreach (var letter in text.characters)
            if (letter.isVisible)
                (left, right) = (MathF.Min(left, letter.left), MathF.Max(right, letter.right));
        var wide = MathF.Max(area.x - left, right - area.x - area.width);
        var high = text.lineCount * text.lineHeight * size - area.height;
        return wide > MOST_OVERHANG ? $"wide by {wide:0}"
            : high > size * 0.45f ? $"high by {high:0} ({text.lineCount} lines)"
            : size * text.transform.lossyScale.Y is var shown && shown < LEAST_SIZE || shown * Screen.pixelsPerUnit < LEAST_PIXELS ? "tiny"
            : null;
    }

    private static string PathOf(Transform element) => element.parent is { } parent ? $"{PathOf(parent)}/{element.sceneObject.name}" : element.sceneObject.name;
}
