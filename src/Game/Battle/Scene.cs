namespace Kelvo.Battle;

/// <summary>The scenes in which battles take place.</summary>
public static class Scene
{
    public enum SceneType { None = -1, Normal, Max }

    public static string GetScenePath(SceneType sceneType) => "Scene/InGame/Battle/Normal_00";
}
