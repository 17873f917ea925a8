namespace Kelvo.UI;

/// <summary>Makes the pop-up of a scene; it goes with the scene.</summary>
public static class SkillStatusCreator
{
    public sealed class Result
    {
        public SkillStatus skillStatus { get => field ?? throw new InvalidOperationException("Run Create to its end first."); internal set; }
    }

    public static async Flow Create(Result result)
    {
        var template = new Asset<Template>("prefabs_commonui/Canvas_skill_status");
        await template.Prepare();
        var status = SceneObject.Copy(template.Load()).Get<SkillStatus>();
        status.Initialize();
        result.skillStatus = status;
    }
}
