namespace Kelvo.Battle;

using Engine;
using Kelvo.Message;

/// <summary>Has a story text read in the midst of a battle. The text window comes with the story; until then nothing is shown.</summary>
internal static class BattleStory
{
    public static IEnumerator<Step?> ShowStoryCoroutine(DataPath dataPath)
    {
        Log.Info($"Story {dataPath}");
        yield break;
    }
}
