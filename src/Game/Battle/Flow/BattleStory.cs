namespace Kelvo.Battle;

using Engine;
using Kelvo.Message;
using Kelvo.UI;

/// <summary>Has a part of the story told in the midst of a battle.</summary>
internal static class BattleStory
{
    private const int ABOVE_THE_FADE = 2010;

    /// <param name="isCovered">The scene is behind a fade already.</param>
    public static IEnumerator<Step?> ShowStoryCoroutine(DataPath dataPath, bool isCovered = false)
    {
        TextWindow window = null!;
        yield return Step.Run(TextWindow.Util.Create(created => window = created));
        if (isCovered)
            window.SetSortingOrder(ABOVE_THE_FADE);
        yield return Step.Run(window.ShowStoryCoroutine(dataPath, withBackBlack: false));
        EngineObject.Destroy(window.sceneObject);
    }
}
