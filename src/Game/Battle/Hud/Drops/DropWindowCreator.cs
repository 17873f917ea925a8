namespace Kelvo.Battle.UI;

using Engine;

/// <summary>Makes a filled drop window.</summary>
public static class DropWindowCreator
{
    public sealed class Result
    {
        public DropWindow dropWindow { get; internal set; } = null!;
    }

    public static IEnumerator<Step?> Create(Result result, DropWindow.Description desc)
    {
        var template = new Asset<Template>("prefabs_battle/Canvas_drop_window");
        yield return Step.Run(template.Prepare());
        var window = SceneObject.Copy(template.Load()).Get<DropWindow>();
        yield return Step.Run(window.Initialize(desc));
        yield return Step.Run(window.Setup());
        result.dropWindow = window;
    }
}
