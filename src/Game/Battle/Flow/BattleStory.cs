namespace Kelvo.Battle;

using Engine;
using Kelvo.Message;
using Kelvo.UI;

/// <summary>Has a part of the story told in the midst of a battle.</summary>
internal static class BattleStory
{
    public static IEnumerator<Step?> ShowStoryCoroutine(DataPath dataPath)
    {
        TextWindow window = null!;
        yield return Step.Run(TextWindow.Util.Create(created => window = created));
        yield return Step.Run(window.ShowStoryCoroutine(dataPath, withBackBlack: false));
        EngineObject.Destroy(window.sceneObject);
    }
}
