namespace Kelvo.Zukan;

using Engine;
using Kelvo.Sound;
using Kelvo.UI;
using R3;

/// <summary>The book of all creatures, laid over the camp or the map.</summary>
public sealed class ZukanMenuComponent : Component
{
    /// <summary>Opens the book in place of the HUD.</summary>
    /// <param name="onEndPrefabMenuSubject">Told when it has closed again.</param>
    public static IEnumerator<Step?> StartZukanMenuCoroutine(Subject<Unit> onEndPrefabMenuSubject, bool isBaseCamp)
    {
        var request = ResourceManager.instance.LoadAssetBundleAsync<Template>("prefabs_zukan", "Zukan_Menu");
        yield return Step.UntilNextFrame(() => request.isDone);
        if (request.asset is not Template template)
        {
            onEndPrefabMenuSubject.OnNext(Unit.Default);
            yield break;
        }
        CommonUIManager.instance.SetupAllCommonUI(CommonUIManager.AnimationType.Out);
        SceneObject.Copy(template);
        SoundManager.instance.PostEvent(EventID.Play_SE_ZUKAN_OPEN);
        CommonUIManager.instance.SetupCommonUI([CommonUIManager.UIType.SceneTitle], CommonUIManager.AnimationType.In);
        CommonUIManager.instance.SetSceneTitle(CommonUIManager.SceneTitleType.Library);
    }
}
