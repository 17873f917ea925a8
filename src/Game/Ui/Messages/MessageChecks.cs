namespace Kelvo.Message;

/// <summary>What the game relies on in its texts, run by the content compiler.</summary>
internal static class MessageChecks
{
    /// <summary>Files whose texts the game calls by numbers of its own, not by labels: each number needs one.</summary>
    private static readonly Dictionary<DataPath, int> s_counts = new()
    {
        [DataPath.MONSNAME] = (int)MonsterNo.Max,
        [DataPath.ZKN_TYPE] = (int)MonsterNo.Max,
        [DataPath.SKILLNAME] = (int)SkillID.Max,
        [DataPath.SKILLINFO] = (int)SkillID.Max,
        [DataPath.SEIKAKU] = (int)Seikaku.Max,
        [DataPath.TYPENAME] = (int)Element.None,
        [DataPath.P_STONE_NAME] = (int)StoneGraphicType.Max + 1, // The last one stands for a stone that nobody knows yet.
    };

    [ContentCheck]
    private static void EveryNumberHasAText(IReadOnlyList<TextAsset> texts, GoodsDataSet goods, ContentFaults faults)
    {
        var named = goods.datas.Max(static row => row.mstxtID) + 1;
        var counts = new Dictionary<DataPath, int>(s_counts) { [DataPath.BASE_OBJECT] = named, [DataPath.BASE_OBJECT_DESC] = named };
        foreach (var (file, count) in counts)
            if (texts.FirstOrDefault(text => text.name.Equals(file.ToString(), StringComparison.OrdinalIgnoreCase)) is { } found && new MessageData(found.bytes).numStrings is var there && there < count)
                faults.Add(found, $"{file} has {there} texts, but the game asks for numbers 0 to {count - 1}. Add the missing ones at the end.");
    }

    [ContentCheck]
    private static void EveryFileIsThere(ContentFaults faults)
    {
        foreach (var language in Enum.GetValues<Language>())
        {
            var folder = LanguagePath.GetLanguagePath(language);
            faults.NeedAsset<TextAsset>(language, "messages_grammar", folder);
            foreach (var file in Enum.GetNames<DataPath>())
                faults.NeedAsset<TextAsset>(language, $"messages_{folder.ToLowerInvariant()}", file.ToLowerInvariant());
        }
    }
}
