namespace Kelvo.UI;

using Engine;

/// <summary>Makes the pop-up of a scene; it goes with the scene.</summary>
public static class SkillStatusCreator
{
    public sealed class Result
    {
        public SkillStatus? skillStatus { get; internal set; }
    }

    public static IEnumerator<Step?> Create(Result result)
    {
        var request = ResourceManager.instance.LoadAssetBundleAsync<Template>("prefabs_commonui", "Canvas_skill_status");
        yield return Step.Until(() => request.isDone);
        var status = SceneObject.Copy((Template)request.asset!).Get<SkillStatus>();
        status.Initialize();
        result.skillStatus = status;
    }
}
