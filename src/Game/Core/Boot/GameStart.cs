namespace Kelvo;

using Engine;
using Kelvo.Save;
using Kelvo.Scene;

/// <summary>Where the program hands over to the game.</summary>
public static class GameStart
{
    /// <summary>The path of a scene that opens in place of the title; none in an ordinary game.</summary>
    public static string? firstScene { get; private set; }

    /// <summary>Fills a new save, so that its game begins further on; none in an ordinary game.</summary>
    public static Action<SaveData>? prepareSave { get; private set; }

    /// <summary>Opens the logo scene, which brings up everything else.</summary>
    /// <param name="scene">The name of a scene to go to at once.</param>
    /// <exception cref="ArgumentException">There is no such scene.</exception>
    public static void Begin(string? scene = null, Action<SaveData>? prepareSave = null)
    {
        GameStart.prepareSave = prepareSave;
        firstScene = scene == null ? null : ScenePath.Find(scene) ?? throw new ArgumentException($"There is no scene '{scene}'. There are: {string.Join(", ", ScenePath.names)}.");
        if (Bundle.Open("scenes_logo") == null || Scenes.LoadAsync(ScenePath.LOGO_LOGO) == null)
            throw new InvalidOperationException($"The game's content is missing from '{Bundle.folder}'. Build the solution again.");
    }
}
