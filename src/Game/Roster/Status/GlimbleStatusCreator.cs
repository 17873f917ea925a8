namespace Kelvo.UI;

using Engine;

/// <summary>Builds status widgets for their pool.</summary>
public static class GlimbleStatusCreator
{
    public sealed class Result
    {
        public GlimbleStatus? glimbleStatus { get; internal set; }
    }

    public static IEnumerator<Step?> Create(Result result)
    {
        var request = ResourceManager.instance.LoadAssetBundleAsync<Template>("prefabs_commonui", "glimble_status");
        yield return Step.Until(() => request.isDone);
        var status = SceneObject.Copy((Template)request.asset!).Get<GlimbleStatus>();
        status.Initialize();
        result.glimbleStatus = status;
    }
}
