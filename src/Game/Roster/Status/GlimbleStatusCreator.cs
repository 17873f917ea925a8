namespace Kelvo.UI;

/// <summary>Builds status widgets for their pool.</summary>
public static class GlimbleStatusCreator
{
    public sealed class Result
    {
        public GlimbleStatus glimbleStatus { get => field ?? throw new InvalidOperationException("Run Create to its end first."); internal set; }
    }

    public static async Flow Create(Result result)
    {
        var template = new Asset<Template>("prefabs_commonui/glimble_status");
        await template.Prepare();
        var status = SceneObject.Copy(template.Load()).Get<GlimbleStatus>();
        status.Initialize();
        result.glimbleStatus = status;
    }
}
