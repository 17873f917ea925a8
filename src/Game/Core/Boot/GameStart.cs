namespace Kelvo;

using Engine;
using Kelvo.Scene;

/// <summary>Where the program hands over to the game.</summary>
public static class GameStart
{
    /// <summary>Opens the logo scene, which brings up everything else.</summary>
    public static void Begin()
    {
        if (Bundle.Open("scenes_logo") == null || Scenes.LoadAsync(ScenePath.LOGO_LOGO) == null)
            throw new InvalidOperationException($"The game's content is missing from '{Bundle.folder}'. Build the solution again.");
    }
}
