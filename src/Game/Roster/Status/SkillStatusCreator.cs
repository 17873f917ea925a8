namespace Kelvo.UI;

/// <summary>Makes the pop-up of a scene; it goes with the scene.</summary>
public static class SkillStatusCreator
{
    public static async Flow<SkillStatus> Create()
    {
        var template = new Asset<Template>("prefabs_commonui/Canvas_skill_status");
        await template.Prepare();
        var status = SceneObject.Copy(template.Load()).Get<SkillStatus>();
        status.Initialize();
        return status;
    }
}
