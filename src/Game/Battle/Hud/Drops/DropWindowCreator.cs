namespace Kelvo.Battle.UI;

/// <summary>Makes a filled drop window.</summary>
public static class DropWindowCreator
{
    public static async Flow<DropWindow> Create(DropWindow.Description desc)
    {
        var template = new Asset<Template>("prefabs_battle/Canvas_drop_window");
        await template.Prepare();
        var window = SceneObject.Copy(template.Load()).Get<DropWindow>();
        await window.Initialize(desc);
        await window.Setup();
        return window;
    }
}
