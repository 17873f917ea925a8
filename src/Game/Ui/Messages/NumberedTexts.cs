namespace Kelvo.Message;

using Battle.Skill;
using Engine;
using Glimble;
using Potential;
using Stage;

/// <summary>Files whose texts the game calls by numbers of its own, not by labels: each number needs one.</summary>
internal static class NumberedTexts
{
    private static readonly Dictionary<DataPath, int> s_counts = new()
    {
        [DataPath.MONSNAME] = (int)MonsterNo.Max,
        [DataPath.SKILLNAME] = (int)SkillID.Max,
        [DataPath.SKILLINFO] = (int)SkillID.Max,
        [DataPath.SEIKAKU] = (int)Seikaku.Max,
        [DataPath.TYPENAME] = (int)Type.None,
        [DataPath.P_STONE_NAME] = (int)StoneGraphicType.Max + 1, // The last one stands for a stone that nobody knows yet.
    };

    [ContentCheck]
    private static void EveryNumberHasAText(IReadOnlyList<TextAsset> texts, ContentFaults faults)
    {
        foreach (var (file, count) in s_counts)
            if (texts.FirstOrDefault(text => text.name.Equals(file.ToString(), StringComparison.OrdinalIgnoreCase)) is { } found && new MessageData(found.bytes).numStrings is var there && there < count)
                faults.Add(found, $"{file} has {there} texts, but the game asks for numbers 0 to {count - 1}. Add the missing ones at the end.");
    }
}
