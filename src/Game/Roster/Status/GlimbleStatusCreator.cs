namespace Kelvo.UI;

/// <summary>Builds status widgets for their pool.</summary>
public static class GlimbleStatusCreator
{
    public static async Flow<GlimbleStatus> Create()
    {
        var template = new Asset<Template>("prefabs_commonui/glimble_status");
        await template.Prepare();
        var status = SceneObject.Copy(template.Load()).Get<GlimbleStatus>();
        status.Initialize();
        return status;
    }
}
